/*
 * Parses a length by recursive descent: sum() calls product(), which calls term(), and brackets
 * lead back to sum(), so `*` and `/` bind tighter than `+` and `-`. The result keeps the factors
 * of width and height apart from the constant, so it can be applied to different sizes later. The
 * reading methods share the position `at_`, which only moves forward.
 */
#include "runtime/skin/Length.h"

#include "runtime/base/Numbers.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

namespace rt {
namespace {

// Bounds the recursion, so that a long row of brackets or signs gives an error instead of
// exhausting the stack.
constexpr int maxDepth = 32;  // of nested brackets and signs
constexpr float maxConstant = 1e5f;

class LengthReader {
public:
    LengthReader(std::string_view text, const Place& space) : text_(text), space_(space) {}

    Length all() {
        const Length value = sum();
        if (!rest().empty()) fail();
        // Negated so that NaN fails too. Only the final constant is checked, not the fractions of
        // W and H.
        if (!(std::abs(value.constant) <= maxConstant))
            throw std::runtime_error(fmt::format("{:.100} is more than {}", text_, maxConstant));
        return value;
    }

private:
    Length sum() {
        Length value = product();
        while (true) {
            if (take('+'))
                value = value + product();
            else if (take('-'))
                value = value - product();
            else
                return value;
        }
    }
    Length product() {
        Length value = term();
        while (true) {
            if (take('*')) {
                // In the whole place, "(W-16)*0.5" scales {1, 0, -16} to {0.5, 0, -8}.
                value = scaled(value, term());
            } else if (take('/')) {
                const float by = plain(term());
                if (by == 0) fail();
                value = value * (1 / by);
            } else {
                return value;
            }
        }
    }
    Length term() {
        if (++depth_ > maxDepth) fail();
        const Length value = primary();
        --depth_;
        return value;
    }
    Length primary() {
        if (take('-')) return term() * -1;
        // W is itself a length: in a space of width {1, 0, -20}, "W/2" gives {0.5, 0, -10}.
        if (take('W')) return space_.width;
        if (take('H')) return space_.height;
        if (take('(')) {
            const Length value = sum();
            if (!take(')')) fail();
            return value;
        }
        const std::string_view digits = rest().substr(0, rest().find_first_not_of("0123456789."));
        const auto number = parseDouble(digits);
        if (!number) fail();
        at_ += digits.size();
        return {0, 0, float(*number)};
    }

    // Lengths can only be multiplied by plain numbers.
    Length scaled(Length a, Length b) { return a.width == 0 && a.height == 0 ? b * a.constant : a * plain(b); }
    float plain(Length l) {
        if (l.width != 0 || l.height != 0) fail();
        return l.constant;
    }

    std::string_view rest() {
        while (at_ < text_.size() && text_[at_] == ' ') ++at_;
        return text_.substr(at_);
    }
    // Skips blanks even if `c` doesn't follow, but moves past `c` only if it does.
    bool take(char c) {
        const bool found = rest().starts_with(c);
        at_ += found;
        return found;
    }
    [[noreturn]] void fail() { throw std::runtime_error(fmt::format("'{:.100}' isn't a length", text_)); }

    std::string_view text_;
    const Place& space_;
    std::size_t at_ = 0;
    int depth_ = 0;
};

}  // namespace

Length readLength(std::string_view text, const Place& space) {
    return LengthReader(text, space).all();
}

}  // namespace rt
