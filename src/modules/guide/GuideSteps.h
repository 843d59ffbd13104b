#pragma once

#include "ui/guide/GuideTrigger.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace korvale {

// An action of a step.
struct GuideAction {
    enum class Kind {
        Say,      // shows a line of the guide table, and those that follow it; may frame a part of the screen
        SayText,  // shows a text that isn't in the table
        Look,     // frames a part of the screen until any tap
        Press,    // frames a part of the screen until it is pressed; may show a line of the guide table meanwhile
        Movie,    // plays a movie
        Calm,     // waits until no panel is open
        Report,   // reports the current newbie step to the server as finished
        Step,     // sets the newbie step
        SubStep,  // sets the step of the function's guide
        End,      // reports the step of the function's guide as finished
        Later,    // pauses the function's guide until a screen triggers it again
        Home,     // returns to the main screen
        Aside,    // allows any number of repetitions, because the step doesn't lead to another one
    };

    Kind kind;
    std::int32_t id = 0;         // of the line or the step
    std::string_view name = {};  // path of the part within the view, name of the movie, or text
    std::int32_t tip = 0;        // id of the tip beside the part
};

// A step of the guide: its actions, and the state and the event that trigger them.
struct GuideStep {
    std::int32_t newbie;        // the newbie step; Done for guides of functions
    std::string_view function;  // the function whose guide is running
    std::int32_t subStep;       // step of the function's guide, or anyStep
    GuideTrigger trigger;
    std::vector<GuideAction> actions;

    static constexpr std::int32_t anyStep = -1;
};

// The current newbie step, and the current step of a function's guide.
struct GuideState {
    std::int32_t newbie = 0;
    std::string_view function = {};
    std::int32_t subStep = 0;
};

inline constexpr std::string_view storyEntry = "bottomMenuBar/btn3";  // on the main screen

std::span<const GuideStep> guideSteps();
// The guide that starts when a screen is seen for the first time, or an empty string.
std::string_view guideOfFirstUse(GuideTrigger trigger);
const GuideStep* findGuideStep(const GuideState& state, GuideTrigger trigger);

}  // namespace korvale
