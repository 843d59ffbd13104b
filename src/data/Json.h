#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>
#include <string_view>

// Lenient access to JSON from tables and servers: numbers may be strings, and missing members count as 0 or empty.
namespace korvale {

// Parses untrusted text. The result is discarded() if the text isn't valid JSON or is nested more than 32 levels deep.
nlohmann::json parseJson(std::string_view text);

double jsonReal(const nlohmann::json& value);  // NaN if the value isn't a number
std::int32_t jsonInt(const nlohmann::json& value);
std::string jsonText(const nlohmann::json& value);

// Returns the member, or null if there is none.
const nlohmann::json& jsonMember(const nlohmann::json& object, const char* name);

}  // namespace korvale
