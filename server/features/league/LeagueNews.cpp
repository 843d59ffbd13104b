/*
 * Turns the state of the season into headlines and counts their likes. The headlines are not
 * stored: each request has a Newsroom build them afresh, from knock-out ties, tables or forecasts,
 * where every step depends on how much news there is so far. Ids and wording are therefore derived
 * from the season's data and not from chance. Only the managers' likes are kept, in the season's
 * state under the id of the news, and a like is accepted only if the rebuilt list still has that
 * id.
 */
#include "data/league/PVPLeagueData.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rivals/Season.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <functional>
#include <string>
#include <utility>
#include <vector>

// News of a manager's league or cup, those of his club first. Managers can like them.
namespace korvale::server {
namespace {

using namespace SuperLeague;

// The id combines the kind with the number of the match, club or player.
struct News {
    // The values are part of the ids under which likes are stored, so a new order would give likes
    // to other news.
    enum Kind { Match, Run, Scorers, Forecast };
    // Numbers must lie from 0 to one below this, or the id would run into the next kind. Match 12
    // has the id 12, the news of top scorer 345 has 2 * 100,000 + 345 = 200,345.
    static constexpr int span = 100'000;

    News(Kind kind, int number, std::int64_t time, std::string text)
        : id(kind * span + number), time(time), text(std::move(text)) {}

    bool isForecast() const { return id / span == Forecast; }

