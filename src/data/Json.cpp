/*
 * Reads JSON leniently, reporting failures as values: discarded for bad text, NaN for something
 * that isn't a number, null for a missing member.
 */
#include "data/Json.h"

#include "runtime/base/Numbers.h"

#include <limits>

namespace korvale {

nlohmann::json parseJson(std::string_view text) {
    using nlohmann::json;
    constexpr int maxDepth = 32;
    struct TooDeep {};
    const auto checkDepth = [](int depth, json::parse_event_t, json&) {
        // Returning false would merely drop this value and parse on, so an exception ends the
        // whole parse; the caller gets the same discarded value as for a syntax error.
        return depth <= maxDepth ? true : throw TooDeep();
    };
    try {
        return json::parse(text, checkDepth, false);
    } catch (const TooDeep&) {
        return json::value_t::discarded;
    }
}

double jsonReal(const nlohmann::json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    if (value.is_string())
        if (const auto number = rt::parseDouble(value.get_ref<const std::string&>())) return *number;
    return std::numeric_limits<double>::quiet_NaN();
}

std::int32_t jsonInt(const nlohmann::json& value) {
    return rt::wrapInt(jsonReal(value));
}

std::string jsonText(const nlohmann::json& value) {
    if (value.is_string()) return value.get<std::string>();
    return value.is_null() ? std::string{} : value.dump();
}

const nlohmann::json& jsonMember(const nlohmann::json& object, const char* name) {
    // Static, because a reference to it is returned. The other result points into object, which
    // must therefore outlive it.
    static const nlohmann::json none;
    const auto at = object.find(name);  // works for values of any type; only objects have members
    return at == object.end() ? none : *at;
}

}  // namespace korvale
