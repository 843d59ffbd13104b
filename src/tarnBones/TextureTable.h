#pragma once

#include "runtime/base/Scope.h"
#include "tarnBones/TarnTexture.h"

#include <map>
#include <memory>
#include <string_view>

namespace korvale::tarn {

// The textures that commands name by their numbers. A number that has become free is given again.
class TextureTable {
public:
    static constexpr std::uint32_t none = ~0u;

    explicit TextureTable(rt::gpu::Device& device);

    std::uint32_t createTexture(std::vector<std::uint8_t> file, std::string path);  // throws for a bad file
    std::uint32_t createTarnTexture(AtfData file) { return keep(std::move(file)); }
    std::uint32_t createTextureByBitmapData(rt::ImagePtr image);
    void disposeTextureByIndex(std::uint32_t index);
    void disposeTexture(const TarnTexture* texture);

    TarnTexture* getTarnTexture(std::uint32_t index) const;  // null: there is none
    TarnTexture* getTarnTextureByPath(std::string_view path) const;
    std::map<std::string, TarnTexture*> getAllTarnTexture() const;  // from files, by their paths
    bool checkTextureIndex(std::uint32_t index) const;              // it can be drawn with
    std::size_t textureLength() const;
    std::size_t maxTextureLength() const { return textures_.size(); }  // with those that are free

private:
    std::uint32_t keep(TarnTexture::Source source);

    rt::gpu::Device& device_;
    std::vector<std::unique_ptr<TarnTexture>> textures_;
    rt::Scope scope_;
};

}  // namespace korvale::tarn
