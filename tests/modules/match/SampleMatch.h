/*
 * Generates matches for tests without a server. write() turns each segment into a binary file of
 * positions and a Base64 text of statistics, and returns the JSON that names them by half. Both
 * parts are computed from the same Segment and have to agree: the shot falls on frame (frames - 1)
 * * 7 / 10 in the positions and in the statistics. A change to the format must be made here as
 * well as in the readers.
 */
#pragma once

#include "data/match/ByteBuffer.h"
#include "data/match/MatchTeam.h"
#include "data/match/SegmentData.h"
#include "runtime/base/Base64.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace korvale {

// A match with a few simple attacks, in the format of the server: segment files in a folder, and the text that lists
// them.
struct SampleMatch {
    // Tests fill this by position, as in {2, away, 1, 120}, so the order of the fields must stay.
    struct Segment {
        int half = 1;
        int kickOff = side::Home;
        int goal = 0;  // -1: for the side that kicks off, 1: for the other one
        int frames = 90;
    };

    static void writeHeader(rt::Bytes& file, const Segment& segment) {
        file.writeText16("442");
        file.writeText16("442");
        // The goal -1 is stored as the byte 255.
        file.writeU8(std::uint8_t(segment.goal));
        file.writeU16(std::uint16_t(segment.frames));
        file.writeU16(0);
        for (const int team : {side::Home, side::Away})
            for (const std::string_view position : *FormationConst::slots(442)) {
                file.writeU8(std::uint8_t(team == segment.kickOff ? -1 : 1));
                file.writeText16(position);
            }
    }

    // All players keep their formation and move with the ball, which moves from the centre into the right goal.
    static std::vector<std::uint8_t> file(const Segment& segment) {
        rt::Bytes file;
        writeHeader(file, segment);
        file.writeU32(SegmentFrames::mark);
        file.writeU16(std::uint16_t(segment.frames));
        // Places in metres for the side that kicks off; the other side gets both coordinates
        // negated. The keeper is the last one.
        constexpr float places[teamSlots][2]{{18, 6},   {18, -6}, {4, 24},   {0, 8},     {0, -8}, {4, -24},
                                             {-16, 20}, {-20, 7}, {-20, -7}, {-16, -20}, {-46, 0}};
        // Stores centimetres as signed 16-bit numbers in two's complement: -0.6 m becomes -60,
        // written as 65476. Values beyond about 327 m don't fit.
        const auto metres = [&](float value) { file.writeU16(std::uint16_t(std::int16_t(std::lround(value * 100)))); };
        // With 90 frames, `last` is 89 and `shot` is 62. At least three frames are needed, or
        // `shot` is 0 and the first frame divides zero by zero.
        const int last = segment.frames - 1, shot = last * 7 / 10;
        for (int i = 0; i < segment.frames; ++i) {
            const float t = float(i) / float(last);
            // `carried` grows to 1 up to the shot, then `flight` passes 1 after 14 more frames. It
            // is not capped here, so each use limits it.
            const float carried = std::min(float(i) / float(shot), 1.f), flight = i > shot ? float(i - shot) / 14 : 0;
            float x = 36 * carried, z = 8 * std::sin(carried * 3.f);
            // A goal takes the ball from x = 36 to 54 and its z back to 0, the middle of the goal.
            if (segment.goal != 0) x += 18 * std::min(flight, 1.f), z *= 1 - std::min(flight, 1.f);
            // A parabola that peaks halfway: 2 * 0.5 * 0.5 * 4 = 2 m.
            const float up = flight > 0 && flight < 1 ? 2 * flight * (1 - flight) * 4 : 0;
            metres(x), metres(z), metres(up);
            for (int slot = 0; slot < playerSlots; ++slot) {
                const bool kicksOff = (slot < teamSlots) == (segment.kickOff == side::Home);
                const float sign = kicksOff ? 1.f : -1.f;
                const float* place = places[slot % teamSlots];
                const bool keeper = slot % teamSlots == 10, carrier = kicksOff && slot % teamSlots == 0;
                // `t` is not multiplied by `sign`, so both teams drift 26 m in the same direction,
                // after the ball.
                float px = sign * place[0] + (keeper ? 0 : 26 * t), pz = sign * place[1];
                // The first player of the side that kicks off stays 0.6 m behind the ball and
                // stops a metre after the shot.
                if (carrier) px = 36 * carried - 0.6f + std::min(flight, 1.f), pz = 8 * std::sin(carried * 3.f);
                metres(px), metres(pz);
                // With the shot at frame 62, the carrier has motion 1 in frames 56 to 67 and,
                // after a goal, 4 from frame 87; the other side's keeper has 3 in frames 66 to 81.
                const int motion = carrier && i >= shot - 6 && i < shot + 6                ? 1
                                   : carrier && segment.goal != 0 && i > shot + 24         ? 4
                                   : keeper && !kicksOff && i >= shot + 4 && i < shot + 20 ? 3
                                                                                           : 0;
                file.writeU8(std::uint8_t(motion));
            }
        }
        return file.take();
    }

