#pragma once

#include "runtime/base/Bytes.h"

#include <google/protobuf/message.h>

#include <optional>
#include <stdexcept>

// Frames on the connection to the game server: magic, total length, checksum and command id, 16 bits each and
// big-endian, then the body of one message.
namespace korvale {

using google::protobuf::Message;

// A frame to be sent. The body is appended with the buffer's own writes.
class PackageOut : public rt::Bytes {
public:
    static constexpr int HEADER = 0x71AB;
    static constexpr std::size_t maxBytes = 0xFFFF;  // what the length field can tell

    explicit PackageOut(int code);

    int code() const { return code_; }
    int calculateCheckSum() const;

    // Finishes the header. Throws std::length_error for a frame that its length field can't tell.
    void pack();

private:
    int code_;
};

// A frame that has arrived.
class PackageIn : public rt::Bytes {
public:
    static constexpr std::size_t HEADER_SIZE = 8;

    explicit PackageIn(int code = 0) : code_(code) {}

    void load(std::span<const std::uint8_t> frame);
    void readHeader();

    int code() const { return code_; }
    int checkSum() const { return checkSum_; }  // as received; nothing verifies it
    std::size_t Len() const { return length_; }
    int calculateCheckSum() const;

    void setBody(std::span<const std::uint8_t> body);  // also positions the frame at it

    // Adds the body to the message; throws WireError when it can't be decoded.
    Message& readBody(Message& message);

private:
    int code_;
    int checkSum_ = 0;
    std::size_t length_ = 0;
};

struct FramingError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Cuts what arrives on a connection into frames.
class FrameDecoder {
public:
    void add(std::span<const std::uint8_t> bytes);
    void clear() { buffer_.clear(); }

    // The next whole frame, positioned at its body, or nothing until more arrives. Throws FramingError when the
    // bytes are no frame: the stream has lost its boundaries and can only be closed.
    std::optional<PackageIn> next();

private:
    rt::Bytes buffer_;
};

}  // namespace korvale
