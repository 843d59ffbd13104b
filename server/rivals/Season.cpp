#include "server/rivals/Season.h"

#include "data/tables/league/LeagueRewardConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Managers.h"
#include "server/rules/Belongings.h"
#include "server/rules/Mail.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace korvale::server {
namespace {

constexpr int divisions = 2, leagues = 5, halves = 2, drawDay = 5, groupDay = 6, tieDay = 9;
constexpr int matchDays = 3, groupCount = 8, qualified = 32;

// Who scored where no course of the match tells it: mostly forwards.
void addScorers(Game& game, Account& account, Figures& figures) {
    auto& state = game.part<wire::EnterGameRspMsg>(account);
    std::vector<std::int32_t> players;
    for (const std::string& id : state.lineup().players()) {
        const wire::Player* player = findPlayer(state, id);
        const PlayerConfigInfo* config = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
        constexpr int weights[] = {0, 6, 3, 1, 0};  // by position
        if (config)
            players.insert(players.end(), std::size_t(weights[std::clamp(config->pos, 0, 4)]), config->configId);
    }
    for (int goal = 0; goal < figures.goals && !players.empty(); ++goal) {
        figures.scorers.push_back(players[game.random() % players.size()]);
        const std::int32_t helper = players[game.random() % players.size()];
        if (helper != figures.scorers.back()) figures.assists.push_back(helper);
    }
}

bool isKnockOut(std::int32_t competition) {
    return competition >= Champions16;
}

}  // namespace

std::int32_t tableOf(std::int32_t competition) {
    return competition < Champions16 ? competition : competition < Cup16 ? ChampionsGroups : CupGroups;
}

Season::Season(Game& game) : game_(game), state_(game.world<kept::Season>()) {
    if (!state_.has_first_day()) begin();
}

// The computer's managers sign up all over.
void Season::begin() {
    state_.Clear();
    game_.battles.forgetKept();
    state_.set_first_day(game_.today());
    state_.set_day(0);
    for (const auto& [id, account] : game_.accounts.all()) {
        if (!account->computer()) continue;
        const int place = (id - 1) % (divisions * leagues * halves);
        enter(*account, place / (leagues * halves), place / halves % leagues, place % halves);
    }
}

void Season::enter(Account& account, std::int32_t division, std::int32_t league, std::int32_t half) {
    kept::Entrant& club = *state_.add_entrants();
    Managers(game_).describe(account).describeIn(*club.mutable_team());
    club.set_division(division);
    club.set_league(league);
    club.set_half(half);
    club.set_group(-1);
}

Phase Season::phase() const {
    const int day = state_.day();
    return day < signUpDays       ? SignUp
           : day < drawDay        ? Rounds
           : day < groupDay       ? Draw
           : day < tieDay         ? GroupStage
           : day < seasonDays - 1 ? KnockOut
                                  : Between;
}

std::int64_t Season::timeOf(int day, int hour) const {
    return beginningOf(state_.first_day() + day) + hour * std::int64_t(3'600'000);
}

kept::Entrant* Season::find(std::int32_t id) const {
    const auto club = std::ranges::find_if(*state_.mutable_entrants(),
                                           [id](const kept::Entrant& entry) { return entry.team().user_id() == id; });
    return club == state_.mutable_entrants()->end() ? nullptr : &*club;
}

// Whoever went out in the groups is back in his league.
std::int32_t Season::competitionOf(const kept::Entrant& club) const {
    const bool out = phase() == KnockOut && !isKnockOut(club.stage());
    return club.stage() == 0 || out ? club.league() : club.stage();
}

std::int32_t Season::groupOf(const kept::Entrant& club) const {
    return competitionOf(club) < leagues ? club.half() : std::max(0, club.group());
}

