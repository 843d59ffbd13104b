#pragma once

#include "runtime/display/DisplayObject.h"
#include "runtime/text/GlyphPainter.h"
#include "runtime/text/TextLayout.h"
#include "runtime/text/TextStyle.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// Whether a field resizes to its text, and which side keeps its position. Fields that wrap keep their width; fields
// with setMiddle() keep their height.
enum class AutoSize { None, Left, Centre, Right };

// Displays a text. Width and height are those of its box and don't scale the text.
class TextField : public DisplayObject {
public:
    explicit TextField(TextStyle style = {});  // resizes to its text
    TextField(TextStyle style, Point size);

    // The plain text, without tags.
    const std::string& text() const { return text_; }
    // Return whether anything has changed.
    bool setText(std::string_view text);
    bool setMarkup(std::string_view markup);  // see Markup.h

    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setTextColour(std::uint32_t rgb);
    void setTextSize(float size, float lineHeight);
    void setTextSize(float size) { setTextSize(size, style_.lineHeight); }

    void setAutoSize(AutoSize size);
    void setWrap(bool wrap);      // wraps lines at the width
    void setMiddle(bool middle);  // centres the lines vertically
    void setEllipsis(bool cut);   // replaces text that doesn't fit by "…"

    void setWidth(float width) override;
    void setHeight(float height) override;
    Rect localBounds() const override { return {0, 0, size_.x, size_.y}; }

    // Size of the text itself, in local units.
    float textWidth() const { return layout().width; }
    float textHeight() const { return layout().height; }

    // A link of the markup was clicked. Emits the text behind "event:".
    Signal<const std::string&> linkClicked;

protected:
    void paint(Painter& painter) override;

    // Updates the display after text or style have changed.
    virtual void refresh();
    void show(StyledText text);
    const TextLayout& layout() const;

private:
    void updateLayout();

    TextStyle style_;
    Point size_;
    AutoSize autoSize_;
    bool wrap_ = false, middle_ = false, cut_ = false;
    std::string text_;
    std::optional<std::string> markup_;
    StyledText shown_;
    mutable std::optional<TextLayout> layout_;
    GlyphPainter painter_;
};

}  // namespace rt
