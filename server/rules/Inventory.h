#pragma once

#include "data/Goods.h"
#include "protocol/ObtainSource.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace wire {
class GetSuperLeagueFormationInfoRspMsg;
}

namespace korvale::server {

// The belongings of an account, by the client's rules: a price is taken in silence, since the client books it itself
// on error code 0; what is gained is announced.
class Inventory {
public:
    explicit Inventory(RequestContext& visit) : visit_(visit), state_(visit.part<wire::EnterGameRspMsg>()) {}

    std::int32_t count(std::int32_t goods) const;  // of what can be stacked
    std::int32_t level() const;                    // the manager's
    std::int32_t vipLevel() const;

    bool isUsed(const std::string& id) const;  // a player in a line-up, or a piece that a player wears
    void requireRoom(GoodsKind kind) const;    // throws Refusal when the bag is full

    // Take one that isn't in use out of its bag; throw Refusal where there is none.
    wire::Player takePlayer(const std::string& id);
    wire::AdditionInfo takePiece(GoodsKind kind, const std::string& id);  // equipment or an endorsement card

    wire::TacticsInfo& tactics(std::int32_t id);  // throws Refusal for those that are locked

    // Takes all or nothing; throws Refusal with the code of what is missing.
    void pay(std::int32_t goods, std::int32_t count);
    void pay(std::span<const ConsumeVo> price);

    void put(std::int32_t goods, std::int32_t count);  // in silence, of what can be stacked

    // A rise of the manager's level refills energy and stamina.
    void gain(std::span<const GoodsInfo> goods, std::int32_t source);  // an ObtainSource
    void gain(std::span<const ConfigPropVo> goods, std::int32_t source);
    void gain(std::int32_t goods, std::int32_t count, std::int32_t source);

private:
    template <class Bag>
    auto take(Bag& bag, const std::string& id, int missing);
    google::protobuf::RepeatedPtrField<wire::ItemInfo>* bagOf(GoodsKind kind);
    wire::ItemInfo* find(std::int32_t goods);
    wire::UnIdGoodsMsg add(GoodsKind kind, const GoodsInfo& goods);  // one of them

    RequestContext& visit_;
    wire::EnterGameRspMsg& state_;
};

GoodsKind kindOf(std::int32_t goods);

inline constexpr std::int32_t firstOfGuide = 990000;  // players that only the newbie guide knows

// A list of goods as messages carry it, in JSON; readGoods() takes it.
std::string writeGoods(std::span<const ConfigPropVo> goods);

wire::Player* findPlayer(wire::EnterGameRspMsg& state, const std::string& id);
const wire::Player* findPlayer(const wire::EnterGameRspMsg& state, const std::string& id);
std::int32_t levelOf(const wire::EnterGameRspMsg& state);  // the manager's
std::int32_t vipLevelOf(const wire::EnterGameRspMsg& state);

// The strength of a player, close to the fighting power that the client shows: the catalogue's figures and what level
// and stars add.
double strengthOf(const wire::Player& player);

}  // namespace korvale::server
