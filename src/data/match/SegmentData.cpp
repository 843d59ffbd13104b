/*
 * Decodes a segment's file in two steps that share one reader: SegmentHeader::read must come
 * first, as it leaves the reader at the mark that SegmentFrames::read expects. Bad content ends in
 * a BadEntry instead of a partial result.
 */
#include "data/match/SegmentData.h"

#include "data/Entries.h"
#include "runtime/base/Bytes.h"

namespace korvale {
namespace {

// Centimetres to metres: -5250 becomes -52.5.
float readMetres(rt::Bytes& file) {
    return float(file.readI16()) * 0.01f;
}

void need(bool sound, const char* what) {
    if (!sound) throw BadEntry(what);
}

}  // namespace

SegmentHeader SegmentHeader::read(rt::Bytes& file) {
    SegmentHeader header;
    header.kickOffFormation = file.readText16();
    header.otherFormation = file.readText16();
    header.goal = file.readI8();
    header.frameCount = file.readI16();
    const int unread = file.readI16();
    // A negative count has to be refused before the cast below would make it huge.
    need(header.frameCount >= 3 && unread >= 0, "a segment without frames");
    file.readSpan(std::size_t(unread) * 2);
    for (Slot& slot : header.slots) {
        slot.side = file.readI8() < 0 ? -1 : 1;
        slot.position = file.readText16();
    }
    return header;
}

SegmentFrames SegmentFrames::read(rt::Bytes& file) {
    need(file.readU32() == mark, "unknown format of the segment positions");
    SegmentFrames frames;
    const std::size_t count = file.readU16();
    constexpr std::size_t frameSize = 6 + playerSlots * 5;
    // A frame takes 6 + 22 * 5 = 116 bytes. Checking the size first avoids allocating for frames
    // that the file doesn't hold.
    need(count > 0 && count <= maxFrames && file.left() >= count * frameSize, "a truncated segment");
    frames.balls.reserve(count);
    frames.players.resize(count);
    for (Players& players : frames.players) {
        // The reads must keep this order: x, z, then the height.
        const float x = readMetres(file), z = readMetres(file);
        frames.balls.push_back({x, z, readMetres(file)});
        for (Player& player : players) {
            player.x = readMetres(file);
            player.z = readMetres(file);
            player.motion = file.readU8();
        }
    }
    return frames;
}

}  // namespace korvale
