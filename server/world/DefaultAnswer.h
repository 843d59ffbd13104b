#pragma once

#include <google/protobuf/message.h>

#include <cstdint>

namespace korvale::server {

// Fills missing required fields, so that the client accepts the message: with the request's field of the same name,
// otherwise with 0, an empty text, a nested message or the current time. Activities without a period become open.
void fillMissingFields(google::protobuf::Message& answer, const google::protobuf::Message* request, std::int64_t now);

}  // namespace korvale::server
