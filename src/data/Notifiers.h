#pragma once

#include "data/Booking.h"
#include "engine/Notifier.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The hubs on which the player's state tells of its changes: everything is booked before anybody hears of it.
//
//     BagNotifier::e().onUpdatePropBag.connect(scope_, [this](std::int32_t id) { … });
//     announce(BagNotifier::e().onUpdatePropBag, goods::Euro);
namespace korvale {

class LineupInfo;
struct Obtained;
struct PlayerInfo;
using PlayerPtr = std::shared_ptr<PlayerInfo>;

struct BagNotifier : Notifier<BagNotifier> {
    rt::Signal<std::int32_t> onUpdatePropBag;               // a currency or another value of the account
    rt::Signal<std::int32_t> onUpdateItemBg;                // an item, a sponsor's chip, a medal or a cup
    rt::Signal<std::int32_t> onUpdatePlayerChipBag;         // pieces of a player's card
    rt::Signal<const std::string&> onUpdatePlayerEquipBag;  // equipment or an endorsement card, by its own id
};

// Goods that the server has granted, in one piece; their bags tell of them too.
struct ObtainNotifier : Notifier<ObtainNotifier> {
    rt::Signal<const Obtained&> onObtain;
    rt::Signal<const Obtained&> onRechargeSuccess;  // of these, what a payment has brought
};

// The user himself.
struct UserNotifier : Notifier<UserNotifier> {
    rt::Signal<std::int32_t> onUserLvUpgrade, onVIPUpgrade;  // the new level
    rt::Signal<const std::string&> onUpdateName;
};

// The club's players.
struct TeamNotifier : Notifier<TeamNotifier> {
    rt::Signal<const PlayerPtr&> onAddPlayer, onUpdatePlayer;
    rt::Signal<const std::vector<PlayerPtr>&> onDelPlayers;
};

struct LineupNotifier : Notifier<LineupNotifier> {
    rt::Signal<const LineupInfo&> onChangeLineup;
    rt::Signal<std::int32_t> onFormationUp;                                  // the formation's id
    rt::Signal<const LineupInfo&, std::int32_t, std::int32_t> onFightPower;  // what it was, what it is now
};

// Short texts that float over the game, in markup.
struct TipNotifier : Notifier<TipNotifier> {
    rt::Signal<const std::string&> onTip;
};

}  // namespace korvale
