/*
 * Converts attribute texts to plain values and splits lists. The templates of the header choose
 * the overload by the member's type, and their read() turns exceptions from here into a RowError.
 */
#include "data/tables/reading/RowReader.h"

#include "runtime/base/Numbers.h"

#include <limits>

namespace korvale::rows {

void set(std::string_view text, Rule rule, std::int32_t& out) {
    out = rule == Rule::Typed ? rt::parseIntPrefix(text).value_or(0) : rt::wrapInt(rt::parseDouble(text).value_or(0));
}

void set(std::string_view text, Rule rule, std::uint32_t& out) {
    // Goes through the signed overload, so "-1" becomes 4294967295.
    std::int32_t value = 0;
    set(text, rule, value);
    out = std::uint32_t(value);
}

void set(std::string_view text, Rule rule, double& out) {
    // An invalid number becomes NaN instead of 0, so comparisons such as `> 0` are false for it.
    constexpr double none = std::numeric_limits<double>::quiet_NaN();
    if (rule == Rule::Typed)
        out = rt::parseDoublePrefix(text).value_or(none);
    else
        out = text.empty() ? 0 : rt::parseDouble(text).value_or(none);
}

void set(std::string_view text, Rule rule, bool& out) {
    out = text == "true" || (rule == Rule::Typed ? text.size() == 1 && text != "0" : text == "1");
}

void set(std::string_view text, Rule, std::string& out) {
    out = text;
}

// Empty parts are kept: "[3,,5]" gives "3", "" and "5". The views point into the text of `list`,
// which must outlive them.
std::vector<std::string_view> parts(std::string_view list, char separator) {
    if (list.find('[') != list.npos && list.find(']') != list.npos) list = list.substr(1, list.size() - 2);
    std::vector<std::string_view> parts;
    for (;;) {
        const std::size_t end = list.find(separator);
        parts.push_back(list.substr(0, end));
        if (end == list.npos) return parts;
        list.remove_prefix(end + 1);
    }
}

nlohmann::json array(std::string_view text) {
    nlohmann::json value = nlohmann::json::parse(text);
    if (!value.is_array()) throw std::runtime_error("no JSON array");
    return value;
}

}  // namespace korvale::rows
