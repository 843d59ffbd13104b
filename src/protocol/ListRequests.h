#pragma once

#include "runtime/base/Clock.h"

#include <google/protobuf/message.h>

namespace korvale {

// Whether the message is the request or the answer of a list: data that a screen shows. After a timeout, Net sends such
// a request again with the same callbacks, until there is an answer or an error code, so that no page stays empty.
bool isList(const google::protobuf::Message& message);

inline constexpr rt::Millis listRetryDelay{5000};

}  // namespace korvale
