#include "ui/pitch/FormationFieldView.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {
constexpr double moveTime = 0.2;
constexpr rt::Seconds nextMan{0.05};  // sets out later than the one before him
constexpr auto holdTime = 150ms;      // a shorter touch is a tap

// The name by which guides and scripts find the man of a place, whoever that is.
std::string placeName(std::size_t slot) {
    return "p" + std::to_string(slot);
}
}  // namespace

FormationField::FormationField(rt::Clip& holder, float cellScale)
    : holder_(holder), size_{holder.width(), holder.height()}, cellScale_(cellScale) {
    holder.leavingStage.connect(scope_, [this] { putBack(); });
    holder.extraHeightChanged.connect(scope_, [this, usual = size_.y, cellScale](float by) {
        if (std::exchange(size_.y, usual + by) == usual + by) return;
        putBack();
        cellScale_ = cellScale * growth(usual, by);
        for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
            cell(slot).content().setScale(cellScale_);
            moveTo(slot, 0);
        }
    });
}

float FormationField::growth(float usual, float higherBy) {
    return 1 + higherBy / usual / 2;
}

void FormationField::join(const FormationDiagram::Look& look) {
    joinLook_ = look;
    if (!diagram_) {
        diagram_ = rt::make<FormationDiagram>([this] {
            std::vector<rt::Point> middles;
            for (const auto& man : slotViews_)
                middles.push_back(man->cell->content().position() +
                                  rt::Point{man->cell->width(), man->cell->height()} * (cellScale_ / 2));
            return middles;
        });
        holder_.insert(diagram_, 0);
    }
    diagram_->show(formID_, look);
}

void FormationField::show(std::int32_t formID, Players players) {
    const bool moved = std::exchange(formID_, formID) != formID;
    if (diagram_) diagram_->show(formID_, joinLook_);
    // Who is in the hand stays there only while nothing has changed for him.
    if (carried_ && (moved || players[slotOf(*carried_)] != players_[slotOf(*carried_)])) putBack();
    players_ = std::move(players);
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        if (moved) moveTo(slot, animateMoves ? moveTime : 0, animateMoves ? nextMan * double(slot) : rt::Seconds(0));
        fillCell(cell(slot), slot);
    }
    showLights();
    if (slotViews_.size() < FormationLayout::slotCount) addMen();
}

FormationField::SlotView::SlotView(std::unique_ptr<BaseView> view) : cell(std::move(view)) {
    if (rt::Clip* const own = cell->find("face/light")) {  // a face has round ones
        light = std::make_unique<BaseView>(*own);
        return;
    }
    light = std::make_unique<BaseView>("assets.unify.PlaceLight");
    for (const char* part : {"open", "below"}) {
        light->part(part).setWidth(cell->width());
        light->part(part).setHeight(cell->height());
    }
    cell->content().insert(light->content().shared_from_this(), 0);
}

void FormationField::addMen() {
    adding_.end();
    const std::size_t slot = slotViews_.size();
    SlotView& man = *slotViews_.emplace_back(std::make_unique<SlotView>(makeCell()));
    rt::Container& content = man.cell->content();
    content.setScale(cellScale_);
    content.setName(placeName(slot));
    content.setPosition(places()[slot].x, -man.cell->height() * cellScale_);
    content.pressed.connect(scope_, [this, &man](rt::PointerEvent&) { press(man); });
    content.clicked.connect(scope_, [this, &man](rt::PointerEvent&) { chosen.emit(slotOf(man)); });
    fillCell(*man.cell, slot);
    holder_.add(content.shared_from_this());
    if (carried_) holder_.bringToTop(carried_->cell->content());
    moveTo(slot, moveTime);
    showLights();
    if (slotViews_.size() < FormationLayout::slotCount) rt::frames().next(adding_, [this] { addMen(); });
}

void FormationField::moveTo(std::size_t slot, double time, rt::Seconds delay) {
    const rt::Point place = places()[slot];
    rt::tweens().to(moving_, cell(slot).content(), time, {{rt::Property::X, place.x}, {rt::Property::Y, place.y}},
                    {.delay = delay});
}

PitchPoints::Points FormationField::places() const {
    return points_.of(formID_, size_, {cell(0).width() * cellScale_, cell(0).height() * cellScale_});
}

