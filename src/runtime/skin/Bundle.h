#pragma once

#include "runtime/display/Image.h"
#include "runtime/files/ZipArchive.h"
#include "runtime/skin/Skin.h"
#include "runtime/skin/Theme.h"
#include "runtime/sound/Sound.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

// A ZIP file of skins, pictures, sounds and fonts, by class name. Invalid files in it are logged and skipped.
class Bundle {
public:
    // Throws std::runtime_error if the data isn't a ZIP file.
    Bundle(std::string name, Data zip);

    const std::string& name() const { return name_; }
    const std::shared_ptr<const Theme>& theme() const {
        return theme_;
    }  // only one bundle has a theme, in others it is null

    // Return null for unknown names.
    const SkinPart* skin(std::string_view name, const Library& library) const;
    ImagePtr picture(std::string_view name) const;
    SoundPtr sound(std::string_view name) const;
    SharedData font(std::string_view name) const;

    std::vector<std::string> skinNames() const;

private:
    struct Skin {
        std::shared_ptr<const Source> source;
        pugi::xml_node node;
        std::unique_ptr<const SkinPart> part;  // created on first use
    };
    void addSkins(const std::string& file, std::string_view text);

    std::string name_;
    std::shared_ptr<const Theme> theme_;
    mutable std::map<std::string, Skin, std::less<>> skins_;
    std::map<std::string, ImagePtr, std::less<>> pictures_;
    std::map<std::string, SoundPtr, std::less<>> sounds_;
    std::map<std::string, SharedData, std::less<>> fonts_;
};

}  // namespace rt
