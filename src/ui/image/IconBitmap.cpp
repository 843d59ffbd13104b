/*
 * Shows an item as three stacked pictures: quality frame, image and border. show() picks the frame
 * and chooses between a ready picture of a pile and a path, which the PictureSlot loads into
 * icon_. It keeps what it has found in person_, chip_ and heap_; place() and drawBorder() read
 * these flags, so they must be set before either runs.
 */
#include "ui/image/IconBitmap.h"

#include "data/Goods.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Log.h"
#include "runtime/skin/Library.h"

namespace korvale {
namespace {

std::string frameName(std::int32_t propID, std::int32_t evolve) {
    const std::int32_t quality = PropConfigUtil::getQuality(propID);
    // Qualities above golden enter quality::shown() as 0.
    return fmt::format("assets.IconQuality{}", quality::shown(quality > quality::golden ? 0 : quality, evolve));
}

}  // namespace

std::string iconPathOf(std::int32_t propID) {
    try {
        return PropConfigUtil::getIconUrl(propID);
    } catch (const std::runtime_error& e) {
        rt::logWarning("{}", e.what());
        return {};
    }
}

rt::ImageRegion heapOf(std::int32_t propID, std::uint32_t count) {
    if (propID != goods::Diamonds) return {};
    // Tried from the largest pile down, so the first that fits wins: 700 gives "diamonds.600", and
    // 59 gives no pile.
    for (const std::uint32_t heap : {6480, 1980, 600, 300, 60})
        if (count >= heap) return rt::library().picture(fmt::format("diamonds.{}", heap));
    return {};
}

IconBitmap::IconBitmap() {
    setName("IconBitmap");
}

void IconBitmap::show(std::int32_t propID, std::int32_t evolve, std::uint32_t count) {
    if (propID != propID_ || evolve != evolve_)
        quality_.setImage(propID > 0 ? rt::library().picture(frameName(propID, evolve)) : rt::ImageRegion());
    evolve_ = evolve;
    const rt::ImageRegion heap = heapOf(propID, count);
    // Retries if the image couldn't be loaded before.
    if (propID == propID_ && !heap && !heap_) return picture_.show(path_);
    propID_ = propID;
    heap_ = bool(heap);

    chip_ = PropConfigUtil::isChip(propID);
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(propID);
    person_ = chip_ || (player && player->pos != 0);
    place();
    path_ = propID > 0 && !heap_ ? iconPathOf(propID) : std::string();
    // The slot must go first: for a pile the path is empty, which ends a pending load and clears
    // icon_, so a pile set earlier would vanish.
    picture_.show(path_);
    if (heap_) icon_.setImage(heap);
    drawBorder();
}

void IconBitmap::setPlated(bool plated) {
    plated_ = plated;
    place();
}

void IconBitmap::place() {
    if (!person_) {
        // A pile is 1.2 times as wide as high and stays centred: without a plate it is 97 * 1.2 =
        // 116.4 wide, at x = (133 - 116.4) / 2 = 8.3.
        const float side = plated_ ? 89 : 97, width = heap_ ? side * 1.2f : side;
        icon_.setPosition((fullWidth - width) / 2, plated_ ? 10 : 15);
        icon_.setBox(rt::Point{width, side});
        return;
    }
    icon_.setPosition(plated_ ? rt::Point{6, 6} : rt::Point{-5, 8});
    icon_.setBox(plated_ ? rt::Point{121, 97} : rt::Point{143, 114.6f});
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
