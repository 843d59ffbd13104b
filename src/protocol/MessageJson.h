#pragma once

#include <google/protobuf/message.h>
#include <nlohmann/json_fwd.hpp>

namespace korvale {

enum class JsonFields {
    Set,
    Plain,  // required and repeated fields, set or not
};

// Converts a message to JSON, with the field names of the client ("errCode"). Required fields may be missing.
nlohmann::json toJson(const google::protobuf::Message& message, JsonFields which = JsonFields::Set);

// Merges the JSON into the message; throws std::invalid_argument if it doesn't match the message's type.
void fromJson(const nlohmann::json& json, google::protobuf::Message& message);

}  // namespace korvale
