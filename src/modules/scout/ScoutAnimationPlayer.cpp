#include "modules/scout/ScoutAnimationPlayer.h"

#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"

#include <chrono>
#include <utility>

namespace korvale {

namespace {

using namespace std::chrono_literals;

constexpr rt::Point middle{640, 360};
constexpr float openScale = 1.2f, dealtScale = 0.7f, cardDrop = 35;
constexpr rt::Point firstPlace{60, 80}, placeStep{240, 310};
constexpr std::size_t columns = 5;
constexpr auto beforeLeaving = 400ms;  // the tap that hurried may have been a double one

rt::Point placeOf(std::size_t index) {
    return {firstPlace.x + placeStep.x * float(index % columns), firstPlace.y + placeStep.y * float(index / columns)};
}

rt::ColourTransform whitened(double white, double alpha = 1) {
    const auto offset = float(white);
    return {{1, 1, 1, float(alpha)}, {offset, offset, offset, 0}};
}

}  // namespace

ScoutAnimationPlayer::Back::Back() : BaseView("assets.scoutAni.Card") {
    setPosition(middle.x, middle.y);
}

void ScoutAnimationPlayer::Back::turnParts(float by) {
    ball_.setRotation(ball_.rotation() + by);
    loadIcon_.setRotation(loadIcon_.rotation() - by);
}

void ScoutAnimationPlayer::Back::close() {
    ball_.setVisible(true);
    loadIcon_.setVisible(true);
    shine.setVisible(false);
    setWhite(0);
}

void ScoutAnimationPlayer::Back::open(PlayerChipCard& card) {
    ball_.setVisible(false);
    loadIcon_.setVisible(false);
    card.content().setScale(openScale);
    card.setPosition(-card.width() * openScale / 2, -card.height() * openScale / 2 + cardDrop);
    body.add(card.content().shared_from_this());
}

void ScoutAnimationPlayer::Back::setWhite(double white) {
    body.setColour(whitened(white));
}

ScoutAnimationPlayer::ScoutAnimationPlayer() {
    container_->setHitArea(rt::Rect{0, 0, 2 * middle.x, 2 * middle.y});
    container_->setChildrenTakePointer(false);
    container_->add(back_.content().shared_from_this());
    container_->clicked.connect(scope_, [this](rt::PointerEvent&) { tap(); });
}

void ScoutAnimationPlayer::play(const std::vector<ScoutFind>& finds, std::function<void()> shown,
                                std::function<void()> left) {
    stop();
    shown_ = std::move(shown);
    left_ = std::move(left);
    show(finds);
    LayerManager::instance().addToLayer(layer::top, container_);
    rt::frames().every(playing_, [this] {
        back_.turnParts(10);
        back_.shine.setRotation(back_.shine.rotation() + 0.5f);
    });
    spinIn();
}

void ScoutAnimationPlayer::stop() {
    playing_.end();
    container_->removeFromParent();
    for (const auto& card : cards_) card->removeFromParent();
    shown_ = left_ = nullptr;
}

void ScoutAnimationPlayer::show(const std::vector<ScoutFind>& finds) {
    count_ = finds.size();
    isGolden_.clear();
    for (std::size_t i = 0; i < count_; ++i) {
        if (i == cards_.size()) cards_.push_back(std::make_unique<PlayerChipCard>());
        const auto& [player, isChip] = finds[i];
        PlayerChipCard& card = *cards_[i];
        card.showLights = !isChip;
        card.showPower = !isChip;
        card.show(*player, FormationData::instance().lineup());
        card.showChip(isChip);
        isGolden_.push_back(!isChip && player->config.quality >= quality::golden);
    }
    allShown_ = mayLeave_ = false;
    back_.setVisible(true);
    back_.close();
}

void ScoutAnimationPlayer::spinIn() {
    back_.body.setScale(0.01f);
    back_.body.setTurn(0);
    rt::tweens().to(
        playing_, back_.body, 1.2, {{rt::Property::Turn, 1080}, {rt::Property::Scale, 1}},
        {.ease = rt::Ease::ExpoOut, .onEnd = [this] {
             // It comes nearer until it opens.
             rt::tweens().to(playing_, back_.body, 1.6, {{rt::Property::Scale, 1.05}}, {.ease = rt::Ease::Linear});
             rt::frames().after(playing_, 600ms, [this] { whiteOut(); });
         }});
}

void ScoutAnimationPlayer::whiteOut() {
    white_ = 0;
    rt::tweens().to(playing_, &white_, 0.5, {{white_, 255}},
                    {.onStep = [this] { back_.setWhite(white_); }, .onEnd = [this] { showFirstCard(); }});
}

void ScoutAnimationPlayer::showFirstCard() {
    back_.open(*cards_[0]);
    back_.shine.setVisible(isGolden_[0]);
    rt::tweens().to(playing_, &white_, 0.5, {{white_, 0}},
                    {.onStep = [this] { back_.setWhite(white_); }, .onEnd = [this] { layOutFirstCard(); }});
}

void ScoutAnimationPlayer::layOutFirstCard() {
    if (count_ == 1) return finish();
    rt::Container& card = cards_[0]->content();
    const float scale = back_.body.scaleX();
    card.setPosition(middle.x + card.x() * scale, middle.y + card.y() * scale);
    card.setScale(openScale * scale);
    container_->add(card.shared_from_this());
    back_.setVisible(false);
    const rt::Point to = placeOf(0);
    rt::tweens().to(playing_, card, 0.3,
                    {{rt::Property::X, to.x}, {rt::Property::Y, to.y}, {rt::Property::Scale, dealtScale}},
                    {.onEnd = [this] { showNextCard(1); }});
}

// From white into colour; for a golden one it takes its time.
void ScoutAnimationPlayer::showNextCard(std::size_t index) {
    if (index >= count_) return finish();
    rt::Container& card = cards_[index]->content();
    place(index);
    const rt::Point from = placeOf(index - 1), to = placeOf(index);
    card.setPosition(from);
    card.setColour(whitened(255, 0));
    const double fading = isGolden_[index] ? 0.6 : 0.1;
    const auto colour = [this, &card, index, fading] {
        white_ = 255;
        rt::tweens().to(playing_, &white_, fading, {{white_, 0}},
                        {.onStep = [this, &card] { card.setColour(whitened(white_)); },
                         .onEnd = [this, index] { showNextCard(index + 1); }});
    };
    rt::tweens().to(playing_, card, 0.25, {{rt::Property::X, to.x}, {rt::Property::Y, to.y}, {rt::Property::Alpha, 1}},
                    {.onEnd = colour});
}

void ScoutAnimationPlayer::place(std::size_t index) {
    rt::Container& card = cards_[index]->content();
    card.setColour({});
    card.setScale(dealtScale);
    card.setPosition(placeOf(index));
    container_->add(card.shared_from_this());
}

void ScoutAnimationPlayer::finish() {
    allShown_ = true;
    rt::frames().after(playing_, beforeLeaving, [this] { mayLeave_ = true; });
    if (const auto shown = std::exchange(shown_, nullptr)) shown();
}

void ScoutAnimationPlayer::tap() {
    if (!allShown_) {
        playing_.end();
        if (count_ == 1) {
            back_.body.setScale(1);
            back_.body.setTurn(0);
            back_.setWhite(0);
            back_.open(*cards_[0]);
            back_.shine.setVisible(isGolden_[0]);
        } else {
            back_.setVisible(false);
            for (std::size_t i = 0; i < count_; ++i) place(i);
        }
        rt::frames().every(playing_, [this] { back_.shine.setRotation(back_.shine.rotation() + 0.5f); });
        return finish();
    }
    if (!mayLeave_) return;
    const auto left = std::exchange(left_, nullptr);
    stop();
    if (left) left();
}

}  // namespace korvale
