#pragma once

#include "runtime/base/Scope.h"
#include "tarnBones/TarnTexture.h"

#include <map>
#include <memory>
#include <string_view>

namespace korvale::tarn {

// Textures by index, as commands refer to them. Free indices are reused.
class TextureTable {
public:
    static constexpr std::uint32_t none = ~0u;

    explicit TextureTable(rt::gpu::Device& device);

    std::uint32_t createTexture(std::vector<std::uint8_t> file, std::string path);  // throws if the file is invalid
    std::uint32_t createTarnTexture(AtfData file) { return add(std::move(file)); }
    std::uint32_t createTextureByBitmapData(rt::ImagePtr image);
    void disposeTextureByIndex(std::uint32_t index);
    void disposeTexture(const TarnTexture* texture);

    TarnTexture* getTarnTexture(std::uint32_t index) const;  // null if there is none
    TarnTexture* getTarnTextureByPath(std::string_view path) const;
    std::map<std::string, TarnTexture*> getAllTarnTexture() const;  // textures from files, by path
    bool checkTextureIndex(std::uint32_t index) const;              // whether it can be drawn
    std::size_t textureLength() const;
    std::size_t maxTextureLength() const { return textures_.size(); }  // including free indices

private:
    std::uint32_t add(TarnTexture::Source source);

    rt::gpu::Device& device_;
    std::vector<std::unique_ptr<TarnTexture>> textures_;
    rt::Scope scope_;
};

}  // namespace korvale::tarn
