/*
 * Encodes a segment in two forms: a binary file with the positions, and a Base64 text of packed
 * bits with the statistics and touches. Neither form contains field names or offsets, so readers
 * depend on the exact order and width of the writes. Where a value is written for both sides, the
 * side that kicks off comes first.
 */
#include "server/match/Files.h"

#include "data/match/ByteBuffer.h"
#include "data/match/SegmentData.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/base/Base64.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace korvale::server::match {
namespace {

// The position code of a slot in its formation.
int placeCode(const Teams& teams, int slot) {
    const auto* formation = TacticsConfig::instance().getFormationCodes(teams[sideOf(slot)].formation);
    const std::size_t own = std::size_t(slot % teamSlots);
    // 0 if the formation isn't found or has no code for this slot.
    return formation && own < formation->codes.size() ? formation->codes[own] : 0;
}

std::string placeName(const Teams& teams, int slot) {
    // Clients swap the first two positions of this formation.
    const int own = slot % teamSlots;
    const bool swapped = teams[sideOf(slot)].formation == 343 && own < 2;
    // The swap looks up slot + 1 if `own` is 0, and slot - 1 if it is 1.
    const FormationPosVo* place =
        TacticsConfig::instance().getPlace(placeCode(teams, swapped ? slot - own + (1 - own) : slot));
    return place ? place->pos : std::string(FormationConst::keeper);
}

void writeSpot(ByteBuffer& bits, float place) {
    // The limit keeps the whole metres within 6 bits, which end at 63. A place of -12.34 becomes
    // 1234 and is written as 1, 12 and 34.
    const int hundredths = std::min(int(std::lround(std::abs(place) * 100)), 6399);
    bits.writeBit(place < 0);
    bits.writeBits(std::uint32_t(hundredths / 100), 6);
    bits.writeBits(std::uint32_t(hundredths % 100), 7);
}

}  // namespace

std::vector<std::uint8_t> segmentFile(const Segment& segment, const Teams& teams) {
    const SegmentPlan& stretch = segment.stretch;
    rt::Bytes file;
    for (const int side : {stretch.kickOff, otherSide(stretch.kickOff)})
        file.writeText16(std::to_string(teams[side].formation));
    // As a byte, -1 becomes 255: the side that kicks off scores. 1 is a goal of the other side, 0
    // means no goal.
    file.writeU8(std::uint8_t(!stretch.goal ? 0 : stretch.attack == stretch.kickOff ? -1 : 1));
    file.writeU16(std::uint16_t(segment.frameCount));
    file.writeU16(0);
    for (int slot = 0; slot < playerSlots; ++slot) {
        file.writeU8(std::uint8_t(sideOf(slot) == stretch.kickOff ? -1 : 1));
        file.writeText16(placeName(teams, slot));
    }
    file.writeU32(SegmentFrames::mark);
    file.writeU16(std::uint16_t(segment.frames.size()));
    // Negative coordinates keep their two's complement bits: -150 is written as 65386.
    const auto write = [&](std::int16_t centimetres) { file.writeU16(std::uint16_t(centimetres)); };
    for (const Frame& frame : segment.frames) {
        write(frame.ballX);
        write(frame.ballZ);
        write(frame.ballHeight);
        for (const Frame::Man& man : frame.men) {
            write(man.x);
            write(man.z);
            file.writeU8(std::uint8_t(man.motion));
        }
    }
    return file.take();
}

std::string statisticsText(const Segment& segment, const Teams& teams) {
    const int first = segment.stretch.kickOff;
    ByteBuffer bits;
    for (int slot = 0; slot < playerSlots; ++slot) bits.writeBit(sideOf(slot) == first);
    // Counts too large for their field are cut to its maximum, such as 31 for 5 bits, instead of
    // wrapping to a small number.
    const auto both = [&](int Counts::*count, int width) {
        for (const int side : {first, otherSide(first)})
            bits.writeBits(std::uint32_t(std::min(segment.counts[side].*count, (1 << width) - 1)), width);
    };
    both(&Counts::goals, 1);
    // `possession` is the home side's: if it is 60 and the away side kicks off, 40 is written.
    bits.writeBits(std::uint32_t(first == homeSide ? segment.possession : 100 - segment.possession), 7);
    both(&Counts::shots, 5);
    both(&Counts::onTarget, 5);
    both(&Counts::crossbar, 4);
    both(&Counts::post, 4);
    both(&Counts::assists, 4);
    both(&Counts::won, 6);
    bits.writeBits(0, 2 * 4 + 2 * 3);  // corners and fouls, which the simulation doesn't have
    both(&Counts::passes, 7);

    // The number of events is sent in 8 bits, so those after the 255th are dropped.
    const std::size_t count = std::min<std::size_t>(segment.events.size(), 255);
    bits.writeBits(std::uint32_t(count), 8);
    for (std::size_t i = 0; i < count; ++i) {
        const Event& event = segment.events[i];
        bits.writeBits(std::uint32_t(event.frame), 11);
        writeSpot(bits, event.x);
        writeSpot(bits, event.z);
        bits.writeBits(std::uint32_t(event.slot), 5);
        bits.writeBits(std::uint32_t(event.flags), 11);
        // Goals and assists are 5 bits longer than other touches, so a reader must check the flags
        // to find the next event.
        if (event.is(Event::Goal | Event::Assist)) bits.writeBits(std::uint32_t(placeCode(teams, event.slot)), 5);
    }
    bits.flush();
    const auto bytes = bits.span();
    return rt::toBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

}  // namespace korvale::server::match
