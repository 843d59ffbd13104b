/*
 * Bakes the description of a jointed figure into animation tables, with every frame of every
 * movement computed beforehand. The constructor of Baker reads the bones and adds the movements;
 * for each frame, place() turns the keyframes into one matrix per bone, and addFrame() writes the
 * quads, commands, layers and nodes from them. The tables only grow, so a start position has to be
 * taken from a table's size before the entries are added. bake() finally moves the tables out.
 */
#include "tools/bones/Baker.h"

#include "runtime/display/Geometry.h"
#include "tarnBones/DisplayData.h"
#include "tarnBones/TriangleUtils.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <optional>
#include <stdexcept>

namespace korvale::bones {
namespace {

using nlohmann::json;
using tarn::Blend;
using tarn::Command;

// A bone can show a part, carry equipment, do both, or serve only as a joint for others.
struct Bone {
    std::string name;
    // Index into the same list; negative for a bone that hangs on nothing.
    int parent = -1;
    rt::Point at;  // relative to the parent's joint
    rt::Rect part;
    rt::Point joint;  // relative to the part
    std::optional<std::array<float, 4>> tint;
    bool seen = false;
    std::optional<int> wears;  // the kind of equipment that is attached here
};

std::vector<Bone> readBones(const json& figure) {
    std::vector<Bone> bones;
    std::map<std::string, int> known;
    for (const json& row : figure.at("bones")) {
        Bone& bone = bones.emplace_back();
        bone.name = row.at("name");
        if (row.contains("on")) {
            const std::string on = row["on"];
            // Demanding that parents come first rules out cycles and lets place() compute all
            // matrices in one pass.
            if (!known.contains(on))
                throw std::runtime_error(fmt::format("{} hangs on {}, which doesn't come before it", bone.name, on));
            bone.parent = known[on];
        }
        bone.at = {row.at("at").at(0), row.at("at").at(1)};
        if (row.contains("part")) {
            // Position and size on the page, then the joint.
            const auto part = row["part"].get<std::array<float, 6>>();
            bone.part = {part[0], part[1], part[2], part[3]};
            bone.joint = {part[4], part[5]};
            bone.seen = true;
        }
        if (row.contains("tint")) bone.tint = row["tint"].get<std::array<float, 4>>();
        if (row.contains("wears")) bone.wears = row["wears"].get<int>();
        known[bone.name] = int(bones.size()) - 1;
    }
    return bones;
}

// Interpolates a periodic movement smoothly between equidistant keyframes.
float angleAt(const std::vector<float>& keys, float share) {
    // A movement without "rise" passes an empty list and so stays at its height.
    if (keys.empty()) return 0;
    // With four keys, a share of 0.375 gives 1.5, halfway between keys 1 and 2; 0.875 gives 3.5,
    // halfway between the last key and the first.
    const float at = share * float(keys.size());
    const std::size_t i = std::size_t(at), n = keys.size();
    // The curve is flat at both ends, so the movement slows down at each key and doesn't jerk
    // there.
    const float t = at - float(i), smooth = t * t * (3 - 2 * t);
    return keys[i % n] + (keys[(i + 1) % n] - keys[i % n]) * smooth;
}

float degrees(const rt::Matrix& turned) {
    // Reads the angle from the first column alone, which suffices because the matrices of place()
    // only turn and shift.
    return std::atan2(turned.b, turned.a) * 180 / std::numbers::pi_v<float>;
}

class Baker {
public:
    explicit Baker(const json& figure);
    tarn::AnimationTables tables;

private:
    void addMovement(const json& movement);
    std::vector<rt::Matrix> place(const std::map<std::string, std::vector<float>>& keys, float share, float up) const;
    void addFrame(const std::vector<rt::Matrix>& placed);
    std::uint32_t addPart(const Bone& bone, const rt::Matrix& placed, tarn::ByteStream& commands);
    void addLayer(std::size_t bone, int wears, std::uint32_t vertices, std::uint32_t control, std::uint32_t length);
    void addNode(std::size_t bone, const rt::Matrix& placed);
    void addMask(std::size_t first);

