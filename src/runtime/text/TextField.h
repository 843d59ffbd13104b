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

// Whether a field takes the size of its text, and what stays in place when it does. Fields that wrap keep
// their width, fields whose text stands in the middle their height.
enum class AutoSize { None, Left, Centre, Right };

// Shows a text. Its width and height are those of its box; the letters keep their size.
class TextField : public DisplayObject {
public:
    explicit TextField(TextStyle style = {});  // as large as its text
    TextField(TextStyle style, Point size);

    // The letters as they are read, without tags.
    const std::string& text() const { return text_; }
    // Both say whether they changed anything.
    bool setText(std::string_view text);
    bool setMarkup(std::string_view markup);  // see Markup.h

    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setTextColour(std::uint32_t rgb);
    void setTextSize(float size, float lineHeight);
    void setTextSize(float size) { setTextSize(size, style_.lineHeight); }

    void setAutoSize(AutoSize size);
    void setWrap(bool wrap);      // lines end at the width
    void setMiddle(bool middle);  // the lines stand in the middle of the height
    void setEllipsis(bool cut);   // what finds no room gives way to "…"

    void setWidth(float width) override;
    void setHeight(float height) override;
    Rect localBounds() const override { return {0, 0, size_.x, size_.y}; }

    // Of the letters alone, in own units.
    float textWidth() const { return layout().width; }
    float textHeight() const { return layout().height; }

    // A link of the markup was clicked: tells what stood behind "event:".
    Signal<const std::string&> linkClicked;

protected:
    void paint(Painter& painter) override;

    // Makes anew what is shown, after text or style have changed.
    virtual void refresh();
    void show(StyledText text);
    const TextLayout& layout() const;

private:
    void arrange();

    TextStyle style_;
    Point size_;
    AutoSize autoSize_;
    bool wrap_ = false, middle_ = false, cut_ = false;
    std::string text_;
    std::optional<std::string> markup_;
    StyledText shown_;
    mutable std::optional<TextLayout> layout_;
    GlyphPainter letters_;
};

}  // namespace rt
