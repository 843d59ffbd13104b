#pragma once

#include "data/Model.h"
#include "data/squad/LineupInfo.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

namespace wire {
class EnterGameRspMsg;
class GetSuperLeagueFormationInfoRspMsg;
}  // namespace wire

namespace korvale {

// The club's players, formations, tactics and line-ups. BagData must be created first.
class FormationData : public Model<FormationData> {
public:
    explicit FormationData(const wire::EnterGameRspMsg& state);

    const std::vector<PlayerPtr>& players() const { return players_; }  // the best ones first
    std::vector<std::int32_t> playerSrcIDs() const;
    const std::vector<PlayerPtr>& expCards() const { return expCards_; }
    // The super league's line-up if it is requested and exists, else the main one.
    LineupInfo& lineup(bool superLeague = false) { return superLeague && superLeague_ ? *superLeague_ : lineup_; }
    // Null until it has arrived. The screens of the super league request it; the answer is applied here.
    LineupInfo* superLeagueLineup() { return superLeague_ ? &*superLeague_ : nullptr; }

    PlayerPtr findPlayer(std::string_view id) const;         // not for experience cards
    PlayerPtr findCard(std::string_view id) const;           // players and experience cards
    PlayerPtr holderOf(const GearInfo& gear) const;          // the player who wears it, or null
    std::set<std::string_view> wornGear() const;             // the unique ids of all worn gear
    std::int32_t formationLevel(std::int32_t formID) const;  // 0: not owned
    std::int32_t countExpCards(std::int32_t srcID) const;
    std::vector<PlayerPtr> expCardsFor(std::int32_t quality = 4, std::int32_t famous = 0) const;

    // Players outside a line-up. `dropSameSource` leaves out copies of the line-up's players, except copies of `keep`.
    std::vector<PlayerPtr> freePlayers(bool dropSameSource = false, bool superLeague = false,
                                       const PlayerInfo* keep = nullptr) const;

    std::vector<PlayerPtr> sparePlayers() const;  // players in neither line-up

    void addPlayer(PlayerPtr player);  // throws BadEntry if the club has the card already
    void removePlayers(const std::vector<PlayerPtr>& players);

    // Change a player's progress and notify the screens. Return false if the club doesn't have the player.
    bool setStar(std::string_view id, std::int32_t star) { return set(id, &PlayerInfo::star, star); }
    bool setEvolve(std::string_view id, std::int32_t evolve) { return set(id, &PlayerInfo::evolve, evolve); }
    bool setStage(std::string_view id, std::int32_t stage) { return set(id, &PlayerInfo::stage, stage); }
    bool setExp(std::string_view id, std::int32_t exp) { return set(id, &PlayerInfo::rawExp, exp); }
    void playerChanged(const PlayerPtr& player);  // also call this after a change of gear

    // Requests. Their answers change the line-ups and apply the costs.
    void changeLineup(const FormationLayout::Slots<PlayerPtr>& field, const std::vector<PlayerPtr>& bench,
                      std::int32_t formID, Done done = {}, bool superLeague = false, std::int32_t tacticsId = 1);
    void upgradeFormation(std::int32_t formID, Done done = {});
    void requestTacticsMastery(Done done = {});
    void unlockTactics(std::int32_t tacticsId, Done done = {});
    void upgradeTactics(std::int32_t tacticsId, Done done = {});
    void useTactics(std::int32_t tacticsId, Done done = {});  // in the main line-up
    void requestSuperLeagueLineup();
    void requestPlayerStatus(std::int32_t type);

    // Announces a changed line-up and, unless `quiet`, new bonds and the new fighting power.
    void lineupChanged(LineupInfo& lineup, bool quiet = false);

    // "4-4-2"; empty if there is no such formation.
    static std::string formationName(std::int32_t formID, std::string_view separator = "-");

private:
    struct Reported {  // the last reported state of a line-up
        std::vector<std::int32_t> present;
        std::int32_t power = 0;
    };
    void take(PlayerPtr player);
    void readLineup(const wire::EnterGameRspMsg& state);  // with formations and tactics
    void applySnapshot(const wire::EnterGameRspMsg& state);
    bool set(std::string_view id, std::int32_t PlayerInfo::*progress, std::int32_t value);
    void setSuperLeagueLineup(const wire::GetSuperLeagueFormationInfoRspMsg& answer);
    void place(LineupInfo& lineup, std::int32_t formID, const auto& field, const auto& bench) const;
    void lineupsChanged();

    std::vector<PlayerPtr> players_, expCards_;
    std::map<std::int32_t, std::int32_t> formations_;  // levels by id
    std::shared_ptr<TacticsTable> tactics_ = std::make_shared<TacticsTable>();
    LineupInfo lineup_{LineupInfo::Kind::Main, tactics_};
    std::optional<LineupInfo> superLeague_;
    Reported reported_[2];  // main, super league
};

}  // namespace korvale
