#include "tools/bones/Baker.h"

#include "runtime/display/Geometry.h"
#include "tarnBones/FrameBatches.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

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

struct Bone {
    std::string name;
    int parent = -1;
    rt::Point at;  // from the parent's joint
    rt::Rect part;
    rt::Point joint;  // on the part
    std::optional<std::array<float, 4>> tint;
    bool seen = false;
};

std::vector<Bone> readBones(const json& figure) {
    std::vector<Bone> bones;
    std::map<std::string, int> known;
    for (const json& row : figure.at("bones")) {
        Bone& bone = bones.emplace_back();
        bone.name = row.at("name");
        if (row.contains("on")) {
            const std::string on = row["on"];
            if (!known.contains(on))
                throw std::runtime_error(fmt::format("{} hangs on {}, which doesn't come before it", bone.name, on));
            bone.parent = known[on];
        }
        bone.at = {row.at("at").at(0), row.at("at").at(1)};
        if (row.contains("part")) {
            const auto part = row["part"].get<std::array<float, 6>>();
            bone.part = {part[0], part[1], part[2], part[3]};
            bone.joint = {part[4], part[5]};
            bone.seen = true;
        }
        if (row.contains("tint")) bone.tint = row["tint"].get<std::array<float, 4>>();
        known[bone.name] = int(bones.size()) - 1;
    }
    return bones;
}

// Angles at equal steps through a movement, which ends where it begins; smooth between them.
float angleAt(const std::vector<float>& keys, float share) {
    if (keys.empty()) return 0;
    const float at = share * float(keys.size());
    const std::size_t i = std::size_t(at), n = keys.size();
    const float t = at - float(i), smooth = t * t * (3 - 2 * t);
    return keys[i % n] + (keys[(i + 1) % n] - keys[i % n]) * smooth;
}

}  // namespace

tarn::AnimationTables bake(const json& figure) {
    const std::vector<Bone> bones = readBones(figure);
    const auto page = figure.at("page").get<std::array<float, 2>>();
    tarn::AnimationTables tables;
    tables.scale = figure.value("scale", 1.f);
    for (const json& movement : figure.at("movements")) {
        const int frames = movement.at("frames");
        if (frames < 1) throw std::runtime_error("a movement without frames");
        tables.movements.push_back({.name = movement.at("name"), .loop = movement.value("loop", true)});
        tables.movementIndex.add(std::uint32_t(tables.frameIndex.size()));
        tables.movementIndex.add(std::uint32_t(frames));
        std::map<std::string, std::vector<float>> keys = movement.at("keys");
        const std::vector<float> rise = movement.value("rise", std::vector<float>());
        for (int frame = 0; frame < frames; ++frame) {
            const float share = float(frame) / float(frames);
            const std::size_t first = tables.xy.size();
            tarn::ByteStream commands;
            std::uint32_t count = 0;
            std::vector<rt::Matrix> placed;
            for (const Bone& bone : bones) {
                const float angle = angleAt(keys[bone.name], share) * std::numbers::pi_v<float> / 180;
                const float c = std::cos(angle), s = std::sin(angle);
                const rt::Matrix own{c, s, -s, c, bone.at.x, bone.at.y};
                const rt::Matrix root{1, 0, 0, 1, 0, -angleAt(rise, share)};
                placed.push_back((bone.parent < 0 ? root : placed[std::size_t(bone.parent)]) * own);
                if (!bone.seen) continue;
                for (const rt::Point corner : {rt::Point{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
                    const rt::Point on{corner.x * bone.part.width, corner.y * bone.part.height};
                    const rt::Point at = placed.back() * rt::Point{on.x - bone.joint.x, on.y - bone.joint.y};
                    tables.xy.add(rt::Point{at.x, -at.y});
                    tables.uv.add(rt::Point{(bone.part.x + on.x) / page[0], (bone.part.y + on.y) / page[1]});
                }
                commands.add(bone.tint ? Command::ColorMultiply : Command::NoneFilter);
                commands.add(Blend::Normal);
                if (bone.tint) commands.add(*bone.tint);
                commands.add(std::array<std::uint32_t, 2>{2, 6});  // triangles and numbers of a quad
                ++count;
            }
            tables.frameIndex.add(std::array{std::uint32_t(first), std::uint32_t(tables.xy.size() - first),
                                             std::uint32_t(tables.commands.size()), 0u});
            tables.commands.add(std::uint32_t(commands.size()));
            tables.commands.add(count);
            tables.commands.append(commands.all());
        }
    }
    return tables;
}

}  // namespace korvale::bones
