/*
 * Lays out goods for a celebration and lets them fall into place one after another. The
 * constructor chooses the best item by quality and builds a piece with its target position for
 * each item, but the pieces join the holder only in fall(). The best item falls last, and its
 * landing sets off the flash and the confetti. The layout depends on the number of goods: a single
 * large item, one row, or two rows.
 */
#include "ui/celebration/CelebrationGoods.h"

#include "data/tables/goods/PropConfigUtil.h"
#include "engine/Design.h"
#include "runtime/base/Log.h"
#include "runtime/motion/Tweens.h"
#include "ui/celebration/CelebrationStage.h"

#include <algorithm>
#include <utility>

namespace korvale {

using rt::Property;

namespace {

constexpr float middle = 410;  // y of the row
constexpr float aloneScale = 2.2f, rowScale = 1.45f, bestScale = 1.16f;
constexpr float rowGap = 16, rowsGap = 14, rowsGapDown = 10;
constexpr std::size_t maxInRow = 5, maxInSmallRow = 6;
constexpr rt::Point cellSize{IconBitmap::fullWidth, IconBitmap::fullHeight};

constexpr double fallTime = 0.2, fallGap = 0.05, squeezeTime = 0.08;
constexpr float fallHeight = 120, fallScale = 1.8f;

// The quality of goods, or 0 for training cards.
std::int32_t qualityOf(const GoodsInfo& goods) {
    // Counting cards as 0 keeps them from being chosen over goods with a quality, and from getting
    // its light or cell layout.
    const std::int32_t of = PropConfigUtil::getQuality(goods.srcID);
    return of < quality::firstCard ? of : 0;
}
std::size_t bestOf(const std::vector<GoodsInfo>& goods) {
    // On a tie the first one wins. For an empty list the result is 0, which is no valid index, so
    // callers test for that first.
    return std::size_t(std::ranges::max_element(goods, {}, qualityOf) - goods.begin());
}

}  // namespace

// A single item, shown without a cell.
class CelebrationGoods::SingleItem : public BaseView {
public:
    explicit SingleItem(const GoodsInfo& goods) : BaseView("assets.joy.OneThing") {
        // If the picture can't be found, the item still shows its count and name.
        try {
            if (const rt::ImageRegion heap = heapOf(goods.srcID, goods.num))
                showHeap(heap);
            else
                icon_.show(PropConfigUtil::getIconUrl(goods.srcID));
        } catch (const std::runtime_error& e) {
            rt::logWarning("{}", e.what());
        }
        text("numTxt").setText(countText(goods.num));
        text("nameTxt").setText(PropConfigUtil::getName(goods.srcID));
    }

private:
    void showHeap(const rt::ImageRegion& heap) {
        constexpr rt::Point size{288, 240};
        rt::Picture& place = picture("icon");
        place.setBox(size);
        // Puts the middle of the box at the origin of the view.
        place.setPosition(-size.x / 2, -size.y / 2);
        place.setImage(heap);
    }