    // The statistics of a segment, with its last touch.
    static std::string stats(const Segment& segment) {
        ByteBuffer bits;
        for (int slot = 0; slot < playerSlots; ++slot)
            bits.writeBit((slot < teamSlots) == (segment.kickOff == side::Home));
        bits.writeBit(segment.goal < 0);
        bits.writeBit(segment.goal > 0);
        bits.writeBits(60, 7);
        for (const int width : {5, 5, 5, 5, 4, 4, 4, 4, 4, 4, 6, 6, 4, 4, 3, 3, 7, 7}) bits.writeBits(2, width);
        // For a goal this is the first slot of the scoring side: goal 1 after an away kick-off
        // gives slot 0, a home player.
        const int scorer = (segment.goal < 0) == (segment.kickOff == side::Home) ? 0 : teamSlots;
        const int code =
            segment.goal == 0 ? KickEvent::Shoot : KickEvent::Shoot | KickEvent::ShootOnTarget | KickEvent::Goal;
        bits.writeBits(1, 8);
        // The frame of the shot, as in file(). Eleven bits hold at most 2047.
        bits.writeBits(std::uint32_t((segment.frames - 1) * 7 / 10), 11);
        bits.writeBits(0b0'100100'0000000, 14);
        bits.writeBits(0b1'000010'0110010, 14);
        bits.writeBits(std::uint32_t(scorer), 5);
        bits.writeBits(std::uint32_t(code), 11);
        // These five bits exist for goals alone, so what follows the code depends on the code.
        if (segment.goal != 0) bits.writeBits(1, 5);
        bits.flush();
        return rt::toBase64({reinterpret_cast<const char*>(bits.span().data()), bits.size()});
    }

    static nlohmann::json write(const std::filesystem::path& folder, const std::vector<Segment>& segments) {
        nlohmann::json course{{"baseUrl", folder.string()},
                              {"firstHalf", nlohmann::json::array()},
                              {"secondHalf", nlohmann::json::array()},
                              {"homeTacticsId", 442},
                              {"awayTacticsId", 442}};
        int frames[2]{}, number = 0;
        for (const Segment& segment : segments) {
            // Numbers run on across both halves, so s2.bin is the second segment of the whole
            // match.
            const std::string name = "s" + std::to_string(++number) + ".bin";
            const std::vector<std::uint8_t> data = file(segment);
            // The temporary stream is closed at the end of this statement, so the file is complete
            // before anyone reads it.
            std::ofstream(folder / name, std::ios::binary)
                .write(reinterpret_cast<const char*>(data.data()), std::streamsize(data.size()));
            course[segment.half == 1 ? "firstHalf" : "secondHalf"].push_back(name + "@@@" + stats(segment));
            // `half` must be 1 or 2, as it indexes the array.
            frames[segment.half - 1] += segment.frames;
        }
        course["firstHalfFrame"] = frames[0];
        course["secondHalfFrame"] = frames[1];
        return course;
    }
};

}  // namespace korvale
