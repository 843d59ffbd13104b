#include "data/match/SegmentEvents.h"

#include "data/match/ByteBuffer.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Log.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <random>

namespace korvale {

namespace {

// In the order of the stream, first of the side that kicks off, then of the other.
struct Count {
    int bits;
    int SideStats::*of;
};
constexpr Count counts[]{{5, &SideStats::shoots},  {5, &SideStats::shootsOnTarget}, {4, &SideStats::crossBars},
                         {4, &SideStats::posts},   {4, &SideStats::assistants},     {6, &SideStats::intercepts},
                         {4, &SideStats::corners}, {3, &SideStats::fouls},          {7, &SideStats::passes}};

double readMetres(ByteBuffer& bits) {
    const bool negative = bits.readBit();
    const double whole = bits.readBits(6), hundredths = bits.readBits(7);
    return (negative ? -1 : 1) * (whole + hundredths * 0.01);
}

KickEvent readKick(ByteBuffer& bits) {
    KickEvent kick;
    kick.frame = int(bits.readBits(11));
    kick.x = readMetres(bits);
    kick.y = readMetres(bits);
    kick.playerId = int(bits.readBits(5));
    kick.code = int(bits.readBits(11));
    if (kick.code & (KickEvent::Goal | KickEvent::Assist)) kick.formPosId = int(bits.readBits(5));
    return kick;
}

double random01() {
    static std::mt19937 dice{std::random_device{}()};
    return std::uniform_real_distribution<double>(0, 1)(dice);
}

// Minutes for goals that nobody saw, spread over the match.
std::vector<int> drawMinutes(int from, int to) {
    std::vector<int> minutes;
    int last = 3;
    for (int i = from; i < to; ++i) {
        const int upper = 90 / (to - i), lower = last + 3;
        last = int(random01() * (upper - lower) + lower);
        minutes.push_back(last);
    }
    return minutes;
}

std::vector<GoalRecord> listGoals(std::vector<GoalRecord> seen, int goals, const MatchTeamData& team,
                                  std::vector<int>& minutes) {
    for (std::size_t i = seen.size(); i < std::size_t(std::max(goals, 0)) && i < team.players.size(); ++i) {
        int minute = 1 + int(random01() * 89);
        if (!minutes.empty()) {
            const auto at = minutes.begin() + std::ptrdiff_t(random01() * double(minutes.size()));
            minute = *at;
            minutes.erase(at);
        }
        seen.push_back({team.players[i].name, fmt::format("{:02}'{}\"", minute, int(std::ceil(random01() * 60)))});
    }
    std::ranges::sort(seen, {}, &GoalRecord::shootTime);
    return seen;
}

}  // namespace

SideStats& SideStats::operator+=(const SideStats& more) {
    goals += more.goals;
    for (const Count& count : counts) this->*count.of += more.*count.of;
    return *this;
}

// Balls that the other side won count as passes that failed.
double SegmentStats::passSuccessfulRate(int side) const {
    const int passes = (side == side::Home ? home : away).passes;
    const int lost = (side == side::Home ? away : home).intercepts;
    if (passes == lost) return 0;
    return passes == 0 ? 0.5 : double(passes - lost) / passes;
}

void SegmentStats::read(ByteBuffer& bits) {
    for (int& side : playerSides) side = bits.readBit() ? kickOffTeam : -kickOffTeam;
    SideStats &first = of(kickOffTeam), &second = of(-kickOffTeam);
    first.goals = int(bits.readBit());
    second.goals = int(bits.readBit());
    first.controlRate = bits.readBits(7) * 0.01;
    second.controlRate = 1 - first.controlRate;
    for (const Count& count : counts)
        for (SideStats* side : {&first, &second}) side->*count.of = int(bits.readBits(count.bits));
    if (first.goals > 0) kickOffTeam = -kickOffTeam;
}

void SegmentStats::add(const SegmentStats& segment) {
    const double whole = segment.frameCount + frameCount;
    if (whole > 0)
        home.controlRate = (segment.home.controlRate * segment.frameCount + home.controlRate * frameCount) / whole;
    away.controlRate = 1 - home.controlRate;
    home += segment.home;
    away += segment.away;
    frameCount += segment.frameCount;
}

SegmentStats::GoalLists SegmentStats::goalLists(const MatchTeamData& homeTeam, const MatchTeamData& awayTeam) const {
    std::vector<int> minutes = drawMinutes(int(homeScorers.size() + awayScorers.size()), home.goals + away.goals);
    GoalLists lists;
    lists.home = listGoals(homeScorers, home.goals, homeTeam, minutes);
    lists.away = listGoals(awayScorers, away.goals, awayTeam, minutes);
    return lists;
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
        rt::logWarning("the figures of a segment are cut off");
        kicks.clear();
        goalKick = -1;
    }
}

}  // namespace korvale