    int id;
    // countLikes measures the age of the news from this time.
    std::int64_t time;
    std::string text;
};

// Texts for a result: {h} home club, {a} away club, {x}:{y} score, {n} all goals, {w} winner and {l} loser on
// penalties.
using Lines = std::array<const char*, 3>;
constexpr Lines manyGoals{"{h} {x}:{y} {a}，全场{n}球，今晚的票真值", "{n}个进球！{h} {x}:{y} {a}，球网都快破了",
                          "{x}:{y}！{h}和{a}让看台喊哑了嗓子"};
// These need {w} and {l} because the score alone does not tell who won.
constexpr Lines penalties{"{h} {x}:{y} {a}，{w}点球笑到最后", "点球大战！{w}比{l}更沉得住气",
                          "{l}只输在十二码前，{w}涉险过关"};
constexpr Lines noGoals{"{h}与{a}互交白卷，两位门将都笑了", "{h} 0:0 {a}，后卫们终于上了头条",
                        "{h}和{a}踢满全场，球网一次没响"};
constexpr Lines draw{"{h} {x}:{y} {a}，握手言和", "{h}与{a}各进{x}球，谁也不肯先低头", "{x}:{y}，{h}和{a}下回再分高下"};
// Texts for a margin of one goal, of two, and of more.
constexpr std::array<Lines, 3> homeWins{{
    {"{h} {x}:{y} 险胜{a}，终场哨响才敢坐下", "{h}一球小胜{a}，主场唱到熄灯", "{a}只差一球，{h}守住了主场"},
    {"{h} {x}:{y} 力克{a}，主场就是硬气", "{h}净胜两球拿下{a}，队长请全队吃面", "{a}空手而归，{h} {x}:{y} 赢得踏实"},
    {"{h} {x}:{y} 大胜{a}，看台提前开起派对", "{x}:{y}！{h}的记分员今晚手都酸了", "{a}领教了{h}的火力，{x}:{y}"},
}};
// Where the guests are named first, {y} comes before {x}, since {x} stands for the goals of the
// home club.
constexpr std::array<Lines, 3> guestsWin{{
    {"{a}做客小胜{h}，{y}:{x} 全身而退", "{h}主场惜败{a}，看台照样送上掌声", "{a}客场多进一球，{h}下回再讨"},
    {"{a}客场 {y}:{x} 拿下{h}，大巴上歌声一路", "{h}主场失守，{a}带着胜利回家", "{a}净胜两球，{h}的主场早早熄灯"},
    {"{a}把客场踢成主场，{y}:{x} 大胜{h}", "{h} {x}:{y} 不敌{a}，今晚更衣室很安静", "{a}踢出{y}:{x}，{h}的球网该补了"},
}};
// Texts for the manager's own match, {c} {x}:{y} {o}: won, drawn, lost. One of the next texts adds the rank {r}.
constexpr std::array<Lines, 3> ownMatch{{
    {"{c} {x}:{y} 赢下{o}", "{c} {x}:{y} 拿下{o}", "{x}:{y}！{c}击败{o}"},
    {"{c} {x}:{y} 战平{o}", "{c}与{o} {x}:{y} 握手言和", "{x}:{y}，{c}和{o}各取1分"},
    {"{c} {x}:{y} 不敌{o}", "{c} {x}:{y} 负于{o}", "{x}:{y}，{c}输给{o}"},
}};
// Appended to a text of ownMatch, hence the comma at the start of each.
constexpr const char *first = "，暂列积分榜第{r}名", *climbed = "，升至积分榜第{r}名", *stayed = "，仍在积分榜第{r}名",
                     *fell = "，退到积分榜第{r}名";
// Texts for a tie that {w} has won over both legs against {l}, by {x}:{y}. Ties decided on penalties have other texts.
constexpr Lines wentThrough{"{w}两回合{x}:{y}淘汰{l}，继续前进", "总比分{x}:{y}！{w}送走{l}",
                            "{l}止步，{w}两回合{x}:{y}过关"};
constexpr Lines wonFinal{"{w}夺冠！决赛{x}:{y}击败{l}", "{x}:{y}！{w}把奖杯举过了头顶", "{w}捧杯，{l}只差一步"};
// Texts for a club {c} that has won, not lost, or not won its last {n} matches.
constexpr Lines winning{"{c}近{n}场全胜，更衣室的歌单不敢换", "近{n}场全胜，{c}的球衣没人舍得洗",
                        "{c}近{n}场全胜，下一个谁来试试"};
constexpr Lines unbeaten{"{c}近{n}场不败，门将的手套越戴越旧", "近{n}场，没人赢得了{c}",
                         "{c}近{n}场不败，球迷开始翻纪录册"};
constexpr Lines winless{"{c}近{n}场不胜，主帅承诺下一场必有变阵", "{c}近{n}场不胜，全队加练到天黑",
                        "近{n}场不胜，{c}把盼头留给下一场"};
// Texts for the top scorer {p} of the competition {l}, with {n} goals.
constexpr Lines scorer{"{p}打进{n}球，领跑{l}射手榜", "{n}球！{l}的门将都记住了{p}",
                       "{l}射手榜上，{n}球的{p}站在最前面"};
// Texts before the first match: {n} clubs, and one of the strongest, {c}.
constexpr std::array forecasts{"新赛季哨声将响，更衣室都在研究{c}的阵容", "草皮剪好了，灯也亮了，就看{c}怎么开局",
                               "开赛前夜，{n}位经理都没睡着", "老球迷看好{c}，年轻球迷等着看冷门"};

// The order of the tests decides between texts that would both fit. Different penalty counts come
// first, as they settle the match whatever the goals. Many goals come before a draw, so a 4:4 is
// told for its eight goals.
const Lines& linesFor(const kept::Fixture& match) {
    constexpr int many = 7;
    const int home = match.home_goals(), away = match.away_goals();
    if (match.home_penalties() != match.away_penalties()) return penalties;
    if (home + away >= many) return manyGoals;
    if (home == away) return home == 0 ? noGoals : draw;
    // Turns a margin of 1, 2, or 3 and more into the index 0, 1 or 2: a 5:1 has a margin of 4, cut
    // to 3, and gives 2. Level scores have returned above, otherwise the index would wrap around
    // below 0.
    const auto lead = std::size_t(std::min(std::abs(home - away), 3) - 1);
    return home > away ? homeWins[lead] : guestsWin[lead];
}

// The remainder picks the text: of three, number 7 takes the one at index 1. As the text is known
// only at run time, a placeholder without a matching argument throws only then, while arguments
// that a text does not use are ignored. Callers can thus pass the same set for all texts of a
// kind.
std::string inWords(const Lines& lines, int number, const auto&... words) {
    return fmt::format(fmt::runtime(lines[std::size_t(number) % lines.size()]), words...);
}

// Collects the news for a manager. Once the knock-out rounds have begun, managers without a cup get news of the
// champions league.
class Newsroom {
public:
    // Keeps references to the season and the club, which must outlive it.
    Newsroom(const Season& season, const kept::Entrant& club)
        : season_(season), club_(club), own_(club.team().user_id()), matches_(season.state().fixtures()) {}

