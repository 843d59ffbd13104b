#pragma once

#include "tarnBones/AnimationTables.h"
#include "tarnBones/BoneTransform.h"
#include "tarnBones/ColorFilter.h"
#include "tarnBones/DisplayData.h"
#include "tarnBones/TextureTable.h"

#include <memory>
#include <optional>
#include <string_view>

namespace korvale::tarn {

// The hit mask of a frame: a grid of solid cells.
struct HinderData {
    int across = 0, cells = 0;
    float hitSize = 0;
    std::span<const std::byte> mask;  // empty: all cells are solid

    bool isSolid(rt::Point fromCorner) const;
};

// A baked animation with its textures, shared by all nodes that show it. Drawing a frame only copies prepared data.
// Missing table entries count as empty; nothing is read beyond the end of a table.
class AnimationData {
public:
    AnimationData(AnimationTables tables, const TextureTable& textures, std::vector<std::uint32_t> texturesList);

    // A frame of a movement.
    struct Moment {
        std::size_t movement = 0, frame = 0;
        friend auto operator<=>(const Moment&, const Moment&) = default;
    };

    float scale() const { return tables_.scale; }
    std::size_t movementCount() const { return tables_.movements.size(); }
    const AnimationTables::Movement& movement(std::size_t id) const { return tables_.movements[id % movementCount()]; }
    std::size_t getMovementIDByName(std::string_view name) const;                   // 0 for an unknown name
    std::size_t getMovementLength(std::size_t id) const;                            // in frames
    std::string getDataByName(const std::string& key, std::size_t movement) const;  // empty if there is none

    const Outline& boundsOf(const Moment& moment) const;
    const rt::Rect& animationMaxRect(std::size_t movement) const;  // encloses all frames and the origin

    // With `perfect`, the parts keep the colours and blend modes of the animation, otherwise they use that of the
    // node. If isPerfectAnimationByType is set, it overrides the argument.
    std::optional<bool> isPerfectAnimationByType;
    void write(FrameBatches& frame, const NodeLook& look, const Moment& moment, bool perfect) const;

    // A layer of a figure with equipment. The equipment is drawn between such layers.
    struct Layer {
        int equipType = 0, frameNodeKey = 0;
        std::size_t vertices = 0, length = 0;  // its quads, relative to the first one of the frame
        std::size_t control = 0, controlLength = 0;
    };
    struct Node {
        BoneTransform node;
        std::shared_ptr<const ColorFilter> colorFilter;  // null: none
    };
    const std::vector<Layer>& getEquipLayer(const Moment& moment) const;
    const std::map<int, Node>& getEquipNode(const Moment& moment) const;
    void writeLayer(FrameBatches& frame, const NodeLook& look, const Moment& moment, const Layer& layer,
                    bool perfect) const;

    std::vector<int> getInnerChildren(const Moment& moment) const;
    std::optional<BoneTransform> getChildNode(const Moment& moment) const;  // the bone that a rider follows
    bool hasHinderData() const { return !tables_.hinders.empty(); }
    std::optional<HinderData> getHinderData(const Moment& moment) const;

private:
    struct Entry {
        std::size_t vertices = 0, length = 0, control = 0;
        std::uint32_t texture = TextureTable::none;
    };
    std::optional<Entry> find(const Moment& moment) const;
    std::optional<std::size_t> embedEntry(const Moment& moment) const;
    std::uint32_t embed(const Moment& moment, AnimationTables::EmbedField field) const;
    void write(FrameBatches& frame, const NodeLook& look, const Entry& entry, std::span<const std::byte> commands,
               std::uint32_t count, bool perfect) const;

    AnimationTables tables_;
    const TextureTable& textures_;
    std::vector<std::uint32_t> texturesList_;
    mutable std::map<Moment, Outline> bounds_;
    mutable std::map<std::size_t, rt::Rect> maxRects_;
    mutable std::map<Moment, std::vector<Layer>> layers_;
    mutable std::map<Moment, std::map<int, Node>> nodes_;
};

}  // namespace korvale::tarn
