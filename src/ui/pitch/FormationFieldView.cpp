/*
 * Keeps one cell per slot on the pitch and lets the user drag a player onto another of the same
 * position. show() fills and moves the cells there are, while addCells() adds the missing ones
 * frame by frame. press() starts a hold timer; startDragging() takes over when it ends, and the
 * release leads to drop() or putBack(). players_ and slotViews_ are both indexed by slot, so they
 * have to be exchanged together. holding_ owns the timer and listeners of a touch, and putBack()
 * ends it.
 */
#include "ui/pitch/FormationFieldView.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {
constexpr double moveTime = 0.2;
// Slot 10 starts half a second after slot 0.
constexpr rt::Seconds delayPerPlayer{0.05};
constexpr auto holdTime = 150ms;  // a shorter touch is a tap

// The name by which the guide and pilot scripts find the cell in a slot.
std::string placeName(std::size_t slot) {
    return "p" + std::to_string(slot);
}
}  // namespace

FormationField::FormationField(rt::Clip& holder, float cellScale)
    : holder_(holder), size_{holder.width(), holder.height()}, cellScale_(cellScale) {
    holder.leavingStage.connect(scope_, [this] { putBack(); });
    holder.extraHeightChanged.connect(scope_, [this, designHeight = size_.y, cellScale](float by) {
        // If the height is the same as before, a drag goes on undisturbed.
        if (std::exchange(size_.y, designHeight + by) == designHeight + by) return;
        putBack();
        // Starts from the captured original scale, so that repeated changes don't multiply.
        cellScale_ = cellScale * growth(designHeight, by);
        for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
            cell(slot).content().setScale(cellScale_);
            moveTo(slot, 0);
        }
    });
}

// Cells grow half as much as the pitch: 200 more on a design height of 800 is a quarter, and gives
// 1.125.
float FormationField::growth(float designHeight, float extraHeight) {
    return 1 + extraHeight / designHeight / 2;
}

void FormationField::join(const FormationDiagram::Look& look) {
    diagramLook_ = look;
    if (!diagram_) {
        // Reads the current positions of the cells, so the lines follow cells on the move. A
        // position is the top left corner: for a cell of 100 x 120 at scale 0.8, the middle is
        // (40, 48) further on.
        diagram_ = rt::make<FormationDiagram>([this] {
            std::vector<rt::Point> middles;
            for (const auto& slotView : slotViews_)
                middles.push_back(slotView->cell->content().position() +
                                  rt::Point{slotView->cell->width(), slotView->cell->height()} * (cellScale_ / 2));
            return middles;
        });
        // Index 0 puts the lines behind the cells.
        holder_.insert(diagram_, 0);
    }
    diagram_->show(formID_, look);
}

void FormationField::show(std::int32_t formID, Players players) {
    const bool moved = std::exchange(formID_, formID) != formID;
    if (diagram_) diagram_->show(formID_, diagramLook_);
    // If the formation or the content of his slot has changed, a dragged player returns.
    if (dragged_ && (moved || players[slotOf(*dragged_)] != players_[slotOf(*dragged_)])) putBack();
    // Not earlier, because the check above compares with the former players; the filling and the
    // lights below read the new ones.
    players_ = std::move(players);
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        if (moved)
            moveTo(slot, animateMoves ? moveTime : 0, animateMoves ? delayPerPlayer * double(slot) : rt::Seconds(0));
        fillCell(cell(slot), slot);
    }
    showLights();
    if (slotViews_.size() < FormationLayout::slotCount) addCells();
}

FormationField::SlotView::SlotView(std::unique_ptr<BaseView> view) : cell(std::move(view)) {
    if (rt::Clip* const own = cell->find("face/light")) {  // cells with a face have a round highlight of their own
        light = std::make_unique<BaseView>(*own);
        return;
    }
    light = std::make_unique<BaseView>("assets.unify.PlaceLight");
    for (const char* part : {"open", "below"}) {
        light->part(part).setWidth(cell->width());
        light->part(part).setHeight(cell->height());
    }
    // As the first child of the cell, it lies behind the other content and is scaled and moved
    // with it.
    cell->content().insert(light->content().shared_from_this(), 0);
}

