#pragma once

#include "runtime/display/Stage.h"
#include "runtime/text/InputFilter.h"
#include "runtime/text/TextField.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace rt {

// Text being typed or pasted into a field.
struct TextEntry {
    std::string text;
    bool refused = false;  // set to true to reject the text
};

// An editable text field. Limits apply only to typing, not to texts set by the program.
class TextInput final : public TextField {
public:
    explicit TextInput(TextStyle style = {}, Point size = {});

    void setAllowed(std::string_view characters) { rules_.allow(characters); }    // "0-9a-zA-Z@"; empty: all
    void setMaxLength(std::size_t characters) { rules_.maxLength = characters; }  // 0: unlimited
    void setMasked(bool masked);
    void setMultiline(bool many);

    // Placeholder shown while the field is empty. Not part of text().
    const std::string& prompt() const { return prompt_; }
    void setPrompt(std::string_view prompt, std::uint32_t colour = 0x8FA2B2);
    void setCaretColour(Colour colour) { caretColour_ = colour; }  // default: the text colour

    // Positions in characters. The text between the caret and the other end is selected.
    std::size_t caret() const { return caret_; }
    void select(std::size_t from, std::size_t caret);
    void selectAll();
    std::string selected() const;

    void focus();

    Signal<> focusIn, focusOut;
    Signal<KeyEvent&> keyDown, keyUp;  // while focused, before the field handles them
    Signal<TextEntry&> entering;       // before typed text is inserted
    Signal<> edited;                   // the user has changed the text
    Signal<> submitted;                // Enter was pressed in a single-line field

protected:
    void paint(Painter& painter) override;
    void refresh() override;

private:
    std::size_t from() const { return std::min(caret_, anchor_); }
    std::size_t to() const { return std::max(caret_, anchor_); }
    std::u32string typed() const;  // text() in characters

    void setFocused(bool focused);
    std::size_t letterAt(Point stage) const;
    void onKey(KeyEvent& event);
    bool handleKey(const KeyEvent& event);
    void moveTo(std::size_t letter, bool select);
    void moveLine(float lines, bool select);
    void enter(std::string_view text);
    void erase(std::size_t from, std::size_t to);
    void replace(std::size_t from, std::size_t to, std::u32string_view with);
    void showCaret();
    std::size_t shownCaret() const;
    Point scrollFor(const Rect& caret) const;

    InputFilter rules_;
    bool masked_ = false;
    std::string prompt_;
    std::uint32_t promptColour_ = 0;
    std::optional<Colour> caretColour_;

    bool focused_ = false, caretVisible_ = false;
    std::size_t caret_ = 0, anchor_ = 0;
    std::u32string composing_;  // uncompleted text of the input method, at the caret
    Point scroll_;              // scroll offset that keeps the caret inside the box
    Point pressedAt_;
    Scope stageScope_, focusScope_, blinkScope_;
};

}  // namespace rt
