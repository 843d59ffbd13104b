/*
 * Judges a match by mission texts: the markup is stripped, the beginning is looked up in a table
 * of rules, and the number after it becomes the rule's threshold. The goal, shot and possession
 * rules judge the home side.
 */
#include "server/rivals/StarMissions.h"

#include "data/tables/league/LeagueConfig.h"
#include "runtime/base/Numbers.h"

#include <array>

namespace korvale::server {
namespace {

struct Rule {
    std::string_view begins;
    bool (*holds)(const Result& result, int number);  // the number in the text
};

// The first matching beginning wins, so a rule whose text extends another's would have to stand
// before it.
constexpr std::array<Rule, 8> rules{{
    {"赢得比赛", [](const Result& r, int) { return r.won(); }},
    {"净胜对手", [](const Result& r, int n) { return r.home.goals - r.away.goals >= n; }},
    {"打进", [](const Result& r, int n) { return r.home.goals >= n; }},
    {"上半场领先", [](const Result& r, int) { return r.home.firstHalfGoals > r.away.firstHalfGoals; }},
    {"射正达到", [](const Result& r, int n) { return r.home.onTarget >= n; }},
    {"全场零失球", [](const Result& r, int) { return r.away.goals == 0; }},
    {"控球率超过", [](const Result& r, int n) { return r.home.possession > n; }},
    {"由前锋首开纪录", [](const Result& r, int) { return r.forwardOpened; }},
}};

std::string withoutTags(const std::string& markup) {
    std::string words;
    bool inTag = false;
    for (const char c : markup) {
        // Setting the flag before the append and clearing it afterwards drops both brackets. An
        // unclosed tag swallows the rest of the text.
        inTag = inTag || c == '<';
        if (!inTag) words += c;
        inTag = inTag && c != '>';
    }
    return words;
}

}  // namespace

std::optional<bool> isFulfilled(const std::string& mission, const Result& result) {
    const std::string words = withoutTags(mission);
    // For 净胜对手2 the threshold is 2, so 3-1 fulfils the mission and 2-1 does not. Without a number
    // the rule gets 0.
    for (const Rule& rule : rules)
        if (words.starts_with(rule.begins))
            return rule.holds(result,
                              rt::parseIntPrefix(std::string_view(words).substr(rule.begins.size())).value_or(0));
    return {};
}

int starsOf(const LeagueClubVo& club, const Result& result) {
    if (!result.won()) return 0;
    int stars = 0;
    for (const std::string* mission : {&club.mession1, &club.mession2, &club.mession3})
        stars += isFulfilled(*mission, result).value_or(false);
    // maxStars() must be at least 1, because std::clamp needs ordered bounds.
    return std::clamp(stars, 1, club.maxStars());
}

}  // namespace korvale::server
