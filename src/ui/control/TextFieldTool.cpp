/*
 * Fits, limits, underlines and counts in text fields, and scrolls long lines. Counting and
 * scrolling go on over several frames with a reference to the field, so it must live until they
 * end. Hover listeners are kept in one shared map; entries of destroyed fields are dropped when a
 * field is added.
 */
#include "ui/control/TextFieldTool.h"

#include "runtime/Frames.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"

#include <cmath>
#include <map>
#include <memory>
#include <string>
#include <utility>

namespace korvale {
namespace {

// The fields that are underlined under the pointer, with their listeners.
using HoverFields = std::map<std::weak_ptr<rt::DisplayObject>, rt::Scope, std::owner_less<>>;
// The keys are ordered by owner, so an entry keeps its place in the map after its field has
// expired and can still be erased.
HoverFields& hoverFields() {
    static HoverFields fields;
    return fields;
}

void underline(rt::TextField& field, bool on) {
    rt::TextStyle style = field.style();
    style.underline = on;
    field.setStyle(style);
}

}  // namespace

void TextFieldTool::limitInputBytes(rt::TextInput& field, std::size_t maxBytes) {
    field.entering.connect([&field, maxBytes](rt::TextEntry& entry) {
        // Checks the text before the entry: with a limit of 16 and 15 bytes in the field, a
        // character of two bytes still makes 17.
        entry.refused = entry.refused || rt::utf8::doubleByteLength(field.text()) >= maxBytes;
    });
}

void TextFieldTool::fitLetters(rt::TextField& field, float height, std::initializer_list<Letters> sizes) {
    for (const auto& [size, line] : sizes) {
        field.setTextSize(size, line);
        if (field.textHeight() <= height) return;
    }
}

void TextFieldTool::fitLine(rt::TextField& field, std::initializer_list<float> sizes) {
    // The ellipsis is off while measuring, so that the width is that of the whole line.
    field.setEllipsis(false);
    for (const float size : sizes) {
        field.setTextSize(size);
        if (field.textWidth() <= field.width()) break;
    }
    field.setEllipsis(true);
}

void TextFieldTool::addHoverUnderline(rt::TextField& field) {
    HoverFields& fields = hoverFields();
    std::erase_if(fields, [](const auto& entry) { return entry.first.expired(); });
    rt::Scope& scope = fields[field.weak_from_this()];
    // A repeated call replaces the listeners instead of doubling them.
    scope.end();
    field.entered.connect(scope, [&field](rt::PointerEvent&) { underline(field, true); });
    field.left.connect(scope, [&field](rt::PointerEvent&) { underline(field, false); });
}

void TextFieldTool::removeHoverUnderline(rt::TextField& field) {
    // Only a registered field is changed, so one that is underlined for another reason stays so.
    if (hoverFields().erase(field.weak_from_this()) > 0) underline(field, false);
}

void TextFieldTool::tweenNumber(rt::Scope& scope, rt::TextField& field, std::int32_t to, double seconds,
                                std::function<void()> done) {
    // If no number can be read from the text, the count starts at 0.
    tweenNumber(
        scope, field, rt::parseIntPrefix(field.text()).value_or(0), to, seconds,
        [](double number) { return std::to_string(std::lround(number)); }, std::move(done));
}

void TextFieldTool::tweenNumber(rt::Scope& scope, rt::TextField& field, double from, double to, double seconds,
                                std::function<std::string(double)> write, std::function<void()> done) {
    // Shows the start at once, and before `write` is moved away below.
    field.setText(write(from));
    rt::tweens().to(
        scope, field, seconds,
        {rt::TweenedValue([from] { return from; },
                          [&field, write = std::move(write)](double number) { field.setText(write(number)); }, to)},
        {.ease = rt::Ease::QuadInOut, .onEnd = std::move(done)});
}

ScrollText::ScrollText(rt::TextField& field, float width)
    : field_(field), window_{0, 0, width > 0 ? width : field.width(), field.height()} {
    // The window has already taken its size from the field, before auto-sizing can change it.
    field_.setAutoSize(rt::AutoSize::Left);
    show(0);
}

void ScrollText::start() {
    stop();
    rt::frames().every(gliding_, [this, speed = 1.f]() mutable {
        // Measured in each frame, as the text may change. A text of 130 in a window of 100 moves
        // to 30 and back in 60 frames.
        const float beyond = field_.textWidth() - window_.width;
        if (beyond <= 0) return show(0);
        if (window_.x >= beyond) speed = -1;
        if (window_.x <= 0) speed = 1;
        show(window_.x + speed);
    });
}

void ScrollText::stop() {
    gliding_.end();
    show(0);
}

void ScrollText::runWhileOver(rt::DisplayObject& area) {
    // These listeners have a scope of their own, as stop() ends gliding_.
    area.entered.connect(scope_, [this](rt::PointerEvent&) { start(); });
    area.left.connect(scope_, [this](rt::PointerEvent&) { stop(); });
}

void ScrollText::show(float from) {
    window_.x = from;
    field_.setScrollRect(window_);
}

}  // namespace korvale