std::vector<Standing> Season::table(std::int32_t division, std::int32_t competition, std::int32_t group) const {
    std::map<std::int32_t, Standing> clubs;
    for (const kept::Entrant& club : state_.entrants()) {
        const bool national = competition < leagues;
        const bool here =
            national ? club.league() == competition && club.half() == group
                     : club.stage() != 0 && club.group() == group &&
                           (club.stage() == competition ||
                            (club.stage() >= Champions16 && (club.stage() >= Cup16) == (competition == CupGroups)));
        if (club.division() == division && here) clubs.emplace(club.team().user_id(), Standing{&club});
    }
    for (const kept::Fixture& match : state_.fixtures()) {
        if (!match.played() || match.division() != division || match.competition() != competition ||
            match.group() != group)
            continue;
        const auto count = [&](std::int32_t id, int own, int other) {
            const auto at = clubs.find(id);
            if (at == clubs.end()) return;
            Standing& club = at->second;
            club.scored += own;
            club.against += other;
            ++(own > other ? club.won : own == other ? club.drawn : club.lost);
            club.recent.push_back(own > other ? 1 : own == other ? 0 : -1);
        };
        count(match.home(), match.home_goals(), match.away_goals());
        count(match.away(), match.away_goals(), match.home_goals());
    }
    std::vector<Standing> table;
    for (auto& [id, club] : clubs) table.push_back(std::move(club));
    std::ranges::stable_sort(table, std::greater{}, [](const Standing& club) {
        return std::tuple(club.points(), club.scored - club.against, club.scored);
    });
    for (std::size_t i = 0; i < table.size(); ++i) table[i].rank = int(i) + 1;
    return table;
}

std::vector<const kept::Fixture*> Season::fixturesOf(std::int32_t club) const {
    std::vector<const kept::Fixture*> own;
    for (const kept::Fixture& match : state_.fixtures())
        if (match.home() == club || match.away() == club) own.push_back(&match);
    std::ranges::stable_sort(own, {}, &kept::Fixture::time);
    return own;
}

// Everybody meets everybody once, spread over three days.
void Season::makeRounds(std::int32_t division, std::int32_t competition, std::int32_t group, int firstDay) {
    std::vector<std::int32_t> clubs;
    for (const Standing& club : table(division, competition, group)) clubs.push_back(club.club->team().user_id());
    if (clubs.size() % 2 != 0) clubs.push_back(0);
    const int rounds = int(clubs.size()) - 1;
    for (int round = 0; round < rounds; ++round) {
        for (std::size_t i = 0; i < clubs.size() / 2; ++i) {
            const std::int32_t one = clubs[i], other = clubs[clubs.size() - 1 - i];
            if (one == 0 || other == 0) continue;
            kept::Fixture& match = *state_.add_fixtures();
            match.set_home(round % 2 == 0 ? one : other);
            match.set_away(round % 2 == 0 ? other : one);
            match.set_division(division);
            match.set_competition(competition);
            match.set_group(group);
            match.set_day(firstDay + round * matchDays / rounds);
            match.set_time(timeOf(match.day()));
        }
        std::rotate(clubs.begin() + 1, clubs.end() - 1, clubs.end());
    }
}

// Players can watch their own matches and the ties; of the others only the result is seen.
void Season::play(kept::Fixture& fixture) {
    Account &home = *game_.accounts.byId(fixture.home()), &away = *game_.accounts.byId(fixture.away());
    Result result;
    if (isOfPlayer(fixture)) {
        result = game_.battles.play(leagueSideOf(game_, home), leagueSideOf(game_, away));
        game_.battles.keep(result.battleId);  // he can watch it again all season
    } else {
        if (isKnockOut(fixture.competition())) {
            result = settle(game_, leagueSideOf(game_, home), leagueSideOf(game_, away));
        } else {
            const double own = find(home.id)->team().fight(), other = find(away.id)->team().fight();
            result.home.goals = game_.battles.quickGoals(own, other);
            result.away.goals = game_.battles.quickGoals(other, own);
        }
        addScorers(game_, home, result.home);
        addScorers(game_, away, result.away);
    }
    if (!result.battleId.empty()) fixture.set_battle_id(result.battleId);
    fixture.set_played(true);
    fixture.set_home_goals(result.home.goals);
    fixture.set_away_goals(result.away.goals);
    count(fixture, home.id, result.home);
    count(fixture, away.id, result.away);
}

