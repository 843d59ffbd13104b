/*
 * Works out how complete a player's bonds are and draws one bond as faces joined by a line.
 * FetterView::show() fills slots, texts and bonuses, then hands over to start(), which draws the
 * line and, for a complete bond on stage, runs the animation. That goes from filling the gold line
 * to pass(), which keeps scheduling itself to move the ball. These steps are tied to running_, so
 * ending it stops the chain before the members change or the view leaves the stage.
 */
#include "modules/lineup/FetterView.h"

#include "data/Attributes.h"
#include "data/Percents.h"
#include "data/ThemeColour.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/Frames.h"
#include "runtime/base/Contains.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/image/Grey.h"
#include "ui/util/Motions.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {

constexpr double passTime = 0.7, fillTime = 0.4, growTime = 0.075;
constexpr auto restTime = 400ms;
constexpr rt::Seconds panelCloseDelay{0.3};  // until the panel that selected the last member has closed
constexpr float grown = 1.08f, dimFace = 0.34f;

}  // namespace

// isComplete() also collects the missing members for the row. The owned players are asked only if
// the bond isn't complete: with one of three members missing from the line-up but owned by the
// club, the status is Possible and `missing` has one entry.
std::vector<FetterInfo> FetterInfo::of(std::int32_t playerId, std::span<const std::int32_t> present) {
    const std::vector<std::int32_t> owned = FormationData::instance().playerSrcIDs();
    std::vector<FetterInfo> infos;
    for (const FetterVo* fetter : FetterConfig::instance().getPlayerFetters(playerId, true)) {
        FetterInfo& info = infos.emplace_back(FetterInfo{fetter});
        info.status = fetter->isComplete(present, &info.missing) ? Active
                      : fetter->isComplete(owned)                ? Possible
                                                                 : Inactive;
    }
    return infos;
}

std::string FetterInfo::wants() const {
    return isActive() ? "已激活" : fmt::format("还差{}人", missing.size());
}

FetterView::FetterView(Skin skin, Pair pair) : BaseView(std::move(skin)), pair_(pair) {
    setSize(part("open").width(), part("open").height());  // without the faces, whose images exceed their frames
    // The animation exists only on stage. A bond completed while the view is off stage keeps
    // filled_ at 0, so its line fills when the view enters.
    content().enteredStage.connect(scope_, [this] { start(); });
    content().leavingStage.connect(scope_, [this] { running_.end(); });
}

void FetterView::show(const FetterInfo& info) {
    // Must be worked out before info_ is overwritten. The same bond has to go from incomplete to
    // complete; a first call, or a row reused for another bond, shows the full line at once.
    const bool completed = info_.fetter == info.fetter && !info_.isActive() && info.isActive();
    // Unchanged data leaves a running animation undisturbed.
    if (info == info_) return;
    info_ = info;

    const std::vector<std::int32_t>& ids = info.fetter->groups;
    members_.clear();
    // Everything is cleared first, because the new bond may have fewer members than the last. The
    // member texts exist in some skins only.
    for (std::size_t place = 0; place < maxPlayers; ++place) {
        slots_[place].view.setVisible(false);
        if (auto* name = find<rt::TextField>(fmt::format("member{}", place))) name->setText("");
    }
    for (std::size_t i = 0; i < ids.size() && i < maxPlayers; ++i) {
        // The second of two members goes to slot 2 when they are to stand apart, so the line spans
        // the full width. Members beyond the third aren't drawn.
        const bool last = ids.size() == 2 && i == 1 && pair_ == Pair::Apart;
        showMember(last ? maxPlayers - 1 : i, ids[i], !rt::contains(info.missing, ids[i]));
    }
    part("open").setVisible(!info.isActive());
    part("complete").setVisible(info.isActive());
    text("nameTxt").setText(info.fetter->name);
    text("nameTxt").setTextColour(info.isActive() ? themeColour("hi") : themeColour("text"));
    if (auto* status = find<rt::TextField>("statusTxt")) {
        status->setText(info.wants());
        status->setTextColour(info.isActive() ? themeColour("hi") : themeColour("text2"));
    }
    showBonuses(info);
    filled_ = completed ? 0 : 1;
    start();
}

void FetterView::showMember(std::size_t place, std::int32_t playerId, bool there) {
    Member& man = slots_[place];
    // This counts members, not slots. The second of a pair that stands apart is in slot 2, yet its
    // name belongs in the text "member1".
    const std::size_t member = members_.size();
    members_.push_back(&man);
    man.view.setVisible(true);
    man.there = there;
    // Without an entry in the player table the face and name stay empty and the ground takes its
    // "missing" frame.
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(playerId);
    static const auto grey = greyFilter();
    rt::Picture& face = man.view.picture("icon");
    face.setFilter(there ? nullptr : grey);
    face.setAlpha(there ? 1 : dimFace);
    man.face.show(player ? player->iconUrl() : "");
    if (there && player)
        man.view.clip("ground").gotoAndStop(std::clamp(player->quality, 1, 5));
    else
        man.view.clip("ground").gotoAndStop("missing");
    // Reads info_, which show() has to set before it calls this method.
    man.view.clip("ring").gotoAndStop(!there ? "missing" : info_.isActive() ? "complete" : "there");
    auto* name = man.view.find<rt::TextField>("nameTxt");
    if (!name) name = find<rt::TextField>(fmt::format("member{}", member));
    if (!name) return;
    name->setText(player ? player->name : "");
    name->setTextColour(there ? themeColour("text") : themeColour("text3"));
}

