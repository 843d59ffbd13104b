/*
 * Splits the text of a VIP level into privileges, one per line, by looking for the first pair of
 * tags in each line. What stands before, inside and after the tags becomes topic, number and unit.
 * Lines without tags are kept whole under the general label.
 */
#include "modules/money/Privileges.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr std::string_view mark = "特权";  // the label of privileges without a number
constexpr std::string_view signs[] = {"体力", "金币", "耐力", "生涯", "红包", "精英", "王者", "巅峰"};

// With 体力 before the tags, 20 inside and 点 after them, the sign and the topic are 体力, the number
// is 20 and the unit 点.
Privilege readLine(std::string_view line) {
    const std::size_t open = line.find('<'), begin = line.find('>', open), end = line.find('<', begin);
    const std::size_t close = line.find('>', end);
    // A search from npos gives npos again, so testing the last bracket covers all four.
    if (close == std::string_view::npos) return {.sign = std::string(mark), .about = std::string(line)};
    const std::string_view coloured = line.substr(begin + 1, end - begin - 1);
    std::string_view after = line.substr(close + 1);
    if (coloured == mark) {
        // If nothing but spaces follows, the search gives npos, and the minimum removes just what
        // is there.
        after.remove_prefix(std::min(after.find_first_not_of(' '), after.size()));
        return {.sign = std::string(mark), .about = std::string(after)};
    }
    const std::string_view about = line.substr(0, open);
    // The order of `signs` decides, not the order in the text, if a line contains several
    // keywords.
    const auto sign =
        std::ranges::find_if(signs, [about](std::string_view word) { return about.find(word) != about.npos; });
    return {.sign = std::string(sign == std::end(signs) ? mark : *sign),
            .about = std::string(about),
            .number = std::string(coloured),
            .unit = std::string(after)};
}

}  // namespace

std::vector<Privilege> readPrivileges(std::string_view markup) {
    std::vector<Privilege> privileges;
    // Empty lines are skipped, and the last line needs no line break: both minimums stop at the
    // end of the text.
    while (!markup.empty()) {
        const std::size_t end = std::min(markup.find('\n'), markup.size());
        if (end > 0) privileges.push_back(readLine(markup.substr(0, end)));
        markup.remove_prefix(std::min(end + 1, markup.size()));
    }
    return privileges;
}

}  // namespace korvale
