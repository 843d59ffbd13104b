#pragma once

#include "runtime/display/Stage.h"
#include "runtime/text/InputFilter.h"
#include "runtime/text/TextField.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace rt {

// Letters on their way into a field.
struct TextEntry {
    std::string text;
    bool refused = false;  // set to keep the field as it is
};

// A text field that can be typed into. What the program sets is taken as it stands; limits are for typing.
class TextInput final : public TextField {
public:
    explicit TextInput(TextStyle style = {}, Point size = {});

    void setAllowed(std::string_view letters) { rules_.allow(letters); }    // "0-9a-zA-Z@"; empty: all
    void setMaxLength(std::size_t letters) { rules_.maxLength = letters; }  // 0: any
    void setMasked(bool masked);
    void setMultiline(bool many);

    // Shown while nothing is typed; never part of text().
    const std::string& prompt() const { return prompt_; }
    void setPrompt(std::string_view prompt, std::uint32_t colour = 0x8FA2B2);
    void setCaretColour(Colour colour) { caretColour_ = colour; }  // without: that of the text

    // Places count letters; what lies between the caret and the other end is selected.
    std::size_t caret() const { return caret_; }
    void select(std::size_t from, std::size_t caret);
    void selectAll();
    std::string selected() const;

    bool focused() const { return focused_; }
    void focus();

    Signal<> focusIn, focusOut;
    Signal<KeyEvent&> keyDown, keyUp;  // while it has the focus, before it acts on them
    Signal<TextEntry&> entering;       // before typed letters are taken
    Signal<> edited;                   // the user has changed the text
    Signal<> submitted;                // Enter, in a field of one line

protected:
    void paint(Painter& painter) override;
    void refresh() override;

private:
    std::size_t from() const { return std::min(caret_, anchor_); }
    std::size_t to() const { return std::max(caret_, anchor_); }
    std::u32string typed() const;  // text() by letters

    void setFocused(bool focused);
    std::size_t letterAt(Point stage) const;
    void onKey(KeyEvent& event);
    bool actOn(const KeyEvent& event);
    void moveTo(std::size_t letter, bool select);
    void moveLine(float lines, bool select);
    void enter(std::string_view text);
    void erase(std::size_t from, std::size_t to);
    void replace(std::size_t from, std::size_t to, std::u32string_view with);
    void showCaret();
    std::size_t shownCaret() const;
    Point follow(const Rect& caret) const;

    InputFilter rules_;
    bool masked_ = false;
    std::string prompt_;
    std::uint32_t promptColour_ = 0;
    std::optional<Colour> caretColour_;

    bool focused_ = false, caretSeen_ = false;
    std::size_t caret_ = 0, anchor_ = 0;
    std::u32string composing_;  // what the input method has not completed yet, at the caret
    Point scroll_;              // keeps the caret inside the box
    Point pressedAt_;
    Scope staying_, typing_, blinking_;
};

}  // namespace rt
