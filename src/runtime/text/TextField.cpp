/*
 * Holds a text with its style and lays it out in a box. Each setter that changes something ends in
 * updateLayout(), which drops the cached layout and glyphs and, with automatic size, fits the box
 * to the text. The layout is made again on demand by layout(), which measuring, clicks and
 * painting share. markup_ is set only while the text came from setMarkup(), so that a new style
 * can be applied by parsing it again.
 */
#include "runtime/text/TextField.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/Markup.h"

#include <cmath>
#include <utility>

namespace rt {

// Starts with an empty box without automatic size; switching it on then counts as a change and
// measures the box.
TextField::TextField(TextStyle style) : TextField(std::move(style), {}) {
    setAutoSize(AutoSize::Left);
}

TextField::TextField(TextStyle style, Point size)
    : style_(std::move(style)), size_(size), autoSize_(AutoSize::None), shown_({}, style_) {
    clicked.connect([this](PointerEvent& event) {
        if (const auto letter = layout().letterAt(toLocal(event.stage)))
            if (const std::string link = shown_.runAt(*letter).link; !link.empty()) linkClicked.emit(link);
    });
}

bool TextField::setText(std::string_view text) {
    // With markup, even an equal plain text must go on, since its tags have to disappear.
    if (!markup_ && text == text_) return false;
    text_ = text;
    markup_.reset();
    refresh();
    return true;
}

bool TextField::setMarkup(std::string_view markup) {
    if (markup_ == markup) return false;
    markup_ = markup;
    StyledText text = parseMarkup(markup, style_);
    text_ = utf8::encode(text.letters);
    // Calls show() instead of refresh(), as the parsed text is already at hand and was needed for
    // text_.
    show(std::move(text));
    return true;
}

void TextField::setStyle(TextStyle style) {
    if (style == style_) return;
    style_ = std::move(style);
    refresh();
}

void TextField::setTextColour(std::uint32_t rgb) {
    TextStyle style = style_;
    style.colour.rgb = rgb;
    setStyle(std::move(style));
}

void TextField::setTextSize(float size, float lineHeight) {
    TextStyle style = style_;
    style.size = size;
    style.lineHeight = lineHeight;
    setStyle(std::move(style));
}

void TextField::setAutoSize(AutoSize size) {
    if (std::exchange(autoSize_, size) != size) updateLayout();
}
void TextField::setWrap(bool wrap) {
    if (std::exchange(wrap_, wrap) != wrap) updateLayout();
}
void TextField::setMiddle(bool middle) {
    if (std::exchange(middle_, middle) != middle) updateLayout();
}
void TextField::setEllipsis(bool cut) {
    if (std::exchange(cut_, cut) != cut) updateLayout();
}

void TextField::setWidth(float width) {
    // The width is given in the parent's units, the box is kept in local ones: 100 at a scale of 2
    // is stored as 50. A scale of 0 gives 0 instead of a division by zero.
    const float own = scaleX() != 0 ? std::abs(width / scaleX()) : 0;
    if (std::exchange(size_.x, own) != own) updateLayout();
}
void TextField::setHeight(float height) {
    const float own = scaleY() != 0 ? std::abs(height / scaleY()) : 0;
    if (std::exchange(size_.y, own) != own) updateLayout();
}

void TextField::refresh() {
    show(markup_ ? parseMarkup(*markup_, style_) : StyledText(text_, style_));
}

void TextField::show(StyledText text) {
    shown_ = std::move(text);
    updateLayout();
}

void TextField::updateLayout() {
    // Must happen before textWidth() below, which would otherwise measure the old layout.
    layout_.reset();
    painter_.reset();
    invalidate();
    if (autoSize_ == AutoSize::None) return;
    if (!wrap_) {
        const float grown = textWidth() - size_.x;
        const float fraction = autoSize_ == AutoSize::Left ? 0 : autoSize_ == AutoSize::Centre ? 0.5f : 1;
        size_.x += grown;
        // Keeps the chosen side in place: with Right, scale 1 and x 50, growing from 100 to 130
        // moves x to 20, and the right edge stays at 150.
        setX(x() - grown * fraction * scaleX());
    }
    if (!middle_) size_.y = textHeight();
}

const TextLayout& TextField::layout() const {
    if (!layout_) {
        TextBox box{size_.x, size_.y, wrap_, middle_, cut_};
        // Leaves open exactly those dimensions that updateLayout() derives from the text. The
        // layout it measures therefore stays valid after it has changed size_.
        if (autoSize_ != AutoSize::None && !wrap_) box.width.reset();
        if (autoSize_ != AutoSize::None && !middle_) box.height.reset();
        layout_ = TextLayout::of(shown_, box, fonts());
    }
    return *layout_;
}

void TextField::paint(Painter& painter) {
    if (painter_.draw(painter, shown_, layout())) invalidate();
}

}  // namespace rt
