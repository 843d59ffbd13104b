#include "ui/rewards/AwardBar.h"

#include "data/Markup.h"
#include "data/Percents.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/tips/BoxLookPanel.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr double seconds = 0.4;  // duration of the bar's animation
enum Frame { Locked = 1, Ready, Taken };
}  // namespace

AwardBar::AwardBar(Skin skin, std::string_view words, Parts parts)
    : BaseView(std::move(skin)), words_(words), share_(parts.share), bar_(part(parts.bar)) {
    while (rt::Clip* box = find(fmt::format("{}{}", parts.box, parts.first + int(places_.size())))) {
        const int index = int(places_.size());
        places_.push_back({box, find<rt::TextField>(fmt::format("{}{}", parts.points, parts.first + index))});
        box->clicked.connect(scope_, [this, index](rt::PointerEvent&) { tap(index); });
    }
    show(0, {});
}

void AwardBar::show(std::int32_t reached, std::vector<AwardBox> boxes) {
    const bool grows = bar_.onStage() && reached > reached_ && !boxes_.empty() && !boxes.empty() &&
                       boxes_.back().points == boxes.back().points;
    reached_ = reached;
    boxes_ = std::move(boxes);
    for (std::size_t i = 0; i < places_.size(); ++i) {
        const auto [box, points] = places_[i];
        const bool used = i < boxes_.size();
        box->setVisible(used);
        if (points) points->setVisible(used);
        if (!used) continue;
        box->gotoAndStop(boxes_[i].taken ? Taken : boxes_[i].points <= reached ? Ready : Locked);
        if (points) points->setText(std::to_string(boxes_[i].points));
    }
    const float share = shareOf(reached);
    rt::tweens().stop(bar_);
    grows ? rt::tweens().to(scope_, bar_, seconds, {{rt::Property::ScaleX, share}}) : bar_.setScaleX(share);
}

float AwardBar::shareOf(std::int32_t points) const {
    if (share_) return share_(points);
    return boxes_.empty() ? 0 : float(fractionOf(points, boxes_.back().points));
}

void AwardBar::tap(int index) {
    const AwardBox& box = boxes_[std::size_t(index)];
    if (box.taken) return;
    playClickSound();
    if (box.points <= reached_) return take.emit(index);
    BoxLookPanel::showAwards(box.goods, "获得" + highlight(box.points) + words_);
}

}  // namespace korvale
