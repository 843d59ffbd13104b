/*
 * Drives a TextInput the way a player would, through the key, text and pointer events of the
 * stage, and checks text, caret, selection and signals afterwards. TestField joins a stage, one
 * field and a Keyboard that stands in for the platform's input method and clipboard. Its type()
 * turns a short script into key presses and typed letters, so most cases fit into a table of
 * strings. Letters outside ASCII go straight to stage.textInput, and text still being composed
 * goes to stage.textComposing.
 */
#include "runtime/TestRuntime.h"
#include "runtime/text/InputMethod.h"
#include "runtime/text/TextInput.h"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Keeps what the field asks of the input method: whether the keyboard is open, where the caret was
// when input last began, and the clipboard as a plain string.
struct Keyboard final : InputMethod {
    void begin(const Rect& at) override { open = true, caret = at; }
    void showKeyboard() override { open = true; }
    void end() override { open = false; }
    std::string clipboard() override { return copied; }
    void setClipboard(const std::string& text) override { copied = text; }
    bool open = false;
    Rect caret;
    std::string copied;
};

// A focused stage with one text field and a keyboard. In type(), some characters are keys, see `keys`; '$' holds shift
// for the next key, and ~ # % = are Ctrl+A, C, X and V.
struct TestField : TestRuntime {
    Keyboard keyboard;
    TextInput& field = stage.add(make<TextInput>(TextStyle{.size = 10, .lineHeight = 12}, Point{100, 40}));

    bool press(int code, bool control = false, bool shift = false) {  // returns whether the field has handled it
        // The listeners mark this event as handled, so the flag is read after emit() has returned.
        KeyEvent event{code, control, shift};
        stage.keyDown.emit(event);
        return event.handled;
    }
    void type(const std::string& script) {
        // These characters can't be typed as text through type(): "c-" enters a c and then presses
        // Backspace.
        static const std::map<char, int> keys = {{'<', key::Left},      {'>', key::Right},  {'^', key::Up},
                                                 {'_', key::Down},      {'{', key::Home},   {'}', key::End},
                                                 {'-', key::Backspace}, {'+', key::Delete}, {'|', key::Enter}};
        bool shift = false;
        for (const char c : script) {
            if (c == '$') {
                // Shift stays set until the next key of the table takes it with std::exchange;
                // typed letters and the Ctrl shortcuts in between neither use nor clear it.
                shift = true;
            } else if (c == '~') {
                press('a', true);
            } else if (c == '#') {
                press('c', true);
            } else if (c == '%') {
                press('x', true);
            } else if (c == '=') {
                press('v', true);
            } else if (const auto key = keys.find(c); key != keys.end()) {
                press(key->second, false, std::exchange(shift, false));
            } else {
                // The script is sent byte by byte, so a letter of several bytes would arrive in
                // broken pieces. Tests emit such letters whole instead.
                stage.textInput.emit(std::string(1, c));
            }
        }
    }
};

}  // namespace

// In the expected texts, '/' is the caret.
TEST(TextInput, KeysEditTheText) {
    // In "abcd<$<$<x" the caret goes to 3, then two shifted steps select "bc", which x replaces:
    // "ax/d". In "abc<$<%}=" the "b" is cut, End moves behind "ac", and pasting gives "acb/".
    const std::pair<const char*, const char*> cases[] = {
        {"abc", "abc/"},         {"abc<<x", "ax/bc"},     {"abc{x}y", "xabcy/"},  {"abc<-", "a/c"},
        {"abc{+", "/bc"},        {"{-}+", "/"},           {"abc<<<<<x", "x/abc"}, {"abcd<$<$<x", "ax/d"},
        {"abcd<$<$<-", "a/d"},   {"abcd<$<$<<", "a/bcd"},  // Left moves the caret to the start of a selection
        {"abcd<$<$<>", "abc/d"}, {"abc~x", "x/"},         {"abc<$<%}=", "acb/"},  {"abc~#}==", "abcabcabc/"},
        {"ab|c", "abc/"},  // Enter inserts nothing in a single-line field
    };
    for (const auto& [keys, expected] : cases) {
        TestField test;
        test.field.focus();
        test.type(keys);
        std::string text = test.field.text();
        // The caret counts letters but insert() counts bytes. Both agree here because the scripts
        // contain only ASCII.
        text.insert(test.field.caret(), "/");
        EXPECT_EQ(text, expected) << keys;
    }
}

TEST(TextInput, EnterAndArrowsWorkInMultilineFields) {
    TestField test;
    test.field.setMultiline(true);
    test.field.focus();
    // Up goes from the end of "de" to the same column behind "ab", where x is inserted. Down then
    // wants column 3, but "de" is shorter, so the caret stops at its end and y follows.
    test.type("abc|de^x_y");
    EXPECT_EQ(test.field.text(), "abxc\ndey");
}

