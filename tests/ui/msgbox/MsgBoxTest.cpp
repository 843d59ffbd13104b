/*
 * Drives message boxes and the waiting panel on a simulated HUD, advancing its time with run(). A
 * box is opened, touched through parts found by name or label, and judged by what it recorded and
 * whether it is still on stage. Answers are appended to one string as a button index and a space,
 * so a missing, doubled or wrong answer shows in a single comparison. The waiting-panel tests
 * leave no wait pending when they end.
 */
#include "data/tables/texts/ErrorCodeConfig.h"
#include "ui/TestHud.h"
#include "ui/list/ScrollList.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
struct Boxes : TestHud {
    MsgBox boxes;
    SimpleTips tips;
    std::string answers;

    // The half second that passes here counts towards a countdown: a box asked with 2 seconds has
    // about 1.5 left on return.
    MsgBox::Box ask(MsgBoxConfig config) {
        const MsgBox::Box box = MsgBox::showMsgBox(scope, std::move(config), record());
        run(rt::Seconds(0.5));
        return box;
    }
    // The callback keeps a pointer to this fixture, so the fixture must outlive any box that can
    // still answer.
    MsgBox::Answered record() {
        return [this](int button) { answers += fmt::format("{} ", button); };
    }
    // Matches the whole label among the direct children of the box, so a countdown suffix has to
    // be given too, as in "确 定(5)". A match returns from inside the loop, and FAIL() is reached
    // only if no button fits.
    void press(const MsgBox::Box& box, std::string_view label) {
        for (auto& child : box->content().children())
            if (auto* part = dynamic_cast<rt::Container*>(child.get()))
                if (auto* text = part->findAs<rt::TextField>("labelTxt"); text && text->text() == label)
                    return touch(*part);
        FAIL() << "no button " << label;
    }
    // Reading also empties the record, so a later call reports only the answers that came since.
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(answers, "");
    }
};
}  // namespace

