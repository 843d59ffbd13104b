/*
 * Shows guide lines in a box that slides in from the left, one after another, until a line has no
 * successor. A line is looked up, given its ways to close and its speaker, and then moved in over
 * an optional dimmed background. A tap or a timer moves it out again, after which the next line
 * follows or the caller's callback runs. The timer, the pause and the movements of a line belong
 * to `talk_`, so ending that scope stops them together.
 */
#include "modules/guide/GuideMessageView.h"

#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/texts/GuideMessageConfig.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "engine/GuideMaskShape.h"
#include "engine/LayerManager.h"
#include "modules/guide/GuideText.h"
#include "modules/match/MatchGame.h"
#include "runtime/Frames.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Log.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

using rt::Property;

constexpr double showTime = 0.35, hideTime = 0.3, defaultSeconds = 3;
constexpr float hiddenX = -50;
constexpr std::int32_t defaultHead = 3, headCount = 4, firstPlayer = 10;

std::string nameOfPlayer(std::int32_t id) {
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(id);
    return player ? player->name : "";
}

}  // namespace

GuideMessageView::GuideMessageView() : BaseView("assets.GuideMessageView") {
    // At the bottom, so that the dimming lies behind the box.
    content().insert(dim_, 0);
    part("box1/mcHand/glove").setRotation(28);
    content().clicked.connect(scope_, [this](rt::PointerEvent&) {
        if (!tapCloses_) return;
        playClickSound();
        close();
    });
}

// The layer was given a shared pointer to the content, so the content has to be taken out
// explicitly.
GuideMessageView::~GuideMessageView() {
    hide();
}

void GuideMessageView::show(std::int32_t messageId, std::function<void()> done) {
    done_ = std::move(done);
    const GuideMessageVo* message = GuideMessageConfig::instance().getMessage(messageId);
    if (message) return speak(*message);
    rt::logWarning("guide: line {} not found", messageId);
    // Forgets the successor of an earlier line. closed() then calls `done`, so a missing text
    // doesn't stop the guide.
    next_ = 0;
    closed();
}

void GuideMessageView::showText(const std::string& markup, std::function<void()> done, float dim) {
    done_ = std::move(done);
    talk_.end();
    // Free text has no successor and no timer; only a tap closes it.
    next_ = 0;
    tapCloses_ = true;
    showSpeaker(defaultHead, false);
    appear(markup, dim);
}

void GuideMessageView::speak(const GuideMessageVo& message) {
    talk_.end();
    const auto closesBy = [&](std::int32_t way) { return rt::contains(message.type, way); };
    next_ = message.next;
    tapCloses_ = closesBy(GuideMessageVo::CLICK_HIDE);
    showSpeaker(message.head, message.boxType == 2);
    // A line that taps don't close is timed even if its type doesn't say so, because otherwise it
    // would stay forever.
    const bool isTimed = closesBy(GuideMessageVo::TIME_HIDE) || !tapCloses_;
    if (isTimed) {
        if (message.overTime <= 0) rt::logWarning("引导消失时间错误!!!{}", message.id);
        const rt::Seconds stays{message.overTime > 0 ? message.overTime : defaultSeconds};
        rt::frames().after(talk_, std::chrono::duration_cast<rt::Nanos>(stays), [this] { close(); });
    }
    // The empty callback only holds the pause, which lasts as long as `talk_` isn't ended.
    if (message.isPasue && MatchGame::exists()) talk_.atEnd([pause = MatchGame::instance().pause()] {});
    // A timed line without dimming leaves the screen usable; any other covers it, so that a tap anywhere reaches the
    // line.
    const bool open = isTimed && message.maskAlpha == 0;
    // A `maskAlpha` of 50 becomes 0.5. No value means no dimming and no blocking of taps.
    appear(message.message, open ? std::nullopt : std::optional(float(message.maskAlpha) / 100));
}

void GuideMessageView::showSpeaker(std::int32_t head, bool compact) {
    part("box1").setVisible(!compact);
    part("box2").setVisible(compact);
    for (std::int32_t i = 1; i <= headCount; ++i) part("box1/head" + std::to_string(i)).setVisible(i == head);
    // Heads 1 to 4 are parts of the box, while numbers from 10 are looked up as players.
    const PlayerConfigInfo* player = head >= firstPlayer ? PlayerConfig::instance().getPlayerConfig(head) : nullptr;
    player_.show(player ? player->bigIconUrl() : "");
    // Relies on `tapCloses_`, so callers set that first.
    hand_.setVisible(tapCloses_);
}

void GuideMessageView::appear(const std::string& markup, std::optional<float> dim) {
    open_ = !dim;
    const std::string words = fillGuideText(markup, UserData::instance().userInfo.name, nameOfPlayer);
    // Both boxes get the text; showSpeaker() has already chosen which one is visible.
    normal_.setMarkup(words);
    compact_.setMarkup(words);
    dim_->clear();
    if (dim) dim_->rect(design::fullBleed, rt::Colour{0x000000, *dim});

    LayerManager::instance().addToLayer(layer::top, content().shared_from_this());
    content().setAlpha(0);
    content().setPosition(hiddenX, 0);
    // The callback owns the block on input and releases it when the box has arrived.
    rt::tweens().to(talk_, content(), showTime, {{Property::X, 0}, {Property::Alpha, 1}},
                    {.onEnd = [blocker = blockInput()]() mutable { blocker.reset(); }});
}

// Blocks taps while the box moves, unless the screen stays usable.
std::shared_ptr<void> GuideMessageView::blockInput() const {
    return open_ ? nullptr : GuideMaskShape::hold();
}

void GuideMessageView::uncover(const rt::Rect& area) {
    constexpr float margin = 48;  // for the flags above a highlighted part
    const rt::Rect box = part("box2").boundsIn(LayerManager::instance().getLayerByName(layer::top));
    // The box is measured while still 50 to the left: a right edge of 300 at x -50 ends up at 350.
    const float right = box.right() - content().x();  // when the box has moved in
    // Moves the box only if it would cover the area, and only upwards. With the area at y 400 and
    // the box ending at 500, it moves by 400 - 48 - 500 = -148.
    if (part("box2").visible() && area.bottom() > box.y && area.x < right)
        content().setY(std::min(0.f, area.y - margin - box.bottom()));
}

void GuideMessageView::close() {
    // Stops the timer too, so that a tapped line isn't closed a second time.
    talk_.end();
    dim_->clear();
    rt::tweens().to(talk_, content(), hideTime, {{Property::X, hiddenX}, {Property::Alpha, 0}},
                    {.onEnd = [this, blocker = blockInput()]() mutable {
                        blocker.reset();  // so that the guide finds what follows uncovered
                        closed();
                    }});
}

void GuideMessageView::closed() {
    hide();
    const auto* next = next_ ? GuideMessageConfig::instance().getMessage(next_) : nullptr;
    if (next) return speak(*next);
    // `done_` is kept through the whole chain and emptied before the call, because the callback
    // may show another line and set it anew.
    if (const auto done = std::exchange(done_, nullptr)) done();
}

// Leaves `done_` uncalled, so this cancels a line, whereas close() completes it.
void GuideMessageView::hide() {
    talk_.end();
    content().removeFromParent();
    player_.clear();
}

}  // namespace korvale
