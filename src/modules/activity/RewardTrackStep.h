#pragma once

#include "runtime/base/Clock.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The left end of a row of rewards: a disc with the step's goal, and its section of the track that connects all rows.
// Its skin is a "road.step" of the theme.
class RewardTrackStep : public BaseView {
public:
    enum class State { Open, Ready, Taken, Missed };
    struct Goal {
        std::string number{}, unit{};  // markup
        bool inDiamonds = false;       // shows a diamond instead of the unit
    };
    static Goal dayGoal(int day);  // Returns "第3天".

    static constexpr rt::Millis turning{350};  // duration of the turn, with time to see its result

    explicit RewardTrackStep(Skin skin) : BaseView(std::move(skin)) {}

    // `id` identifies the step, because a row view may show another one later. If the same step becomes Taken, its disc
    // turns over.
    void show(int id, const Goal& goal, State state);

    // The track connects `count` steps. It is green up to `progress`, where a ball can be shown: 1.5 is half-way
    // between the second and the third step.
    void showTrack(int index, int count, double progress, bool hasBall);
    void hideTrack();

private:
    void draw(const Goal& goal, State state);

    int id_ = -1;
    State state_ = State::Open;
};

// Returns the position on the track, see showTrack(), for an amount among ascending goals; -1 before the first one.
double trackProgress(const std::vector<std::int32_t>& goals, std::int32_t reached);

}  // namespace korvale
