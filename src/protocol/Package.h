#pragma once

#include "runtime/base/Bytes.h"

#include <google/protobuf/message.h>

#include <optional>
#include <stdexcept>

// Frames on the connection to the game server: magic number, total length, checksum and command id, 16 bits each and
// big-endian, then the body of one message.
namespace korvale {

using google::protobuf::Message;

// A frame to be sent. The body is appended with the write functions of the base class.
class PackageOut : public rt::Bytes {
public:
    static constexpr int HEADER = 0x71AB;
    static constexpr std::size_t maxBytes = 0xFFFF;  // limit of the length field

    explicit PackageOut(int code);

    int code() const { return code_; }
    int calculateCheckSum() const;

    // Completes the header. Throws std::length_error for a frame of more than `maxBytes`.
    void pack();

private:
    int code_;
};

// A received frame.
class PackageIn : public rt::Bytes {
public:
    static constexpr std::size_t HEADER_SIZE = 8;

    explicit PackageIn(int code = 0) : code_(code) {}

    void load(std::span<const std::uint8_t> frame);
    void readHeader();

    int code() const { return code_; }
    int checkSum() const { return checkSum_; }  // as received, never verified
    std::size_t Len() const { return length_; }
    int calculateCheckSum() const;

    void setBody(std::span<const std::uint8_t> body);  // and moves the position to it

    // Merges the body into the message; throws WireError if it is invalid.
    Message& readBody(Message& message);

private:
    int code_;
    int checkSum_ = 0;
    std::size_t length_ = 0;
};

struct FramingError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Splits the received bytes into frames.
class FrameDecoder {
public:
    void add(std::span<const std::uint8_t> bytes);
    void clear() { buffer_.clear(); }

    // Returns the next complete frame, positioned at its body, or nothing until more bytes arrive. Throws
    // FramingError for an invalid header: the frame boundaries are lost then, and the connection has to be closed.
    std::optional<PackageIn> next();

private:
    rt::Bytes buffer_;
};

}  // namespace korvale
