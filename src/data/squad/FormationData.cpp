/*
 * Owns the club's players and experience cards, its formations and tactics, and the main and super
 * league line-ups. The state at log-in fills them, and later snapshots, pushes and answers change
 * them. Line-ups and lists share the same player records, so a change of a player is seen in both.
 * Changes that affect a line-up go through lineupChanged(), which compares it with what was last
 * reported and announces new bonds, the power and the change itself. Players must be read before
 * line-ups, because place() looks them up by id.
 */
#include "data/squad/FormationData.h"

#include "data/Notifiers.h"
#include "data/squad/PlayerMessages.h"
#include "data/tables/SmallTables.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/TacticsConfig.h"
#include "data/tables/texts/LanguageConfig.h"
#include "protocol/CommandIds.h"
#include "runtime/base/Contains.h"

#include "match.pb.h"
#include "team.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>
#include <iterator>
#include <tuple>

namespace korvale {
namespace {

constexpr std::int32_t bondCompletedText = 2022008;  // id of a text with the names of a player and a bond

auto sortKey(const PlayerPtr& player) {
    return PlayerConfig::sortKey(player->config, player->lv());
}

// Returns a text for each player and bond that is complete now, but wasn't before.
std::vector<std::string> newBonds(const LineupInfo& lineup, const std::vector<std::int32_t>& before,
                                  const std::vector<std::int32_t>& now) {
    std::vector<std::string> texts;
    // Only field players get texts, although the ids in `before` and `now` include the bench. A
    // card joining the bench can thus complete the bond of a player on the field.
    for (const PlayerPtr& player : lineup.players) {
        if (!player) continue;
        for (const FetterVo* fetter : FetterConfig::instance().getPlayerFetters(player->srcID, true))
            if (!fetter->isComplete(before) && fetter->isComplete(now))
                texts.push_back(LanguageConfig::instance().getHtmlText(bondCompletedText,
                                                                       std::array{player->config.name, fetter->name}));
    }
    return texts;
}

}  // namespace

FormationData::FormationData(const wire::EnterGameRspMsg& state) {
    readEntries(state.players(), [this](const wire::Player& player) { take(readPlayer<OwnGear>(player)); });
    // Sorted once here, because take() only appends.
    std::ranges::stable_sort(players_, {}, sortKey);
    readLineup(state);
    // Records the state at log-in without announcing it, so that the first real change is compared
    // with it.
    reported_[0] = {lineup_.fieldAndBenchPlayerSrcID(), lineup_.fightPower()};

    net().on<wire::GetSuperLeagueFormationInfoRspMsg>(scope_, [this](auto& answer) { setSuperLeagueLineup(answer); });
    net().on<wire::UpdatePlayerStatusRspMsg>(scope_, [this](const wire::UpdatePlayerStatusRspMsg& answer) {
        if (answer.err_code() != 0) return;
        for (const wire::PlayerStatus& entry : answer.players())
            if (const PlayerPtr player = findPlayer(entry.player_uuid())) player->status = entry.status();
    });
    // Medals add to the attributes of players in both line-ups, so a change of their number in the
    // bag can change the power.
    BagNotifier::e().onUpdateItemBg.connect(scope_, [this](std::int32_t id) {
        if (MedalConfig::instance().getMedal(id)) lineupsChanged();
    });
    ResyncNotifier::e().onStateReceived.connect(scope_,
                                                [this](const wire::EnterGameRspMsg& now) { applySnapshot(now); });
}

void FormationData::readLineup(const wire::EnterGameRspMsg& state) {
    // Formation levels are read before place(), which copies the level into the line-up. A
    // negative level counts as 0.
    for (const wire::FormInfo& form : state.format()) formations_[form.id()] = std::max(readLevel(form.lv()), 0);
    for (const wire::TacticsInfo& reported : state.tactics_info())
        (*tactics_)[reported.id()] = {readLevel(reported.lv()), reported.mastery()};
    lineup_.tacticsId = state.tactics_id();
    place(lineup_, state.lineup().form_id(), state.lineup().players(), state.lineup().substitution_players());
}

// Updates the players' records in place, because screens and line-ups point to them.
void FormationData::applySnapshot(const wire::EnterGameRspMsg& state) {
    // Collected first, because removePlayers() changes the lists searched here.
    std::vector<PlayerPtr> gone;
    for (const auto* cards : {&players_, &expCards_})
        std::ranges::copy_if(*cards, std::back_inserter(gone), [&](const PlayerPtr& player) {
            return !rt::contains(state.players(), player->id, &wire::Player::id);
        });
    if (!gone.empty()) removePlayers(gone);

    // Returns references, so the same tuple serves to compare two records and to assign one to the
    // other. Status and condition aren't part of it and stay as they are.
    const auto progress = [](PlayerInfo& player) {
        return std::tie(player.rawExp, player.star, player.stage, player.evolve, player.equips, player.cards);
    };
    readEntries(state.players(), [&](const wire::Player& reported) {
        // findCard() also searches the experience cards; without it, each of them would be taken
        // for a new one, and take() would throw.
        const PlayerPtr now = readPlayer<OwnGear>(reported), own = findCard(reported.id());
        if (!own) return addPlayer(now);
        if (progress(*own) == progress(*now)) return;
        progress(*own) = progress(*now);
        playerChanged(own);
    });
    // Comes after the loop, so that place() finds players who were added by this snapshot.
    readLineup(state);
    lineupChanged(lineup_);
}

std::vector<std::int32_t> FormationData::playerSrcIDs() const {
    std::vector<std::int32_t> ids;
    for (const PlayerPtr& player : players_) ids.push_back(player->srcID);
    return ids;
}

// Null for an unknown id and for an experience card, which findCard() finds.
PlayerPtr FormationData::findPlayer(std::string_view id) const {
    const auto at = std::ranges::find(players_, id, &PlayerInfo::id);
    return at == players_.end() ? nullptr : *at;
}

PlayerPtr FormationData::findCard(std::string_view id) const {
    const auto at = std::ranges::find(expCards_, id, &PlayerInfo::id);
    return at == expCards_.end() ? findPlayer(id) : *at;
}

PlayerPtr FormationData::holderOf(const GearInfo& gear) const {
    const auto at = std::ranges::find_if(players_, [&](const PlayerPtr& player) { return player->wears(gear); });
    return at == players_.end() ? nullptr : *at;
}

// The views point into the ids of the gear, so the set may be used only as long as these objects
// exist unchanged.
std::set<std::string_view> FormationData::wornGear() const {
    std::set<std::string_view> ids;
    for (const PlayerPtr& player : players_) {
        for (const auto& equip : player->equips)
            if (equip) ids.insert(equip->id);
        for (const auto& card : player->cards)
            if (card) ids.insert(card->id);
    }
    return ids;
}

// A formation that the server hasn't reported has level 0.
std::int32_t FormationData::formationLevel(std::int32_t formID) const {
    const auto at = formations_.find(formID);
    return at == formations_.end() ? 0 : at->second;
}

std::int32_t FormationData::countExpCards(std::int32_t srcID) const {
    return std::int32_t(std::ranges::count(expCards_, srcID, &PlayerInfo::srcID));
}

// Only universal cards whose quality and `famous` both match are returned.
std::vector<PlayerPtr> FormationData::expCardsFor(std::int32_t quality, std::int32_t famous) const {
    std::vector<PlayerPtr> cards = expCards_;
    std::erase_if(cards, [&](const PlayerPtr& card) {
        return !card->isUniversal() || card->config.quality != quality || card->config.famous != famous;
    });
    return cards;
}

std::vector<PlayerPtr> FormationData::freePlayers(bool dropSameSource, bool superLeague, const PlayerInfo* keep) const {
    // Until the super league's line-up is loaded, nobody plays in it, so all players are free.
    if (superLeague && !superLeague_) return players_;
    const LineupInfo& lineup = superLeague ? *superLeague_ : lineup_;
    std::vector<PlayerPtr> free = players_;
    std::erase_if(free, [&](const PlayerPtr& player) {
        // Another card with the source id of a line-up player is normally dropped with
        // dropSameSource. It stays if `keep` has that source id too: when `keep` is a line-up
        // player with source 101, a second card of 101 is offered in his place. Cards that are in
        // the line-up themselves are dropped in any case.
        const bool copyStays = !dropSameSource || (keep && keep->srcID == player->srcID);
        return lineup.containsPlayer(*player) || (!copyStays && lineup.containsSrcID(player->srcID));
    });
    return free;
}

// Goes beyond freePlayers() by also leaving out those in the super league's line-up, if it is
// loaded.
std::vector<PlayerPtr> FormationData::sparePlayers() const {
    std::vector<PlayerPtr> spare = freePlayers();
    std::erase_if(spare,
                  [this](const PlayerPtr& player) { return superLeague_ && superLeague_->containsPlayer(*player); });
    return spare;
}

// Throws BadEntry for an id that is already in the list, before anything is changed. It doesn't
// sort or announce; addPlayer() does both.
void FormationData::take(PlayerPtr player) {
    std::vector<PlayerPtr>& list = player->isExpCard() ? expCards_ : players_;
    if (rt::contains(list, player->id, &PlayerInfo::id))
        throw BadEntry(player->isExpCard() ? "经验卡已存在" : "球员已存在");
    list.push_back(std::move(player));
}

void FormationData::addPlayer(PlayerPtr player) {
    // Passes a copy of the pointer, because the announcement below still needs it.
    take(player);
    std::ranges::stable_sort(players_, {}, sortKey);
    announce(TeamNotifier::e().onAddPlayer, player);
}

// The argument mustn't be one of the two lists themselves, as they shrink during the loop.
// Line-ups aren't touched: applySnapshot() places the main one anew afterwards.
void FormationData::removePlayers(const std::vector<PlayerPtr>& players) {
    for (const PlayerPtr& player : players) std::erase(player->isExpCard() ? expCards_ : players_, player);
    announce(TeamNotifier::e().onDelPlayers, players);
}

// Changes one number of a player's progress, chosen by the member pointer. False means that no
// such player exists; setting the value he already has returns true without an event.
bool FormationData::set(std::string_view id, std::int32_t PlayerInfo::*progress, std::int32_t value) {
    const PlayerPtr player = findPlayer(id);
    if (!player) return false;
    if (std::exchange((*player).*progress, value) != value) playerChanged(player);
    return true;
}

void FormationData::playerChanged(const PlayerPtr& player) {
    // The sort key depends on the level, so progress can move the player in the list.
    std::ranges::stable_sort(players_, {}, sortKey);
    const bool plays = lineup_.containsPlayer(*player);
    if (plays) lineupChanged(lineup_);
    // If he plays in both line-ups, the second report is quiet, so that the player doesn't see the
    // same bond and a change of power twice.
    if (superLeague_ && superLeague_->containsPlayer(*player)) lineupChanged(*superLeague_, plays);
    announce(TeamNotifier::e().onUpdatePlayer, player);
}

// Unknown ids leave their slots empty.
void FormationData::place(LineupInfo& lineup, std::int32_t formID, const auto& field, const auto& bench) const {
    lineup.formID = formID;
    lineup.formLv = formationLevel(formID);
    // Emptied first, because the message may list fewer players than there are slots; surplus ones
    // are ignored.
    lineup.players = {};
    lineup.benchPlayers.clear();
    for (std::size_t slot = 0; slot < lineup.players.size() && slot < std::size_t(field.size()); ++slot)
        lineup.players[slot] = findPlayer(field.Get(int(slot)));
    // Unlike on the field, an unknown id leaves no gap here, so the following bench players move
    // up.
    for (const std::string& id : bench)
        if (PlayerPtr player = findPlayer(id)) lineup.benchPlayers.push_back(std::move(player));
}

void FormationData::setSuperLeagueLineup(const wire::GetSuperLeagueFormationInfoRspMsg& answer) {
    // A failed or empty answer keeps the line-up as it was, possibly not loaded at all.
    if (answer.err_code() != 0 || answer.online_player().empty()) return;
    // The condition is stored before lineupChanged() below computes the power.
    for (const wire::PlayersVitInfo& entry : answer.player_vit_info())
        if (const PlayerPtr player = findPlayer(entry.uid())) player->vit = entry.vit();
    // The line-up gets the same tactics_ as this class, so later changes of levels and mastery
    // reach it.
    if (!superLeague_) superLeague_.emplace(LineupInfo::Kind::SuperLeague, tactics_);
    superLeague_->tacticsId = answer.tactics_id();
    place(*superLeague_, answer.formation_id(), answer.online_player(), answer.substitution_player());
    // Must follow place(), which sets the level of the player's own formation; the answer brings
    // the level that applies in the super league.
    superLeague_->formLv = readLevel(answer.formation_level());
    reported_[1] = {};  // a line-up loaded from the server isn't reported as a change
    lineupChanged(*superLeague_);
}

void FormationData::lineupChanged(LineupInfo& lineup, bool quiet) {
    // Index 0 is the main line-up, 1 that of the super league.
    Reported& reported = reported_[lineup.isSuperLeague()];
    // Replaced even when quiet, so that a bond completed now isn't announced by a later call.
    const std::vector<std::int32_t> before = std::exchange(reported.present, lineup.fieldAndBenchPlayerSrcID());
    // An empty `before` means that nothing was reported yet, so existing bonds aren't presented as
    // new.
    if (!quiet && !before.empty())
        for (const std::string& text : newBonds(lineup, before, reported.present))
            announce(TipNotifier::e().onTip, text);
    const std::int32_t power = lineup.fightPower();
    // A power of 0 stands for nothing reported yet: the first value is only stored. After that, a
    // rise from 500 to 520 is announced with both numbers.
    if (reported.power == 0)
        reported.power = power;
    else if (!quiet && power != reported.power)
        announce(LineupNotifier::e().onFightPower, std::cref(lineup), std::exchange(reported.power, power), power);
    announce(LineupNotifier::e().onChangeLineup, std::cref(lineup));
}

void FormationData::lineupsChanged() {
    lineupChanged(lineup_);
    // Quiet, because the cause is the same as for the main line-up.
    if (superLeague_) lineupChanged(*superLeague_, true);
}

void FormationData::changeLineup(const FormationLayout::Slots<PlayerPtr>& field, const std::vector<PlayerPtr>& bench,
                                 std::int32_t formID, Done done, bool superLeague, std::int32_t tacticsId) {
    wire::FormationPlayerReqMsg request;
    for (const PlayerPtr& player : field)
        if (player) request.add_player_ids()->set_player_id(player->id);
    // Bench entries mustn't be null; on the field, null marks an empty slot.
    for (const PlayerPtr& player : bench) request.add_fetter_player_ids(player->id);
    request.set_formation_id(formID);
    request.set_tactics_id(tacticsId);

    // Captures copies, because it runs when the answer arrives and the arguments may be gone by
    // then.
    const auto apply = [this, field, bench, formID, superLeague, tacticsId](const wire::FormationPlayerRspMsg&) {
        if (superLeague && !superLeague_) superLeague_.emplace(LineupInfo::Kind::SuperLeague, tactics_);
        LineupInfo& lineup = superLeague ? *superLeague_ : lineup_;
        lineup.formID = formID;
        lineup.formLv = formationLevel(formID);
        lineup.players = field;
        lineup.benchPlayers = bench;
        // The main line-up keeps its tactics here; useTactics() changes them.
        if (superLeague) lineup.tacticsId = tacticsId;
        lineupChanged(lineup);
        if (superLeague) return;
        // On the server, the super league's line-up is the main one until the player saves another.
        const ProtocolManager::BackgroundRequests inBackground;
        // `inBackground` has to be alive during this call to apply to the request.
        requestSuperLeagueLineup();
    };
    // Both line-ups use the same message, so the command alone tells the server which one to
    // change.
    const int command = superLeague ? RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ : RequestCmd::FORMATION_PLAYER_REQ;
    ask(request, apply, std::move(done), {.command = command});
}

void FormationData::upgradeFormation(std::int32_t formID, Done done) {
    wire::FormationUpReqMsg request;
    request.set_formation_id(formID);
    const auto apply = [this, formID](const wire::FormationUpRspMsg&) {
        // The answer carries no level, so it is counted up here. A formation not yet in the map
        // starts at 0 and becomes 1. The price is looked up by the level reached: going from 3 to
        // 4 spends the entry for 4.
        const std::int32_t level = ++formations_[formID];
        const auto* price = FormationConfig::instance().getUpConsume(level);
        if (price) BagData::instance().spend(*price);
        const bool plays = lineup_.formID == formID;
        if (plays) {
            // Line-ups hold their own copy of the level, so it must be updated before the power is
            // computed.
            lineup_.formLv = level;
            announce(LineupNotifier::e().onFormationUp, formID);
            lineupChanged(lineup_);
        }
        if (superLeague_ && superLeague_->formID == formID) {
            superLeague_->formLv = level;
            // Quiet only if the main line-up uses the formation too and has already reported the
            // change.
            lineupChanged(*superLeague_, plays);
        }
    };
    ask(request, apply, std::move(done));
}

void FormationData::requestTacticsMastery(Done done) {
    const auto apply = [this](const wire::TacticsMasteryRspMsg& answer) {
        for (const wire::TacticsMasteryInfos& reported : answer.tactics_infos())
            (*tactics_)[reported.id()] = {readLevel(reported.lv()), reported.mastery()};
        lineupsChanged();
    };
    ask(wire::TacticsMasteryReqMsg(), apply, std::move(done), {.errorBox = false});
}

void FormationData::unlockTactics(std::int32_t tacticsId, Done done) {
    wire::TacticsUnLockReqMsg request;
    request.set_id(tacticsId);
    const auto apply = [this, tacticsId](const wire::TacticsUnLockRspMsg&) {
        (*tactics_)[tacticsId] = {};
        // The costs are deducted from the local bag after the server has agreed; tactics without
        // an entry cost nothing.
        if (const auto* unlock = TacticsConfig::instance().getUnlock(tacticsId))
            BagData::instance().spend(unlock->consumes);
    };
    ask(request, apply, std::move(done));
}

void FormationData::upgradeTactics(std::int32_t tacticsId, Done done) {
    wire::TacticsUpReqMsg request;
    request.set_id(tacticsId);
    const auto apply = [this, tacticsId](const wire::TacticsUpRspMsg&) {
        // As with formations, the new level selects the costs. The increase reaches both line-ups
        // through the shared tactics_.
        const std::int32_t lv = ++(*tactics_)[tacticsId].lv;
        if (const auto* level = TacticsConfig::instance().getUp(tacticsId, lv))
            BagData::instance().spend(level->consumes);
        lineupsChanged();
    };
    ask(request, apply, std::move(done));
}

void FormationData::useTactics(std::int32_t tacticsId, Done done) {
    wire::LineupTacticsChangeReqMsg request;
    request.set_id(tacticsId);
    const auto apply = [this, tacticsId](const wire::LineupTacticsChangeRspMsg&) {
        // Only the main line-up changes; the super league's tactics are saved with changeLineup().
        lineup_.tacticsId = tacticsId;
        lineupChanged(lineup_);
    };
    ask(request, apply, std::move(done));
}

void FormationData::requestSuperLeagueLineup() {
    // setSuperLeagueLineup() applies the answer.
    ask(wire::GetSuperLeagueFormationInfoReqMsg(), [](const wire::GetSuperLeagueFormationInfoRspMsg&) {}, {},
        {.errorBox = false});
}

void FormationData::requestPlayerStatus(std::int32_t type) {
    wire::UpdatePlayerStatusReqMsg request;
    request.set_type(type);
    // Sent without a callback: the constructor's handler writes the statuses into the players.
    net().send(request);
}

std::string FormationData::formationName(std::int32_t formID, std::string_view separator) {
    if (!FormationLayout::getPositions(formID)) return {};
    // Splits the id into its three digits: 442 with the separator "-" becomes "4-4-2". An id
    // without a layout has returned an empty name above.
    return fmt::format("{}{}{}{}{}", formID / 100, separator, formID / 10 % 10, separator, formID % 10);
}

}  // namespace korvale
