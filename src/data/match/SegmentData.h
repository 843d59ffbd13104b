#pragma once

#include "data/match/SegmentEvents.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace rt {
class Bytes;
}

namespace korvale {

// The file of a segment, big-endian: a header, then the positions, with the side that kicks off attacking towards
// positive x.
//
//     header    two formations ("442"), of the side that kicks off and of the other; i8 goal (-1: scored by the side
//               that kicks off, 1: by the other); i16 frame count; i16 n and n × i16, unused;
//               22 slots: i8 side (-1: kicks off), position code
//     "KFR1"    u16 frame count, then for each frame: ball x, z, height; 22 players: x, z, u8 motion.
//               The i16 are centimetres
//
// A motion counts from its first marked frame; it makes no difference how many frames are marked.
struct SegmentHeader {
    struct Slot {
        int side = 0;
        std::string position;
    };

    std::string kickOffFormation, otherFormation;
    int goal = 0;
    int frameCount = 0;
    std::array<Slot, playerSlots> slots{};

    // Throws EndOfData or BadEntry.
    static SegmentHeader read(rt::Bytes& file);
};

// The positions of a segment, in metres.
struct SegmentFrames {
    struct Ball {
        float x, z, height;
    };
    struct Player {
        float x, z;
        std::uint8_t motion;  // see Motion.h
    };
    using Players = std::array<Player, playerSlots>;

    static constexpr std::uint32_t mark = 0x4B465231;
    static constexpr int maxFrames = 2047;

    std::vector<Ball> balls;
    std::vector<Players> players;

    std::size_t size() const { return balls.size(); }

    // Reads the part after the header.
    static SegmentFrames read(rt::Bytes& file);
};

}  // namespace korvale
