/*
 * Puts gear from the bag on players, or takes it off. A request carries a list of changes, which
 * dress passes to wear one after the other. Putting on adds a copy with its place to the player,
 * while the piece in the bag stays. wornBy and pieceOf lie outside the unnamed namespace because
 * strengthening and refining use them too.
 */
#include "data/squad/PlayerInfo.h"
#include "server/features/Feature.h"
#include "server/features/squad/WornGear.h"

#include "team.pb.h"

#include <algorithm>

// Equips players with equipment and endorsement cards.
namespace korvale::server {

GearList& wornBy(wire::Player& player, Gear gear) {
    return gear == Gear::AdCard ? *player.mutable_ad_cards() : *player.mutable_equips();
}

wire::AdditionInfo& pieceOf(wire::EnterGameRspMsg& state, Gear gear, const std::string& id) {
    GearList& bag = gear == Gear::AdCard ? *state.mutable_ad_card_bag() : *state.mutable_equip_bag();
    const auto piece = std::ranges::find(bag, id, &wire::AdditionInfo::id);
    if (piece == bag.end()) throw Refusal{errors::NoSuchThing};
    return *piece;
}

namespace {

// Finding nothing is normal, for example if the place was empty.
template <class Gone>
void takeOff(GearList& worn, Gone gone) {
    if (const auto at = std::ranges::find_if(worn, gone); at != worn.end()) worn.erase(at);
}

// Cards may take any place from 0 up to cardPlaces - 1. Equipment belongs in the one place that
// its configuration names, and without a configuration it fits nowhere.
bool fits(const wire::AdditionInfo& piece, Gear gear, std::int32_t place) {
    if (gear == Gear::AdCard) return place >= 0 && place < PlayerInfo::cardPlaces;
    const EquipConfigInfo* info = EquipConfig::instance().getConfig(piece.srcid());
    return info && info->pos == place;
}

void wear(wire::EnterGameRspMsg& state, const wire::ChangeAdditionGoodsMsg& change, Gear gear) {
    wire::Player* player = findPlayer(state, change.player_id());
    if (!player) throw Refusal{errors::NoSuchPlayer};
    // Clears the place first, so a change without a new piece is complete after this.
    takeOff(wornBy(*player, gear), [&](const auto& piece) { return piece.pos() == change.place(); });
    if (change.up().empty()) return;
    // A copy, so that setting the place below doesn't touch the bag.
    wire::AdditionInfo piece = pieceOf(state, gear, change.up());
    if (!fits(piece, gear, change.place())) throw Refusal{errors::NoSuchThing};
    // Takes the piece from whoever wears it, this player's other places included, so that it is
    // never worn twice.
    for (wire::Player& other : *state.mutable_players())
        takeOff(wornBy(other, gear), [&](const auto& worn) { return worn.id() == piece.id(); });
    piece.set_pos(change.place());
    *wornBy(*player, gear).Add() = piece;
}

void dress(RequestContext& context, const wire::PlayerAdditionGoodsReqMsg& request,
           wire::PlayerAdditionGoodsRspMsg& answer) {
    for (const auto& change : request.un_id_goods())
        wear(context.part<wire::EnterGameRspMsg>(), change, Gear(request.msg_type()));
    *answer.mutable_un_id_goods() = request.un_id_goods();
    answer.set_msg_type(request.msg_type());
}

const Feature outfits([](HandlerRegistry& on) { on.request(dress); });

}  // namespace
}  // namespace korvale::server
