/*
 * Sorts the files of a ZIP into maps by their ending and hands them out by name. Pictures, sounds
 * and fonts are stored on construction, but a skin stays an XML node until its first use, because
 * reading it needs a library. That is why the map of skins is mutable in const lookups.
 */
#include "runtime/skin/Bundle.h"

#include "runtime/base/Inflate.h"
#include "runtime/base/Log.h"
#include "runtime/skin/SkinReader.h"

namespace rt {
namespace {
constexpr float density = 2;  // image pixels per design unit
}

Bundle::Bundle(std::string name, Data zip) : name_(std::move(name)) {
    // Stands outside the try block: data that isn't a ZIP makes the constructor throw, while a bad
    // file inside only loses its own entry.
    const ZipArchive archive(std::move(zip));
    for (const auto& [file, entry] : archive.entries()) {
        // Only the last ending is dropped: "ui.Button.webp" is found as "ui.Button".
        const std::string baseName = file.substr(0, file.rfind('.'));
        try {
            if (file.ends_with(".webp"))
                pictures_[baseName] = Image::decodeLazily(archive.read(file), density);
            else if (file.ends_with(".xml"))
                addSkins(name_ + "/" + file, textOf(archive.read(file)));
            else if (file.ends_with(".ttf.zst"))
                fonts_[file.substr(0, file.rfind(".ttf"))] = std::make_shared<const Data>(unzstd(archive.read(file)));
            else
                sounds_[baseName] = std::make_shared<Sound>(archive.read(file));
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
        // The node is only a handle into the parsed document, so the source is stored with it. A
        // class that is already there is replaced.
        skins_[root.attribute("class").value()] = {source, root, nullptr};
    } else {
        for (const pugi::xml_node skin : root.children("skin"))
            skins_[skin.attribute("class").value()] = {source, skin, nullptr};
    }
}

const SkinPart* Bundle::skin(std::string_view name, const Library& library) const {
    const auto at = skins_.find(name);
    if (at == skins_.end()) return nullptr;
    Skin& skin = at->second;
    // If readSkin() throws, `part` stays null and the next call tries again. Once read, the part
    // is reused, whatever library is passed.
    if (!skin.part) skin.part = std::make_unique<const SkinPart>(readSkin(*skin.source, skin.node, library));
    return skin.part.get();
}

ImagePtr Bundle::picture(std::string_view name) const {
    const auto at = pictures_.find(name);
    return at == pictures_.end() ? nullptr : at->second;
}

SoundPtr Bundle::sound(std::string_view name) const {
    const auto at = sounds_.find(name);
    return at == sounds_.end() ? nullptr : at->second;
}

SharedData Bundle::font(std::string_view name) const {
    const auto at = fonts_.find(name);
    return at == fonts_.end() ? nullptr : at->second;
}

std::vector<std::string> Bundle::skinNames() const {
    std::vector<std::string> names;
    for (const auto& [name, skin] : skins_) names.push_back(name);
    return names;
}

}  // namespace rt