void FetterView::showBonuses(const FetterInfo& info) {
    const std::uint32_t colour = info.isActive() ? themeColour("ok") : themeColour("text3");
    // A skin with the single line is done here; the others need both column texts.
    if (auto* line = find<rt::TextField>("addtionTxt")) {
        line->setMarkup(fmt::format("{}", fmt::join(info.fetter->getBonusTexts(colour), " ")));
        line->setTextColour(colour);
        return;
    }
    std::vector<std::string> attributes, ratios;
    for (const Attr a : allAttributes) {
        // Attributes without a bonus are left out. Names and ratios are added in the same pass, so
        // the lines of both columns match.
        if (info.fetter->ratios[a] <= 0) continue;
        attributes.push_back(attributeName(a));
        ratios.push_back(fmt::format("+{}%", wholePercents(info.fetter->ratios[a])));
    }
    const auto write = [this](const char* column, const std::vector<std::string>& lines, std::uint32_t colour) {
        text(column).setMiddle(true);
        text(column).setMarkup(fmt::format("{}", fmt::join(lines, "<br/>")));
        text(column).setTextColour(colour);
    };
    write("attributeTxt", attributes, info.isActive() ? themeColour("text2") : themeColour("text3"));
    write("ratioTxt", ratios, info.isActive() ? themeColour("ok") : themeColour("text2"));
}

void FetterView::start() {
    // Ends the former tween and timers first, so that two chains don't move the ball at once. The
    // line is drawn before the test below, as incomplete bonds need it too.
    running_.end();
    ball_.setVisible(false);
    drawLine(filled_);
    if (!info_.fetter || !info_.isActive() || members_.size() < 2 || !content().onStage()) return;
    const bool fills = filled_ < 1;
    // A newly completed bond waits 0.3 seconds and then fills in 0.4. A full line takes no time,
    // but goes through the same onEnd to place the ball on the first member and set it going.
    rt::tweens().to(running_, &filled_, fills ? fillTime : 0, {{filled_, 1}},
                    {.delay = fills ? panelCloseDelay : rt::Seconds(0),
                     .onStep = [this] { drawLine(filled_); },
                     .onEnd =
                         [this] {
                             filled_ = 1;
                             drawLine(1);
                             ball_.setVisible(true);
                             ball_.setPosition(members_.front()->view.content().position());
                             pass(0, 1);
                         }});
}

// Draws a solid line between two present members, a dotted one otherwise, and over it the gold line up to the fraction
// `filled`.
void FetterView::drawLine(float filled) {
    constexpr float width = 5, goldWidth = 8, glowWidth = 18, shineWidth = 2, dot = 4, dotGap = 13;
    line_.clear();
    for (std::size_t i = 1; i < members_.size(); ++i) {
        const rt::Point from = members_[i - 1]->view.content().position(), to = members_[i]->view.content().position();
        if (members_[i - 1]->there && members_[i]->there) {
            line_.line(from, to, width, {themeColour("text")});
            continue;
        }
        const float length = rt::distance(from, to);
        // Dots are set every 13 units from the start: a distance of 30 gets them at 0, 13 and 26.
        // With a distance of zero the loop doesn't run, so there is no division by zero.
        for (float at = 0; at < length; at += dotGap)
            line_.circle(from + (to - from) * (at / length), dot / 2, rt::Colour{themeColour("text3")});
    }
    if (members_.size() < 2 || !info_.isActive() || filled <= 0) return;
    const rt::Point from = members_.front()->view.content().position();
    // The gold line runs straight from the first to the last member, at half its length when
    // `filled` is 0.5. Glow, gold and shine are drawn from wide to narrow, each on top of the one
    // before.
    const rt::Point to = from + (members_.back()->view.content().position() - from) * filled;
    line_.line(from, to, glowWidth, {themeColour("hi"), 0.14f});
    line_.line(from, to, goldWidth, {themeColour("hi")});
    line_.line(from, to, shineWidth, {0xFFF9B0});
}

// Moves the ball to the next member, and back again from the last one. Pauses while the stage is idle.
void FetterView::pass(std::size_t from, int way) {
    if (rt::stage().isIdle()) {
        rt::frames().after(running_, restTime, [this, from, way] { pass(from, way); });
        return;
    }
    // Both ends are caught by one test, as going below 0 wraps to a huge unsigned value. With
    // three members the ball goes 0, 1, 2; then 2 + 1 reaches the size and it turns to 1 and 0,
    // where 0 - 1 wraps and it turns again. This needs at least two members, which start()
    // ensures.
    if (from + std::size_t(way) >= members_.size()) way = -way;
    const std::size_t to = from + std::size_t(way);
    const rt::Point there = members_[to]->view.content().position();
    rt::tweens().to(running_, ball_, passTime, {{rt::Property::X, there.x}, {rt::Property::Y, there.y}},
                    {.ease = rt::Ease::QuadInOut, .onEnd = [this, to, way] {
                         receive(*members_[to]);
                         // The ball rests for 400 ms at each member while the ring pulses, then
                         // moves on in the direction it came with.
                         rt::frames().after(running_, restTime, [this, to, way] { pass(to, way); });
                     }});
}

void FetterView::receive(Member& man) {
    yoyo(running_, man.view.clip("ring"), {.property = rt::Property::Scale, .there = grown, .time = growTime});
}

}  // namespace korvale
