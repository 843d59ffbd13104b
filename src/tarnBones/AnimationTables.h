#pragma once

#include "tarnBones/ByteStream.h"

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

namespace korvale::tarn {

// The file format of a baked animation. The quads and drawing commands of all frames are prepared. Offsets are in
// bytes; numbers have 32 bits unless stated otherwise.
struct AnimationTables {
    using Values = std::map<std::string, std::string>;
    struct Movement {
        std::string name;
        bool loop = true;
        Values append{};  // "hitSize": cell size of the hit masks
    };
    std::vector<Movement> movements;
    Values appendData;  // for movements without values of their own
    float scale = 1;

    ByteStream xy, uv;         // the quads of all frames
    ByteStream movementIndex;  // for each movement: offset of its frames in `frameIndex`, number of frames
    ByteStream frameIndex;     // for each frame: offset and length of its vertices, offset of its commands, texture
    ByteStream commands;       // blocks of length, count, commands

    // Data of figures with equipment, children or riders. `embedIndex` contains the offset of each movement's frames
    // in `embedFrames`, where each frame has `FieldCount` numbers.
    enum EmbedField { Children, ChildCount, Hinder, Layers, LayerCount, Nodes, NodeCount, FieldCount };
    ByteStream embedIndex, embedFrames;
    ByteStream children;  // bytes: the visible inner children
    ByteStream hinders;   // hit masks: number of columns, number of cells, one bit per cell (highest bit first)
    ByteStream layers;    // 14 bytes: equipment type (0: own), bone, length of vertices, offset and length of commands
    ByteStream nodes;     // 66 bytes: bone, whether it has colours, 8 numbers of its transform, 8 of its colours
    ByteStream rides;     // 32 bytes per frame, all movements in order: the bone that a rider follows

    static constexpr std::size_t frameEntry = 16, layerEntry = 14, nodeEntry = 66, rideEntry = 32;

    std::vector<std::uint8_t> write() const;
    // Throws std::runtime_error with the reason if the file is invalid.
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