    // Tries the sources in order of interest, and each step runs only if those before have left
    // too little. The list is moved out at the end, so a Newsroom serves for one call.
    std::vector<News> all() {
        if (season_.state().day() >= Season::firstTieDay) addTies();
        // Reached with no news before the knock-out rounds, and also while none of their matches
        // in the club's division has been played.
        if (news_.empty()) addTable(season_.tableOf(club_));
        // A single entry can be the forecast for a table without results. If the league has no
        // results either, this adds nothing, because the list is no longer empty.
        if (news_.size() == 1) addTable(club_.league());  // its final results are still news when the groups begin
        // A forecast that is still alone means no results at all. The clubs in second and third
        // place by power then join the first, for up to three forecasts.
        if (news_.size() == 1 && news_.front().isForecast())
            for (const std::size_t next : {1, 2}) forecast(season_.tableOf(club_), next);
        return std::move(news_);
    }

private:
    // Bounds the results that fill up the list. The ties of the latest round are added without
    // regard to it.
    static constexpr std::size_t shown = 10;

    const std::string& nameOf(std::int32_t club) const { return season_.find(club)->team().name(); }
    bool isOwn(const kept::Fixture& match) const { return match.home() == own_ || match.away() == own_; }

    // `number` selects the wording. Neighbours get consecutive numbers, so adjacent headlines never read the same.
    void addResult(int index, int number) {
        const kept::Fixture& match = matches_[index];
        const std::string &home = nameOf(match.home()), &away = nameOf(match.away());
        // Matters only for the penalties texts, as no other result text uses {w} or {l}.
        const bool homeWon = match.home_penalties() > match.away_penalties();
        add(News::Match, index, match.ended(),
            inWords(linesFor(match), number, fmt::arg("h", home), fmt::arg("a", away),
                    fmt::arg("x", match.home_goals()), fmt::arg("y", match.away_goals()),
                    fmt::arg("n", match.home_goals() + match.away_goals()), fmt::arg("w", homeWon ? home : away),
                    fmt::arg("l", homeWon ? away : home)));
    }
    void add(News::Kind kind, int number, std::int64_t time, std::string text) {
        news_.emplace_back(kind, number, time, std::move(text));
    }

    // Adds the latest cup round with played matches, the manager's own tie first, then the round before.
    void addTies() {
        const std::int32_t ties = isCup(club_.stage()) ? Cup16 : Champions16;
        std::vector<int> last, before;  // the latest match of each tie
        for (int i = 0; i < matches_.size(); ++i) {
            const kept::Fixture& match = matches_[i];
            // The knock-out rounds of a contest have consecutive numbers, so its first round and
            // tieRounds give the range.
            if (!match.played() || match.division() != club_.division() || match.competition() < ties ||
                match.competition() >= ties + tieRounds)
                continue;
            // Relies on the fixtures being in the order of the rounds. When a played match of
            // another round turns up, the collected ties move to the round before and anything
            // older is dropped, so two rounds remain at the end.
            if (!last.empty() && matches_[last.back()].competition() != match.competition())
                before = std::exchange(last, {});
            // A second leg pushes out the first leg of its group, so each tie is told once, by its
            // latest match.
            std::erase_if(last, [&](int other) { return matches_[other].group() == match.group(); });
            last.push_back(i);
        }
        if (last.empty()) return;
        // Stable, so that the other ties keep their order behind the manager's own.
        std::ranges::stable_partition(last, [&](int i) { return isOwn(matches_[i]); });
        for (const int i : last) addTie(i, int(news_.size()));
        addScorer(Season::scorersOf(ties));
        for (const int i : before)
            if (news_.size() < shown) addTie(i, int(news_.size()));
    }

