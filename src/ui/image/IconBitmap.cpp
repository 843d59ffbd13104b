#include "ui/image/IconBitmap.h"

#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Log.h"
#include "runtime/skin/Library.h"

namespace korvale {

namespace {

constexpr std::int32_t evolvedFrame = 6;

std::string frameName(std::int32_t propID, std::int32_t evolve) {
    const std::int32_t quality = PropConfigUtil::getQuality(propID);
    return fmt::format("assets.IconQuality{}", evolve > 0 ? evolvedFrame : quality > 5 ? 0 : quality);
}

std::string pathOf(std::int32_t propID) {
    try {
        return PropConfigUtil::getIconUrl(propID);
    } catch (const std::runtime_error& e) {
        rt::logWarning("{}", e.what());
        return {};
    }
}

}  // namespace

IconBitmap::IconBitmap() {
    setName("IconBitmap");
}

void IconBitmap::show(std::int32_t propID, std::int32_t evolve) {
    if (propID != propID_ || evolve != evolve_)
        quality_.setImage(propID > 0 ? rt::library().picture(frameName(propID, evolve)) : rt::ImageRegion());
    evolve_ = evolve;
    if (propID == propID_) return picture_.show(path_);  // it may not have come before
    propID_ = propID;

    chip_ = PropConfigUtil::isChip(propID);
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(propID);
    person_ = chip_ || (player && player->pos != 0);
    place();
    path_ = propID > 0 ? pathOf(propID) : std::string();
    picture_.show(path_);
    drawBorder();
}

void IconBitmap::setPlated(bool plated) {
    plated_ = plated;
    place();
}

void IconBitmap::place() {
    icon_.setPosition(!person_ ? rt::Point{18, 8} : plated_ ? rt::Point{6, 6} : rt::Point{-5, 8});
    icon_.setBox(!person_ ? rt::Point{97, 97} : plated_ ? rt::Point{121, 97} : rt::Point{143, 114.6f});
}

void IconBitmap::setHighlight(bool highlight) {
    if (highlight == highlight_) return;
    highlight_ = highlight;
    drawBorder();
}

void IconBitmap::drawBorder() {
    static constexpr const char* borders[2][2] = {{"assets.IconBorder", "assets.HighlightIconBorder"},
                                                  {"assets.ChipBorder", "assets.HighlightChipBorder"}};
    border_.setImage(propID_ > 0 ? rt::library().picture(borders[chip_][highlight_]) : rt::ImageRegion());
}

}  // namespace korvale
