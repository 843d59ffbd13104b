#pragma once

#include <google/protobuf/message.h>

#include <cstdint>

namespace korvale::server {

// Fills what is still missing in an answer so that the client can use it: numbers 0, texts empty, records made,
// required times now, activities open. What the request names under the same field is told back.
void fillMissingFields(google::protobuf::Message& answer, const google::protobuf::Message* request, std::int64_t now);

}  // namespace korvale::server