    void addTie(int index, int number) {
        const kept::Fixture& match = matches_[index];
        const auto [goals, against] = season_.aggregateScore(match);
        // Told as a single match while the tie is open, or if the goals of both legs are level.
        // After 2:1 and then 1:0 for the other club it is 2:2, and linesFor finds the penalties in
        // the last match.
        if (!season_.endsTie(match) || goals == against) return addResult(index, number);
        const std::string &home = nameOf(match.home()), &away = nameOf(match.away());
        // The goals belong to the home club of this leg. The texts name the winner first, so a
        // total of 2:4 is told as 4:2 with the away club as {w}.
        add(News::Match, index, match.ended(),
            inWords(isFinal(match.competition()) ? wonFinal : wentThrough, number,
                    fmt::arg("w", goals > against ? home : away), fmt::arg("l", goals > against ? away : home),
                    fmt::arg("x", std::max(goals, against)), fmt::arg("y", std::min(goals, against))));
    }

    // Adds the manager's own match, the next opponent's form, the top scorer, and the latest other results.
    void addTable(std::int32_t competition) {
        const std::int32_t group = Season::groupOf(club_, competition);
        std::vector<int> played;
        for (int i = 0; i < matches_.size(); ++i)
            if (matches_[i].played() && matches_[i].division() == club_.division() &&
                matches_[i].competition() == competition && matches_[i].group() == group)
                played.push_back(i);
        // A forecast stands in for missing results only if there is no other news yet.
        if (played.empty()) return news_.empty() ? forecast(competition, 0) : void();
        std::ranges::stable_sort(played, {}, [&](int i) { return matches_[i].ended(); });
        // Newest first from here on. Of matches that ended at the same moment, the later fixture
        // comes first.
        std::ranges::reverse(played);

        // The first hit is the manager's latest match, because the newest are in front.
        const auto own = std::ranges::find_if(played, [&](int i) { return isOwn(matches_[i]); });
        if (own != played.end()) {
            addOwn(*own, competition, group);
            // Keeps the match from being told twice. Earlier matches of his own stay and can
            // appear among the other results.
            played.erase(own);
        }
        // Only the first unplayed match counts, as it names the next opponent.
        for (const MatchView& next : season_.matchesOf(own_, competition, competition))
            if (!next.match->played()) {
                addRun(next.other->team().user_id());
                break;
            }
        addScorer(competition);
        // The numbers count from the oldest result: of five, the newest gets 5 and the next 4.
        // When a newer result of other clubs arrives, the older ones keep their numbers and so
        // their wording.
        for (std::size_t i = 0; i < played.size() && news_.size() < shown; ++i)
            addResult(played[i], int(played.size() - i));
    }

    void addOwn(int index, std::int32_t competition, std::int32_t group) {
        const kept::Fixture& match = matches_[index];
        // Gives the club's row in the table as it stood before a day. The row is returned as a
        // copy, because the table ends with the lambda.
        const auto standing = [&](int before) {
            const auto table = season_.table(club_.division(), competition, group, before);
            return *std::ranges::find(table, &club_, &Standing::club);
        };
        // Compares the table of the whole season so far with that from before the day of this
        // match.
        const Standing now = standing(Season::length), before = standing(match.day());
        // A smaller rank is better, so going from 4 to 2 is a climb. The test for a first match
        // comes before the others, because a rank without any match played tells nothing.
        const char* place = before.played() == 0     ? first
                            : now.rank < before.rank ? climbed
                            : now.rank > before.rank ? fell
                                                     : stayed;
        const MatchView own = season_.seenBy(own_, match);
        // The result is 1, 0 or -1, and 1 minus it picks the row: 0 for won, 1 for drawn, 2 for
        // lost. The wording follows the index of the match, so it does not change between
        // requests.
        add(News::Match, index, match.ended(),
            inWords(ownMatch[std::size_t(1 - resultOf(own.goals(), own.against()))], index, fmt::arg("c", nameOf(own_)),
                    fmt::arg("o", own.other->team().name()), fmt::arg("x", own.goals()), fmt::arg("y", own.against())) +
                fmt::format(fmt::runtime(place), fmt::arg("r", now.rank)));
    }

