/*
 * Tests helpers that add behaviour to an existing text field: an input limit, an underline under
 * the pointer, a counting number and the scrolling of long texts.
 */
#include "ui/TestScreen.h"
#include "ui/control/TextFieldTool.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(TextFieldTool, LimitsInputAndUnderlinesAndCounts) {
    TestScreen game;
    auto& layer = game.director.getLayer(layer::modules);
    auto& input = layer.add(rt::make<rt::TextInput>(rt::TextStyle{}, rt::Point{200, 40}));
    TextFieldTool::limitInputBytes(input, 4);
    game.click(10, 10);
    for (const char* letter : {"a", "b", "c", "球", "队"}) game.stage.textInput.emit(letter);
    // With three letters entered, one more character is accepted under the limit of 4, and the
    // next is refused.
    EXPECT_EQ(input.text(), "abc球");

    TextFieldTool::addHoverUnderline(input);
    game.stage.pointerMove({20, 10});
    game.stage.pointerMove({500, 10});
    game.stage.pointerMove({20, 10});
    EXPECT_TRUE(input.style().underline);
    TextFieldTool::removeHoverUnderline(input);
    // The pointer must leave and enter again, to show that hovering no longer sets the underline.
    game.stage.pointerMove({500, 10});
    game.stage.pointerMove({20, 10});
    EXPECT_FALSE(input.style().underline);

    input.setText("10 人");
    std::string shownAtEnd;
    // Counting starts from the number in the text, so halfway from 10 to 30 it is near 20. The
    // callback appends, and a second call would leave "3030".
    TextFieldTool::tweenNumber(game.scope, input, 30, 0.5, [&] { shownAtEnd += input.text(); });
    game.run(rt::Seconds(0.25));
    EXPECT_NEAR(std::stoi(input.text()), 20, 4);
    game.run(rt::Seconds(0.5));
    EXPECT_EQ(shownAtEnd, "30");
}

TEST(ScrollText, LongTextsScrollToTheEndAndBack) {
    TestScreen game;
    const auto field = TestScreen::text("name", "一个长得放不下的名字");
    game.director.addToLayer(layer::modules, field);
    ScrollText scrolling(*field, 100);
    const int beyond = int(field->textWidth()) - 100;
    ASSERT_GT(beyond, 20);
    scrolling.start();
    // The text moves by about one pixel per frame, so as many frames as hidden pixels reach the
    // end.
    for (int i = 0; i < beyond; ++i) game.frame();
    EXPECT_NEAR(field->scrollRect()->x, beyond, 1);
    for (int i = 0; i < beyond; ++i) game.frame();
    EXPECT_NEAR(field->scrollRect()->x, 1, 2);
    scrolling.stop();
    EXPECT_EQ(field->scrollRect()->x, 0);
}
