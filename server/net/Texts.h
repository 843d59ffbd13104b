#pragma once

#include <google/protobuf/message.h>

namespace korvale::server {

// Whether all texts of a message are UTF-8, those of the records in it too.
bool hasValidUtf8(const google::protobuf::Message& message);

}  // namespace korvale::server
