#include "runtime/skin/Bundle.h"

#include "runtime/base/Log.h"
#include "runtime/skin/SkinReader.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <stdexcept>

namespace rt {

Bundle::Bundle(std::string name, Data zip) : name_(std::move(name)) {
    const ZipArchive archive(std::move(zip));
    for (const auto& [file, entry] : archive.entries()) {
        try {
            if (file == "pictures.json")
                addPictures(archive);
            else if (file.ends_with(".xml"))
                addSkins(name_ + "/" + file, textOf(archive.read(file)));
            else if (file.ends_with(".ttf") || file.ends_with(".ttc"))
                fonts_[file.substr(0, file.rfind('.'))] = std::make_shared<const Data>(archive.read(file));
            else if (!file.ends_with(".webp"))
                sounds_[file.substr(0, file.rfind('.'))] = std::make_shared<Sound>(archive.read(file));
        } catch (const std::exception& e) {
            logError("{}/{}: {}", name_, file, e.what());
        }
    }
}

void Bundle::addSkins(const std::string& file, std::string_view text) {
    const auto source = std::make_shared<const Source>(file, text);
    const pugi::xml_node root = source->root();
    const std::string_view kind = root.name();
    if (kind == "theme") {
        theme_ = std::make_shared<const Theme>(source);
    } else if (kind == "skin") {
        skins_[root.attribute("class").value()] = {source, root, nullptr};
    } else {
        for (const pugi::xml_node skin : root.children("skin"))
            skins_[skin.attribute("class").value()] = {source, skin, nullptr};
    }
}

void Bundle::addPictures(const ZipArchive& archive) {
    const auto list = nlohmann::json::parse(textOf(archive.read("pictures.json")));
    const auto density = list.at("density").get<float>();
    const auto places = list.at("pictures").get<std::map<std::string, std::array<int, 5>>>();  // page, x, y, w, h
    std::map<int, Rect> sizes;
    for (const auto& [name, at] : places) {
        Rect& size = sizes[at[0]];
        size = size.united({0, 0, float(at[1] + at[3]), float(at[2] + at[4])});
    }
    std::map<int, ImagePtr> pages;
    for (const auto& [page, size] : sizes) pages[page] = readPage(archive, page, size, density);
    for (const auto& [name, at] : places)
        pictures_[name] = {pages[at[0]], {float(at[1]), float(at[2]), float(at[3]), float(at[4])}};
}

ImagePtr Bundle::readPage(const ZipArchive& archive, int number, const Rect& size, float density) const {
    const std::string file = fmt::format("page{}.webp", number);
    try {
        ImagePtr page = Image::decode(archive.read(file), density);
        if (float(page->pixelWidth()) >= size.width && float(page->pixelHeight()) >= size.height) return page;
        throw std::runtime_error("smaller than what stands on it");
    } catch (const std::exception& e) {
        logError("{}/{}: {}", name_, file, e.what());
        auto mark = std::make_shared<Image>(int(size.width), int(size.height), Image::Format::Rgba, density);
        mark->fill(size, 0x80800080);
        return mark;
    }
}

const SkinPart* Bundle::skin(std::string_view name, const Library& library) const {
    const auto at = skins_.find(name);
    if (at == skins_.end()) return nullptr;
    Skin& skin = at->second;
    if (!skin.part) skin.part = std::make_unique<const SkinPart>(readSkin(*skin.source, skin.node, library));
    return skin.part.get();
}

ImageRegion Bundle::picture(std::string_view name) const {
    const auto at = pictures_.find(name);
    return at == pictures_.end() ? ImageRegion() : at->second;
}

SoundPtr Bundle::sound(std::string_view name) const {
    const auto at = sounds_.find(name);
    return at == sounds_.end() ? nullptr : at->second;
}

SharedData Bundle::font(std::string_view name) const {
    const auto at = fonts_.find(name);
    return at == fonts_.end() ? nullptr : at->second;
}

void Bundle::rest() const {
    for (const auto& [name, picture] : pictures_) picture.image->rest();
}

std::vector<std::string> Bundle::skinNames() const {
    std::vector<std::string> names;
    for (const auto& [name, skin] : skins_) names.push_back(name);
    return names;
}

}  // namespace rt
