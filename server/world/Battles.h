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

// One team of a match. Its players are those of the player table, or of the computer's clubs.
struct Side {
    std::int32_t userId = 0;  // 0: a club of the computer
    std::string name, icon;
    std::int32_t level = 1, vipLevel = 0;
    std::int32_t formation = FormationLayout::defaultFormation, formationLevel = 1;
    match::Attitude attitude = match::Attitude::Balanced;
    std::vector<wire::PlayerIdInfo> players{};  // in slot order
    double strength = 0;                        // fighting power
    std::int32_t kit = 0;
};

// The figures of one side in a match.
struct TeamResult {
    int goals = 0, firstHalfGoals = 0;
    std::vector<std::int32_t> scorers{};  // by the player table, one for each goal in their order
    std::vector<std::int32_t> assists{};
    int possession = 50;  // percent
    int shots = 0, onTarget = 0, passes = 0, interceptions = 0;
};

struct Result {
    std::string battleId;
    TeamResult home{}, away{};
    bool forwardOpened = false;  // the first goal was one of the home side's forwards'

    bool won() const { return home.goals > away.goals; }  // by the home side
    // The stars of a match without missions: by how many goals it was won.
    int stars() const { return won() ? std::min(home.goals - away.goals, 3) : 0; }
};

// All matches. Whoever needs a result says who plays against whom; the match's id is the seed of all that happens in
// it, and the client is shown the very course that the result was counted from.
class Battles {
public:
    explicit Battles(Game& game) : game_(game) {}

    Result play(const Side& home, const Side& away);
    // The goals of a side in a match that nobody will watch, by both fighting powers.
    int quickGoals(double own, double other);

    // A match can be watched again as long as it is one of the newest ones, or kept until all of these are forgotten.
    void keep(const std::string& id);
    void forgetKept();

    // The record of a match, as clients ask for it by its id.
    std::optional<wire::BattleProcessRspMsg> find(const std::string& id);
    std::optional<std::string> segmentFile(const std::string& id, int number);  // from 1 on

    // Change what is still to come of a match that its home side's manager watches. The score stands; who asks for the
    // record again gets the new one. False when the player isn't on the pitch, or the substitute is.
    bool substitute(const kept::Watched& watched, std::int32_t player, const wire::PlayerIdInfo& by);
    void changeTactics(const kept::Watched& watched, match::Attitude attitude);  // for the second half

    DownloadMode delivery = DownloadMode::whole;  // of the segments' files

    std::string address;  // under which clients fetch the segments; set by who serves them

private:
    using Recorded = std::shared_ptr<const match::Record>;
    kept::Match* keptMatch(const std::string& id);
    Recorded recordOf(const kept::Match& match);

    Game& game_;
    std::map<std::int32_t, Recorded> recordCache_;  // by the id; others are worked out again
};

// The result of a match that hardly anybody will watch: just id and goals. Its course is worked out when somebody asks
// for it.
Result simulateScore(Game& game, const Side& home, const Side& away);

}  // namespace korvale::server
