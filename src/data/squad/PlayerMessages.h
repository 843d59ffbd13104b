/*
 * Builds players and line-ups from messages, with a template parameter that decides where the gear
 * comes from. readPlayer() copies the progress and then has OwnGear or OthersGear supply the
 * object for each slot; readLineup() calls it for each player of another club. Since OwnGear looks
 * pieces up by id, the bags must be filled before own players are read.
 */
#pragma once

#include "data/Entries.h"
#include "data/bags/BagData.h"
#include "data/squad/LineupInfo.h"

#include "account.pb.h"

#include <cstddef>
#include <memory>

// Reads players from messages. Several types of messages contain players, with the same fields.
namespace korvale {

// Finds the gear of own players in the bags. A piece that is missing there leaves its slot empty.
struct OwnGear {
    static auto equip(const auto& worn) { return BagData::instance().playerEquipBag.getItem(worn.id()); }
    static auto card(const auto& worn) { return BagData::instance().adCardBag.getItem(worn.id()); }
};

// Creates the pieces from the message itself, as the user's bags don't hold the gear of others.
struct OthersGear {
    template <class Gear>
    static auto make(const auto& worn) {
        return std::make_shared<Gear>(worn.id(), worn.srcid(), worn.level(), worn.refine_level());
    }
    static auto equip(const auto& worn) { return make<PlayerEquipInfo>(worn); }
    static auto card(const auto& worn) { return make<AdCardItemInfo>(worn); }
};

// Own players need readPlayer<OwnGear>; the default would give them separate copies of their gear.
template <class Gear = OthersGear, class Message>
PlayerPtr readPlayer(const Message& message) {
    auto player = std::make_shared<PlayerInfo>(message.srcid(), message.id());
    player->rawExp = message.exp();
    player->star = readLevel(message.star());
    player->stage = readLevel(message.stage());
    player->status = message.status();
    player->evolve = readLevel(message.evolve());
    const auto wear = [](auto& places, int first, const auto& pieces, auto make) {
        readEntries(pieces, [&](const auto& worn) {
            // One check covers both ends: position 0 with `first` 1 gives -1, which becomes a huge
            // unsigned number. The 64-bit subtraction can't overflow.
            const auto place = std::size_t(std::int64_t(worn.pos()) - first);
            if (place >= places.size()) throw BadEntry(fmt::format("no slot {} for {}", worn.pos(), worn.id()));
            places[place] = make(worn);
        });
    };
    // Equipment positions count from 1, card positions from 0.
    wear(player->equips, 1, message.equips(), [](const auto& worn) { return Gear::equip(worn); });
    wear(player->cards, 0, message.ad_cards(), [](const auto& worn) { return Gear::card(worn); });
    return player;
}

// Reads another user's line-up. The message has no bench.
inline LineupInfo readLineup(const wire::UserInfoMsg& user, const wire::UserTacticsMsg& tactics) {
    LineupInfo lineup(LineupInfo::Kind::OtherClub);
    lineup.formID = user.form_info().id();
    lineup.formLv = readLevel(user.form_info().lv());
    lineup.tacticsId = tactics.tactics_id();
    for (const wire::TacticsInfoMsg& entry : tactics.tactics_info())
        (*lineup.tactics)[entry.id()] = {readLevel(entry.lv()), entry.mastery()};
    auto slot = lineup.players.begin();
    readEntries(user.online_players(), [&](const wire::PlayerMsg& message) {
        // `slot` advances even for a player who can't be read, so those after him keep their
        // places: if the second of three is bad, the third is still in the third slot.
        if (slot == lineup.players.end()) throw BadEntry("more players than slots");
        const auto place = slot++;  // stays empty if readPlayer() throws
        *place = readPlayer(message);
    });
    return lineup;
}

}  // namespace korvale
