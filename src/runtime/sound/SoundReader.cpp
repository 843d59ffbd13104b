/*
 * Decodes a sound in memory with libsndfile and resamples it to the mixer's rate. read moves a
 * window of four source frames forward by a fractional step, advance shifts the window by one
 * frame, and decode supplies up to 1024 frames at a time and rewinds between loops. After the last
 * loop silence follows the final frame through the window, until tail_ is used up.
 */
#include "runtime/sound/SoundReader.h"

#include <fmt/format.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <stdexcept>

namespace rt {
namespace {

// A file in memory, read by the decoder.
struct Source {
    // The bytes aren't copied: they must outlive the reader. A Voice holds its sound for this.
    std::span<const std::uint8_t> file;
    sf_count_t at = 0;
};

sf_count_t seek(sf_count_t offset, int whence, void* user) {
    auto& source = *static_cast<Source*>(user);
    const auto size = sf_count_t(source.file.size());
    const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source.at : size;
    // Keeping the position within the file ensures that readBytes never computes a negative count.
    return source.at = std::clamp<sf_count_t>(base + offset, 0, size);
}

sf_count_t readBytes(void* to, sf_count_t count, void* user) {
    auto& source = *static_cast<Source*>(user);
    const sf_count_t given = std::min(count, sf_count_t(source.file.size()) - source.at);
    if (given > 0) std::memcpy(to, source.file.data() + source.at, std::size_t(given));
    source.at += given;
    return given;
}

constexpr SF_VIRTUAL_IO memory{
    .get_filelen = [](void* user) { return sf_count_t(static_cast<Source*>(user)->file.size()); },
    .seek = seek,
    .read = readBytes,
    .write = [](const void*, sf_count_t, void*) { return sf_count_t(0); },
    .tell = [](void* user) { return static_cast<Source*>(user)->at; },
};

bool playable(const SF_INFO& info) {
    const int kind = info.format & SF_FORMAT_TYPEMASK;
    // More than two channels are refused because advance only handles mono and stereo.
    return (kind == SF_FORMAT_WAV || kind == SF_FORMAT_WAVEX || kind == SF_FORMAT_OGG || kind == SF_FORMAT_MPEG) &&
           info.frames > 0 && info.channels >= 1 && info.channels <= 2 && info.samplerate > 0;
}

}  // namespace

struct SoundReader::Impl {
    Source source;
    SF_INFO info{};
    // Declared last and so closed first, while the source that the decoder reads from still
    // exists.
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file{nullptr, sf_close};
};

SoundReader::SoundReader(std::span<const std::uint8_t> file, int loops)
    : impl_(std::make_unique<Impl>()), loops_(std::max(1, loops)) {
    Impl& p = *impl_;
    p.source.file = file;
    // A copy, because sf_open_virtual takes a pointer to non-const.
    SF_VIRTUAL_IO io = memory;
    p.file.reset(sf_open_virtual(&io, SFM_READ, &p.info, &p.source));
    if (!p.file) throw std::runtime_error(fmt::format("can't play the sound: {}", sf_strerror(nullptr)));
    if (!playable(p.info)) throw std::runtime_error("can't play the sound: empty, or neither WAV, OGG nor MP3");
}

SoundReader::~SoundReader() = default;

Nanos SoundReader::length() const {
    return std::chrono::duration_cast<Nanos>(Seconds(double(impl_->info.frames) / impl_->info.samplerate));
}

bool SoundReader::decode() {
    if (loops_ == 0) return false;
    constexpr sf_count_t maxFrames = 1024;
    decoded_.resize(std::size_t(maxFrames * impl_->info.channels));
    const sf_count_t count = sf_readf_float(impl_->file.get(), decoded_.data(), maxFrames);
    decoded_.resize(std::size_t(std::max<sf_count_t>(count, 0) * impl_->info.channels));
    used_ = 0;
    // A damaged file may be shorter than its header says, or not seekable.
    if (count < maxFrames && (--loops_ == 0 || sf_seek(impl_->file.get(), 0, SEEK_SET) != 0)) loops_ = 0;
    // Also true if no samples came: with 2048 frames, the third call gets none and only rewinds.
    // Hence the loop in advance; loops_ limits the repetitions.
    return true;
}

void SoundReader::advance() {
    std::shift_left(window_.begin(), window_.end(), 1);
    while (used_ == decoded_.size())
        if (!decode()) {
            window_.back() = {};
            --tail_;
            return;
        }
    const float left = decoded_[used_++];
    // Mono samples go to both sides.
    window_.back() = {left, impl_->info.channels == 2 ? decoded_[used_++] : left};
}

std::size_t SoundReader::read(std::span<float> stereo) {
    // Source frames per output frame: 0.91875 for a sound at 44100 Hz.
    const double step = double(impl_->info.samplerate) / mixRate;
    std::size_t written = 0;
    for (; written + 1 < stereo.size(); phase_ += step) {
        // At the start phase_ is 3, so three frames are loaded and the first one lands in the
        // second place of the window. The fraction that remains carries over to the next call, so
        // consecutive blocks join without a gap.
        for (; phase_ >= 1 && tail_ > 0; --phase_) advance();
        if (tail_ == 0) break;
        const float t = float(phase_);
        for (std::size_t side = 0; side < 2; ++side) {
            // Cubic interpolation keeps high frequencies that linear interpolation would dampen.
            const float a = window_[0][side], b = window_[1][side], c = window_[2][side], d = window_[3][side];
            // Gives exactly b at t = 0 and approaches c at t = 1, so a sound that already has the
            // mixer's rate passes unchanged.
            stereo[written++] = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        }
    }
    return written;
}

}  // namespace rt
