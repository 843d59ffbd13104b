/*
 * Lets the user turn over one of several cards, though the choice does not affect the reward.
 * show() receives the reward beforehand; turn() puts it on whichever card is chosen and fills the
 * others with random decoys. onOpen() deals the cards again, breathe() animates them until the
 * choice, and turned_ and allTurned_ mark the steps after it. hold_ is released when the reward is
 * uncovered, or at the latest when the panel closes.
 */
#include "modules/pvp/FlipPanel.h"

#include "data/ThemeColour.h"
#include "data/league/FlipRewards.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "runtime/base/Random.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/Motions.h"

namespace korvale {
namespace {

using namespace std::chrono_literals;

std::string cardName(std::size_t index) {
    // The clips are numbered from 1, so index 0 gives "flipper1".
    return fmt::format("flipper{}", index + 1);
}

}  // namespace

FlipPanel::FlipPanel() : PopUpPanel("com.app.pvp.flippanel") {
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        rt::Clip& front = clip(cardName(i) + "/front");
        icons_[i] = rt::make<IconBitmap>();
        icons_[i]->setPosition(-IconBitmap::fullWidth / 2, -110);
        icons_[i]->quality().setVisible(false);
        icons_[i]->border().setVisible(false);
        front.add(icons_[i]);
        onTap(scope_, part(cardName(i)), [this, i] { turn(i); });
    }
    btnCancel_.clicked.connect(scope_, [this] { press(); });
}

void FlipPanel::show(const wire::LootObtainMsg& reward, Gains::Hold hold) {
    reward_ = reward;
    hold_ = std::move(hold);
    open();
}

void FlipPanel::onOpen() {
    // Motions left from the previous opening must stop before the cards are reset, or they would
    // go on changing them.
    turning_.end();
    turned_ = allTurned_ = false;
    btnCancel_.setLabel("任意翻牌");
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        rt::DisplayObject &front = part(cardName(i) + "/front"), &back = part(cardName(i) + "/back");
        // The front waits edge-on at -90, so that it can continue the turn which the back ends at
        // 90.
        front.setRotationY(-90);
        front.setVisible(false);
        back.setRotationY(0);
        back.setVisible(true);
    }
    part("light").setVisible(false);
    part("beam").setVisible(true);
    part("ball").setPosition(ballHome_);
    part("ball").setScale(1);
    breathe(0);
    triggerGuide(GuideTrigger::CardsDealt, content());
}

// Enlarges one card after the other until the player chooses one.
void FlipPanel::breathe(std::size_t index) {
    yoyo(breathing_, part(cardName(index)),
         {.property = rt::Property::Scale, .there = 1.02, .time = 0.25, .ended = [this, index] {
              breathe((index + 1) % icons_.size());
          }});
}

void FlipPanel::stopBreathing() {
    breathing_.end();
    // The motion can stop while a card is enlarged, so all of them go back to 1.
    for (std::size_t i = 0; i < icons_.size(); ++i) part(cardName(i)).setScale(1);
}

void FlipPanel::onClose() {
    stopBreathing();
    turning_.end();
    hold_.reset();
    done.emit();
}

void FlipPanel::press() {
    // Between the choice and the turning of the other cards a press still goes to turn(), which
    // ignores it.
    if (allTurned_)
        close();
    else
        turn(rt::randomBetween<std::size_t>(0, icons_.size() - 1));
}

// The ball flies into the chosen card, which turns over; then the others do.
void FlipPanel::turn(std::size_t index) {
    // The first choice is final: exchange() returns true for each later tap, and nothing happens.
    if (std::exchange(turned_, true)) return;
    stopBreathing();
    const rt::Point card = part(cardName(index)).position();
    const float x = card.x;
    rt::DisplayObject& ball = part("ball");
    rt::tweens().to(turning_, ball, 0.2, {{rt::Property::X, x}, {rt::Property::Y, card.y}, {rt::Property::Scale, 0.7}},
                    {.onEnd = [this, x, &ball] {
                        part("light").setX(x);
                        part("light").setVisible(true);
                        part("beam").setVisible(false);
                        rt::tweens().to(turning_, ball, 0.3, {{rt::Property::Y, ballHome_.y}, {rt::Property::Scale, 1}},
                                        {.ease = rt::Ease::QuadIn});
                    }});
    uncover(index, reward_.src_id(), reward_.count(), true);
    hold_.reset();
    // The chosen card needs 0.4 seconds for its whole turn, so after 300 ms its front is already
    // coming into view when the others start.
    rt::frames().after(turning_, 300ms, [this, index] {
        for (std::size_t i = 0; i < icons_.size(); ++i) {
            if (i == index) continue;
            // Each decoy is drawn on its own, so two cards may show the same goods.
            const FlipReward& decoy = rt::randomElement(flipRewards());
            uncover(i, decoy.id, decoy.least, false);
        }
        allTurned_ = true;
        triggerGuide(GuideTrigger::CardsTurned, content());
        btnCancel_.setLabel("确定");
    });
}

void FlipPanel::uncover(std::size_t index, std::int32_t id, std::int32_t count, bool chosen) {
    const std::string card = cardName(index);
    icons_[index]->show(id);
    text(card + "/front/nameTxt").setText(PropConfigUtil::getName(id));
    text(card + "/front/numTxt").setText(fmt::format(" X {}", count));
    text(card + "/front/numTxt").setTextColour(chosen ? themeColour("hi") : themeColour("text2"));
    clip(card + "/front/look").gotoAndStop(chosen ? 1 : 2);
    constexpr double seconds = 0.2;
    rt::DisplayObject &front = part(card + "/front"), &back = part(card + "/back");
    // The back turns from 0 to 90 in 0.2 seconds, the sides are swapped while the card is edge-on,
    // and the front turns from -90 to 0 in another 0.2. Linear easing keeps the speed even across
    // the swap.
    rt::tweens().to(
        turning_, back, seconds, {{rt::Property::Turn, 90}},
        {.ease = rt::Ease::Linear, .onEnd = [this, &front, &back] {
             back.setVisible(false);
             front.setVisible(true);
             rt::tweens().to(turning_, front, seconds, {{rt::Property::Turn, 0}}, {.ease = rt::Ease::Linear});
         }});
}

}  // namespace korvale
