#include "server/features/Feature.h"
#include "server/rivals/Season.h"
#include "server/rules/Limits.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <vector>

// The news of the own table, which each manager can like once a day.
namespace korvale::server {
namespace {

DailyLimit likesOf(const Visit& visit, int news) {
    return {visit, fmt::format("like {}", news)};
}

void addNews(const Visit& visit, wire::PVPLeagueObtainNewsRspMsg& answer, int id, const std::string& text) {
    wire::NewMsg& news = *answer.add_msgs();
    news.set_id(id);
    news.set_content(text);
    news.set_goods(likesOf(visit, id).used());
}

// What can be said of a match: {h} is the home club and {a} the guest, {x}:{y} the score and {n} all goals, {w} who has
// won on penalties and {l} who has lost.
using Lines = std::array<const char*, 3>;
constexpr Lines manyGoals{"{h} {x}:{y} {a}，全场{n}球，今晚的票真值", "{n}个进球！{h} {x}:{y} {a}，球网都快破了",
                          "{x}:{y}！{h}和{a}让看台喊哑了嗓子"};
constexpr Lines penalties{"{h} {x}:{y} {a}，{w}点球笑到最后", "点球大战！{w}比{l}更沉得住气",
                          "{l}只输在十二码前，{w}涉险过关"};
constexpr Lines noGoals{"{h}与{a}互交白卷，两位门将都笑了", "{h} 0:0 {a}，后卫们终于上了头条",
                        "{h}和{a}踢满全场，球网一次没响"};
constexpr Lines draw{"{h} {x}:{y} {a}，握手言和", "{h}与{a}各进{x}球，谁也不肯先低头", "{x}:{y}，{h}和{a}下回再分高下"};
// By one goal, by two, and by more.
constexpr std::array<Lines, 3> homeWins{{
    {"{h} {x}:{y} 险胜{a}，终场哨响才敢坐下", "{h}一球小胜{a}，主场唱到熄灯", "{a}只差一球，{h}守住了主场"},
    {"{h} {x}:{y} 力克{a}，主场就是硬气", "{h}净胜两球拿下{a}，队长请全队吃面", "{a}空手而归，{h} {x}:{y} 赢得踏实"},
    {"{h} {x}:{y} 大胜{a}，看台提前开起派对", "{x}:{y}！{h}的记分员今晚手都酸了", "{a}领教了{h}的火力，{x}:{y}"},
}};
constexpr std::array<Lines, 3> guestsWin{{
    {"{a}做客小胜{h}，{y}:{x} 全身而退", "{h}主场惜败{a}，看台照样送上掌声", "{a}客场多进一球，{h}下回再讨"},
    {"{a}客场 {y}:{x} 拿下{h}，大巴上歌声一路", "{h}主场失守，{a}带着胜利回家", "{a}净胜两球，{h}的主场早早熄灯"},
    {"{a}把客场踢成主场，{y}:{x} 大胜{h}", "{h} {x}:{y} 不敌{a}，今晚更衣室很安静", "{a}踢出{y}:{x}，{h}的球网该补了"},
}};
// {n} clubs wait for the first match, and {c} has the strongest team.
constexpr std::array forecasts{"新赛季哨声将响，更衣室都在研究{c}的阵容", "草皮剪好了，灯也亮了，就看{c}怎么开局",
                               "开赛前夜，{n}位经理都没睡着", "老球迷看好{c}，年轻球迷等着看冷门"};

const Lines& linesFor(const kept::Fixture& match) {
    constexpr int many = 7;
    const int home = match.home_goals(), away = match.away_goals();
    if (match.home_penalties() != match.away_penalties()) return penalties;
    if (home + away >= many) return manyGoals;
    if (home == away) return home == 0 ? noGoals : draw;
    const auto lead = std::size_t(std::min(std::abs(home - away), 3) - 1);
    return home > away ? homeWins[lead] : guestsWin[lead];
}

// Matches of a table follow each other by number, so that no two lines that meet are the same.
std::string reportOf(const Season& season, const kept::Fixture& match, std::size_t number) {
    const Lines& lines = linesFor(match);
    const std::string &home = season.find(match.home())->team().name(),
                      &away = season.find(match.away())->team().name();
    const bool homeWon = match.home_penalties() > match.away_penalties();
    return fmt::format(fmt::runtime(lines[number % lines.size()]), fmt::arg("h", home), fmt::arg("a", away),
                       fmt::arg("x", match.home_goals()), fmt::arg("y", match.away_goals()),
                       fmt::arg("n", match.home_goals() + match.away_goals()), fmt::arg("w", homeWon ? home : away),
                       fmt::arg("l", homeWon ? away : home));
}

// The latest results, or a forecast as long as there are none.
void tellNews(Visit& visit, const wire::PVPLeagueObtainNewsReqMsg&, wire::PVPLeagueObtainNewsRspMsg& answer) {
    constexpr std::size_t shown = 10;
    const Season season(visit.game);
    const kept::Entrant* club = season.find(visit.account.id);
    const auto& matches = season.state().fixtures();
    if (!club || matches.empty()) return;
    const std::int32_t competition = season.competitionOf(*club), group = season.groupOf(*club);
    std::vector<int> played;
    for (int i = 0; i < matches.size(); ++i) {
        const kept::Fixture& match = matches[i];
        if (match.played() && match.division() == club->division() && match.competition() == competition &&
            match.group() == group)
            played.push_back(i);
    }
    for (std::size_t number = played.size(); number > 0 && played.size() - number < shown; --number) {
        const int i = played[number - 1];
        addNews(visit, answer, i, reportOf(season, matches[i], number));
    }
    const auto table = season.table(club->division(), competition, group);
    if (!played.empty() || table.empty()) return;
    const auto favourite =
        std::ranges::max_element(table, {}, [](const Standing& place) { return place.club->team().fight(); });
    addNews(visit, answer, 0,
            fmt::format(fmt::runtime(forecasts[std::size_t(visit.game.today()) % forecasts.size()]),
                        fmt::arg("n", table.size()), fmt::arg("c", favourite->club->team().name())));
}

void like(Visit& visit, const wire::PVPLeagueAgreeNewsReqMsg& request, wire::PVPLeagueAgreeNewsRspMsg& answer) {
    if (request.id() < 0 || request.id() >= Season(visit.game).state().fixtures_size())
        throw Refusal{errors::NoSuchThing};
    DailyLimit likes = likesOf(visit, request.id());
    likes.use(1, 1, errors::TakenAlready);
    answer.set_goods(likes.used());
}

const Feature leagueNews([](Replies& on) {
    on.request(tellNews);
    on.request(like);
});

}  // namespace
}  // namespace korvale::server
