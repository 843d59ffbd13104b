#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <memory>
#include <set>

#include "account.pb.h"
#include "data/tables/FormationLayout.h"
#include "data/tables/GameTables.h"
#include "match.pb.h"
#include "protocol/CommandTable.h"
#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "server/Belongings.h"
#include "server/Client.h"
#include "server/Game.h"
#include "shop.pb.h"
#include "team.pb.h"
#include "tools/bench/Bench.h"

// Thirty days of a manager who plays four times a day: he spends what he earns on his best eleven and goes as far as it
// leads him. Each line tells how far he is by the evening, and what has opened that day.
namespace korvale::bench {
namespace {

using namespace server;

constexpr std::int64_t kHour = 3'600'000;
constexpr std::int32_t kMatchEnergy = 6;
constexpr int kCardsAtOnce = 6;
constexpr std::int32_t kScouts = 3;  // besides the one who brings ten

struct Line : Client {
    void send(int id, google::protobuf::Message& message) override {
        answers[id].reset(message.New());
        answers[id]->CopyFrom(message);
    }
    void close() override {}
    std::map<int, std::unique_ptr<google::protobuf::Message>> answers;
};

class Walker {
public:
    Walker() : game_({rt::sourceFolder() + "/configs", {}, 120}, [](std::int64_t, const std::function<void()>&) {}) {
        game_.random.seed(7);
        wire::LoginReqMsg logIn;
        logIn.set_session(*game_.accounts.admit("walker", "secret"));
        ask(logIn);
        account_ = line_->account;
        game_.calendar.set(game_.now() / (24 * kHour) * 24 * kHour + 24 * kHour);
    }

    void run(int days) {
        fmt::print("  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", "day", "level", "power", "clubs", "stars",
                   "matches", "euro", "diamonds", "opened");
        const std::int64_t start = game_.now();
        for (int day = 1; day <= days; ++day) {
            matches_ = 0;
            for (const int hour : {0, 4, 10, 14}) {  // 8, 12, 18 and 22 o'clock where the players live
                game_.calendar.set(start + (std::int64_t(day) * 24 + hour) * kHour);
                ask(wire::EnterGameReqMsg());
                visit();
            }
            tell(day);
        }
    }

private:
    int ask(const google::protobuf::Message& request) {
        const int id = CommandTable::requestIds(*request.GetDescriptor()).front();
        line_->answers.clear();
        try {
            game_.receive(line_, id, request);
        } catch (const std::exception& e) {
            fmt::print("  {}: {}\n", request.GetDescriptor()->name(), e.what());
            return -1;
        }
        for (const auto& [command, answer] : line_->answers)
            if (const auto* code = answer->GetDescriptor()->FindFieldByName("err_code"))
                if (const int error = answer->GetReflection()->GetInt32(*answer, code)) return error;
        return 0;
    }

    wire::EnterGameRspMsg& state() { return game_.part<wire::EnterGameRspMsg>(*account_); }
    auto& clubs() { return *game_.part<wire::LeagueClubListRspMsg>(*account_).mutable_league_clubs(); }
    std::int32_t count(std::int32_t goods) {
        const auto& bag = state().prop_bag();
        const auto at = std::ranges::find(bag, goods, &wire::ItemInfo::id);
        return at == bag.end() ? 0 : at->num();
    }

    void visit() {
        scout();
        takeStarAwards();
        train();
        lineUp();
        playCopies();
        for (int i = 0; i < 60 && count(goods::Energy) >= kMatchEnergy && playOne(); ++i) ++matches_;
        takeStarAwards();
        train();
    }

    // Every free draw, and ten at once for whatever diamonds he has.
    void scout() {
        const auto draw = [this](std::int32_t kind, bool diamonds) {
            wire::ScoutReqMsg request;
            request.set_type_id(kind);
            request.set_is_gold(diamonds);
            return ask(request) == 0;
        };
        for (std::int32_t kind = 0; kind < kScouts; ++kind) draw(kind, false);
        while (draw(kScouts, true)) {
        }
    }

    // The copies that share their challenges, at the hardest club that is near the eleven's strength.
    void playCopies() {
        const std::int32_t power = powerOf(state()), level = levelOf(state());
        const auto play = [&](std::int32_t kind, auto& table) {
            std::int32_t best = 0;
            for (const auto& club : table)
                if (club.levelLimit <= level && club.fightingCapacity <= power) best = club.id;
            wire::ChallengeOtherClubReqMsg request;
            request.set_league_type(kind);
            request.set_club_id(best);
            for (int i = 0; best && i < 3 && ask(request) == 0; ++i) ++matches_;
        };
        play(1, ExcellentConfig::instance().getExcellents());
        play(2, KingConfig::instance().getKingClubs());
        play(3, TopBattleConfig::instance().topClubs());
    }

    // The next club where the eleven is near its strength, else whatever has stars or goods to give.
    bool playOne() {
        const std::int32_t power = powerOf(state()), level = levelOf(state());
        const auto able = [&](const wire::LeagueClub& entry) {
            const LeagueClubVo* club = LeagueConfig::instance().getClub(entry.club_id());
            return club && club->level <= level && entry.challenge_times() < club->challengeCount &&
                   club->fightingCapacity * 0.85 <= power;
        };
        for (int i = clubs().size() - 1; i >= 0; --i)
            if (able(clubs()[i])) return challenge(clubs()[i]);
        return false;
    }