    void addRun(std::int32_t club) {
        constexpr int worthTelling = 2;
        const std::vector<int> form = season_.formOf(club);
        // Counts back from the latest result, which is the last in the form, to the first that
        // does not fit. With 1, -1, 0, 1 this gives one match won, two not lost and none not won,
        // which is told as two unbeaten.
        const auto run = [&](auto fits) {
            return int(std::ranges::find_if_not(form.rbegin(), form.rend(), fits) - form.rbegin());
        };
        const int won = run([](int result) { return result > 0; }),
                  notLost = run([](int result) { return result >= 0; }),
                  notWon = run([](int result) { return result <= 0; });
        // The matches won need no test of their own, since a run of them is also one of matches
        // not lost. An empty form leaves here too, before back() is used below.
        if (std::max(notLost, notWon) < worthTelling) return;
        // Victories go first, as they also count as not lost. Equal runs mean nothing but draws:
        // three of them give 3 and 3 and are told as winless.
        const Lines& lines = won >= worthTelling ? winning : notLost > notWon ? unbeaten : winless;
        const int matches = won >= worthTelling ? won : std::max(notLost, notWon);
        // The remainder keeps the number below span: club 1,234,567 gets 34,567.
        add(News::Run, club % News::span, season_.playedBy(club).back().match->ended(),
            inWords(lines, club, fmt::arg("c", nameOf(club)), fmt::arg("n", matches)));
    }

    void addScorer(std::int32_t competition) {
        const auto best = season_.bestOf(club_.division(), competition, &kept::Scorer::goals);
        const auto* player = best.empty() ? nullptr : PlayerConfig::instance().getPlayerConfig(best.front()->player());
        // Covers both a competition without goals so far and a scorer without an entry in the
        // player table.
        if (!player) return;
        const std::string league = isNational(competition) ? LeaguePlace::competitionName(competition)
                                   : isCup(competition)    ? "杯赛"
                                                           : "冠军联赛";
        // Dated by the current day and not by a match, so the age that countLikes uses begins
        // again each day.
        add(News::Scorers, best.front()->player() % News::span, season_.timeOf(season_.state().day()),
            inWords(scorer, best.front()->goals(), fmt::arg("p", player->name), fmt::arg("n", best.front()->goals()),
                    fmt::arg("l", league)));
    }

    // Adds a forecast for the club at this position in the order of power.
    void forecast(std::int32_t competition, std::size_t place) {
        auto table = season_.table(club_.division(), competition, Season::groupOf(club_, competition));
        // Small tables have no club at the later places, and then nothing is added.
        if (place >= table.size()) return;
        // Strongest first. Clubs of equal power keep their order from the table.
        std::ranges::stable_sort(table, std::greater{}, [](const Standing& row) { return row.club->team().fight(); });
        const int day = season_.state().day(), lines = int(forecasts.size());
        // Consecutive places get consecutive texts. If season and competition add up to 5, the
        // places 0 to 2 take the texts at 1, 2 and 3 of the four.
        const auto number =
            std::size_t(season_.state().first_day() / Season::length + competition) + place;  // differs between seasons
        // Each day has as many numbers as there are texts: day 2 and place 1 give 2 * 4 + 1 = 9.
        // The place must stay below 4, or the number would belong to the next day.
        add(News::Forecast, day * lines + int(place), season_.timeOf(day),
            fmt::format(fmt::runtime(forecasts[number % forecasts.size()]), fmt::arg("n", table.size()),
                        fmt::arg("c", table[place].club->team().name())));
    }

