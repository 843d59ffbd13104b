/*
 * Decodes the bit-packed statistics and touches of one match segment and sums segments into
 * totals. The SegmentEvents constructor turns the text into bytes and passes one ByteBuffer first
 * to SegmentStats::read() and then, once per touch, to readKick(). The fields carry no tags, so
 * the order and widths of the reads are the format. The kick-off side given by the caller decides
 * whose value comes first in each pair, and read() updates it for the next segment.
 */
#include "data/match/SegmentEvents.h"

#include "data/match/ByteBuffer.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Log.h"

#include <fmt/format.h>

#include <string>

namespace korvale {
namespace {

// In the order of the stream: for each count, first the side that kicks off, then the other.
struct Count {
    int bits;
    int SideStats::*of;
};
// Both read() and operator+= walk this table, so an entry put here is decoded and summed alike.
// Changing the order or a width shifts every bit that follows.
constexpr Count counts[]{{5, &SideStats::shoots},  {5, &SideStats::shootsOnTarget}, {4, &SideStats::crossBars},
                         {4, &SideStats::posts},   {4, &SideStats::assistants},     {6, &SideStats::intercepts},
                         {4, &SideStats::corners}, {3, &SideStats::fouls},          {7, &SideStats::passes}};

// Takes a sign bit, 6 bits of whole metres and 7 bits of hundredths: 1, 12 and 50 give -12.5.
double readMetres(ByteBuffer& bits) {
    const bool negative = bits.readBit();
    const double metres = bits.readBits(6), hundredths = bits.readBits(7);
    return (negative ? -1 : 1) * (metres + hundredths * 0.01);
}

KickEvent readKick(ByteBuffer& bits) {
    KickEvent kick;
    kick.frame = int(bits.readBits(11));
    kick.x = readMetres(bits);
    kick.y = readMetres(bits);
    kick.playerId = int(bits.readBits(5));
    kick.code = int(bits.readBits(11));
    // These five bits exist only for goals and assists; reading them for other touches would
    // misalign the rest of the stream.
    if (kick.code & (KickEvent::Goal | KickEvent::Assist)) kick.formPosId = int(bits.readBits(5));
    return kick;
}

}  // namespace

GoalRecord::GoalRecord(std::string scorer, std::string icon, int seconds)
    : playerName(std::move(scorer)),
      icon(std::move(icon)),
      shootTime(fmt::format("{:02}'{}\"", seconds / 60, seconds % 60)) {}

// Leaves controlRate alone, because fractions can't be summed; add() weights it by frames instead.
SideStats& SideStats::operator+=(const SideStats& more) {
    goals += more.goals;
    for (const Count& count : counts) this->*count.of += more.*count.of;
    return *this;
}

// Balls won by the other side count as failed passes.
double SegmentStats::passSuccessfulRate(int side) const {
    const int passes = (side == side::Home ? home : away).passes;
    const int lost = (side == side::Home ? away : home).intercepts;
    if (passes == lost) return 0;
    return passes == 0 ? 0.5 : double(passes - lost) / passes;
}

void SegmentStats::read(ByteBuffer& bits) {
    // The two sides are opposite numbers, so negation gives the other side.
    for (int& side : playerSides) side = bits.readBit() ? kickOffTeam : -kickOffTeam;
    SideStats &first = of(kickOffTeam), &second = of(-kickOffTeam);
    first.goals = int(bits.readBit());
    second.goals = int(bits.readBit());
    first.controlRate = bits.readBits(7) * 0.01;
    second.controlRate = 1 - first.controlRate;
    for (const Count& count : counts)
        for (SideStats* side : {&first, &second}) side->*count.of = int(bits.readBits(count.bits));
    // The side that concedes kicks off next. If the second side scored, the first one kicks off
    // again and the value stays.
    if (first.goals > 0) kickOffTeam = -kickOffTeam;
}

void SegmentStats::add(const SegmentStats& segment) {
    // Needs the old frameCount, which is why that is increased last. 100 frames at 0.6 and 300 at
    // 0.4 give 180 / 400 = 0.45.
    const double totalFrames = segment.frameCount + frameCount;
    if (totalFrames > 0)
        home.controlRate =
            (segment.home.controlRate * segment.frameCount + home.controlRate * frameCount) / totalFrames;
    away.controlRate = 1 - home.controlRate;
    home += segment.home;
    away += segment.away;
    frameCount += segment.frameCount;
}

SegmentEvents::SegmentEvents(std::string_view text, int frameCount, int kickOffTeam) {
    stats.frameCount = frameCount;
    stats.kickOffTeam = kickOffTeam;
    std::string plain(text);
    std::erase_if(plain, [](char c) { return c == '\n' || c == '\r'; });
    const std::string bytes = rt::fromBase64(plain).value_or("");
    ByteBuffer bits(std::vector<std::uint8_t>(bytes.begin(), bytes.end()));
    try {
        stats.read(bits);
        for (std::uint32_t i = 0, count = bits.readBits(8); i < count; ++i) {
            kicks.push_back(readKick(bits));
            if (kicks.back().is(KickEvent::Goal)) goalKick = int(i);
        }
    } catch (const rt::EndOfData&) {
        // Statistics read before the end are kept, but the touches are dropped altogether.
        // goalKick must be reset with them, or goal() would index an empty list.
        rt::logWarning("the statistics of a segment are truncated");
        kicks.clear();
        goalKick = -1;
    }
}

}  // namespace korvale
