#include "runtime/gpu/Recorder.h"

#include <algorithm>

namespace rt::gpu {
namespace {

struct KeptBuffer final : Buffer {
    std::vector<std::byte> data;
};

struct KeptProgram final : Program {
    std::string name;
};

}  // namespace

BufferPtr Recorder::makeBuffer(std::size_t size) {
    auto buffer = std::make_shared<KeptBuffer>();
    buffer->data.resize(size);
    return buffer;
}

void Recorder::fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) {
    std::ranges::copy(data, static_cast<KeptBuffer&>(buffer).data.begin() + std::ptrdiff_t(at));
}

void Recorder::refill(Buffer& buffer, std::span<const std::byte> data) {
    static_cast<KeptBuffer&>(buffer).data.assign(data.begin(), data.end());
}

void Recorder::fill(Texture&, const Spot& spot, std::span<const std::uint8_t>, int) {
    texturePixels += std::size_t(spot.area.width) * spot.area.height;
}

ProgramPtr Recorder::makeProgram(const ShaderSource& text) {
    auto program = std::make_shared<KeptProgram>();
    program->name = text.name;
    ++programs;
    return program;
}

void Recorder::draw(const Draw& draw) {
    if (lost_) return;
    Drawn& kept = drawn.emplace_back();
    kept.program = static_cast<const KeptProgram*>(draw.program)->name;
    kept.count = draw.count;
    kept.instances = draw.instances;
    kept.state = draw.state;
    kept.target = target_.get();
    for (const TextureUse& use : draw.textures) kept.textures.push_back(use.texture);
    if (keepsVertices && !draw.attributes.empty()) {
        const Attribute& first = draw.attributes.front();
        const auto& data = static_cast<const KeptBuffer*>(first.buffer)->data;
        kept.vertices.assign(data.begin() + first.offset, data.end());
    }
    kept.vertexConstants.assign(draw.vertexConstants.begin(), draw.vertexConstants.end());
    kept.fragmentConstants.assign(draw.fragmentConstants.begin(), draw.fragmentConstants.end());
}

std::vector<std::uint8_t> Recorder::read(const PixelRect& area) {
    return std::vector<std::uint8_t>(std::size_t(area.width) * area.height * 4);
}

void Recorder::restore() {
    lost_ = false;
    restored.emit();
}

}  // namespace rt::gpu
