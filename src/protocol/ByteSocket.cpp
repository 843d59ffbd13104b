#include "protocol/ByteSocket.h"

namespace korvale {

ByteSocket::ByteSocket(rt::Frames& frames) : tcp_(frames), frames_(frames) {
    tcp_.opened.connect([this] { opened.emit(); });
    tcp_.received.connect([this](std::span<const std::uint8_t> bytes) { cut(bytes); });
    tcp_.closed.connect([this] { closed.emit(); });
    tcp_.failed.connect([this](const std::string& fault) { failed.emit(fault); });
}

void ByteSocket::connect(const std::string& ip, int port) {
    close(false);
    ip_ = ip;
    port_ = port;
    if (port > 0 && port <= 0xFFFF)
        tcp_.connect(ip, std::uint16_t(port));
    else
        failed.emit(fmt::format("no port has the number {}", port));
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
    cutter_.clear();
    waiting_.clear();
    timer_.end();
    if (dispatch) closed.emit();
}

void ByteSocket::cut(std::span<const std::uint8_t> bytes) {
    const int session = session_;
    cutter_.add(bytes);
    try {
        // A listener may close the connection or begin another.
        while (session == session_) {
            auto frame = cutter_.next();
            if (!frame) break;
            handOn(std::move(*frame));
        }
    } catch (const FramingError& e) {
        close(false);
        failed.emit(e.what());
    }
}

void ByteSocket::handOn(PackageIn package) {
    if (!isPriproty) return received.emit(package);
    if (waiting_.empty()) frames_.repeat(timer_, rt::Millis{50}, [this] { priprotyProcess(); });
    waiting_.add(std::move(package));
}

void ByteSocket::priprotyProcess() {
    const int session = session_;
    auto turn = waiting_.takeTurn(priprotyFrameCountLimit);
    if (waiting_.empty()) timer_.end();
    for (PackageIn& package : turn)
        if (session == session_) received.emit(package);
}

}  // namespace korvale