    const std::vector<Bone> bones_;
    const std::array<float, 2> page_;
    const int hitSize_;
    const std::string rider_;  // the bone that the camera follows
};

Baker::Baker(const json& figure)
    : bones_(readBones(figure)),
      page_(figure.at("page").get<std::array<float, 2>>()),
      hitSize_(figure.value("hitSize", 0)),
      rider_(figure.value("rider", "")) {
    // A misspelt name would otherwise just leave the rides empty.
    if (!rider_.empty() && !std::ranges::count(bones_, rider_, &Bone::name))
        throw std::runtime_error("unknown rider bone: " + rider_);
    tables.scale = figure.value("scale", 1.f);
    // The masks store only numbers of cells, so the size of a cell is passed on here.
    if (hitSize_ > 0) tables.appendData["hitSize"] = std::to_string(hitSize_);
    for (const json& movement : figure.at("movements")) addMovement(movement);
}

void Baker::addMovement(const json& movement) {
    const int frames = movement.at("frames");
    if (frames < 1) throw std::runtime_error("a movement without frames");
    tables.movements.push_back({.name = movement.at("name"), .loop = movement.value("loop", true)});
    // Each movement has two entries: where its frames start in the frame index, and how many there
    // are.
    tables.movementIndex.add(std::uint32_t(tables.frameIndex.size()));
    tables.movementIndex.add(std::uint32_t(frames));
    tables.embedIndex.add(std::uint32_t(tables.embedFrames.size()));
    const std::map<std::string, std::vector<float>> keys = movement.at("keys");
    const std::vector<float> rise = movement.value("rise", std::vector<float>());
    for (int frame = 0; frame < frames; ++frame) {
        // The share stays below 1, because 1 would show the first pose again: four frames give 0,
        // 0.25, 0.5 and 0.75.
        const float share = float(frame) / float(frames);
        addFrame(place(keys, share, angleAt(rise, share)));
    }
}

std::vector<rt::Matrix> Baker::place(const std::map<std::string, std::vector<float>>& keys, float share,
                                     float up) const {
    std::vector<rt::Matrix> placed;
    for (const Bone& bone : bones_) {
        const auto key = keys.find(bone.name);
        // A bone without keys keeps its angle to its parent and merely follows it.
        const float angle = key == keys.end() ? 0 : angleAt(key->second, share) * std::numbers::pi_v<float> / 180;
        const float c = std::cos(angle), s = std::sin(angle);
        const rt::Matrix own{c, s, -s, c, bone.at.x, bone.at.y};
        // The bone turns about its own joint first and is then carried along by its parent. The
        // rise is applied only to bones without a parent and reaches the others through them; it
        // is subtracted because y points down here.
        placed.push_back((bone.parent < 0 ? rt::Matrix::translation(0, -up) : placed[std::size_t(bone.parent)]) * own);
    }
    return placed;
}

void Baker::addFrame(const std::vector<rt::Matrix>& placed) {
    using Tables = tarn::AnimationTables;
    const std::size_t first = tables.xy.size();
    std::array<std::uint32_t, Tables::FieldCount> embedded{};
    // Taken before this frame adds anything; the counts further down follow from the growth since
    // then.
    embedded[Tables::Hinder] = std::uint32_t(tables.hinders.size());
    embedded[Tables::Layers] = std::uint32_t(tables.layers.size());
    embedded[Tables::Nodes] = std::uint32_t(tables.nodes.size());
    // Gathered apart, because their size and the number of parts have to stand before them in the
    // table.
    tarn::ByteStream commands;
    std::uint32_t count = 0;
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        const Bone& bone = bones_[i];
        if (bone.seen) {
            // Relative to the commands of this frame, not to the whole table.
            const auto at = std::uint32_t(commands.size());
            const std::uint32_t vertices = addPart(bone, placed[i], commands);
            addLayer(i, 0, vertices, at, std::uint32_t(commands.size()) - at);
            ++count;
        }
        if (bone.wears) {
            // Equipment has no vertices or commands of its own in these tables, so its layer has
            // empty ranges and a node tells where it belongs.
            addLayer(i, *bone.wears, 0, 0, 0);
            addNode(i, placed[i]);
        }
        // Adds one ride per frame, if a rider is named.
        if (bone.name == rider_)
            tables.rides.add(
                std::array{placed[i].tx, placed[i].ty, 1.f, 1.f, degrees(placed[i]), degrees(placed[i]), 0.f, 0.f});
    }
    // The growth of the table divided by the size of an entry gives the number of entries, so
    // addLayer() and layerEntry must change together; the same holds for addNode() and nodeEntry.
    embedded[Tables::LayerCount] =
        std::uint32_t((tables.layers.size() - embedded[Tables::Layers]) / Tables::layerEntry);
    embedded[Tables::NodeCount] = std::uint32_t((tables.nodes.size() - embedded[Tables::Nodes]) / Tables::nodeEntry);
    tables.embedFrames.add(embedded);
    // Has to follow the loop over the bones, since the mask is computed from the vertices of this
    // frame.
    if (hitSize_ > 0) addMask(first);