void FormationField::addCells() {
    // show() may call this while the next step is still pending; two chains would then be adding
    // cells.
    adding_.end();
    const std::size_t slot = slotViews_.size();
    // Must come before places(), which measures cell 0. Each SlotView has its own allocation, so
    // the references in the listeners stay valid when the vector grows or its entries are swapped.
    SlotView& slotView = *slotViews_.emplace_back(std::make_unique<SlotView>(makeCell()));
    rt::Container& content = slotView.cell->content();
    content.setScale(cellScale_);
    content.setName(placeName(slot));
    // Starts just above the pitch and then moves down to its place.
    content.setPosition(places()[slot].x, -slotView.cell->height() * cellScale_);
    content.pressed.connect(scope_, [this, &slotView](rt::PointerEvent&) { press(slotView); });
    content.clicked.connect(scope_, [this, &slotView](rt::PointerEvent&) {
        if (!chosen.hasListeners()) return;
        playClickSound();
        // The slot is looked up at the click, because swap() may have moved the cell since it was
        // created.
        chosen.emit(slotOf(slotView));
    });
    fillCell(*slotView.cell, slot);
    holder_.add(content.shared_from_this());
    // The new cell has just been added on top of the dragged one.
    if (dragged_) holder_.bringToTop(dragged_->cell->content());
    moveTo(slot, moveTime);
    showLights();
    if (slotViews_.size() < FormationLayout::slotCount) rt::frames().next(adding_, [this] { addCells(); });
}

void FormationField::moveTo(std::size_t slot, double time, rt::Seconds delay) {
    const rt::Point place = places()[slot];
    rt::tweens().to(moving_, cell(slot).content(), time, {{rt::Property::X, place.x}, {rt::Property::Y, place.y}},
                    {.delay = delay});
}

// Returns the top left corner of the cell for each slot. At least one cell must exist, since cell
// 0 gives the size.
PitchPoints::Points FormationField::places() const {
    return points_.of(formID_, size_, {cell(0).width() * cellScale_, cell(0).height() * cellScale_});
}

// A player's own position takes precedence over that of his slot. For an empty slot of an unknown
// formation, the result is 0.
std::int32_t FormationField::positionOf(std::size_t slot) const {
    if (players_[slot]) return players_[slot]->config.pos;
    const auto* positions = FormationLayout::getPositions(formID_);
    return positions ? (*positions)[slot] : 0;
}

std::size_t FormationField::slotOf(const SlotView& slotView) const {
    return std::size_t(std::ranges::find(slotViews_, &slotView, &std::unique_ptr<SlotView>::get) - slotViews_.begin());
}

// Exchanges the cells along with the players, so that each cell travels with its player. It emits
// nothing; drop() does that.
void FormationField::swap(std::size_t a, std::size_t b) {
    std::swap(players_[a], players_[b]);
    // Before all cells have been added, one of the two may not exist yet.
    if (std::max(a, b) < slotViews_.size()) std::swap(slotViews_[a], slotViews_[b]);
    for (const std::size_t slot : {a, b}) {
        if (slot >= slotViews_.size()) continue;
        cell(slot).content().setName(placeName(slot));
        fillCell(cell(slot), slot);  // the content of a cell may depend on its slot
        moveTo(slot, moveTime);
    }
}

void FormationField::replace(std::size_t slot, PlayerPtr player) {
    if (dragged_ && slotOf(*dragged_) == slot) putBack();
    players_[slot] = std::move(player);
    if (slot < slotViews_.size()) fillCell(cell(slot), slot);
}

