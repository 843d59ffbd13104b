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

// An account's goods. Payments send no message, because the client deducts the price itself on error code 0; gains are
// pushed.
class Inventory {
public:
    explicit Inventory(RequestContext& context) : context_(context), state_(context.part<wire::EnterGameRspMsg>()) {}

    std::int32_t count(std::int32_t goods) const;  // of stackable goods
    std::int32_t level() const;                    // the manager's
    std::int32_t vipLevel() const;

    bool isUsed(const std::string& id) const;  // for players in a line-up and worn gear
    void requireRoom(GoodsKind kind) const;    // throws Refusal when the bag is full

    // Remove an unused item from its bag; throw Refusal if it is missing or in use.
    wire::Player takePlayer(const std::string& id);
    wire::AdditionInfo takePiece(GoodsKind kind, const std::string& id);  // equipment or an endorsement card

    wire::TacticsInfo& tactics(std::int32_t id);  // throws Refusal if locked

    // Deduct the whole price, or throw Refusal with the error code of what is missing.
    void pay(std::int32_t goods, std::int32_t count);
    void pay(std::span<const ConsumeVo> price);

    void put(std::int32_t goods, std::int32_t count);  // adds stackable goods without a push

    // Add goods and push them to the client. A new manager level also refills energy and stamina.
    void gain(std::span<const GoodsInfo> goods, std::int32_t source);  // an ObtainSource
    void gain(std::span<const ConfigPropVo> goods, std::int32_t source);
    void gain(std::int32_t goods, std::int32_t count, std::int32_t source);

private:
    template <class Bag>
    auto take(Bag& bag, const std::string& id, int missing);
    google::protobuf::RepeatedPtrField<wire::ItemInfo>* bagOf(GoodsKind kind);
    wire::ItemInfo* find(std::int32_t goods);
    wire::UnIdGoodsMsg add(GoodsKind kind, const GoodsInfo& goods);  // adds a single item

    RequestContext& context_;
    wire::EnterGameRspMsg& state_;
};

GoodsKind kindOf(std::int32_t goods);

inline constexpr std::int32_t firstOfGuide = 990000;  // players from this id on belong to the tutorial

// Writes goods as the JSON that messages contain; readGoods() reads it.
std::string writeGoods(std::span<const ConfigPropVo> goods);

wire::Player* findPlayer(wire::EnterGameRspMsg& state, const std::string& id);
const wire::Player* findPlayer(const wire::EnterGameRspMsg& state, const std::string& id);
std::int32_t levelOf(const wire::EnterGameRspMsg& state);  // the manager's
std::int32_t vipLevelOf(const wire::EnterGameRspMsg& state);

}  // namespace korvale::server
