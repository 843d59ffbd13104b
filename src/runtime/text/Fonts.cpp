#include "runtime/text/Fonts.h"

#include "runtime/base/Log.h"
#include "runtime/files/Folder.h"

#include <stdexcept>

namespace rt {

namespace {

SharedData installedFont() {
    static constexpr const char* places[] = {
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
        "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc",
        "/usr/share/fonts/wenquanyi/wqy-microhei/wqy-microhei.ttc",
        "/system/fonts/NotoSansCJK-Regular.ttc",
        "/system/fonts/DroidSansFallback.ttf",
    };
    for (const char* place : places)
        if (auto file = readFile(place)) return std::make_shared<const Data>(std::move(*file));
    throw std::runtime_error("no Chinese font is installed (Debian: fonts-wqy-microhei)");
}

}  // namespace

const Font& Fonts::add(std::string_view name, SharedData file) {
    fonts_.push_back(std::make_unique<Font>(std::move(file)));
    addName(name, *fonts_.back());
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
    try {
        return add("", installedFont());
    } catch (const std::exception& e) {
        logError("{}", e.what());
        fonts_.push_back(std::make_unique<Font>());
        return *fonts_.front();
    }
}

Fonts& fonts() {
    static Fonts all;
    return all;
}

}  // namespace rt