void Season::count(const kept::Fixture& fixture, std::int32_t team, const Figures& figures) {
    const std::int32_t competition = tableOf(fixture.competition());
    const auto scorer = [&](std::int32_t player) -> kept::Scorer& {
        auto& all = *state_.mutable_scorers();
        const auto at = std::ranges::find_if(all, [&](const kept::Scorer& scorer) {
            return scorer.player() == player && scorer.team() == team && scorer.competition() == competition;
        });
        if (at != all.end()) return *at;
        kept::Scorer& added = *all.Add();
        added.set_player(player);
        added.set_team(team);
        added.set_division(fixture.division());
        added.set_competition(competition);
        return added;
    };
    for (const std::int32_t player : figures.scorers) scorer(player).set_goals(scorer(player).goals() + 1);
    for (const std::int32_t player : figures.assists) scorer(player).set_assists(scorer(player).assists() + 1);
}

bool Season::isOfPlayer(const kept::Fixture& match) const {
    return !game_.accounts.byId(match.home())->computer() || !game_.accounts.byId(match.away())->computer();
}

void Season::playBefore(int day) {
    std::vector<const kept::Fixture*> played;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (match.played() || match.day() >= day) continue;
        play(match);
        played.push_back(&match);
    }
    payFor(played);
}

void Season::playDue() {
    std::vector<const kept::Fixture*> played;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (match.played() || !isKnockOut(match.competition()) || match.time() > game_.now()) continue;
        play(match);
        played.push_back(&match);
    }
    payFor(played);
    if (!played.empty()) tell(Results);
}

// Matches that a player hasn't played himself earn him something too.
void Season::payFor(const std::vector<const kept::Fixture*>& matches) {
    std::map<std::int32_t, std::map<std::int32_t, std::uint32_t>> earned;  // by the accounts, then by the goods
    for (const kept::Fixture* match : matches)
        for (const bool home : {true, false}) {
            const std::int32_t id = home ? match->home() : match->away();
            if (game_.accounts.byId(id)->computer()) continue;
            const int ahead = (match->home_goals() - match->away_goals()) * (home ? 1 : -1);
            const std::int32_t competition = match->competition() < leagues ? 0 : match->competition();
            const auto* award = LeagueAllRewardConfig::instance().getAllReward(match->division(), competition, 0,
                                                                               (ahead > 0) - (ahead < 0));
            for (const GoodsInfo& goods : award ? award->awards : std::vector<GoodsInfo>())
                earned[id][goods.srcID] += goods.num;
        }
    for (const auto& [id, all] : earned) {
        std::vector<GoodsInfo> goods;
        for (const auto& [srcID, num] : all) goods.emplace_back(srcID).num = num;
        sendMail(game_, *game_.accounts.byId(id), "超级联赛奖励", "你的球队完成了今天的比赛，这是比赛奖励。", goods);
    }
}

// The best of all leagues go on to the champions league, the next to the cup.
void Season::qualify() {
    for (std::int32_t division = 0; division < divisions; ++division) {
        std::vector<Standing> clubs;
        for (std::int32_t league = 0; league < leagues; ++league)
            for (std::int32_t half = 0; half < halves; ++half)
                std::ranges::copy(table(division, league, half), std::back_inserter(clubs));
        std::ranges::stable_sort(clubs, {}, [](const Standing& club) { return std::pair(club.rank, -club.points()); });
        for (std::size_t i = 0; i < clubs.size() && i < 2 * qualified; ++i)
            find(clubs[i].club->team().user_id())->set_stage(i < qualified ? ChampionsGroups : CupGroups);
    }
}

std::int32_t Season::draw(kept::Entrant& club) {
    if (club.group() >= 0) return club.group();
    std::array<int, groupCount> room;
    room.fill(qualified / groupCount);
    for (const kept::Entrant& other : state_.entrants())
        if (other.division() == club.division() && other.stage() == club.stage() && other.group() >= 0)
            --room[std::size_t(other.group())];
    std::vector<std::int32_t> open;
    for (std::int32_t group = 0; group < groupCount; ++group)
        if (room[std::size_t(group)] > 0) open.push_back(group);
    club.set_group(open[game_.random() % open.size()]);
    return club.group();
}

