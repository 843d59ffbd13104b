/*
 * Checks for how long the name tags above the players stay visible, by counting the visible ones
 * while the game's clock is run forward.
 */
#include "modules/match/MatchFieldView.h"
#include "runtime/gpu/Recorder.h"
#include "runtime/gpu/Renderer.h"
#include "runtime/net/UrlLoader.h"
#include "ui/TestHud.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace korvale {
namespace {

TEST(MatchFieldView, NameTagsAreShownForTheGivenTime) {
    TestHud game;
    game.bundle("gameUI.swf");
    rt::gpu::Recorder gpu;
    rt::gpu::Renderer renderer(gpu);
    rt::UrlLoader loader(game.frames);
    MatchData match;
    MatchPlayback playback(match);
    MatchFieldView field(playback, match);
    // Relies on the marks being the second child of the content; the reference cast throws if that
    // child is no container.
    const auto& marks = dynamic_cast<const rt::Container&>(field.content().at(1));
    const auto shown = [&] {
        return std::ranges::count_if(marks.children(), [](const auto& mark) {
            const auto& parts = dynamic_cast<const rt::Container&>(*mark);
            return parts.at(parts.count() - 1).visible();  // the name lies on top
        });
    };
    EXPECT_EQ(shown(), 0);
    field.showNameTags(2);
    game.run(rt::Seconds(1));
    field.showNameTags(2);
    game.run(rt::Seconds(1.5));
    // 2.5 s after the first call but 1.5 s after the second, so the tags have to be there still.
    // One second later both spans are over.
    EXPECT_EQ(shown(), playerSlots) << "the second call extends the time";
    game.run(rt::Seconds(1));
    EXPECT_EQ(shown(), 0);
    // Zero means without a time limit: the tags outlast ten seconds and go with hideNameTags().
    field.showNameTags(0);
    game.run(rt::Seconds(10));
    EXPECT_EQ(shown(), playerSlots);
    field.hideNameTags();
    EXPECT_EQ(shown(), 0);
    field.freeze();
    EXPECT_TRUE(field.isFrozen());
}

}  // namespace
}  // namespace korvale
