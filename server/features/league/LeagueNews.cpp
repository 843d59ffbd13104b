#include "server/features/Feature.h"
#include "server/rivals/Season.h"
#include "server/rules/Limits.h"

#include <fmt/format.h>

#include <algorithm>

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

std::string reportOf(const Season& season, const kept::Fixture& match) {
    const int result = resultOf(match.home_goals(), match.away_goals());
    return fmt::format("{} {}:{} {}{}", season.find(match.home())->team().name(), match.home_goals(),
                       match.away_goals(),
                       result > 0   ? "力克"
                       : result < 0 ? "不敌"
                                    : "战平",
                       season.find(match.away())->team().name());
}

// The latest results, or a forecast as long as there are none.
void tellNews(Visit& visit, const wire::PVPLeagueObtainNewsReqMsg&, wire::PVPLeagueObtainNewsRspMsg& answer) {
    constexpr int shown = 10;
    const Season season(visit.game);
    const kept::Entrant* club = season.find(visit.account.id);
    const auto& matches = season.state().fixtures();
    if (!club || matches.empty()) return;
    const std::int32_t competition = season.competitionOf(*club), group = season.groupOf(*club);
    for (int i = matches.size() - 1; i >= 0 && answer.msgs_size() < shown; --i) {
        const kept::Fixture& match = matches[i];
        if (match.played() && match.division() == club->division() && match.competition() == competition &&
            match.group() == group)
            addNews(visit, answer, i, reportOf(season, match));
    }
    const auto table = season.table(club->division(), competition, group);
    if (!answer.msgs().empty() || table.empty()) return;
    const auto favourite =
        std::ranges::max_element(table, {}, [](const Standing& place) { return place.club->team().fight(); });
    addNews(visit, answer, 0,
            fmt::format("{}支球队整装待发，{}最被看好", table.size(), favourite->club->team().name()));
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
