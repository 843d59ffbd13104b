#pragma once

#include <google/protobuf/message.h>

#include <string>

namespace korvale {

// A message as a JSON object for the log: its required and repeated fields, under the server's names.
std::string plainFieldsJson(const google::protobuf::Message& message);

}  // namespace korvale
