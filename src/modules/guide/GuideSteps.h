#pragma once

#include "ui/guide/GuideTrigger.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace korvale {

// A beat of a step: one thing that the guide does.
struct GuideAction {
    enum class Kind {
        Say,      // a line of the guide table, with those that follow it
        Look,     // frames a part of the screen; any tap goes on
        Press,    // frames a part of the screen and waits until that is pressed
        Movie,    // plays one
        Calm,     // waits until no panel lies over the screens
        Report,   // tells the server that the present step is done
        Step,     // the next newbie step begins
        SubStep,  // the next step of the function's guide begins
        End,      // the step of the function's guide is done
        Later,    // that guide rests until a screen has an occasion for it
        Home,     // goes back to the main screen
    };

    Kind kind;
    std::int32_t id = 0;         // of the line, or the step
    std::string_view name = {};  // of the part, by its path from the view, or the movie
    std::int32_t tip = 0;        // what the bubble beside it says
};

// A step of the guide: what it does when a screen tells of a moment.
struct GuideStep {
    std::int32_t newbie;        // the step at which it does; Done for guides of functions
    std::string_view function;  // whose guide runs
    std::int32_t subStep;       // anyStep: at all of its steps
    GuideTrigger moment;
    std::vector<GuideAction> actions;

    static constexpr std::int32_t anyStep = -1;
};

// The step that the manager has been led to: of his first hour, and of the guide of a function.
struct GuideState {
    std::int32_t newbie = 0;
    std::string_view function = {};
    std::int32_t subStep = 0;
};

inline constexpr std::string_view storyEntry = "bottomMenuBar/btn3";  // of the main screen

std::span<const GuideStep> guideSteps();
// The guide that begins where a screen is seen for the first time; empty: none does.
std::string_view guideOfFirstUse(GuideTrigger moment);
const GuideStep* findGuideStep(const GuideState& state, GuideTrigger moment);

}  // namespace korvale