std::int32_t FormationField::positionOf(std::size_t slot) const {
    if (players_[slot]) return players_[slot]->config.pos;
    const auto* positions = FormationLayout::getPositions(formID_);
    return positions ? (*positions)[slot] : 0;
}

std::size_t FormationField::slotOf(const SlotView& man) const {
    return std::size_t(std::ranges::find(slotViews_, &man, &std::unique_ptr<SlotView>::get) - slotViews_.begin());
}

void FormationField::swap(std::size_t a, std::size_t b) {
    std::swap(players_[a], players_[b]);
    // While they still drop in, one of the two may not be there yet.
    if (std::max(a, b) < slotViews_.size()) std::swap(slotViews_[a], slotViews_[b]);
    for (const std::size_t slot : {a, b}) {
        if (slot >= slotViews_.size()) continue;
        cell(slot).content().setName(placeName(slot));
        fillCell(cell(slot), slot);  // what a place adds to its man differs
        moveTo(slot, moveTime);
    }
}

void FormationField::replace(std::size_t slot, PlayerPtr player) {
    if (carried_ && slotOf(*carried_) == slot) putBack();
    players_[slot] = std::move(player);
    if (slot < slotViews_.size()) fillCell(cell(slot), slot);
}

void FormationField::press(const SlotView& man) {
    putBack();
    if (!swapped.hasListeners() || !players_[slotOf(man)]) return;
    rt::frames().after(holding_, holdTime, [this, &man] { carry(man); });
    man.cell->content().left.connect(holding_, [this](rt::PointerEvent&) {
        if (!carried_) holding_.end();
    });
    // A release elsewhere comes from a pointer that was lost, or from what has opened over the pitch.
    rt::stage().released.connect(holding_, [this, &man](rt::PointerEvent& event) {
        event.target->isInside(man.cell->content()) ? drop() : putBack();
    });
}

void FormationField::carry(const SlotView& man) {
    carried_ = &man;
    rt::Container& content = man.cell->content();
    rt::tweens().stop(content);
    holder_.bringToTop(content);
    rt::stage().cancelClick();
    rt::stage().startDrag(content);
    rt::stage().moved.connect(holding_, [this](rt::PointerEvent&) { showLights(); });
    light(positionOf(slotOf(man)));
}

void FormationField::drop() {
    const auto to = placeBelow();
    const SlotView* const man = carried_;
    putBack();
    if (!to) return;
    const std::size_t from = slotOf(*man);
    if (positionOf(from) != positionOf(*to)) return SimpleTips::showTips("相同位置才可以调换位置!");
    swap(from, *to);
    swapped.emit(from, *to);
}

void FormationField::putBack() {
    holding_.end();
    if (!carried_) return;
    rt::stage().stopDrag();
    moveTo(slotOf(*std::exchange(carried_, nullptr)), moveTime);
    light(0);
}

// The nearest of the places that the carried man lies over, the first of equal ones.
std::optional<std::size_t> FormationField::placeBelow() const {
    if (!carried_) return std::nullopt;
    const rt::Point size = {carried_->cell->width() * cellScale_, carried_->cell->height() * cellScale_};
    const auto all = places();
    std::optional<std::size_t> best;
    float nearest = 0;
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        const rt::Point way = all[slot] - carried_->cell->content().position();
        if (slotViews_[slot].get() == carried_ || std::abs(way.x) >= size.x || std::abs(way.y) >= size.y) continue;
        const float far = std::hypot(way.x, way.y);
        if (!best || far < nearest) best = slot, nearest = far;
    }
    return best;
}

void FormationField::light(std::int32_t position) {
    lit_ = position;
    showLights();
}

void FormationField::showLights() {
    const auto below = placeBelow();
    const bool stays = below && positionOf(*below) == lit_;
    if (diagram_) diagram_->mark(stays ? std::optional(slotOf(*carried_)) : std::nullopt);
    for (std::size_t slot = 0; slot < slotViews_.size(); ++slot) {
        BaseView& light = *slotViews_[slot]->light;
        light.setVisible(lit_ != 0 && positionOf(slot) == lit_ && slotViews_[slot].get() != carried_);
        light.part("below").setVisible(slot == below);
    }
}

}  // namespace korvale