    // Notes where the commands will start, so it must come before they are added.
    tables.frameIndex.add(std::array{std::uint32_t(first), std::uint32_t(tables.xy.size() - first),
                                     std::uint32_t(tables.commands.size()), 0u});
    tables.commands.add(std::uint32_t(commands.size()));
    tables.commands.add(count);
    tables.commands.append(commands.all());
}

// Returns the size of its vertices.
std::uint32_t Baker::addPart(const Bone& bone, const rt::Matrix& placed, tarn::ByteStream& commands) {
    for (const rt::Point corner : {rt::Point{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        const rt::Point on{corner.x * bone.part.width, corner.y * bone.part.height};
        // Subtracting the joint puts it at the bone's origin. With a joint at (10, 0) and an
        // unturned bone at (5, 7), the first corner lands at (-5, 7) and is stored as (-5, -7),
        // because the vertices have y pointing up.
        const rt::Point at = placed * (on - bone.joint);
        tables.xy.add(rt::Point{at.x, -at.y});
        // Texture positions are shares of the page: 64 on a page 256 wide becomes 0.25.
        tables.uv.add(rt::Point{(bone.part.x + on.x) / page_[0], (bone.part.y + on.y) / page_[1]});
    }
    // The four tint values follow only after ColorMultiply, so this choice and the condition below
    // must agree.
    commands.add(bone.tint ? Command::ColorMultiply : Command::NoneFilter);
    commands.add(Blend::Normal);
    if (bone.tint) commands.add(*bone.tint);
    commands.add(std::array<std::uint32_t, 2>{2, 6});  // triangles and indices of a quad
    return tarn::FrameBatches::quadBytes;
}

void Baker::addLayer(std::size_t bone, int wears, std::uint32_t vertices, std::uint32_t control, std::uint32_t length) {
    // Kind and bone are stored as signed bytes, so neither may exceed 127.
    tables.layers.add(std::int8_t(wears));
    tables.layers.add(std::int8_t(bone));
    tables.layers.add(std::array{vertices, control, length});
}

void Baker::addNode(std::size_t bone, const rt::Matrix& placed) {
    const auto& tint = bones_[bone].tint;
    // Without a tint the factors are 1, which leaves colours unchanged.
    const std::array<float, 4> times = tint.value_or(std::array<float, 4>{1, 1, 1, 1});
    tables.nodes.add(std::int8_t(bone));
    tables.nodes.add(std::int8_t(tint.has_value()));
    tables.nodes.add(std::array{placed.tx, placed.ty, 1.f, 1.f, degrees(placed), degrees(placed), 0.f, 0.f});
    tables.nodes.add(times);
    tables.nodes.add(std::array<float, 4>{});
}

// Marks each cell whose centre is covered by a part.
void Baker::addMask(std::size_t first) {
    const auto [bounds, corners] = tarn::Outline::of(tables.xy, first, tables.xy.size() - first);
    const float size = float(hitSize_);
    // Rounded up so that the cells cover the edges: a width of 101 with cells of 10 needs 11.
    const int across = int(std::ceil(bounds.width / size)), down = int(std::ceil(bounds.height / size));
    // One bit per cell, rounded up to whole bytes: 33 cells take 5.
    std::vector<std::uint8_t> mask(std::size_t(across * down + 7) / 8);
    for (int cell = 0; cell < across * down; ++cell) {
        // With 11 cells across, cell 13 lies in column 2 of row 1, so its centre is 2.5 and 1.5
        // cells from the corner of the bounds.
        const rt::Point middle{bounds.x + (float(cell % across) + 0.5f) * size,
                               bounds.y + (float(cell / across) + 0.5f) * size};
        if (tarn::TriangleUtils::check(corners, middle))
            mask[std::size_t(cell / 8)] |= std::uint8_t(0x80 >> (cell % 8));
    }
    // The width and the total stand before the bits, and the number of rows and bytes follows from
    // them.
    tables.hinders.add(std::array{std::int32_t(across), std::int32_t(across * down)});
    tables.hinders.append(std::as_bytes(std::span(mask)));
}

}  // namespace

tarn::AnimationTables bake(const json& figure) {
    return std::move(Baker(figure).tables);
}

}  // namespace korvale::bones