    // Wraps the same picture that showHeap() fills, so only one of the two may be used for an
    // item.
    PictureSlot icon_{picture("icon")};
};

CelebrationLight CelebrationGoods::lightOf(const std::vector<GoodsInfo>& goods) {
    const std::int32_t quality = goods.empty() ? 0 : qualityOf(goods[bestOf(goods)]);
    return quality > 0 ? CelebrationLight::quality(quality) : CelebrationLight::turf();
}

CelebrationGoods::~CelebrationGoods() = default;

CelebrationGoods::CelebrationGoods(rt::Container& holder, std::vector<GoodsInfo> goods) : holder_(holder) {
    holder.setInteractive(false);
    if (goods.empty()) return;
    best_ = bestOf(goods);
    hasQuality_ = qualityOf(goods[best_]) > 0;
    const std::size_t count = goods.size();
    if (count == 1) {
        // Without a quality there is no coloured ground to show, so the item appears without a
        // cell.
        hasQuality_ ? addCell(goods[0], {design::width / 2, 400}, aloneScale) : addSingleItem(goods[0]);
        return;
    }
    if (count <= maxInRow) {
        // Only an odd row has a middle place: of five goods, the best changes places with the one
        // at index 2. best_ must follow, since fall() uses it. In an even row the order stays and
        // nothing is enlarged.
        if (hasQuality_ && count % 2 == 1) std::swap(goods[best_], goods[count / 2]), best_ = count / 2;
        // Centres the row: with three items, the first is one step left of the middle of the
        // screen.
        const float step = cellSize.x * rowScale + rowGap, left = design::width / 2 - step * float(count - 1) / 2;
        for (std::size_t i = 0; i < count; ++i) {
            const bool grown = hasQuality_ && count % 2 == 1 && i == best_;
            addCell(goods[i], {left + step * float(i), middle}, grown ? rowScale * bestScale : rowScale);
        }
        return;
    }
    // Six items still fit in one row. Seven are split into 4 above and 3 below, so an odd one goes
    // to the upper row.
    const std::size_t above = count <= maxInSmallRow ? count : (count + 1) / 2;
    const float across = cellSize.x * rowsScale + rowsGap, down = cellSize.y * rowsScale + rowsGapDown;
    for (std::size_t i = 0; i < count; ++i) {
        const bool below = i >= above;
        const std::size_t row = below ? count - above : above, place = below ? i - above : i;
        // Each row is centred by itself: three items lie at -1, 0 and 1 steps, four at -1.5 to
        // 1.5.
        const float x = design::width / 2 + across * (float(place) - float(row - 1) / 2);
        const float y = above == count ? middle : middle - 5 + (below ? down / 2 : -down / 2);
        addCell(goods[i], {x, y}, rowsScale);
    }
}

void CelebrationGoods::addSingleItem(const GoodsInfo& goods) {
    Piece& piece = pieces_.emplace_back(Piece{.holder = rt::make<rt::Container>(), .at = {design::width / 2, 354}});
    piece.view = std::make_unique<SingleItem>(goods);
    piece.view->placeIn(*piece.holder);
}

void CelebrationGoods::addCell(const GoodsInfo& goods, rt::Point at, float scale) {
    Piece& piece = pieces_.emplace_back(Piece{.holder = rt::make<rt::Container>(), .at = at, .scale = scale});
    piece.ground = std::make_unique<BaseView>("assets.joy.CellGround");
    // Frames count from 1, so qualities 0 to 5 select frames 1 to 6, and higher ones share the
    // last.
    piece.ground->skin().gotoAndStop(std::clamp(qualityOf(goods), 0, 5) + 1);
    auto cell = std::make_unique<ItemCell>();
    cell->show(awardLook(goods));
    piece.view = std::move(cell);
    for (BaseView* view : {piece.ground.get(), piece.view.get()}) {
        view->placeIn(*piece.holder);
        // Moves the middle of the cell to the holder's origin, so that scaling the holder while it
        // falls and lands keeps the cell in place.
        view->setPosition(-cellSize.x / 2, -cellSize.y / 2);
    }
}

void CelebrationGoods::fall(CelebrationStage& stage) {
    double after = 0;
    const auto drop = [&](std::size_t i) {
        Piece& piece = pieces_[i];
        rt::Container& falling = holder_.add(piece.holder);
        falling.setPosition(piece.at.x, piece.at.y - fallHeight);
        falling.setScale(piece.scale * fallScale);
        // Hidden until its own delay is over. Otherwise the enlarged piece would hang above its
        // place while others fall.
        falling.setVisible(false);
        // Each piece starts 0.05 s after the one before, so the third starts at 0.1 s and lands at
        // 0.3 s. The callbacks keep references to the piece and the stage: pieces_ must not change
        // and the stage must exist until the tweens have ended.
        rt::tweens().to(falling_, falling, fallTime, {{Property::Y, piece.at.y}, {Property::Scale, piece.scale}},
                        {.ease = rt::Ease::QuadIn,
                         .delay = rt::Seconds(std::exchange(after, after + fallGap)),
                         .onStart = [&falling] { falling.setVisible(true); },
                         .onEnd = [this, &stage, &piece, best = i == best_] { land(stage, piece, best); }});
    };
    // If no item has a quality, best_ is the first one, and that falls last.
    for (std::size_t i = 0; i < pieces_.size(); ++i)
        if (i != best_) drop(i);
    if (!pieces_.empty()) drop(best_);
}

void CelebrationGoods::land(CelebrationStage& stage, Piece& piece, bool best) {
    // Flattens the piece on impact, then lets it spring back: a scale of 1.45 becomes about 1.54
    // wide and 1.36 high.
    piece.holder->setScale(piece.scale * 1.06f, piece.scale * 0.94f);
    rt::tweens().to(falling_, *piece.holder, squeezeTime,
                    {{Property::ScaleX, piece.scale}, {Property::ScaleY, piece.scale}});
    if (!best) return;
    stage.flash(piece.at);
    stage.throwConfetti(piece.at);
}

}  // namespace korvale