TEST(TextInput, TypingIsFilteredAndLimited) {
    // An empty `allowed` admits any letters the field can show, and a length of 0 means no limit.
    // In "0-9-" the last dash stands for itself, so "-12.5" loses just its dot. Letters that are
    // filtered out don't count towards the length: the emoji vanish and the remaining four letters
    // fit exactly.
    const struct {
        const char* allowed;
        std::size_t length;
        const char *typed, *text;
    } cases[] = {
        {"0-9a-zA-Z@", 14, "a1@ -张B\n", "a1@B"},
        {"", 6, "张三李四王五赵六", "张三李四王五"},
        {"0-9-", 0, "-12.5", "-125"},
        {"", 0, "a\tb\r\nc", "abc"},
        {"", 4, "😀赢了👍🏻！❤️走", "赢了！走"},
    };
    for (const auto& c : cases) {
        TestField test;
        test.field.setAllowed(c.allowed);
        test.field.setMaxLength(c.length);
        test.field.focus();
        test.stage.textInput.emit(c.typed);
        EXPECT_EQ(test.field.text(), c.text);
        test.field.setText("程序写的文字");  // limits apply only to typing
        EXPECT_EQ(test.field.text(), "程序写的文字");
    }
}

TEST(TextInput, ListenersCanRejectTypedText) {
    TestField test;
    int edited = 0;
    test.field.edited.connect([&] { ++edited; });
    // The listener is asked once for each piece of typed text, not for each letter. After "ab" the
    // two bytes still pass, so both letters of "张三" enter together; c is then refused. Backspace
    // isn't asked about and removes "三", which makes the fourth edit.
    test.field.entering.connect([&](TextEntry& entry) { entry.refused = test.field.text().size() >= 3; });
    test.field.focus();
    test.type("ab");
    test.stage.textInput.emit("张三");
    test.type("c-");
    EXPECT_EQ(test.field.text(), "ab张");
    EXPECT_EQ(edited, 4);
}

TEST(TextInput, OnlyTheFocusedFieldReceivesKeys) {
    TestField test;
    std::string events;
    test.field.focusIn.connect([&] { events += "in "; });
    test.field.focusOut.connect([&] { events += "out "; });
    test.type("a");
    test.click(5, 5);
    EXPECT_TRUE(test.keyboard.open);
    test.keyboard.open = false;  // hidden by the player
    // The field already has the focus, so this click adds no second "in" to the events, yet it
    // must bring the keyboard back.
    test.click(5, 5);
    EXPECT_TRUE(test.keyboard.open);
    test.type("b");
    test.click(500, 500);
    EXPECT_FALSE(test.keyboard.open);
    test.type("c");
    test.field.focus();
    // Removing the field may drop the last other reference to it. This one keeps it alive for the
    // checks of its text below.
    const auto kept = test.field.shared_from_this();
    test.stage.remove(test.field);
    EXPECT_FALSE(test.keyboard.open);
    test.type("d");
    EXPECT_EQ(test.field.text(), "b");
    EXPECT_EQ(events, "in out in out ");
}

TEST(TextInput, ThePromptIsNotPartOfTheText) {
    TestField test;
    test.field.setPrompt("请输入新的宣言");
    EXPECT_EQ(test.field.text(), "");
    // The prompt is laid out like text, seven letters of 10, although text() stays empty. After
    // the first typed letter the width drops to that of the letter.
    EXPECT_FLOAT_EQ(test.field.textWidth(), 70);
    test.click(60, 5);
    test.type("a");
    EXPECT_EQ(test.field.text(), "a");
    EXPECT_LT(test.field.textWidth(), 10);
}

TEST(TextInput, ComposedTextIsInsertedWhenCommitted) {
    TestField test;
    test.field.focus();
    test.type("ab<");
    // The composed letters are shown at the caret and widen the text, but text() leaves them out
    // until textInput commits the result.
    test.stage.textComposing.emit("zhang");
    EXPECT_EQ(test.field.text(), "ab");
    EXPECT_GT(test.field.textWidth(), 30);
    // While text is being composed, the field reports keys as handled without acting on them, so
    // "ab" keeps both letters.
    EXPECT_TRUE(test.press(key::Backspace));  // handled by the input method
    EXPECT_TRUE(test.press(key::Escape)) << "must not work as the back key";
    test.stage.textInput.emit("张");
    test.stage.textComposing.emit("");
    EXPECT_EQ(test.field.text(), "a张b");
    // The caret counts letters, not bytes: it stands behind "a张", which takes four bytes.
    EXPECT_EQ(test.field.caret(), 2u);
}

TEST(TextInput, DraggingSelectsAndTheCaretStaysVisible) {
    TestField test;
    test.field.setText("恭喜曙光竞技球队建队成功");
    // Positions snap to the nearest gap between letters of 10. 21 and 23 both mean gap 2, so
    // nothing is selected yet; 49 means gap 5, which selects letters three to five.
    test.stage.pointerDown({21, 5});
    test.stage.pointerMove({23, 5});
    EXPECT_EQ(test.field.selected(), "");
    test.stage.pointerMove({49, 5});
    EXPECT_EQ(test.field.selected(), "曙光竞");
    test.stage.pointerUp({49, 5});
    // The twelve letters are 120 wide in a box of 100, so the text has to scroll for the caret at
    // the end to lie within the box, near its right side.
    test.press(key::End);
    EXPECT_LE(test.keyboard.caret.right(), 100);
    EXPECT_GT(test.keyboard.caret.x, 80);
}

TEST(TextInput, MaskedTextCantBeCopied) {
    TestField test;
    test.field.setMasked(true);
    test.field.focus();
    test.stage.textInput.emit("i😀i");  // passwords aren't filtered by the font
    // The script selects all and copies. The clipboard must stay empty while text() still returns
    // the real letters.
    test.type("~#");
    EXPECT_EQ(test.field.text(), "i😀i");
    EXPECT_GT(test.field.textWidth(), 15);
    EXPECT_EQ(test.keyboard.copied, "");
}
