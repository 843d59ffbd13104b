/*
 * Owns the textures in a list whose positions are their indices. Disposing leaves a null in place,
 * so the other indices stay valid, and the next texture added takes the first such gap. An index
 * must therefore not be used after its texture was disposed, as it may soon mean another one. When
 * the GPU context returns, the textures upload themselves again from their sources.
 */
#include "tarnBones/TextureTable.h"

#include <algorithm>
#include <stdexcept>

namespace korvale::tarn {

TextureTable::TextureTable(rt::gpu::Device& device) : device_(device) {
    // The listener reads textures_. Its scope is declared after them and is therefore destroyed
    // first.
    device_.restored.connect(scope_, [this] {
        for (const auto& texture : textures_)
            if (texture) texture->uploadTextureAgain();
    });
}

std::uint32_t TextureTable::add(TarnTexture::Source source) {
    // Made before a place is chosen: if this throws, the table is unchanged.
    auto texture = std::make_unique<TarnTexture>(device_, std::move(source));
    const auto free = std::ranges::find_if(textures_, [](const auto& texture) { return !texture; });
    // Computed before push_back, which can invalidate the iterator.
    const auto index = std::uint32_t(free - textures_.begin());
    if (free == textures_.end())
        textures_.push_back(std::move(texture));
    else
        *free = std::move(texture);
    return index;
}

std::uint32_t TextureTable::createTexture(std::vector<std::uint8_t> file, std::string path) {
    if (file.empty()) throw std::invalid_argument("createTexture失败 纹理资源错误");
    return add(AtfData(std::move(file), std::move(path)));
}

std::uint32_t TextureTable::createTextureByBitmapData(rt::ImagePtr image) {
    return add(std::move(image));
}

void TextureTable::disposeTextureByIndex(std::uint32_t index) {
    // Indices beyond the list, such as `none`, are ignored.
    if (index < textures_.size()) textures_[index] = nullptr;
}

void TextureTable::disposeTexture(const TarnTexture* texture) {
    for (auto& own : textures_)
        if (own.get() == texture) own = nullptr;
}

TarnTexture* TextureTable::getTarnTexture(std::uint32_t index) const {
    return index < textures_.size() ? textures_[index].get() : nullptr;
}

TarnTexture* TextureTable::getTarnTextureByPath(std::string_view path) const {
    const auto at = std::ranges::find_if(textures_, [path](const auto& texture) {
        // Images have an empty path, so an empty search must not match them.
        return texture && !texture->path().empty() && texture->path() == path;
    });
    return at == textures_.end() ? nullptr : at->get();
}

std::map<std::string, TarnTexture*> TextureTable::getAllTarnTexture() const {
    std::map<std::string, TarnTexture*> found;
    // If two textures share a path, the later one wins here, while getTarnTextureByPath() returns
    // the first.
    for (const auto& texture : textures_)
        if (texture && !texture->path().empty()) found[texture->path()] = texture.get();
    return found;
}

bool TextureTable::checkTextureIndex(std::uint32_t index) const {
    const TarnTexture* texture = getTarnTexture(index);
    return texture && texture->texture();
}

std::size_t TextureTable::textureLength() const {
    return textures_.size() -
           std::size_t(std::ranges::count_if(textures_, [](const auto& texture) { return !texture; }));
}

}  // namespace korvale::tarn
