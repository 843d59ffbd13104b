/*
 * Plays the talks over one contract. push() slides the paper towards the player, and the result
 * then waits for two things that may come in either order: the end of the reading, by time or by a
 * tap, and the decision passed to decide(). answer() goes on once it has both: it pulls the paper
 * back, stamps it and, after a pause, resets the table and calls the caller's callback. The tweens
 * and timers of the talks hang on moving_, so ending that scope clears what is still under way.
 */
#include "modules/transfer/TransferTable.h"

#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"

#include <utility>

namespace korvale {
namespace {

constexpr double slideTime = 0.3, backTime = 0.12, stampTime = 0.12, joltTime = 0.1;
constexpr rt::Millis readTime{800}, stampSeen{600};  // reading begins while the paper still moves
constexpr float farAway = 14, farScale = 0.73f;      // of the paper in front of the player
constexpr float stampFrom = 2, jolt = 5;

}  // namespace

TransferTable::TransferTable(BaseView& skin)
    : desk_(skin.clip("table/desk")),
      thinking_(skin.part("thinking")),
      face_(skin.picture("seat/face"), MoodPortrait::Size::Wide) {
    skin.clip("thinking").clicked.connect(scope_, [this](rt::PointerEvent&) {
        hasRead_ = true;
        answer();
    });
    thinking_.setVisible(false);
    show(Stamp::None);
}

void TransferTable::seat(const PlayerConfigInfo* player, Stamp stamp) {
    player_ = player;
    show(stamp);
    look(stamp == Stamp::Signed ? "laugh" : stamp == Stamp::Failed ? "grim" : "warm");
}

void TransferTable::look(std::string_view mood) {
    face_.show(player_ ? player_->icon : "", mood);
}

void TransferTable::show(Stamp stamp) {
    desk_.part("paper/price").setVisible(player_ && stamp == Stamp::None);
    desk_.part("mcResult/signed").setVisible(stamp == Stamp::Signed);
    desk_.part("mcResult/failed").setVisible(stamp == Stamp::Failed);
}

void TransferTable::showPrice(int price, int lowest, int highest) {
    // An empty range counts as full, which avoids a division by zero. In a range of 100 to 300, a
    // price of 150 gives a share of 0.25.
    const float share = highest > lowest ? float(price - lowest) / float(highest - lowest) : 1;
    rt::DisplayObject& scale = desk_.part("paper/price/scale");
    scale.setVisible(share > 0);
    scale.setWidth(fullScale_ * share);
    desk_.part("paper/price/knob").setX(scale.x() + fullScale_ * share);
}

void TransferTable::push() {
    talking_ = true;
    showButtons(false);
    hasRead_ = false;
    thinking_.setVisible(true);
    look("reads");
    slide(1, slideTime);
    rt::frames().after(moving_, readTime, [this] {
        hasRead_ = true;
        answer();
    });
}

void TransferTable::showButtons(bool visible) {
    for (const char* button : {"numCutBtn", "numAddBtn"})
        desk_.part(fmt::format("paper/price/mcStep/{}", button)).setVisible(visible);
}

void TransferTable::slide(float to, double seconds) {
    // At 1 the paper lies 14 units higher at a scale of 0.73, and at 0 it is back at near_ in full
    // size.
    rt::tweens().to(moving_, paper_, seconds,
                    {{rt::Property::Y, near_ - farAway * to}, {rt::Property::Scale, 1 - (1 - farScale) * to}});
}

void TransferTable::decide(bool agreed, std::function<void()> done) {
    agreed_ = agreed;
    done_ = std::move(done);
    answer();
}

void TransferTable::answer() {
    // The reading and the decision both end here, and the one that comes second gets past this
    // check.
    if (!hasRead_ || !done_) return;
    // Drops the reading timer and a push that is still moving, which would pull the paper against
    // the slide back.
    moving_.end();
    slide(0, backTime);
    look(agreed_ ? "laugh" : "grim");
    show(agreed_ ? Stamp::Signed : Stamp::Failed);
    result_.setScale(stampFrom);
    rt::tweens().to(moving_, result_, stampTime, {{rt::Property::Scale, 1}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this] {
                         desk_.content().setY(jolt);
                         rt::tweens().to(moving_, desk_.content(), joltTime, {{rt::Property::Y, 0}});
                     }});
    // Taking the callback out of done_ makes a tap during the stamp return early, so the result is
    // not stamped twice.
    rt::frames().after(moving_, stampSeen, [this, done = std::exchange(done_, {})] {
        rest();
        done();
    });
}

void TransferTable::rest() {
    moving_.end();
    talking_ = false;
    done_ = {};
    showButtons(true);
    thinking_.setVisible(false);
    paper_.setY(near_);
    paper_.setScale(1);
    result_.setScale(1);
    desk_.content().setY(0);
}

}  // namespace korvale