void FormationField::press(const SlotView& slotView) {
    // Ends a hold or drag left over from an earlier touch.
    putBack();
    // An empty slot, or a pitch where nobody listens for swaps, can be tapped but not dragged.
    if (!swapped.hasListeners() || !players_[slotOf(slotView)]) return;
    rt::frames().after(holding_, holdTime, [this, &slotView] { startDragging(slotView); });
    // Leaving the cell early cancels the hold; once the drag has begun, this no longer applies.
    slotView.cell->content().left.connect(holding_, [this](rt::PointerEvent&) {
        if (!dragged_) holding_.end();
    });
    // If the pointer was lost or something has opened over the pitch, the release comes from elsewhere.
    rt::stage().released.connect(holding_, [this, &slotView](rt::PointerEvent& event) {
        event.target->isInside(slotView.cell->content()) ? drop() : putBack();
    });
}

void FormationField::startDragging(const SlotView& slotView) {
    dragged_ = &slotView;
    rt::Container& content = slotView.cell->content();
    // A move still running would pull the cell away from the pointer.
    rt::tweens().stop(content);
    holder_.bringToTop(content);
    // The release at the end of a drag must not count as a tap and emit chosen.
    rt::stage().cancelClick();
    rt::stage().startDrag(content);
    rt::stage().moved.connect(holding_, [this](rt::PointerEvent&) { showLights(); });
    light(positionOf(slotOf(slotView)));
}

void FormationField::drop() {
    // Determined before putBack(), which clears dragged_. After a short tap it is empty, and
    // nothing is swapped.
    const auto to = slotBelow();
    const SlotView* const slotView = dragged_;
    putBack();
    if (!to) return;
    const std::size_t from = slotOf(*slotView);
    if (positionOf(from) != positionOf(*to)) return SimpleTips::showTips("相同位置才可以调换位置!");
    swap(from, *to);
    swapped.emit(from, *to);
}

void FormationField::putBack() {
    holding_.end();
    if (!dragged_) return;
    rt::stage().stopDrag();
    // dragged_ is cleared before light(), so that the cell no longer counts as dragged when the
    // lights are updated.
    moveTo(slotOf(*std::exchange(dragged_, nullptr)), moveTime);
    light(0);
}

// Returns the nearest of the slots that the dragged player overlaps; of equally near ones, the first.
std::optional<std::size_t> FormationField::slotBelow() const {
    if (!dragged_) return std::nullopt;
    // Two cells overlap if both offsets are below the size: at 80 x 100, an offset of (79, 0)
    // counts and (80, 0) doesn't.
    const rt::Point size = {dragged_->cell->width() * cellScale_, dragged_->cell->height() * cellScale_};
    const auto all = places();
    std::optional<std::size_t> best;
    float nearest = 0;
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        // Measured to the place of the slot and not to its cell, which may still be moving.
        const rt::Point way = all[slot] - dragged_->cell->content().position();
        if (slotViews_[slot].get() == dragged_ || std::abs(way.x) >= size.x || std::abs(way.y) >= size.y) continue;
        const float far = std::hypot(way.x, way.y);
        if (!best || far < nearest) best = slot, nearest = far;
    }
    return best;
}

void FormationField::light(std::int32_t position) {
    highlightedPosition_ = position;
    showLights();
}

void FormationField::showLights() {
    const auto below = slotBelow();
    // If this is true, dragged_ isn't null, because slotBelow() finds nothing without a dragged
    // player.
    const bool stays = below && positionOf(*below) == highlightedPosition_;
    if (diagram_) diagram_->mark(stays ? std::optional(slotOf(*dragged_)) : std::nullopt);
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        BaseView& light = *slotViews_[slot]->light;
        light.setVisible(highlightedPosition_ != 0 && positionOf(slot) == highlightedPosition_ &&
                         slotViews_[slot].get() != dragged_);
        // With no slot below, the empty optional equals no index, and the part is hidden
        // everywhere.
        light.part("below").setVisible(slot == below);
    }
}

}  // namespace korvale