    const Season& season_;
    const kept::Entrant& club_;
    const std::int32_t own_;
    // The positions in this list are the numbers of match news. Moving or removing fixtures during
    // a season would attach stored likes to other matches.
    const google::protobuf::RepeatedPtrField<kept::Fixture>& matches_;
    // Its size also steers all() and picks the wording of the ties.
    std::vector<News> news_;
};

// An account that has no club in the season gets an empty list, not a refusal.
std::vector<News> newsFor(const Season& season, const Account& account) {
    const kept::Entrant* club = season.playing(account);
    return club ? Newsroom(season, *club).all() : std::vector<News>();
}

// The pointer leads into the season's state, so like can add managers through it even though the
// season is const.
kept::Like* likesOf(const Season& season, const News& news) {  // null: no likes yet
    auto& likes = *season.state().mutable_likes();
    const auto at = std::ranges::find(likes, news.id, &kept::Like::news);
    return at == likes.end() ? nullptr : &*at;
}

// Includes simulated likes of bots, which grow over 12 hours.
int countLikes(const Game& game, const Season& season, const News& news) {
    constexpr std::int64_t reading = 12;
    // Seeded from season and news, so each request finds the same number without its being stored.
    // The standard fixes the output of mt19937, which keeps it equal after a restart as well.
    const auto readers =
        int(std::mt19937(std::uint32_t(season.state().first_day() * News::span + news.id))() % botCount);
    // A begun hour counts in full: after 30 minutes it is 1, after 11 hours it is 12, where it
    // stays.
    const std::int64_t hours = std::clamp<std::int64_t>((game.now() - news.time) / ServerClock::hour + 1, 1, reading);
    const kept::Like* likes = likesOf(season, news);
    // Multiplied before dividing, as the integer division of hours by 12 alone would give 0 until
    // the last hour. With 60 readers, 3 hours give 60 * 3 / 12 = 15. Likes of managers are added
    // in full at once.
    return int(readers * hours / reading) + (likes ? likes->managers_size() : 0);
}

void sendNews(RequestContext& context, const wire::PVPLeagueObtainNewsReqMsg&,
              wire::PVPLeagueObtainNewsRspMsg& answer) {
    const Season season(context.game);
    for (const News& news : newsFor(season, context.account)) {
        wire::NewMsg& message = *answer.add_msgs();
        message.set_id(news.id);
        message.set_content(news.text);
        message.set_goods(countLikes(context.game, season, news));
    }
}

// Repeated likes of a manager count once.
void like(RequestContext& context, const wire::PVPLeagueAgreeNewsReqMsg& request,
          wire::PVPLeagueAgreeNewsRspMsg& answer) {
    const Season season(context.game);
    const auto all = newsFor(season, context.account);
    const auto news = std::ranges::find(all, request.id(), &News::id);
    // Refused before anything is stored, so no likes are kept for ids outside the manager's
    // present news.
    if (news == all.end()) throw Refusal{errors::NoSuchThing};
    kept::Like* likes = likesOf(season, *news);
    // The entry is made with the first like of a manager. It needs the id at once, because likesOf
    // finds it by that.
    if (!likes) (likes = season.state().add_likes())->set_news(news->id);
    auto& managers = *likes->mutable_managers();
    if (std::ranges::count(managers, context.account.id) == 0) managers.Add(context.account.id);
    // Counted after the manager was added, so the answer includes his own like.
    answer.set_goods(countLikes(context.game, season, *news));
}

const Feature leagueNews([](HandlerRegistry& on) {
    on.request(sendNews);
    on.request(like);
});

}  // namespace
}  // namespace korvale::server