// Who went through the ties of a round, in their order.
std::vector<std::int32_t> Season::winners(std::int32_t division, std::int32_t competition) const {
    std::map<std::int32_t, std::pair<std::int32_t, std::int32_t>> clubs;
    std::map<std::int32_t, int> ahead;  // goals of the first one more than the other's
    for (const kept::Fixture& match : state_.fixtures()) {
        if (match.division() != division || match.competition() != competition) continue;
        const auto& pair = clubs.try_emplace(match.group(), match.home(), match.away()).first->second;
        const int by =
            100 * (match.home_goals() - match.away_goals()) + match.home_penalties() - match.away_penalties();
        ahead[match.group()] += match.home() == pair.first ? by : -by;
    }
    std::vector<std::int32_t> through;
    for (const auto& [tie, pair] : clubs) through.push_back(ahead[tie] >= 0 ? pair.first : pair.second);
    return through;
}

std::string Season::championOf(std::int32_t division, std::int32_t firstRound) const {
    constexpr std::int32_t finals = 3;  // rounds later
    const std::vector<std::int32_t> champion = winners(division, firstRound + finals);
    return champion.empty() ? "" : find(champion.front())->team().name();
}

void Season::makeTies(int day) {
    const int round = day - tieDay;
    for (std::int32_t division = 0; division < divisions; ++division)
        for (const std::int32_t first : {std::int32_t(Champions16), std::int32_t(Cup16)}) {
            std::vector<std::int32_t> clubs;
            if (round > 0) {
                clubs = winners(division, first + round - 1);
            } else {
                // The first of a group meets the second of its neighbour; they part until the final.
                const std::int32_t groups = first == Cup16 ? CupGroups : ChampionsGroups;
                std::vector<std::vector<Standing>> tables;
                for (std::int32_t group = 0; group < groupCount; ++group)
                    tables.push_back(table(division, groups, group));
                for (const std::size_t group : {0, 2, 4, 6, 1, 3, 5, 7}) {
                    clubs.push_back(tables[group].at(0).club->team().user_id());
                    clubs.push_back(tables[group ^ 1].at(1).club->team().user_id());
                }
            }
            const bool final = clubs.size() == 2;
            for (std::size_t i = 0; i + 1 < clubs.size(); i += 2)
                for (int leg = 0; leg < (final ? 1 : 2); ++leg) {
                    kept::Fixture& match = *state_.add_fixtures();
                    match.set_home(clubs[i + std::size_t(leg)]);
                    match.set_away(clubs[i + 1 - std::size_t(leg)]);
                    match.set_division(division);
                    match.set_competition(first + round);
                    match.set_group(std::int32_t(i / 2));
                    match.set_day(day);
                    match.set_time(timeOf(day, leg == 0 && !final ? 12 : 20));
                }
            for (const std::int32_t id : clubs) find(id)->set_stage(first + round);
        }
}

void Season::payAwards() {
    for (const kept::Entrant& club : state_.entrants()) {
        Account& account = *game_.accounts.byId(club.team().user_id());
        if (account.computer()) continue;
        for (const Standing& place : table(club.division(), club.league(), club.half())) {
            if (place.club != &club) continue;
            for (const LeagueRewardVo& band : LeagueRewardConfig::instance().rewards()) {
                if (band.leagueType != club.league() || band.jobs != club.division() || place.rank < band.startLevel ||
                    place.rank > band.endLevel)
                    continue;
                std::vector<GoodsInfo> goods;
                for (const ConsumeVo& award : band.rewardInfo) goods.push_back(award.toGoods());
                sendMail(game_, account, "超级联赛奖励", fmt::format("你的球队在联赛中获得第{}名。", place.rank),
                         goods);
            }
        }
    }
}

