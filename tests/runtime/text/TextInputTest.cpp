#include "runtime/TestRuntime.h"
#include "runtime/text/InputMethod.h"
#include "runtime/text/TextInput.h"

#include <gtest/gtest.h>

using namespace rt;

namespace {

struct Keyboard final : InputMethod {
    void begin(const Rect& at) override { open = true, caret = at; }
    void end() override { open = false; }
    std::string clipboard() override { return copied; }
    void setClipboard(const std::string& text) override { copied = text; }
    bool open = false;
    Rect caret;
    std::string copied;
};

// One field under a keyboard. In what is typed, <x> are keys: < > left and right, with capitals selecting.
struct Desk : TestRuntime {
    Keyboard keyboard;
    TextInput& field = stage.add(make<TextInput>(TextStyle{.size = 10, .lineHeight = 12}, Point{100, 40}));

    void press(int code, bool control = false, bool shift = false) {
        KeyEvent event{code, control, shift};
        stage.keyDown.emit(event);
    }
    void type(const std::string& script) {
        static const std::map<char, int> keys = {{'<', key::Left},      {'>', key::Right},  {'^', key::Up},
                                                 {'_', key::Down},      {'{', key::Home},   {'}', key::End},
                                                 {'-', key::Backspace}, {'+', key::Delete}, {'|', key::Enter}};
        bool shift = false;
        for (const char c : script) {
            if (c == '$') {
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
                stage.textInput.emit(std::string(1, c));
            }
        }
    }
};

}  // namespace

// The caret is written as '/' in what is expected.
TEST(TextInput, KeysEdit) {
    const std::pair<const char*, const char*> cases[] = {
        {"abc", "abc/"},         {"abc<<x", "ax/bc"},     {"abc{x}y", "xabcy/"},  {"abc<-", "a/c"},
        {"abc{+", "/bc"},        {"{-}+", "/"},           {"abc<<<<<x", "x/abc"}, {"abcd<$<$<x", "ax/d"},
        {"abcd<$<$<-", "a/d"},   {"abcd<$<$<<", "a/bcd"},  // a selection is left at its side
        {"abcd<$<$<>", "abc/d"}, {"abc~x", "x/"},         {"abc<$<%}=", "acb/"},  {"abc~#}==", "abcabcabc/"},
        {"ab|c", "abc/"},  // Enter is no letter in a field of one line
    };
    for (const auto& [keys, expected] : cases) {
        Desk desk;
        desk.field.focus();
        desk.type(keys);
        std::string seen = desk.field.text();
        seen.insert(desk.field.caret(), "/");
        EXPECT_EQ(seen, expected) << keys;
    }
}

TEST(TextInput, ManyLines) {
    Desk desk;
    desk.field.setMultiline(true);
    desk.field.focus();
    desk.type("abc|de^x_y");
    EXPECT_EQ(desk.field.text(), "abxc\ndey");
}

TEST(TextInput, TakesOnlyWhatIsAllowed) {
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
        Desk desk;
        desk.field.setAllowed(c.allowed);
        desk.field.setMaxLength(c.length);
        desk.field.focus();
        desk.stage.textInput.emit(c.typed);
        EXPECT_EQ(desk.field.text(), c.text);
        desk.field.setText("程序写的文字");  // limits are for typing
        EXPECT_EQ(desk.field.text(), "程序写的文字");
    }
}

TEST(TextInput, AChangeCanBeRefused) {
    Desk desk;
    int edited = 0;
    desk.field.edited.connect([&] { ++edited; });
    desk.field.entering.connect([&](TextEntry& entry) { entry.refused = desk.field.text().size() >= 3; });
    desk.field.focus();
    desk.type("ab");
    desk.stage.textInput.emit("张三");
    desk.type("c-");
    EXPECT_EQ(desk.field.text(), "ab张");
    EXPECT_EQ(edited, 4);
}

TEST(TextInput, KeysAreOnlyForTheFocus) {
    Desk desk;
    std::string news;
    desk.field.focusIn.connect([&] { news += "in "; });
    desk.field.focusOut.connect([&] { news += "out "; });
    desk.type("a");
    desk.click(5, 5);
    EXPECT_TRUE(desk.keyboard.open);
    desk.type("b");
    desk.click(500, 500);
    EXPECT_FALSE(desk.keyboard.open);
    desk.type("c");
    desk.field.focus();
    const auto kept = desk.field.shared_from_this();
    desk.stage.remove(desk.field);
    EXPECT_FALSE(desk.keyboard.open);
    desk.type("d");
    EXPECT_EQ(desk.field.text(), "b");
    EXPECT_EQ(news, "in out in out ");
}

TEST(TextInput, PromptIsNoText) {
    Desk desk;
    desk.field.setPrompt("请输入新的宣言");
    EXPECT_EQ(desk.field.text(), "");
    EXPECT_FLOAT_EQ(desk.field.textWidth(), 70);
    desk.click(60, 5);
    desk.type("a");
    EXPECT_EQ(desk.field.text(), "a");
    EXPECT_LT(desk.field.textWidth(), 10);
}

TEST(TextInput, ComposedLettersCountWhenTheyAreDone) {
    Desk desk;
    desk.field.focus();
    desk.type("ab<");
    desk.stage.textComposing.emit("zhang");
    EXPECT_EQ(desk.field.text(), "ab");
    EXPECT_GT(desk.field.textWidth(), 30);
    desk.press(key::Backspace);  // belongs to the input method
    desk.stage.textInput.emit("张");
    desk.stage.textComposing.emit("");
    EXPECT_EQ(desk.field.text(), "a张b");
    EXPECT_EQ(desk.field.caret(), 2u);
}

TEST(TextInput, PointerSelectsAndTheCaretStaysInTheBox) {
    Desk desk;
    desk.field.setText("恭喜曙光竞技球队建队成功");
    desk.stage.pointerDown({21, 5});
    desk.stage.pointerMove({23, 5});
    EXPECT_EQ(desk.field.selected(), "");
    desk.stage.pointerMove({49, 5});
    EXPECT_EQ(desk.field.selected(), "曙光竞");
    desk.stage.pointerUp({49, 5});
    desk.press(key::End);
    EXPECT_LE(desk.keyboard.caret.right(), 100);
    EXPECT_GT(desk.keyboard.caret.x, 80);
}

TEST(TextInput, MaskedTextIsNeitherSeenNorCopied) {
    Desk desk;
    desk.field.setMasked(true);
    desk.field.focus();
    desk.stage.textInput.emit("i😀i");  // a password may be anything
    desk.type("~#");
    EXPECT_EQ(desk.field.text(), "i😀i");
    EXPECT_GT(desk.field.textWidth(), 15);
    EXPECT_EQ(desk.keyboard.copied, "");
}
