/*
 * Translates attributes to and from their table keys and screen names through one label table, and
 * truncates sets of values for display.
 */
#include "data/Attributes.h"

#include "runtime/base/Numbers.h"

#include <cmath>

namespace korvale {
namespace {

struct Label {
    const char* key;
    const char* name;
};

// Indexed by the enum's number, so the order must follow Attr: Help is 3 and finds "help". A
// missing row would leave null pointers at the end, which attributeOf() would compare.
constexpr std::array<Label, allAttributes.size()> labels{{
    {"shooting", "射门"},
    {"pass", "传球"},
    {"power", "力量"},
    {"help", "扑救"},
    {"inter", "拦截"},
    {"steal", "断球"},
    {"capacity", "带球"},
    {"speed", "速度"},
    {"mentality", "意识"},
}};

}  // namespace

const char* attributeKey(Attr attribute) {
    return labels[std::size_t(attribute)].key;
}
const char* attributeName(Attr attribute) {
    return labels[std::size_t(attribute)].name;
}

std::optional<Attr> attributeOf(std::string_view keyOrName) {
    for (Attr a : allAttributes)
        if (keyOrName == attributeKey(a) || keyOrName == attributeName(a)) return a;
    return std::nullopt;
}

PlayerProperty truncated(PlayerProperty set) {
    for (double& value : set.values) value = std::trunc(value);
    return set;
}

// Truncates before adding: 1.6 and 1.6 give 2, not 3.
std::int32_t truncatedSum(const PlayerProperty& set) {
    std::int32_t sum = 0;
    for (const double value : set.values) sum = rt::saturatingAdd(sum, rt::saturateToInt(value));
    return sum;
}

}  // namespace korvale
