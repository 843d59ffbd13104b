#pragma once

#include "runtime/gpu/Device.h"

namespace rt::gpu {

// A device without a GPU that records draw calls, for tests and for measuring the CPU time of a frame.
class Recorder final : public Device {
public:
    struct Drawn {
        std::string program;
        int count = 0, instances = 0;
        State state;
        const Texture* target = nullptr;
        std::vector<const Texture*> textures;
        std::vector<std::byte> vertices;  // content of the first attribute's buffer, from its offset on
        std::vector<std::byte> vertexConstants, fragmentConstants;
    };
    std::vector<Drawn> drawn;
    int clears = 0, programs = 0;
    bool keepsVertices = true;      // switch off for benchmarks
    std::size_t texturePixels = 0;  // uploaded so far

    explicit Recorder(int width = 1280, int height = 720) : width_(width), height_(height) {}

    BufferPtr makeBuffer(std::size_t size) override;
    void fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) override;
    void refill(Buffer& buffer, std::span<const std::byte> data) override;
    TexturePtr makeTexture(const Texture::Shape& shape) override { return std::make_shared<Texture>(shape); }
    void fill(Texture&, const Spot& spot, std::span<const std::uint8_t>, int) override;
    void copy(const Texture&, const Spot&, Texture&, const Spot&) override {}
    ProgramPtr makeProgram(const ShaderSource& text) override;
    void setTarget(TexturePtr texture) override { target_ = std::move(texture); }
    void clear(const Clear&) override { ++clears; }
    void draw(const Draw& draw) override;
    std::vector<std::uint8_t> read(const PixelRect& area) override;
    void show(const Texture&) override {}
    int screenWidth() const override { return width_; }
    int screenHeight() const override { return height_; }
    bool lost() const override { return lost_; }
    void lose() override { lost_ = true; }
    void restore() override;

private:
    int width_, height_;
    bool lost_ = false;
    TexturePtr target_;
};

}  // namespace rt::gpu
