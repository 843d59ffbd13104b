#pragma once

#include "data/tables/squad/FormationLayout.h"
#include "server/match/MatchSetup.h"
#include "server/net/DownloadMode.h"

#include "match.pb.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace kept {
class Match;
class Watched;
}  // namespace kept

namespace korvale::server {

class Game;

namespace match {
struct Record;
}

// A team in a match. Its players have ids of the player table.
struct Side {
    std::int32_t userId = 0;  // 0: a club of the game tables
    std::string name, icon;
    std::int32_t level = 1, vipLevel = 0;
    std::int32_t formation = FormationLayout::defaultFormation, formationLevel = 1;
    std::int32_t tactics = 0;  // id; each match raises the manager's mastery of them
    match::Attitude attitude = match::Attitude::Balanced;
    std::vector<wire::PlayerIdInfo> players{};  // in slot order
    double strength = 0;                        // fighting power
    std::int32_t kit = 0;
};

// A team's statistics in a match.
struct TeamResult {
    int goals = 0, firstHalfGoals = 0;
    std::vector<std::int32_t> scorers{};  // player ids, one per goal, in order
    std::vector<std::int32_t> assists{};
    int possession = 50;  // percent
    int onTarget = 0;
};

struct Result {
    std::string battleId;
    TeamResult home{}, away{};
    bool forwardOpened = false;  // a forward of the home side scored the first goal

    bool won() const { return home.goals > away.goals; }  // by the home side
    // Stars for a match without missions: the goal difference, at most 3.
    int stars() const { return won() ? std::min(home.goals - away.goals, 3) : 0; }
};

// Plays matches and serves their records. A match's id is its random seed.
class Battles {
public:
    explicit Battles(Game& game) : game_(game) {}

    // Simulates the match, and counts its result from the record that clients replay.
    Result play(const Side& home, const Side& away);
    // Random goals of a side, from both fighting powers. For matches without a record.
    int quickGoals(double own, double other);

    // Only the newest matches can be replayed. keep() preserves a match until forgetKept() is called.
    void keep(const std::string& id);
    void forgetKept();

    // The record of a match for the client; empty if it no longer exists.
    std::optional<wire::BattleProcessRspMsg> find(const std::string& id);
    std::optional<std::string> segmentFile(const std::string& id, int number);  // from 1 on

    // Replaces a player for the rest of a match that the home side's manager is watching; the score stays. Returns
    // false if the player isn't on the pitch, or the substitute already is.
    bool substitute(const kept::Watched& watched, std::int32_t player, const wire::PlayerIdInfo& by);

    TeamResult homeFigures(const std::string& id);  // after substitutions; empty if the match no longer exists

    DownloadMode segmentMode = DownloadMode::whole;  // of the segment files

    std::string address;  // base URL of the segment files

private:
    using RecordPtr = std::shared_ptr<const match::Record>;
    kept::Match* keptMatch(const std::string& id);
    RecordPtr recordOf(const kept::Match& match);

    Game& game_;
    std::map<std::int32_t, RecordPtr> recordCache_;  // by match id; others are simulated again
};

// Draws the goals, scorers and assistants of a match. The match itself is simulated when a client requests its record,
// which names the same scorers. For matches that nobody starts himself: substitutes can't score in them.
Result simulateScore(Game& game, const Side& home, const Side& away);
// Draws scorers and assistants for a side's goals, mostly forwards.
void addScorers(Game& game, const Side& side, TeamResult& figures);

}  // namespace korvale::server
