/*
 * Builds and parses the frames exchanged with the server. An outgoing frame starts with a header
 * whose length and checksum are zero until pack() fills them in, after the body has been written.
 * Received bytes pile up in the decoder, which cuts off one frame per call of next() and loads it
 * into a PackageIn.
 */
#include "protocol/Package.h"

#include "protocol/Codec.h"

#include <fmt/format.h>

#include <numeric>

namespace korvale {
namespace {

constexpr std::size_t codeAt = 6;

// Sums the bytes from the command id on, starting at 119. A frame with id 5 and no body gives 119
// + 5 = 124; with id 9 the sum 128 is masked to 0.
int checkSumOf(std::span<const std::uint8_t> frame) {
    const auto summed = frame.subspan(std::min(codeAt, frame.size()));
    return std::accumulate(summed.begin(), summed.end(), 119) & 0x7F7F;
}

}  // namespace

PackageOut::PackageOut(int code) : code_(code) {
    for (const int field : {HEADER, 0, 0, code}) writeU16(std::uint16_t(field));
}

int PackageOut::calculateCheckSum() const {
    return checkSumOf(span());
}

void PackageOut::pack() {
    if (size() > maxBytes)
        throw std::length_error(fmt::format("command {} has {} bytes, too many for a frame", code_, size()));
    const std::size_t behind = position();
    seek(2);
    writeU16(std::uint16_t(size()));
    writeU16(std::uint16_t(calculateCheckSum()));
    seek(behind);
}

void PackageIn::load(std::span<const std::uint8_t> frame) {
    clear();
    writeSpan(frame);
    seek(0);
    readHeader();
}

void PackageIn::readHeader() {
    readU16();
    length_ = readU16();
    checkSum_ = readI16();
    code_ = readI16();
}

int PackageIn::calculateCheckSum() const {
    return checkSumOf(span());
}

void PackageIn::setBody(std::span<const std::uint8_t> body) {
    // Cuts off the old body first, so that a shorter one leaves no remains behind it.
    resize(HEADER_SIZE);
    seek(HEADER_SIZE);
    writeSpan(body);
    length_ = size();
    seek(HEADER_SIZE);
}

Message& PackageIn::readBody(Message& message) {
    seek(HEADER_SIZE);
    decodeBody(rest(), message);
    seek(size());
    return message;
}

void FrameDecoder::add(std::span<const std::uint8_t> bytes) {
    // Reading and writing share one position, so it is put back after the bytes are appended.
    const std::size_t readTo = buffer_.position();
    buffer_.seek(buffer_.size());
    buffer_.writeSpan(bytes);
    buffer_.seek(readTo);
}

std::optional<PackageIn> FrameDecoder::next() {
    if (buffer_.left() < PackageIn::HEADER_SIZE) {
        buffer_.dropRead();
        return {};
    }
    const auto rest = buffer_.rest();
    const int magic = rest[0] << 8 | rest[1];
    const std::size_t length = rest[2] << 8 | rest[3];
    // An invalid header isn't consumed, so next() throws again until clear() is called.
    if (magic != PackageOut::HEADER || length < PackageIn::HEADER_SIZE)
        throw FramingError(fmt::format("invalid frame header: magic {:04x}, length {}", magic, length));
    if (length > buffer_.left()) {
        buffer_.dropRead();
        return {};
    }
    PackageIn frame;
    frame.load(buffer_.readSpan(length));
    return frame;
}

}  // namespace korvale
