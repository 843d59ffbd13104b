/*
 * Checks the guide's step table against the game's tables and against itself, so that a mistake in
 * the data shows up here and not as a player stuck in the guide. The first tests walk all steps
 * and their actions: texts must exist, newbie steps must form a chain, and function guides must
 * end. The last one checks how names are put into guide texts.
 */
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "data/user/NewbieStep.h"
#include "modules/guide/GuideSteps.h"
#include "modules/guide/GuideText.h"
#include "runtime/base/Contains.h"
#include "runtime/base/SourceFolder.h"

#include <gmock/gmock.h>

#include <set>

namespace korvale {
namespace {

using testing::Contains;
using N = NewbieStepEnum;
using Kind = GuideAction::Kind;

TEST(GuideSteps, LinesAndTipsExistInTheTables) {
    GameTables tables;
    ConfigLoader().loadAll(tablesInFolder(rt::sourceFolder() + "/configs"),
                           [](const std::string& error) { ASSERT_EQ(error, ""); });
    for (const GuideStep& step : guideSteps())
        for (const GuideAction& action : step.actions) {
            SCOPED_TRACE(testing::Message()
                         << step.newbie << " " << step.function << ", line " << action.id << ", tip " << action.tip);
            const GuideMessageVo* line = GuideMessageConfig::instance().getMessage(action.id);
            // Say needs a line in the table, while other actions may have none.
            EXPECT_TRUE(action.kind != Kind::Say || line);
            // The player presses the part while this line is shown.
            const bool leavesScreenUsable =
                line && line->maskAlpha == 0 && rt::contains(line->type, GuideMessageVo::TIME_HIDE);
            // With id 0 there is no line to get in the way. Otherwise it must have no dimming and
            // hide by itself, or the part couldn't be pressed.
            EXPECT_TRUE(action.kind != Kind::Press || action.id == 0 || leavesScreenUsable);
            EXPECT_TRUE(action.tip == 0 || !LanguageConfig::instance().getHtmlText(action.tip).empty());
        }
}

// Each step can be continued from the main screen after a restart, and leads to the next one.
TEST(GuideSteps, EachNewbieStepLeadsToTheNext) {
    for (std::int32_t at = N::Scout; at != N::Done; at = N::after(at)) {
        SCOPED_TRACE(at);
        // The steps must grow. If one led back, this loop would never end.
        ASSERT_GT(N::after(at), at);
        EXPECT_TRUE(findGuideStep({at}, GuideTrigger::Main));
        // Several table entries can belong to one newbie step, so the targets of all their Step
        // actions are gathered; the regular successor has to be among them.
        std::set<std::int32_t> next;
        for (const GuideStep& step : guideSteps())
            for (const GuideAction& action : step.actions)
                if (step.newbie == at && action.kind == Kind::Step) next.insert(action.id);
        EXPECT_THAT(next, Contains(N::after(at)));
    }
    EXPECT_FALSE(findGuideStep({N::Done}, GuideTrigger::Main));
}

// A guide that never ends would block all later ones.
TEST(GuideSteps, EachFunctionGuideEnds) {
    std::set<std::string_view> begun, ended;
    for (const GuideStep& step : guideSteps()) {
        // Entries without a function name belong to the newbie steps checked above.
        if (step.function.empty()) continue;
        begun.insert(step.function);
        for (const GuideAction& action : step.actions)
            if (action.kind == Kind::End) ended.insert(step.function);
    }
    // Compares names, so the End action may be in any entry of a function.
    EXPECT_EQ(begun, ended);
}

TEST(GuideText, PlaceholdersAreReplacedByNames) {
    const auto nameOf = [](std::int32_t id) { return id == 7 ? "Leo" : ""; };
    // An unknown id gives an empty name, which leaves two spaces in the third row. Names are
    // escaped as markup, and a placeholder without its closing sign stays as it is.
    const struct {
        const char *markup, *manager, *shown;
    } texts[] = {
        {"Hello #playername#!", "Ann", "Hello Ann!"},
        {"#PlayerName# and #playername#", "Ann", "Ann and Ann"},
        {"#player7# plays, #player8# doesn't", "Ann", "Leo plays,  doesn't"},
        {"#playername#", "#playername#", "#playername#"},  // placeholders in names aren't replaced
        {"#playername#", "<b>", "&lt;b&gt;"},
        {"an open #player7", "Ann", "an open #player7"},
        {"#players# and #player", "Ann", "#players# and #player"},
    };
    for (const auto& text : texts) EXPECT_EQ(fillGuideText(text.markup, text.manager, nameOf), text.shown);
}

}  // namespace
}  // namespace korvale
