#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>

// Message bodies as the game server reads and writes them. Its rules are stricter than the library's own
// in reading (a single field may come once, some messages allow no field that they don't declare) and
// laxer in what may be missing.
namespace korvale {

using google::protobuf::Message;

struct WireError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Adds what the body holds to the message. Throws WireError and leaves the message alone when the body breaks
// a rule; missing required fields are no fault.
void decodeBody(std::span<const std::uint8_t> body, Message& message);

// The body of an answer or push. Required numbers that are unset go out as 0, and into the message.
std::string encodeBody(Message& message);

// The body of a request: the fixed values that the server expects are filled in too, and a required text,
// time or record that is unset throws WireError.
std::string encodeRequest(Message& message);

}  // namespace korvale
