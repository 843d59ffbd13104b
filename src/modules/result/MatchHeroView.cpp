/*
 * Finds the top scorer of a list of goals and animates his portrait. BestScorer::of() groups the
 * goals by player; show() puts the result, or else a badge, in the hidden starting state, and
 * jump() runs the tweens from there. Both share the scope jumping_, so show() has to come first
 * each time.
 */
#include "modules/result/MatchHeroView.h"

#include "runtime/base/Numbers.h"
#include "runtime/motion/Tweens.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {
constexpr float jumpHeight = 330;
// Delays after the scoreboard has landed.
constexpr rt::Seconds jumpAt{0.08}, wordsAt{0.45}, goalsAt{0.85}, goalGap{0.12}, haloAt{0.85};
constexpr double jumpTime = 0.3, wordsTime = 0.15, goalTime = 0.2, haloTime = 0.4;
constexpr std::size_t goalPlaces = 6;
}  // namespace

std::optional<BestScorer> BestScorer::of(const std::vector<MatchStats::Goal>& goals) {
    std::vector<BestScorer> men;
    for (const MatchStats::Goal& goal : goals) {
        if (goal.playerName.empty()) continue;
        // Name and icon must both match, so players of the same name with different portraits stay
        // apart. Goals without a name are left out.
        auto man = std::ranges::find_if(
            men, [&](const BestScorer& him) { return him.name == goal.playerName && him.icon == goal.icon; });
        if (man == men.end()) man = men.insert(men.end(), {goal.playerName, goal.icon});
        // A time of 07'5" becomes 7', and one without a leading number becomes 0'.
        man->minutes.push_back(fmt::format("{}'", rt::parseIntPrefix(goal.shootTime).value_or(0)));
    }
    if (men.empty()) return {};
    // max_element returns the first of equal maxima, and men is in the order of first goals, so a
    // tie goes to whoever comes first in the list.
    return *std::ranges::max_element(men, {}, [](const BestScorer& man) { return man.minutes.size(); });
}

void MatchHeroView::show(const std::optional<BestScorer>& man, const std::string& badge) {
    // Ends tweens of an earlier jump, which would otherwise go on changing the values set below.
    jumping_.end();
    standing_.setY(jumpHeight);
    words_.setAlpha(0);
    halo_.setAlpha(0);
    words_.setVisible(man.has_value());
    face_.show(man ? man->icon : "", "laugh");
    badge_.show(man ? "" : badge);
    if (!man) return;
    text("words/nameTxt").setText(man->name);
    // Only the first six goals get a place; places beyond the number of goals are hidden.
    for (std::size_t i = 0; i < goalPlaces; ++i) {
        const std::string goal = fmt::format("words/goal{}", i);
        part(goal).setVisible(i < man->minutes.size());
        part(goal).setAlpha(0);
        if (i < man->minutes.size()) text(goal + "/minuteTxt").setText(man->minutes[i]);
    }
}

void MatchHeroView::jump() {
    using rt::Property;
    rt::tweens().to(jumping_, standing_, jumpTime, {{Property::Y, 0}}, {.ease = rt::Ease::BackOut, .delay = jumpAt});
    rt::tweens().to(jumping_, words_, wordsTime, {{Property::Alpha, 1}}, {.delay = wordsAt});
    rt::tweens().to(jumping_, halo_, haloTime, {{Property::Alpha, 1}}, {.delay = haloAt});
    // The goals fade in one after another: the first starts at 0.85 s, the second at 0.97 s, the
    // sixth at 1.45 s.
    for (std::size_t i = 0; i < goalPlaces; ++i)
        rt::tweens().to(jumping_, part(fmt::format("words/goal{}", i)), goalTime, {{Property::Alpha, 1}},
                        {.delay = goalsAt + goalGap * double(i)});
}

}  // namespace korvale
