/*
 * Draws one row's part of a reward track: the disc with its goal, and the section of road beside
 * it. show() decides whether a change of state is drawn at once or in the middle of a turn;
 * showTrack() computes the section for this row alone, so neighbouring rows join up without
 * knowing each other. trackProgress() supplies the position for tracks whose goals are amounts.
 */
#include "modules/activity/RewardTrackStep.h"

#include "data/ThemeColour.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/util/Motions.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace korvale {

RewardTrackStep::Goal RewardTrackStep::dayGoal(int day) {
    return {.number = fmt::format("<font size='16'>第</font>{}<font size='16'>天</font>", day)};
}

void RewardTrackStep::show(int id, const Goal& goal, State state) {
    const bool isSame = std::exchange(id_, id) == id;
    const State before = std::exchange(state_, state);
    rt::DisplayObject& disc = part("disc");
    // A repeated update must not cut off a turn that is still running towards this state.
    if (isSame && before == state && rt::tweens().moves(&disc)) return;
    rt::tweens().stop(disc);
    // A stopped turn may leave the disc squeezed.
    disc.setScale(1);
    if (!isSame || state != State::Taken || before == state || !disc.onStage()) return draw(goal, state);
    const auto turned = [this, goal, state] { draw(goal, state); };
    // The new face is drawn when the disc is at width 0, so the change itself isn't seen.
    yoyo(scope_, disc, {.property = rt::Property::ScaleX, .there = 0, .time = 0.1, .turned = turned});
}

void RewardTrackStep::draw(const Goal& goal, State state) {
    constexpr const char* frames[] = {"open", "ready", "taken", "missed"};
    // The frame names have to keep the order of State.
    clip("disc").gotoAndStop(frames[int(state)]);
    const bool isSaid = state == State::Open || state == State::Ready, isReady = state == State::Ready;
    const bool isAlone = goal.unit.empty() && !goal.inDiamonds;
    rt::TextField &number = text("disc/numberTxt"), &unit = text("disc/unitTxt");
    number.setVisible(isSaid);
    unit.setVisible(isSaid);
    part("disc/gem").setVisible(isSaid && goal.inDiamonds);
    constexpr float textSizes[] = {28, 28, 28, 26, 22, 19, 16};  // by number of digits
    // The length picks the size: "20000" gets 19, and six or more characters get 16. A number
    // standing alone is skipped, because dayGoal() puts its own font tags into the string and they
    // would count as characters.
    if (!isAlone) number.setTextSize(textSizes[std::min(goal.number.size(), std::size(textSizes) - 1)]);
    number.setY(isAlone ? -20 : -28);
    number.setTextColour(isReady ? themeColour("night") : themeColour("text"));
    unit.setTextColour(isReady ? themeColour("night") : themeColour("text2"));
    number.setMarkup(goal.number);
    unit.setText(goal.unit);
}

void RewardTrackStep::showTrack(int index, int count, double progress, bool hasBall) {
    constexpr float pitch = 128, middle = pitch / 2;
    constexpr double clear = 0.45;  // fraction of the distance, keeps the ball clear of both discs
    const float from = index == 0 ? middle : 0, to = index == count - 1 ? middle : pitch;
    hasBall = hasBall && progress >= 0 && progress < count - 1;
    // Squeezes the fraction into 0.45 to 0.55: 1.0 becomes 1.45 and 1.5 stays 1.5. The green part
    // follows, as it ends at the ball.
    if (hasBall) progress = std::floor(progress) + clear + (progress - std::floor(progress)) * (1 - 2 * clear);
    // `end` is the progress in this row's coordinates and may lie far outside. For progress 1.5,
    // row 1 gets 64 + 64 = 128 and is green throughout, row 2 gets 0 and stays grey.
    const float end = middle + float(progress - index) * pitch, done = std::clamp(end, from, to) - from;
    part("road").setVisible(count > 1);
    part("road/track").setY(from);
    part("road/track").setHeight(to - from);
    part("road/walked").setVisible(done > 0);
    part("road/walked").setY(from);
    if (done > 0) part("road/walked").setHeight(done);
    part("road/ball").setVisible(hasBall);
    part("road/ball").setY(end);
}

void RewardTrackStep::hideTrack() {
    part("road").setVisible(false);
}

double trackProgress(const std::vector<std::int32_t>& goals, std::int32_t reached) {
    // The first goal above `reached`, so a goal met exactly counts as reached. For goals 10, 20,
    // 50 and an amount of 30 the result is 1 + 10 / 30, about 1.33. Before the first and after the
    // last goal there is nothing to interpolate, and the early return avoids reading outside the
    // list.
    const auto next = std::ranges::upper_bound(goals, reached);
    const auto steps = double(next - goals.begin()) - 1;
    if (steps < 0 || next == goals.end()) return steps;
    return steps + double(reached - next[-1]) / double(*next - next[-1]);
}

}  // namespace korvale
