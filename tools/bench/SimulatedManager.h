#pragma once

#include "data/Goods.h"
#include "server/net/Client.h"
#include "server/world/Game.h"

#include "account.pb.h"
#include "match.pb.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace korvale::bench {

// The playing times of a simulated person, and the limits of a day.
struct Habits {
    std::vector<int> hours;  // of the day at which he logs in
    int everyDays = 1;       // logs in every n days
    int matchesADay = 1000;  // limit
    bool buys = true;        // spends diamonds
};

// Simulates a person by the requests that a client sends: founds a club, collects every reward, fields and trains the
// best eleven, spends the income, and plays every match that can be won. Pays no money.
class SimulatedManager {
public:
    explicit SimulatedManager(Habits habits);

    std::int64_t now() const { return game_.now(); }

    void spend(std::int64_t day);  // logs in at the hours of its habits and plays; `day`: its midnight

    std::int32_t level();
    std::int32_t power();
    std::int32_t count(std::int32_t goods);
    using Income = std::map<std::int32_t, std::int64_t>;                         // by `ObtainSource`
    const Income& incomeOf(std::int32_t goods) { return line_->income[goods]; }  // since the first day
    int matches() const { return matches_; }                                     // today

    // Returns the number of beaten clubs for each `CopyKind`, and the stars of the career.
    std::map<int, int> beaten();
    int stars();

private:
    struct Line : server::Client {
        void send(int id, google::protobuf::Message& message) override;
        void close() override {}
        int errCode = 0;
        wire::RankChallengeListRspMsg ladder;
        std::map<std::int32_t, Income> income;
    };

    int ask(const google::protobuf::Message& request);  // returns the error code
    wire::EnterGameRspMsg& state() { return game_.part<wire::EnterGameRspMsg>(*account_); }
    auto& clubs() { return *game_.part<wire::LeagueClubListRspMsg>(*account_).mutable_league_clubs(); }
    std::vector<std::string> eleven();  // sorted by training, the least trained first

    void foundClub();
    void visit();
    void takeGifts();
    void takeTasks();
    void takeStarAwards();

    void scout();
    void compose();
    void lineUp();
    void train();
    void raise(const std::string& player);
    void wear();
    void strengthen();
    void sellSpares();

    bool mayPlay() const { return matches_ < habits_.matchesADay; }
    void playCareer(bool onlyNew);
    void playCopies();
    void climb();

    const Habits habits_;
    server::Game game_;
    std::shared_ptr<Line> line_ = std::make_shared<Line>();
    server::Account* account_ = nullptr;
    int matches_ = 0;
};

}  // namespace korvale::bench