TEST(MsgBox, AnswersOnceHoweverItIsClosed) {
    // Buttons answer with their index, the close button with -1, and the countdown with its
    // countdownButton, here 1. Only hide() closes the box silently.
    const struct {
        const char* name;
        std::function<void(Boxes&, const MsgBox::Box&)> act;
        std::string answer;
    } cases[] = {
        {"left button", [](auto& g, auto& box) { g.press(box, "取 消"); }, "0 "},
        {"right button", [](auto& g, auto& box) { g.press(box, "确 定(5)"); }, "1 "},
        {"close button", [](auto& g, auto& box) { g.touch(*box->find("closeBtn")); }, "-1 "},
        {"countdown", [](auto&, auto&) {}, "1 "},
        {"hide()", [](auto&, auto& box) { box->hide(); }, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Boxes game;
        const auto box = game.ask({.buttonLabels = {"取 消", "确 定"}, .countdown = 5, .countdownButton = 1});
        c.act(game, box);
        // Eight seconds outlast the countdown of five, so a countdown that kept running after a
        // press would add a second answer to the string.
        EXPECT_EQ(game.after(8), c.answer);
        EXPECT_FALSE(box->content().onStage());
        // The test's own pointer must be the last one: a leftover timer or listener that owned the
        // box would raise the count.
        EXPECT_EQ(box.use_count(), 1);
    }
}

// The countdown ends during the press animation of a button.
TEST(MsgBox, AnswersOnceIfTheCountdownEndsDuringAPress) {
    Boxes game;
    const auto box = game.ask({.buttonLabels = {"取 消", "确 定"}, .countdown = 2});
    // With the 0.5 seconds spent in ask(), 1.9 of the 2 seconds are over, so the countdown has 0.1
    // left when the button is pressed.
    game.run(rt::Seconds(1.4));
    game.press(box, "确 定");
    // One answer is two characters, a digit and a space. Which of the two triggers wins is left
    // open.
    EXPECT_EQ(game.after(2).size(), 2u);
}

TEST(MsgBox, StaysOpenIfItIsntClosable) {
    Boxes game;
    const auto box = game.ask({.closable = false});
    game.touch(*box->find("closeBtn"));
    game.run(rt::Seconds(1));
    game.press(box, "确 定");
    // The touch on the close button has added no "-1 ", and the button answers although the box
    // stays on stage.
    EXPECT_EQ(game.after(1), "0 ");
    EXPECT_TRUE(box->content().onStage());
}

TEST(MsgBox, ClosesWithoutAnAnswerAtTheEndOfTheScope) {
    Boxes game;
    const auto box = game.ask({});
    game.scope.end();
    EXPECT_EQ(game.after(1), "");
    EXPECT_FALSE(box->content().onStage());
}

TEST(MsgBox, RemembersTheAnswerIfTheBoxIsTicked) {
    Boxes game;
    // Gives null if no box has opened, which is how the test notices that a remembered answer was
    // used instead.
    const auto question = [&] {
        MsgBox::showMemoryBox(game.scope, "reset", {.buttonLabels = {"重 置", "取 消"}}, game.record());
        game.run(rt::Seconds(0.5));
        return game.top().findAs<rt::Container>("MemoryTipsBoxSkin");
    };
    const auto answer = [&](bool tick, rt::Container& box, std::size_t button) {
        if (tick) game.touch(*box.find("checkBox"));
        game.run(rt::Seconds(0.6));
        // The two buttons are the last children of the box: with button 0 the index is count - 2,
        // with button 1 it is count - 1.
        game.touch(box.at(box.count() - 2 + button));
        return game.after(1);
    };
    EXPECT_EQ(answer(true, *question(), 1), "1 ");  // only the first button is remembered
    // Getting a box here at all shows that the ticked answer 1 above wasn't stored. This time the
    // box isn't ticked, so the next question must open one again.
    EXPECT_EQ(answer(false, *question(), 0), "0 ");
    EXPECT_EQ(answer(true, *question(), 0), "0 ");
    EXPECT_EQ(question(), nullptr);
    // The stored answer was already delivered while question() ran, so no further time is needed.
    EXPECT_EQ(game.after(0), "0 ");

    // Ids are strings that count up from 1, and the questions named "reset" haven't used one up.
    EXPECT_EQ(MsgBox::nextId(), "1");
    EXPECT_EQ(MsgBox::nextId(), "2");
}

TEST(MsgBox, ExplainsErrorCodes) {
    Boxes game;
    ErrorCodeConfig errors;
    // Relies on the child order: the box is the last but one child of the top layer, and its
    // button is the box's last child. Message and button label are joined to check both at once.
    const auto shown = [&](int code) {
        MsgBox::showErrorMsgBox(code);
        const auto& box = dynamic_cast<rt::Container&>(game.top().at(game.top().count() - 2));
        const auto* button = dynamic_cast<rt::Container&>(box.at(box.count() - 1)).findAs<rt::TextField>("labelTxt");
        return box.findAs<rt::TextField>("contentTxt")->text() + "/" + button->text();
    };
    EXPECT_EQ(shown(111), "数据错误/确 定");
    EXPECT_EQ(shown(105), "金币不足/购买金币");
}

TEST(MsgBox, OnlyLongMessagesGetASmallerFont) {
    Boxes game;
    const auto box = game.ask({.message = "短"});
    const auto& content = box->text("contentTxt");
    const float defaultSize = content.style().size;
    std::string message;
    // This makes 400 characters. The short message set afterwards shows that the size is worked
    // out anew for each text and doesn't stay reduced.
    for (int i = 0; i < 200; ++i) message += "很长";
    box->setMessage(message);
    EXPECT_LT(content.style().size, defaultSize);
    box->setMessage("短");
    EXPECT_EQ(content.style().size, defaultSize);
}

TEST(MsgBox, MakesAllLinesAboutEquallyLong) {
    Boxes game;
    const auto box = game.ask({.message = "球员背包满了，请出售、回收球员，或者扩充背包"});
    const auto& content = box->text("contentTxt");
    // The message has 22 full-width characters, so even lines hold eleven; the limit of twelve
    // font sizes leaves some slack but rules out a long first line with a short rest.
    EXPECT_LE(content.textWidth(), 12 * content.style().size);  // two lines of eleven
    EXPECT_FLOAT_EQ(content.x() + content.width() / 2, 640);
    box->setMessage("一行能写下的话，还是一行写下");
    // These 14 characters fit on one line and must stay there, wider than twelve, instead of being
    // split into seven and seven.
    EXPECT_GT(content.textWidth(), 12 * content.style().size);
}

TEST(WaitingPanel, ClosesWithTheLastAnswerOrAfterTenSeconds) {
    Boxes game;
    const auto shown = [&] { return game.top().find("waiting") != nullptr; };
    for (int i = 0; i < 3; ++i) MsgBox::showWaiting();
    // Three requests are open and one is answered, so two still hold the panel.
    MsgBox::hideWaiting();
    EXPECT_TRUE(shown());
    game.run(rt::Seconds(6));
    MsgBox::showWaiting();
    // The first requests are now 15.5 seconds old, but the latest only 9.5: a new request restarts
    // the ten seconds.
    game.run(rt::Seconds(9.5));
    EXPECT_TRUE(shown());
    game.run(rt::Seconds(1));
    EXPECT_FALSE(shown());

    // Running out of time must also clear the count. If the unanswered requests still counted, the
    // single hideWaiting() below wouldn't close the panel.
    MsgBox::showWaiting();
    EXPECT_TRUE(shown());
    MsgBox::hideWaiting();
    EXPECT_FALSE(shown());
}

TEST(WaitingPanel, OnlyAppearsAfterATapIfTheScreenHasAnIndicator) {
    Boxes game;
    rt::Scope indicator;
    MsgBox::showWaiting();
    // The reference is used across hideWaiting() and the next showWaiting(), so both waits must
    // use the same panel object.
    const rt::DisplayObject& panel = *game.top().find("waiting");
    game.run(rt::Seconds(0.2));
    // The indicator is registered after the wait has begun and must still keep the panel
    // invisible.
    MsgBox::useOwnIndicator(indicator);
    game.run(rt::Seconds(2));
    EXPECT_EQ(panel.alpha(), 0);
    game.stage.pointerDown({10, 10});
    game.stage.pointerUp({10, 10});
    game.run(rt::Seconds(0.5));
    EXPECT_EQ(panel.alpha(), 1);
    MsgBox::hideWaiting();

    // The tap counted only for the wait before; a new one starts invisible again.
    MsgBox::showWaiting();
    game.run(rt::Seconds(2));
    EXPECT_EQ(panel.alpha(), 0);
    // Once the indicator's scope ends, the wait in progress becomes visible without a tap.
    indicator.end();
    game.run(rt::Seconds(1));
    EXPECT_EQ(panel.alpha(), 1);
    MsgBox::hideWaiting();
}

TEST(WaitingPanel, ListsOnlyCountAsIndicatorsWhileTheyAreVisible) {
    for (const bool isVisible : {true, false}) {
        Boxes game;
        const auto tab = TestScreen::clip(400, 250), holder = TestScreen::clip(400, 250),
                   skeleton = TestScreen::clip(400, 250);
        skeleton->setName("waiting");
        holder->add(skeleton);
        const ScrollList<BaseView, int> loading(holder, {}, "", [](BaseView&, int) {});
        tab->add(holder);
        // The parent is hidden, not the list's holder, so visibility has to be judged through the
        // ancestors.
        tab->setVisible(isVisible);
        game.stage.add(tab);
        MsgBox::showWaiting();
        game.run(rt::Seconds(2));
        EXPECT_EQ(game.top().find("waiting")->alpha(), isVisible ? 0 : 1);
        MsgBox::hideWaiting();
    }
}
