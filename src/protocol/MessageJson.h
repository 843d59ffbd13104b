#pragma once

#include <google/protobuf/message.h>
#include <nlohmann/json_fwd.hpp>

namespace korvale {

enum class JsonFields {
    Set,
    Plain,  // the required and the repeated ones, set or not
};

// Messages as JSON, under the names that clients use ("errCode"). Required fields may be missing.
nlohmann::json toJson(const google::protobuf::Message& message, JsonFields which = JsonFields::Set);

// Adds what the JSON says; throws std::invalid_argument when it doesn't fit the message.
void fromJson(const nlohmann::json& json, google::protobuf::Message& message);

}  // namespace korvale
