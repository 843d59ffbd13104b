/*
 * Turns the byte stream of a TCP connection into frames and reports them through signals. Received
 * bytes go through the decoder to deliver(), which emits a frame at once or, in priority mode,
 * queues it for the timer. close() raises session_, which is how loops that are still emitting
 * notice that their connection is gone.
 */
#include "protocol/ByteSocket.h"

#include <fmt/format.h>

namespace korvale {

ByteSocket::ByteSocket(rt::Frames& frames) : tcp_(frames), frames_(frames) {
    tcp_.opened.connect([this] { opened.emit(); });
    tcp_.received.connect([this](std::span<const std::uint8_t> bytes) { decode(bytes); });
    tcp_.closed.connect([this] { closed.emit(); });
    tcp_.failed.connect([this](const std::string& error) { failed.emit(error); });
}

void ByteSocket::connect(const std::string& ip, int port) {
    // Closes silently, so replacing a connection doesn't emit closed.
    close(false);
    ip_ = ip;
    port_ = port;
    if (port > 0 && port <= 0xFFFF)
        tcp_.connect(ip, std::uint16_t(port));
    else
        failed.emit(fmt::format("invalid port {}", port));
}

void ByteSocket::send(PackageOut& package) {
    if (!connected()) return;
    package.pack();
    tcp_.send(package.span());
}

void ByteSocket::sendString(std::string_view text) {
    rt::Bytes bytes;
    bytes.writeText16(text);
    tcp_.send(bytes.span());
}

void ByteSocket::close(bool dispatch) {
    ++session_;
    tcp_.close();
    decoder_.clear();
    queue_.clear();
    timer_.end();
    if (dispatch) closed.emit();
}

void ByteSocket::decode(std::span<const std::uint8_t> bytes) {
    const int session = session_;
    decoder_.add(bytes);
    try {
        // A listener may close or replace the connection.
        while (session == session_) {
            auto frame = decoder_.next();
            if (!frame) break;
            deliver(std::move(*frame));
        }
    } catch (const FramingError& e) {
        // Closed before the report, so that a listener of failed can connect again at once.
        close(false);
        failed.emit(e.what());
    }
}

void ByteSocket::deliver(PackageIn package) {
    if (!isPriproty) return received.emit(package);
    // The timer runs only while frames wait: the first one starts it, and the batch that empties
    // the queue ends it.
    if (queue_.empty()) frames_.repeat(timer_, rt::Millis{50}, [this] { priprotyProcess(); });
    queue_.add(std::move(package));
}

void ByteSocket::priprotyProcess() {
    const int session = session_;
    auto batch = queue_.takeBatch(priprotyFrameCountLimit);
    if (queue_.empty()) timer_.end();
    // Drops the rest of the batch once a listener has closed or replaced the connection.
    for (PackageIn& package : batch)
        if (session == session_) received.emit(package);
}

}  // namespace korvale
