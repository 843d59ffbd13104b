#pragma once

#include "tarnBones/ByteStream.h"

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

namespace korvale::tarn {

// A baked animation as it lies in a file. Every frame of every movement has its quads and its drawing commands ready.
// Offsets are in bytes; numbers are of 32 bits where nothing else is said.
struct AnimationTables {
    using Values = std::map<std::string, std::string>;
    struct Movement {
        std::string name;
        bool loop = true;
        Values append{};  // "hitSize": of the cells of its hit masks
    };
    std::vector<Movement> movements;
    Values appendData;  // for movements without values of their own
    float scale = 1;

    ByteStream xy, uv;         // the quads of all frames
    ByteStream movementIndex;  // of each movement: where its frames begin in the next table, and how many it has
    ByteStream frameIndex;     // of each frame: vertices, their length, commands, number of the texture
    ByteStream commands;       // blocks: length, count, the commands

    // Fields of the figures that wear and carry something. `embedIndex` tells of each movement where its frames begin
    // in `embedFrames`, whose entries are of `FieldCount` numbers.
    enum EmbedField { Children, ChildCount, Hinder, Layers, LayerCount, Nodes, NodeCount, FieldCount };
    ByteStream embedIndex, embedFrames;
    ByteStream children;  // bytes: which inner children are seen
    ByteStream hinders;   // hit masks: cells across, cells in all, then a bit for each, the first one highest
    ByteStream layers;    // 14 bytes: equipment (0: its own), bone, length of its vertices, its command and its length
    ByteStream nodes;     // 66 bytes: bone, whether it has colours, 8 numbers of its place, 8 of its colours
    ByteStream rides;     // 32 bytes a frame, for all movements one after the other: the bone that a rider follows

    static constexpr std::size_t frameEntry = 16, layerEntry = 14, nodeEntry = 66, rideEntry = 32;

    std::vector<std::uint8_t> write() const;
    // Throws std::runtime_error that says what is wrong with the file.
    static AnimationTables read(std::span<const std::uint8_t> file);

private:
    template <class Self>
    static auto streams(Self& self) {
        return std::array{&self.xy,       &self.uv,         &self.movementIndex, &self.frameIndex,
                          &self.commands, &self.embedIndex, &self.embedFrames,   &self.children,
                          &self.hinders,  &self.layers,     &self.nodes,         &self.rides};
    }
};

}  // namespace korvale::tarn
