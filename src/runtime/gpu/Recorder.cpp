/*
 * Implements the device in plain memory: buffers are byte vectors, programs just carry a name, and
 * draw calls are copied into `drawn`. Of texture uploads it counts the pixels without keeping
 * them. The casts aren't checked, so buffers and programs must come from a recorder.
 */
#include "runtime/gpu/Recorder.h"

#include <algorithm>

namespace rt::gpu {
namespace {

struct RecordedBuffer final : Buffer {
    std::vector<std::byte> data;
};

struct RecordedProgram final : Program {
    std::string name;
};

}  // namespace

BufferPtr Recorder::makeBuffer(std::size_t size) {
    auto buffer = std::make_shared<RecordedBuffer>();
    buffer->data.resize(size);
    return buffer;
}

void Recorder::fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) {
    // Doesn't grow the buffer: `at` plus the data must fit its size, unlike in refill(), which
    // sets a new size.
    std::ranges::copy(data, static_cast<RecordedBuffer&>(buffer).data.begin() + std::ptrdiff_t(at));
}

void Recorder::refill(Buffer& buffer, std::span<const std::byte> data) {
    static_cast<RecordedBuffer&>(buffer).data.assign(data.begin(), data.end());
}

void Recorder::fill(Texture&, const Spot& spot, std::span<const std::uint8_t>, int) {
    texturePixels += std::size_t(spot.area.width) * spot.area.height;
}

ProgramPtr Recorder::makeProgram(const ShaderSource& text) {
    auto program = std::make_shared<RecordedProgram>();
    program->name = text.name;
    ++programs;
    return program;
}

void Recorder::draw(const Draw& draw) {
    if (lost_) return;
    Drawn& record = drawn.emplace_back();
    record.program = static_cast<const RecordedProgram*>(draw.program)->name;
    record.count = draw.count;
    record.instances = draw.instances;
    record.state = draw.state;
    record.target = target_.get();
    for (const TextureUse& use : draw.textures) record.textures.push_back(use.texture);
    // Needs a copy, because the renderer refills the same buffer for its next area.
    if (keepsVertices && !draw.attributes.empty()) {
        const Attribute& first = draw.attributes.front();
        const auto& data = static_cast<const RecordedBuffer*>(first.buffer)->data;
        record.vertices.assign(data.begin() + first.offset, data.end());
    }
    record.vertexConstants.assign(draw.vertexConstants.begin(), draw.vertexConstants.end());
    record.fragmentConstants.assign(draw.fragmentConstants.begin(), draw.fragmentConstants.end());
}

std::vector<std::uint8_t> Recorder::read(const PixelRect& area) {
    // Nothing is rasterised, so pictures read back are all zeros.
    return std::vector<std::uint8_t>(std::size_t(area.width) * area.height * 4);
}

void Recorder::restore() {
    // Cleared first, so that draw calls made by the listeners are recorded.
    lost_ = false;
    restored.emit();
}

}  // namespace rt::gpu
