#pragma once

#include "runtime/text/TextInput.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>

namespace korvale {
namespace TextFieldTool {

// Ends typing when the text has so many bytes in the Chinese encoding; the last letter may pass it by one.
void limitInputBytes(rt::TextInput& field, std::size_t most = 16);
// The size of letters and the height of their lines.
struct Letters {
    float size, line;
};
// Writes with the first letters, or with the next ones where the text is higher than it may be.
void fitLetters(rt::TextField& field, float height, std::initializer_list<Letters> sizes);
// Writes one line with the first letters that have room for all of it; otherwise the last ones are cut.
void fitLine(rt::TextField& field, std::initializer_list<float> sizes);
// Makes it look like a link under the pointer.
void addHoverUnderline(rt::TextField& field);
// Counts to a number from the one that the field shows.
void tweenNumber(rt::Scope& scope, rt::TextField& field, std::int32_t to, double seconds = 0.5);
// Counts between two numbers, as `write` puts them down.
void tweenNumber(rt::Scope& scope, rt::TextField& field, double from, double to, double seconds,
                 std::function<std::string(double)> write);

}  // namespace TextFieldTool

// Glides a text that is wider than its place to its end and back: a member beside the field.
class ScrollText {
public:
    explicit ScrollText(rt::TextField& field, float width = 0);  // 0: as wide as the field

    void start();
    void stop();
    void runWhileOver(rt::DisplayObject& area);  // while the pointer is over it

private:
    void show(float from);

    rt::TextField& field_;
    rt::Rect window_;
    rt::Scope scope_, gliding_;
};

}  // namespace korvale
