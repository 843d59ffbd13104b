#pragma once

#include "runtime/text/TextInput.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>

namespace korvale {
namespace TextFieldTool {

// Refuses input once the text has `maxBytes` bytes in a double-byte encoding. The last character may exceed the limit
// by one byte.
void limitInputBytes(rt::TextInput& field, std::size_t maxBytes = 16);
// Font size and line height.
struct Letters {
    float size, line;
};
// Uses the first of `sizes` at which the text isn't higher than `height`, or the last one.
void fitLetters(rt::TextField& field, float height, std::initializer_list<Letters> sizes);
// Uses the first of `sizes` at which the line fits into the field. If none does, the last one is used and the text ends
// in an ellipsis.
void fitLine(rt::TextField& field, std::initializer_list<float> sizes);
void addHoverUnderline(rt::TextField& field);
void removeHoverUnderline(rt::TextField& field);
// Counts up or down from the number in the field to `to`, then calls `done`.
void tweenNumber(rt::Scope& scope, rt::TextField& field, std::int32_t to, double seconds = 0.5,
                 std::function<void()> done = {});
// Counts from one number to the other; `write` formats them.
void tweenNumber(rt::Scope& scope, rt::TextField& field, double from, double to, double seconds,
                 std::function<std::string(double)> write, std::function<void()> done = {});

}  // namespace TextFieldTool

// Scrolls a text that is wider than its field to its end and back.
class ScrollText {
public:
    explicit ScrollText(rt::TextField& field, float width = 0);  // 0: the width of the field

    void start();
    void stop();
    void runWhileOver(rt::DisplayObject& area);  // scrolls while the pointer is over `area`

private:
    void show(float from);

    rt::TextField& field_;
    rt::Rect window_;
    rt::Scope scope_, gliding_;
};

}  // namespace korvale
