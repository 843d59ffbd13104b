#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>
#include <string_view>

// Members of JSON objects as tables and servers write them: numbers may come as texts, absent ones count as 0.
namespace korvale {

// Parses what others wrote. Discarded when it is no JSON, or nested deeper than anything of ours.
nlohmann::json parseJson(std::string_view text);

double jsonReal(const nlohmann::json& value);  // what is no number gives NaN
std::int32_t jsonInt(const nlohmann::json& value);
std::string jsonText(const nlohmann::json& value);

// The member of that name, or null.
const nlohmann::json& jsonMember(const nlohmann::json& object, const char* name);

}  // namespace korvale
