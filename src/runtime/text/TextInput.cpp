/*
 * Makes a text field editable. While it has focus, the stage's keys and text arrive through
 * focusScope_; handleKey() turns keys into caret moves or edits, and enter() filters new text.
 * Edits by the user go through replace(), which sets the text, moves the caret and emits edited.
 * caret_ and anchor_ are the two ends of the selection, counted in characters of the typed text.
 * refresh() derives what is displayed, which differs while a prompt, a mask or text being composed
 * is shown.
 */
#include "runtime/text/TextInput.h"

#include "runtime/Frames.h"
#include "runtime/base/Utf8.h"
#include "runtime/display/Painter.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/InputMethod.h"

#include <algorithm>
#include <utility>

namespace rt {

using namespace std::chrono_literals;

namespace {
constexpr float caretWidth = 2;
constexpr float minDragDistance = 8;  // pixels; shorter drags select nothing
constexpr float selectionAlpha = 0.3f;
constexpr Nanos blinkTime = 500ms;
}  // namespace

TextInput::TextInput(TextStyle style, Point size) : TextField(std::move(style), size) {
    enteredStage.connect([this] {
        stage()->focusChanged.connect(stageScope_, [this](DisplayObject* object) { setFocused(object == this); });
    });
    leavingStage.connect([this] {
        // Comes before the scope ends, because setFocused(false) is reached through the
        // focusChanged listener in that scope.
        if (focused_) stage()->setFocus(nullptr);
        stageScope_.end();
    });
    pressed.connect([this](PointerEvent& event) {
        // Asks before focus(), while focused_ still tells whether the field had focus before this
        // press.
        if (focused_ && InputMethod::exists()) InputMethod::current().showKeyboard();
        focus();
        pressedAt_ = event.stage;
        // Gaining focus puts the caret at the end, so the pressed position has to be set
        // afterwards.
        moveTo(letterAt(event.stage), false);
    });
    moved.connect([this](PointerEvent& event) {
        if (!focused_ || !stage()->pointerIsDown() || distance(event.stage, pressedAt_) < minDragDistance) return;
        // Selects from the point of the press each time, so the selection can shrink again or turn
        // round during a drag.
        select(letterAt(pressedAt_), letterAt(event.stage));
    });
    doubleClicked.connect([this](PointerEvent&) { selectAll(); });
}

void TextInput::setMasked(bool masked) {
    masked_ = masked;
    refresh();
}

void TextInput::setMultiline(bool many) {
    rules_.manyLines = many;
    setWrap(many);
}

void TextInput::setPrompt(std::string_view prompt, std::uint32_t colour) {
    prompt_ = prompt;
    promptColour_ = colour;
    refresh();
}

std::u32string TextInput::typed() const {
    return StyledText(text(), style()).letters;
}

void TextInput::refresh() {
    std::u32string letters = typed();
    // The text may have become shorter since the caret was placed, for example through setText().
    caret_ = std::min(caret_, letters.size());
    anchor_ = std::min(anchor_, letters.size());
    // The prompt exists only in the display. text() stays empty, which is why letterAt() and
    // shownCaret() then return 0.
    if (letters.empty() && composing_.empty()) {
        TextStyle hint = style();
        hint.colour.rgb = promptColour_;
        return show({prompt_, hint});
    }
    StyledText shown({}, style());
    if (!composing_.empty()) {
        // Composed text covers the selection in the display only; the typed text changes in
        // enter().
        letters.replace(from(), to() - from(), composing_);
        TextStyle underlined = style();
        underlined.underline = true;
        const std::size_t end = from() + composing_.size();
        // A run at 0 replaces the default one, so that no two runs begin at the same letter. With
        // "abcd", the caret at 2 and "xy" being composed, the runs begin at 0, 2 and 4.
        if (from() == 0) shown.runs.clear();
        shown.runs.push_back({from(), underlined, {}});
        if (end < letters.size()) shown.runs.push_back({end, style(), {}});
    }
    // One dot per character keeps indices equal, so caret and clicks work as without a mask.
    shown.letters = masked_ ? std::u32string(letters.size(), U'●') : std::move(letters);
    show(std::move(shown));
}

// Focus.

void TextInput::focus() {
    if (onStage()) stage()->setFocus(this);
}

void TextInput::setFocused(bool focused) {
    // Every focus change on the stage arrives here, also between other objects; only a change for
    // this field goes on.
    if (std::exchange(focused_, focused) == focused) return;
    if (focused) {
        stage()->keyDown.connect(focusScope_, [this](KeyEvent& event) { onKey(event); });
        stage()->keyUp.connect(focusScope_, [this](KeyEvent& event) { keyUp.emit(event); });
        stage()->textInput.connect(focusScope_, [this](const std::string& text) { enter(text); });
        stage()->textComposing.connect(focusScope_, [this](const std::string& text) {
            composing_ = utf8::decode(text);
            refresh();
            showCaret();
        });
        moveTo(typed().size(), false);
        focusIn.emit();
    } else {
        focusScope_.end();
        blinkScope_.end();
        // Text still being composed is discarded, and below the selection collapses to the caret.
        // focusOut comes last, when the field's state is settled.
        composing_.clear();
        anchor_ = caret_;
        refresh();
        if (InputMethod::exists()) InputMethod::current().end();
        focusOut.emit();
    }
}

// Caret and selection.

void TextInput::select(std::size_t from, std::size_t caret) {
    const std::size_t length = typed().size();
    // Limiting both ends here lets callers pass positions behind the text, as selectAll() and the
    // Right key do.
    anchor_ = std::min(from, length);
    caret_ = std::min(caret, length);
    showCaret();
}

void TextInput::selectAll() {
    select(0, std::string::npos);
}

std::string TextInput::selected() const {
    return utf8::encode(std::u32string_view(typed()).substr(from(), to() - from()));
}

void TextInput::moveTo(std::size_t letter, bool extend) {
    // Extending keeps the anchor, so only one end of the selection moves.
    select(extend ? anchor_ : letter, letter);
}

void TextInput::moveLine(float lines, bool extend) {
    const Rect now = layout().caret(shownCaret());
    // Aims at the middle of the neighbouring line: a caret at y 20 with height 20 has its middle
    // at 30, so one line up looks at 10.
    moveTo(layout().caretAt({now.x, now.middle().y + lines * now.height}), extend);
}

std::size_t TextInput::letterAt(Point stage) const {
    // paint() shifts the text by scroll_, so it is taken off again to get a position in the
    // layout.
    return text().empty() ? 0 : layout().caretAt(toLocal(stage) - scroll_);
}

// The position of the caret in the displayed text.
std::size_t TextInput::shownCaret() const {
    if (!composing_.empty()) return from() + composing_.size();
    return text().empty() ? 0 : caret_;
}

void TextInput::showCaret() {
    invalidate();
    if (!focused_) return;
    caretVisible_ = true;
    // Ends the previous timer first, so that the caret stays visible for a full blinkTime after
    // each move and timers don't add up.
    blinkScope_.end();
    if (Frames::exists())
        frames().repeat(blinkScope_, blinkTime, [this] {
            caretVisible_ = !caretVisible_;
            invalidate();
        });
    const Rect caret = layout().caret(shownCaret());
    // scroll_ is brought up to date only in paint(), so the coming offset is computed here to give
    // the input method the right place.
    const Point shift = scrollFor(caret);
    if (InputMethod::exists()) InputMethod::current().begin(stageMatrix().bound(caret.moved(shift.x, shift.y)));
}

// Keys.

void TextInput::onKey(KeyEvent& event) {
    const auto keep = shared_from_this();  // a listener may close the field's window
    keyDown.emit(event);
    // The input method uses the keys while it composes text.
    if (!event.handled && focused_) event.handled = !composing_.empty() || handleKey(event);
}

bool TextInput::handleKey(const KeyEvent& event) {
    const std::size_t length = typed().size();
    const bool hasSelection = from() != to();
    // Setting bit 0x20 makes codes for 'A' and 'a' match alike.
    const auto shortcut = [&](char letter) { return event.control && (event.code | 0x20) == letter; };
    const auto copy = [&] {
        // Masked text isn't put on the clipboard.
        if (hasSelection && !masked_ && InputMethod::exists()) InputMethod::current().setClipboard(selected());
    };
    if (shortcut('a')) return selectAll(), true;
    if (shortcut('c')) return copy(), true;
    if (shortcut('x')) return copy(), erase(from(), to()), true;
    if (shortcut('v')) return InputMethod::exists() ? enter(InputMethod::current().clipboard()) : void(), true;

    switch (event.code) {
        case key::Left:
            // Without shift, a selection collapses to its near end instead of moving the caret by
            // one. The check for 0 keeps the unsigned index from wrapping.
            return moveTo(hasSelection && !event.shift ? from() : caret_ - (caret_ > 0 ? 1 : 0), event.shift), true;
        case key::Right:
            return moveTo(hasSelection && !event.shift ? to() : caret_ + 1, event.shift), true;
        case key::Home:
            return moveTo(0, event.shift), true;
        case key::End:
            return moveTo(length, event.shift), true;
        case key::Up:
            // In a field with one line the key stays unhandled, so others can use it.
            return rules_.manyLines ? moveLine(-1, event.shift) : void(), rules_.manyLines;
        case key::Down:
            return rules_.manyLines ? moveLine(1, event.shift) : void(), rules_.manyLines;
        case key::Backspace:
            // With the caret at 3 and no selection this erases 2 to 3. At 0 the range is empty and
            // erase() does nothing.
            return erase(hasSelection || caret_ == 0 ? from() : caret_ - 1, to()), true;
        case key::Delete:
            return erase(from(), hasSelection ? to() : std::min(caret_ + 1, length)), true;
        case key::Enter:
            return rules_.manyLines ? enter("\n") : submitted.emit(), true;
        case key::Escape:
        case key::Back:
            return stage()->setFocus(nullptr), true;
        default:
            return false;
    }
}

// Changes by the user.

void TextInput::enter(std::string_view text) {
    // Listeners of entering and edited may drop the last other reference to the field.
    const auto keep = shared_from_this();
    composing_.clear();
    const Font* font = masked_ ? nullptr : &fonts().find(style().font);
    // Selected characters don't count as kept, as they are about to be replaced: with maxLength
    // 10, 10 typed and 3 selected, 3 new ones fit. The font doesn't matter under a mask, which
    // shows only dots.
    const std::u32string letters = rules_.filter(text, typed().size() - (to() - from()), font);
    // If nothing passes the filter, the entry is refused from the start: listeners aren't asked,
    // and a selection stays. Otherwise a listener can still refuse it.
    TextEntry entry{utf8::encode(letters), letters.empty()};
    if (!entry.refused) entering.emit(entry);
    if (entry.refused) return refresh(), showCaret();
    replace(from(), to(), letters);
}

void TextInput::erase(std::size_t from, std::size_t to) {
    // An empty range emits no edited.
    if (from < to) replace(from, to, {});
}

void TextInput::replace(std::size_t from, std::size_t to, std::u32string_view with) {
    std::u32string letters = typed();
    letters.replace(from, to - from, with);
    setText(utf8::encode(letters));
    // Has to follow setText(), because select() limits the caret to the length of the current
    // text.
    moveTo(from + with.size(), false);
    edited.emit();
}

// Drawing.

// The scroll offset that makes a caret position visible.
Point TextInput::scrollFor(const Rect& caret) const {
    // Moves as little as possible: with a box of 100, text from 0 to 250 and a caret from 180 to
    // 182, scroll 0 becomes -82. Back at 90, the caret is still visible and -82 stays. The last
    // step leaves no gap at either end of the text, and text that fits isn't scrolled.
    const auto along = [](float scroll, float box, float begin, float end, float from, float to) {
        if (end - begin <= box) return 0.f;
        scroll = std::min(std::max(scroll, -from), box - to);
        return std::min(std::max(scroll, box - end), -begin);
    };
    const std::vector<TextLayout::Line>& lines = layout().lines;
    const TextLayout::Line& line = lines[layout().lineOf(shownCaret())];
    const Rect box = localBounds();
    // Across, only the caret's own line counts; down, all lines do.
    return {along(scroll_.x, box.width, line.left, line.right() + caretWidth, caret.x, caret.x + caretWidth),
            along(scroll_.y, box.height, lines.front().top, lines.back().top + lines.back().height, caret.y,
                  caret.bottom())};
}

void TextInput::paint(Painter& painter) {
    const Rect caret = layout().caret(shownCaret());
    scroll_ = scrollFor(focused_ ? caret : layout().caret(0));  // without focus, shows the beginning
    // Taken before the matrix is shifted, so the clip stays on the field's box while the text
    // moves beneath it.
    const Rect seen = painter.look.matrix.bound(localBounds());
    painter.look.clip = painter.look.clip ? painter.look.clip->intersected(seen) : seen;
    painter.look.matrix = painter.look.matrix * Matrix::translation(scroll_.x, scroll_.y);

    const Colour colour = style().colour;
    // Drawn before the text, to lie behind the letters. While text is composed, from() and to()
    // don't match the displayed letters, so no selection is shown.
    if (focused_ && composing_.empty() && from() != to())
        for (const TextLayout::Line& line : layout().lines) {
            // The part of the selection on this line: for 3 to 12, a line from 0 to 8 gets 3 to 8
            // and the next one 8 to 12.
            const std::size_t begin = std::max(from(), line.begin), end = std::min(to(), line.end);
            if (begin >= end) continue;
            const float left = layout().left[begin];
            // At the end of a line, left[end] would already belong to the next line, so the line's
            // own right edge is used.
            const float right = end < line.end ? layout().left[end] : line.right();
            painter.box({{left, line.top, right - left, line.height}, Colour{colour.rgb, selectionAlpha}});
        }
    TextField::paint(painter);
    if (focused_ && caretVisible_)
        painter.box({{caret.x, caret.y, caretWidth, caret.height}, caretColour_.value_or(colour)});
}

}  // namespace rt
