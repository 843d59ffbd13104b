/*
 * Looks up what a baked animation contains at a given moment, from packed byte tables. A
 * movement's index entry leads to its frame entries, and these to vertices, texture and drawing
 * commands; a second, optional index leads to layers, bones, children and hit masks. Offsets from
 * the tables are mostly checked with holds() before use, and what isn't there comes back as an
 * empty result. Outlines, maximum areas, layers and bones are worked out at the first request and
 * cached. These caches are filled in const methods without a lock, so simultaneous calls on a
 * shared object need one outside.
 */
#include "tarnBones/AnimationData.h"

#include "runtime/base/Numbers.h"

#include <algorithm>
#include <stdexcept>

namespace korvale::tarn {
namespace {

// Eight floats, 32 bytes, in the order position, scale, skew, pivot. The callers check the range
// first.
BoneTransform readBone(const ByteStream& from, std::size_t at) {
    const auto n = from.read<std::array<float, 8>>(at);
    return {.at = {n[0], n[1]}, .scale = {n[2], n[3]}, .skew = {n[4], n[5]}, .pivot = {n[6], n[7]}};
}

}  // namespace

bool HinderData::isSolid(rt::Point fromCorner) const {
    // Without a mask everything is solid, and the caller's test against the bounds is the only
    // limit.
    if (mask.empty()) return true;
    // floor() instead of a plain cast, which would turn -0.5 into column 0 and accept a point
    // outside.
    const int column = int(std::floor(fromCorner.x / hitSize)), row = int(std::floor(fromCorner.y / hitSize));
    const int cell = row * across + column;
    // The column needs its own check, because one that is too large would land on a cell of the
    // next row.
    if (column < 0 || column >= across || row < 0 || cell >= cells) return false;
    // The highest bit of a byte is its first cell. With hitSize 4 and 10 cells across, the point
    // (13, 6) is in column 3 of row 1, so cell 13: byte 1, bit 0x04.
    return (std::to_integer<int>(mask[std::size_t(cell / 8)]) & (0x80 >> (cell % 8))) != 0;
}

AnimationData::AnimationData(AnimationTables tables, const TextureTable& textures,
                             std::vector<std::uint32_t> texturesList)
    : tables_(std::move(tables)), textures_(textures), texturesList_(std::move(texturesList)) {
    // Movement 0 has to exist, as it is the fallback for unknown names.
    if (tables_.movements.empty()) throw std::invalid_argument("an animation without movements");
}

// Movements.

std::size_t AnimationData::getMovementIDByName(std::string_view name) const {
    const auto at = std::ranges::find(tables_.movements, name, &AnimationTables::Movement::name);
    // An unknown name gives the first movement, not an error. Of several with the same name, the
    // first is taken.
    return at == tables_.movements.end() ? 0 : std::size_t(at - tables_.movements.begin());
}

std::size_t AnimationData::getMovementLength(std::size_t id) const {
    // Each movement has 8 bytes: the start of its frames in frameIndex, then their number. For id
    // 2 the number is at byte 20. Ids past the end wrap round.
    return tables_.movementIndex.read<std::uint32_t>(id % movementCount() * 8 + 4);
}

std::string AnimationData::getDataByName(const std::string& key, std::size_t movement) const {
    const auto& own = this->movement(movement).append;
    // A movement's own values replace the general ones as a whole. If it has some but lacks this
    // key, the result is empty, even if the general ones have it.
    const auto& values = own.empty() ? tables_.appendData : own;
    const auto at = values.find(key);
    return at == values.end() ? "" : at->second;
}

std::optional<AnimationData::Entry> AnimationData::find(const Moment& moment) const {
    if (moment.frame >= getMovementLength(moment.movement)) return {};
    const std::size_t at =
        tables_.movementIndex.read<std::uint32_t>(moment.movement * 8) + moment.frame * AnimationTables::frameEntry;
    if (!tables_.frameIndex.holds(at, AnimationTables::frameEntry)) return {};
    const auto n = tables_.frameIndex.read<std::array<std::uint32_t, 4>>(at);
    // Positions and texture coordinates use the same range, so it must fit in both tables.
    if (!tables_.xy.holds(n[0], n[1]) || !tables_.uv.holds(n[0], n[1])) return {};
    // An unknown texture still leaves a valid entry, so the frame keeps its bounds; write() checks
    // the texture before it draws.
    return Entry{n[0], n[1], n[2], n[3] < texturesList_.size() ? texturesList_[n[3]] : TextureTable::none};
}

const Outline& AnimationData::boundsOf(const Moment& moment) const {
    const auto cached = bounds_.find(moment);
    if (cached != bounds_.end()) return cached->second;
    const auto entry = find(moment);
    // Missing frames are cached too, as an empty outline.
    return bounds_[moment] = entry ? Outline::of(tables_.xy, entry->vertices, entry->length) : Outline();
}

const rt::Rect& AnimationData::animationMaxRect(std::size_t movement) const {
    const auto [cached, isNew] = maxRects_.try_emplace(movement);
    if (!isNew) return cached->second;
    // Starting at 0 means that the area includes the origin: frames that reach from x = 10 to 30
    // give 0 to 30.
    float left = 0, top = 0, right = 0, bottom = 0;
    for (std::size_t frame = 0; frame < getMovementLength(movement); ++frame) {
        const rt::Rect& area = boundsOf({movement, frame}).bounds;
        left = std::min(left, area.x);
        top = std::min(top, area.y);
        right = std::max(right, area.right());
        bottom = std::max(bottom, area.bottom());
    }
    return cached->second = {left, top, right - left, bottom - top};
}

// Drawing.

void AnimationData::write(FrameBatches& frame, const NodeLook& look, const Moment& moment, bool perfect) const {
    const auto entry = find(moment);
    if (!entry || entry->length == 0) return;
    // The commands of a frame start with 8 bytes, their length in bytes and their number; the
    // commands themselves follow.
    const auto length = tables_.commands.read<std::uint32_t>(entry->control);
    write(frame, look, *entry, tables_.commands.part(entry->control + 8, length),
          tables_.commands.read<std::uint32_t>(entry->control + 4), perfect);
}

void AnimationData::writeLayer(FrameBatches& frame, const NodeLook& look, const Moment& moment, const Layer& layer,
                               bool perfect) const {
    auto entry = find(moment);
    // A layer that reaches past the frame's vertices is left out, as it would draw those of
    // another frame.
    if (!entry || layer.length == 0 || layer.vertices + layer.length > entry->length) return;
    // The entry is a copy, narrowed to the layer: one that starts at 100 becomes 104 for a layer
    // with offset 4. The layer's commands are counted from behind the 8 bytes at the start.
    entry->vertices += layer.vertices;
    entry->length = layer.length;
    write(frame, look, *entry, tables_.commands.part(entry->control + 8 + layer.control, layer.controlLength), 1,
          perfect);
}

void AnimationData::write(FrameBatches& frame, const NodeLook& look, const Entry& entry,
                          std::span<const std::byte> commands, std::uint32_t count, bool perfect) const {
    if (!textures_.checkTextureIndex(entry.texture)) return;
    // If set, isPerfectAnimationByType takes precedence over the caller's choice.
    perfect = isPerfectAnimationByType.value_or(perfect);
    // Inside a container the blur is applied to the whole figure, so the single parts are written
    // normally.
    const bool glows = !look.blur.empty() && !look.container;
    // Asked before anything is written, so a refusal leaves no half-written entry. The numbers
    // belong to the branches below, for example 2 for NoneFilter and the quads, and must change
    // with them.
    if (!frame.reserve(entry.length, glows ? 1 : perfect ? count + 1 : 2)) return;
    look.writeState(frame, entry.texture);
    if (glows) {
        frame.addQuads(entry.length);
    } else if (perfect) {
        frame.control.append(commands);
    } else {
        frame.add(Command::NoneFilter);
        frame.control.add(look.blend);
        frame.addQuads(entry.length);
    }
    // Must cover the same length as the quads above, or later entries would use the wrong
    // vertices.
    frame.xy.append(tables_.xy.part(entry.vertices, entry.length));
    frame.uv.append(tables_.uv.part(entry.vertices, entry.length));
}

// Equipment, children and hit masks.

std::optional<std::size_t> AnimationData::embedEntry(const Moment& moment) const {
    // The embed index is optional; without it there are no layers, bones, children or masks.
    if (moment.frame >= getMovementLength(moment.movement) || !tables_.embedIndex.holds(moment.movement * 4, 4))
        return {};
    const std::size_t entry = AnimationTables::FieldCount * sizeof(std::uint32_t);
    const std::size_t at = tables_.embedIndex.read<std::uint32_t>(moment.movement * 4) + moment.frame * entry;
    if (!tables_.embedFrames.holds(at, entry)) return {};
    return at;
}

std::uint32_t AnimationData::embed(const Moment& moment, AnimationTables::EmbedField field) const {
    const auto entry = embedEntry(moment);
    // 0 for a missing entry makes the counts 0, so the callers' loops simply don't run.
    return entry ? tables_.embedFrames.read<std::uint32_t>(*entry + std::size_t(field) * 4) : 0;
}

std::vector<int> AnimationData::getInnerChildren(const Moment& moment) const {
    std::vector<int> found;
    for (const std::byte child :
         tables_.children.part(embed(moment, AnimationTables::Children), embed(moment, AnimationTables::ChildCount)))
        found.push_back(std::to_integer<int>(child));
    return found;
}

std::optional<BoneTransform> AnimationData::getChildNode(const Moment& moment) const {
    std::size_t frame = moment.frame;
    // The bones for riders are in one row through all movements. With lengths 5 and 8, frame 3 of
    // movement 2 is entry 16.
    for (std::size_t before = 0; before < moment.movement; ++before) frame += getMovementLength(before);
    const std::size_t at = frame * AnimationTables::rideEntry;
    if (!tables_.rides.holds(at, AnimationTables::rideEntry)) return {};
    return readBone(tables_.rides, at);
}

std::optional<HinderData> AnimationData::getHinderData(const Moment& moment) const {
    // embedEntry() is asked separately because embed() gives 0 for a missing entry, which would be
    // read as the offset of a mask.
    if (!hasHinderData() || !embedEntry(moment)) return {};
    const std::size_t at = embed(moment, AnimationTables::Hinder);
    const auto across = tables_.hinders.read<std::int32_t>(at), cells = tables_.hinders.read<std::int32_t>(at + 4);
    const float hitSize = float(rt::parseDoublePrefix(getDataByName("hitSize", moment.movement)).value_or(0));
    // Rounds up to whole bytes: 13 cells need 2. No cells give an empty mask, which isSolid()
    // takes as solid everywhere.
    const std::size_t length = std::size_t(std::max(0, cells) + 7) / 8;
    // A missing or unreadable hitSize became 0 above and ends here, before isSolid() could divide
    // by it.
    if (hitSize < 1 || across < 1 || !tables_.hinders.holds(at + 8, length)) return {};
    return HinderData{across, cells, hitSize, tables_.hinders.part(at + 8, length)};
}

const std::vector<AnimationData::Layer>& AnimationData::getEquipLayer(const Moment& moment) const {
    const auto [cached, isNew] = layers_.try_emplace(moment);
    if (!isNew) return cached->second;
    // `own` counts only vertices of type 0, because equipment brings its own. Lengths 6 (type 0),
    // 4 (type 3) and 8 (type 0) give the offsets 0, 6 and 6.
    std::size_t at = embed(moment, AnimationTables::Layers), own = 0;
    for (std::uint32_t left = embed(moment, AnimationTables::LayerCount); left > 0; --left) {
        // A table that ends early keeps the layers read so far.
        if (!tables_.layers.holds(at, AnimationTables::layerEntry)) break;
        Layer layer{.equipType = tables_.layers.read<std::int8_t>(at),
                    .frameNodeKey = tables_.layers.read<std::int8_t>(at + 1),
                    .vertices = own,
                    .length = tables_.layers.read<std::uint32_t>(at + 2),
                    .control = tables_.layers.read<std::uint32_t>(at + 6),
                    .controlLength = tables_.layers.read<std::uint32_t>(at + 10)};
        if (layer.equipType == 0) own += layer.length;
        cached->second.push_back(layer);
        at += AnimationTables::layerEntry;
    }
    return cached->second;
}

const std::map<int, AnimationData::Node>& AnimationData::getEquipNode(const Moment& moment) const {
    const auto [cached, isNew] = nodes_.try_emplace(moment);
    if (!isNew) return cached->second;
    std::size_t at = embed(moment, AnimationTables::Nodes);
    for (std::uint32_t left = embed(moment, AnimationTables::NodeCount); left > 0; --left) {
        if (!tables_.nodes.holds(at, AnimationTables::nodeEntry)) break;
        Node node{readBone(tables_.nodes, at + 2), nullptr};
        // Byte 0 is the key, byte 1 tells whether there are colours, the bone follows from byte 2
        // and the colours from byte 34. Without colours the filter stays null.
        if (tables_.nodes.read<std::int8_t>(at + 1) != 0) {
            const auto colours = tables_.nodes.read<std::array<std::array<float, 4>, 2>>(at + 34);
            auto filter = std::make_shared<ColorFilter>();
            filter->adjustRGBA(colours[0], colours[1]);
            node.colorFilter = std::move(filter);
        }
        // If a key occurs twice in a frame, the later node wins.
        cached->second[tables_.nodes.read<std::int8_t>(at)] = std::move(node);
        at += AnimationTables::nodeEntry;
    }
    return cached->second;
}

}  // namespace korvale::tarn
