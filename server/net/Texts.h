#pragma once

#include <google/protobuf/message.h>

namespace korvale::server {

// Whether all strings of a message and its nested messages are valid UTF-8.
bool hasValidUtf8(const google::protobuf::Message& message);

}  // namespace korvale::server
