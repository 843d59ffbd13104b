/*
 * Keeps fonts by name and finds one for every request. An unknown name gets the font added first
 * or, while there is none, a system font that is loaded when first needed. Fonts are held by
 * pointer, so references to them stay valid as the list grows.
 */
#include "runtime/text/Fonts.h"

#include "runtime/base/Log.h"

#include <exception>
#include <filesystem>

namespace rt {
namespace {

std::unique_ptr<Font> loadSystemFont() {
    static constexpr const char* places[] = {
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
        "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc",
        "/usr/share/fonts/wenquanyi/wqy-microhei/wqy-microhei.ttc",
        "/system/fonts/NotoSansCJK-Regular.ttc",
        "/system/fonts/DroidSansFallback.ttf",
    };
    try {
        for (const char* place : places)
            if (std::filesystem::exists(place)) return std::make_unique<Font>(place);
        logError("no Chinese font is installed (Debian: fonts-wqy-microhei)");
    } catch (const std::exception& e) {
        logError("{}", e.what());
    }
    // Fonts that draw boxes stand in for a missing system font, so first() always has something to
    // return.
    return std::make_unique<Font>();
}

}  // namespace

const Font& Fonts::add(std::string_view name, SharedData file) {
    fonts_.push_back(std::make_unique<Font>(std::move(file)));
    addName(name, *fonts_.back());
    // Names and atlas keys point to the system font, so both are dropped before it is destroyed.
    // Its names then lead to the first added font.
    if (systemFont_) {
        std::erase_if(names_, [this](const auto& known) { return known.second == systemFont_.get(); });
        atlas.clear();
        systemFont_.reset();
    }
    return *fonts_.back();
}

void Fonts::addName(std::string_view name, const Font& font) {
    names_.insert_or_assign(std::string(name), &font);
}

const Font& Fonts::find(std::string_view name) {
    const auto known = names_.find(name);
    return known != names_.end() ? *known->second : first();
}

const Font& Fonts::first() {
    if (!fonts_.empty()) return *fonts_.front();
    if (!systemFont_) systemFont_ = loadSystemFont();
    return *systemFont_;
}

Fonts& fonts() {
    static Fonts all;
    return all;
}

}  // namespace rt
