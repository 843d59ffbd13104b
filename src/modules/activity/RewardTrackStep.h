#pragma once

#include "runtime/base/Clock.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The left end of a row of gifts: a disc with what the step asks for, on its piece of the road that leads through all
// rows. Its part is a "road.step" of the theme.
class RewardTrackStep : public BaseView {
public:
    enum class State { Open, Ready, Taken, Missed };
    struct Goal {
        std::string number{}, unit{};  // markup
        bool inDiamonds = false;       // instead of the unit
    };
    static Goal dayGoal(int day);  // "第3天"

    static constexpr rt::Millis turning{350};  // until the disc of what was taken has turned over and been seen

    explicit RewardTrackStep(Skin skin) : BaseView(std::move(skin)) {}

    // `id` tells which step it is: the disc of one that is taken while it is seen turns over.
    void show(int id, const Goal& goal, State state);

    // The road goes from the first of `count` steps to the last one, and is green as far as it was walked: to step 1.5
    // is half-way from the second to the third. A ball can lie there.
    void showRoad(int index, int count, double walked, bool hasBall);
    void hideRoad();

private:
    void draw(const Goal& goal, State state);

    int id_ = -1;
    State state_ = State::Open;
};

// How far the road was walked by who has reached so much of its steps' growing goals; -1: not to the first one.
double trackProgress(const std::vector<std::int32_t>& goals, std::int32_t reached);

}  // namespace korvale
