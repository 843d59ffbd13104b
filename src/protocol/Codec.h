#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>

// Encodes and decodes message bodies by the game server's rules. Reading is stricter than in the protobuf library (no
// single field may be set twice, some messages allow no unknown fields), but required fields may be missing.
namespace korvale {

using google::protobuf::Message;

struct WireError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Merges the body into the message. Throws WireError if the body is invalid, and leaves the message unchanged then.
void decodeBody(std::span<const std::uint8_t> body, Message& message);

// Encodes an answer or push. Unset required numbers are sent as 0, and set to 0 in `message`.
std::string encodeBody(Message& message);

// Encodes a request. Also fills in the fixed values that the server expects, and throws WireError if a required text,
// time or message is unset.
std::string encodeRequest(Message& message);

}  // namespace korvale