    bool challenge(const wire::LeagueClub& entry) {
        const LeagueClubVo& club = *LeagueConfig::instance().getClub(entry.club_id());
        const auto fill = [&](auto request) {
            request.set_league_id(entry.league_id());
            request.set_club_id(entry.club_id());
            return request;
        };
        return (entry.star() >= club.maxStars() ? ask(fill(wire::ClubSweepReqMsg()))
                                                : ask(fill(wire::ChallengeClubReqMsg()))) == 0;
    }

    void takeStarAwards() {
        std::map<std::int32_t, int> stars;
        for (const auto& club : clubs()) stars[club.league_id()] += club.star();
        const auto taken = game_.part<wire::LeagueStarAwardRspMsg>(*account_);
        for (const auto& [league, sum] : stars)
            for (const auto& tier : LeagueStarAwardConfig::instance().getStarAward(league)->tiers) {
                wire::LeagueStarTakeAwardReqMsg take;
                take.set_league_id(league);
                take.set_star_count(tier.starCount);
                const auto before =
                    std::ranges::find(taken.league_star_awards(), league, &wire::LeagueStarAwardMsg::league_id);
                const bool had = before != taken.league_star_awards().end() &&
                                 std::ranges::count(before->now_star_awards(), tier.starCount);
                if (sum >= tier.starCount && !had) ask(take);
            }
    }

    // The least trained first, by their ids: a refused request puts the account's state up anew.
    std::vector<std::string> eleven() {
        std::vector<std::string> men(state().lineup().players().begin(), state().lineup().players().end());
        std::ranges::sort(men, {}, [this](const std::string& id) { return findPlayer(state(), id)->exp(); });
        return men;
    }

    // Cards of experience go to the weakest of the eleven; whoever can rises by a star or a stage.
    void train() {
        wire::FormationUpReqMsg formation;
        formation.set_formation_id(state().lineup().form_id());
        while (ask(formation) == 0) {
        }
        for (const std::string& id : eleven()) {
            wire::PlayerStageReqMsg stage;
            stage.set_player_id(id);
            ask(stage);
            wire::PlayerStarReqMsg star;
            star.set_player_id(id);
            ask(star);
        }
        const auto cards = PlayerConfig::getExpCardIds();
        for (int round = 0; round < 60; ++round) {
            wire::PlayerLevelReqMsg request;
            for (const wire::Player& player : state().players())
                if (std::ranges::count(cards, player.srcid()) && request.exp_cards_size() < kCardsAtOnce)
                    request.add_exp_cards(player.id());
            if (request.exp_cards().empty()) return;
            const bool trained = std::ranges::any_of(eleven(), [&](const std::string& id) {
                request.set_player_id(id);
                return ask(request) == 0;
            });
            if (!trained) return;
        }
    }

    void lineUp() {
        wire::FormationPlayerReqMsg request;
        request.set_formation_id(state().lineup().form_id());
        request.set_tactics_id(state().tactics_id());
        std::vector<const wire::Player*> all;
        for (const wire::Player& player : state().players()) all.push_back(&player);
        std::ranges::stable_sort(all, std::greater(), [](const auto* player) { return strengthOf(*player); });
        std::set<std::int32_t> chosen;
        for (const std::int32_t pos : *FormationLayout::getPositions(state().lineup().form_id())) {
            const auto best = std::ranges::find_if(all, [&](const wire::Player* player) {
                const PlayerConfigInfo* info = PlayerConfig::instance().getPlayerConfig(player->srcid());
                return info && info->pos == pos && !chosen.contains(player->srcid());
            });
            if (best == all.end()) return;
            chosen.insert((*best)->srcid());
            request.add_player_ids()->set_player_id((*best)->id());
        }
        ask(request);
    }

    void tell(int day) {
        int stars = 0, won = 0;
        for (const auto& club : clubs()) stars += club.star(), won += club.star() > 0;
        const std::int32_t level = levelOf(state());
        std::string opened = won > won_ ? fmt::format("{} clubs", won - won_) : "";
        for (const ModuleOpenVo& function : ModuleOpenConfig::instance().functions())
            if (function.level > level_ && function.level <= level) opened += " " + function.desc;
        won_ = won;
        level_ = level;
        fmt::print("  {:>3} {:>5} {:>6} {:>6} {:>5} {:>7} {:>9} {:>8}  {}\n", day, level, powerOf(state()), won, stars,
                   matches_, count(goods::Euro), count(goods::Diamonds), opened.empty() ? "-" : opened);
    }

    Game game_;
    std::shared_ptr<Line> line_ = std::make_shared<Line>();
    Account* account_ = nullptr;
    int matches_ = 0, won_ = 0;
    std::int32_t level_ = 0;
};

const Area career("thirty days of a manager", [] {
    rt::setLogEcho(rt::LogLevel::Error);
    Walker().run(30);
});

}  // namespace
}  // namespace korvale::bench