// The cup goes to the winner of the final, transfer money to both. Who has won his league too stands above all.
void Season::payCups() {
    constexpr std::int32_t finals = 3, worldCup = 2008005;
    constexpr std::int32_t cups[divisions][2] = {{2008003, 2008004}, {2008001, 2008002}};
    constexpr std::uint32_t money[] = {3000, 1500};
    for (const kept::Fixture& match : state_.fixtures()) {
        const bool champions = match.competition() == Champions16 + finals;
        if (!champions && match.competition() != Cup16 + finals) continue;
        const std::string name =
            (match.division() == 0 ? "职业" : "半职业") + std::string(champions ? "冠军联赛" : "杯赛");
        const std::int32_t winner = winners(match.division(), match.competition()).front();
        for (const std::int32_t id : {match.home(), match.away()}) {
            Account& account = *game_.accounts.byId(id);
            if (account.computer()) continue;
            const bool won = id == winner;
            std::vector<GoodsInfo> goods{GoodsInfo(goods::TransferGold, money[won ? 0 : 1])};
            if (won) goods.insert(goods.begin(), GoodsInfo(cups[match.division()][champions ? 0 : 1]));
            const kept::Entrant& club = *find(id);
            const auto league = table(club.division(), club.league(), club.half());
            if (won && champions && match.division() == 0 && league.front().club == &club) goods.emplace_back(worldCup);
            sendMail(game_, account, "超级联赛奖励",
                     fmt::format("你的球队在{}决赛中{}。", name, won ? "夺冠" : "获得亚军"), goods);
        }
    }
}

void Season::beginDay(int day) {
    playBefore(day);
    for (kept::Entrant& club : *state_.mutable_entrants())
        Managers(game_).describe(*game_.accounts.byId(club.team().user_id())).describeIn(*club.mutable_team());
    // Ties that are even after both legs end with penalties.
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (!isKnockOut(match.competition()) || match.day() != day - 1 || match.has_home_penalties()) continue;
        int ahead = 0;
        for (const kept::Fixture& leg : state_.fixtures())
            if (leg.division() == match.division() && leg.competition() == match.competition() &&
                leg.group() == match.group())
                ahead += (leg.home_goals() - leg.away_goals()) * (leg.home() == match.home() ? 1 : -1);
        if (ahead != 0 || match.time() != timeOf(day - 1, 20)) continue;
        const bool home = game_.random() % 2 == 0;
        match.set_home_penalties(home ? 4 : 3);
        match.set_away_penalties(home ? 3 : 4);
    }
    state_.set_day(day);
    if (day == signUpDays)
        for (std::int32_t place = 0; place < divisions * leagues * halves; ++place)
            makeRounds(place / (leagues * halves), place / halves % leagues, place % halves, day);
    if (day == drawDay) {
        qualify();
        payAwards();
    }
    if (day == groupDay) {
        for (kept::Entrant& club : *state_.mutable_entrants())
            if (club.stage() != 0) draw(club);
        for (std::int32_t division = 0; division < divisions; ++division)
            for (std::int32_t group = 0; group < groupCount; ++group)
                for (const std::int32_t competition : {std::int32_t(ChampionsGroups), std::int32_t(CupGroups)})
                    makeRounds(division, competition, group, day);
    }
    if (day >= tieDay && day < tieDay + 4) makeTies(day);
    if (day == seasonDays - 1) payCups();
}

void Season::goOn() {
    if (state_.first_day() + state_.day() >= game_.today()) return;
    while (state_.first_day() + state_.day() < game_.today()) {
        if (state_.day() + 1 >= seasonDays)
            begin();
        else
            beginDay(state_.day() + 1);
    }
    tell(NextPhase);
}

// Those who look at the season ask for it anew.
void Season::tell(News news) {
    wire::broadCastRspMsg message;
    message.set_type(news);
    message.set_flag("");
    for (const auto& [id, account] : game_.accounts.all())
        if (!account->computer()) game_.push(*account, message);
}

}  // namespace korvale::server
