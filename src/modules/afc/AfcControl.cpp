/*
 * Shows the clubs of a journey as a row of windows, with a pass describing the chosen club and a
 * plane at the furthest window reached. Progress, stars and remaining challenges are read from
 * CopyData. On opening, the windows are filled first and the progress is requested afterwards; the
 * plane stays hidden until a request has succeeded. Later updates go through refresh(), which
 * compares the plane's old place with the new frontier to decide whether something has to be
 * animated. Taps go through click(), which lets current_ move only to clubs that are reached and
 * not above the user's level.
 */
#include "data/AnalyticsEventId.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/league/ChallengeRules.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/user/UserInfo.h"
#include "engine/Design.h"
#include "modules/copy/CopyMatch.h"
#include "modules/copy/CopyRules.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/ItemTips.h"

#include <algorithm>

namespace korvale {
namespace {

// Reaching the level exactly is enough: for a match of level 20, level 19 is too low and level 20
// isn't.
bool isLevelTooLow(const EquipmentMatchVo& match) {
    return UserData::instance().userInfo.lv() < match.level;
}

// A window of the plane, which shows the club's country, or a closed blind if the club isn't open yet.
class ClubItem : public BaseView {
public:
    ClubItem() : BaseView("assets.AFC.item") {}

    void show(const EquipmentMatchVo& match, ListRowState place) {
        // Ends a running dropStars() or openBlind() first, since it would go on changing the
        // scales that are reset below.
        changing_.end();
        const CopyData& copies = CopyData::instance();
        const int frontier = copies.frontier(CopyKind::Journey);
        // Progress and level are separate conditions. With a frontier of 3, windows 0 to 3 have no
        // blind, but window 3 still shows its lock if the level is too low.
        const bool reached = place.index <= frontier, open = reached && !isLevelTooLow(match);
        for (const char* light : {"select", "ring", "plate"}) part(light).setVisible(place.selected);
        // Frames count from 1, and the pictures repeat when there are more clubs than frames: with
        // 4 frames, the indices 3, 4 and 5 show the frames 4, 1 and 2.
        clip("view").gotoAndStop(place.index % clip("view").totalFrames() + 1);
        blind_.setVisible(!reached);
        // openBlind() leaves the blind flattened to a height of 0, so without this a window that
        // is closed later would show none.
        blind_.setScale(1);
        part("lock").setVisible(!open);
        part("stars").setVisible(open);
        part("stars").setScale(1);
        clip("stars/all/stars").gotoAndStop(copies.stars(CopyKind::Journey, match.clubId) + 1);
        picture_.show(UserInfo::getBigIconUrl(std::to_string(match.clubId)));
        part("picture").setAlpha(reached ? 1 : 0.5f);
        // Frame 1 is for windows before the frontier, 2 for the frontier itself and 3 for those
        // beyond.
        clip("way").gotoAndStop(place.index < frontier ? 1 : place.index == frontier ? 2 : 3);

        text("nameTxt").setText(match.name);
        text("nameTxt").setTextColour(place.selected ? themeColour("night")
                                      : reached      ? themeColour("text")
                                                     : themeColour("text2"));
        text("stateTxt")
            .setText(open ? fmt::format("剩余次数：{}", copies.challengesLeft(CopyKind::Journey, match.clubId))
                     : reached ? fmt::format("{}级解锁", match.level)
                               : "未通关");
        text("stateTxt")
            .setTextColour(place.selected ? themeColour("hi")
                           : reached      ? themeColour("text2")
                                          : themeColour("text3"));
    }

    // Has to run after show(), which resets the scale and ends the animations of this row.
    void dropStars() {
        part("stars").setScale(1.6f);
        rt::tweens().to(changing_, part("stars"), 0.25, {{rt::Property::Scale, 1}}, {.ease = rt::Ease::BackOut});
    }
    void openBlind() {
        // By now show() has hidden the blind, because the window counts as reached. It is shown
        // again just to be seen opening.
        blind_.setVisible(true);
        rt::tweens().to(changing_, blind_, 0.5, {{rt::Property::ScaleY, 0}});
    }

private:
    PictureSlot picture_{picture("picture")};
    rt::DisplayObject& blind_ = part("blind");
    rt::Scope changing_;
};

// The journey through Asia: matches against one club after the other. Each costs a ticket and brings equipment.
class AfcControl final : public FullScreenModuleControl {
public:
    explicit AfcControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        clubList_.clicked.connect(scope_, [this](int index) { click(index); });
        awards_.clicked.connect(scope_, [this](int index) { ItemTips::show(awards_[index].srcID); });
        btnFigth_.clicked.connect(scope_, [this] { start(false); });
        btnSaoDan_.clicked.connect(scope_, [this] { start(true); });
        onTap(scope_, clip("ticket"), [this] {
            if (club() && !club()->consumeEnergy.empty())
                ItemTips::showNeeded(club()->consumeEnergy.front().id, ModuleIds::AFCModule);
        });
        // The plane isn't moved by the list, so its place is worked out again whenever the list
        // scrolls or changes its layout.
        clubList_.layoutChanged.connect(scope_, [this] { placePlane(); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        CopyNotifier::e().onUpdateCopy.connect(openScope_, [this] { refresh(); });
        BagNotifier::e().onUpdateItemBg.connect(openScope_, [this](std::int32_t) { showClub(); });
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT_PANEL, "");
        own_.show(UserInfo::getBigIconUrl(UserData::instance().userInfo.icon));
        // A change of the pass that was cut short by closing the screen may have left both parts
        // out of view.
        pass_.setPosition(passAt_);
        stub_.setPosition(stubAt_);
        fill();
        ResyncNotifier::e().onResynced.connect(openScope_, [this] { requestClubs(); });
        requestClubs();
    }

    void requestClubs() {
        // Runs on the answer or after the timeout, whichever comes first. Ending requesting_ drops
        // the other one, so the guide isn't triggered twice for a request.
        const auto arrive = [this] {
            requesting_.end();
            land();
            notifyGuide();
        };
        CopyData::instance().requestClubs(CopyKind::Journey, rt::bound(requesting_, [this, arrive](Outcome outcome) {
                                              // Only the first success moves the selection;
                                              // requests after a resync leave the player's choice
                                              // alone. A failed answer doesn't set isLoaded_, so a
                                              // later success still counts as the first.
                                              if (outcome.succeeded() && !std::exchange(isLoaded_, true))
                                                  chooseFurthest();
                                              arrive();
                                          }));
        rt::frames().after(requesting_, Net::answerTimeout, arrive);
    }

    void fill() {
        std::vector<const EquipmentMatchVo*> clubs;
        // The list keeps pointers to the matches, so these must stay where they are in the config
        // as long as the list is in use.
        for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches()) clubs.push_back(&match);
        clubList_.update(std::move(clubs));
        showClub();
    }

    // Selects the last club that can be challenged.
    void chooseFurthest() {
        if (clubList_.count() == 0) return;
        // Steps back from the frontier to a club the level allows: with a frontier of 6 and a
        // level that is enough up to club 4, this gives 4. It stops at 0 even if that club's level
        // is too high.
        int index = furthest();
        while (index > 0 && isLevelTooLow(*clubList_[index])) --index;
        clubList_.select(clubList_[index]);
        current_ = index;
        showClub();
    }

    // After the first victory over a club, its stars appear and the plane flies to the next window.
    void refresh() override {
        // planeAt_ still has the place from before this update. The cast cuts off fractions, so a
        // plane at 2.7 on its way to 3 counts as 2, and an update during the flight sends it on to
        // 3 rather than landing it.
        const int reached = int(planeAt_), now = furthest();
        clubList_.refresh();
        showClub();
        notifyGuide();
        if (!isLoaded_ || now <= reached) return land();
        if (ClubItem* won = clubList_.rowAt(reached)) won->dropStars();
        if (ClubItem* next = clubList_.rowAt(now)) next->openBlind();
        rt::tweens().to(openScope_, &planeAt_, 0.9, {{planeAt_, double(now)}},
                        {.ease = rt::Ease::QuadInOut, .onStep = [this] { placePlane(); }});
    }

    int furthest() const {
        // The frontier may lie behind the last club: with 10 clubs, a frontier of 10 gives index
        // 9. An empty list gives 0.
        return std::min<int>(CopyData::instance().frontier(CopyKind::Journey), std::max(0, clubList_.count() - 1));
    }
    void land() {
        // A flight that is still running would overwrite the new place at its next step.
        rt::tweens().stop(&planeAt_);
        planeAt_ = float(furthest());
        placePlane();
    }
    void placePlane() {
        constexpr float first = 124, apart = 196, gone = 60;
        // Window 2 in a list scrolled by 100 gives 124 + 2 * 196 - 100 = 416. The plane may stick
        // out by 60 on either side before it is hidden.
        plane_.setX(first + apart * planeAt_ - clubList_.position());
        plane_.setVisible(isLoaded_ && plane_.x() > -gone && plane_.x() < clubList_.width() + gone);
    }

    void notifyGuide() {
        const bool won = CopyData::instance().frontier(CopyKind::Journey) > 0;
        triggerGuide(won ? GuideTrigger::JourneyWon : GuideTrigger::Journey, content());
    }

    // Null while the list is empty, so callers have to check it.
    const EquipmentMatchVo* club() const { return current_ < clubList_.count() ? clubList_[current_] : nullptr; }

    void showClub() {
        const EquipmentMatchVo* match = club();
        if (!match) return;
        text("pass/nameTxt").setText(match->name);
        text("pass/fightTxt").setText(std::to_string(match->fightingCapacity));
        text("pass/formationTxt").setText(formationText(match->formation));
        clip("pass/stars").gotoAndStop(CopyData::instance().stars(CopyKind::Journey, match->clubId) + 1);
        picture_.show(UserInfo::getBigIconUrl(std::to_string(match->clubId)));
        awards_.update(match->award());
        const bool isReady = BagData::instance().checkConsumes(match->consumeEnergy, false) &&
                             CopyData::instance().challengesLeft(CopyKind::Journey, match->clubId) > 0;
        btnFigth_.setUsable(isReady);
        // Sweeping needs everything a challenge needs, and enough stars as well.
        btnSaoDan_.setUsable(isReady && CopyData::instance().stars(CopyKind::Journey, match->clubId) >= starsToSweep);
        if (match->consumeEnergy.empty()) return;
        const ConsumeVo& cost = match->consumeEnergy.front();
        ticket_.show(PropConfigUtil::getIconUrl(cost.id));
        const std::int64_t owned = BagData::instance().getItemNum(cost.id);
        text("ticket/ticketTxt").setText(fmt::format("{} / {}", owned, cost.count));
        // Owning exactly the price is enough: "1 / 1" has the normal colour, "0 / 1" the warning
        // one.
        text("ticket/ticketTxt").setTextColour(owned < cost.count ? themeColour("bad.deep") : themeColour("night"));
    }

    void click(int index) {
        const EquipmentMatchVo& match = *clubList_[index];
        const bool tooLow = isLevelTooLow(match);
        if (!tooLow && index <= CopyData::instance().frontier(CopyKind::Journey)) {
            if (current_ != index) changePass(index);
            return;
        }
        SimpleTips::showTips(tooLow ? fmt::format("需要等级：{}", match.level) : "需要通关上一个副本");
        // The list has already marked the tapped window, so a refused tap has to put the mark back
        // on the current club.
        clubList_.select(clubList_[current_]);
    }

    // Replaces the boarding pass; its stub follows with a short delay.
    void changePass(int index) {
        constexpr double off = 0.2, on = 0.25;
        // Set at once and not after the animation, so that start() already uses the new club while
        // the old pass is leaving.
        current_ = index;
        rt::Seconds delay{0};
        for (const auto& [part, place] : {std::pair(&pass_, passAt_), std::pair(&stub_, stubAt_)}) {
            rt::tweens().to(openScope_, *part, off, {{rt::Property::X, place.x + design::width}},
                            {.ease = rt::Ease::QuadIn, .delay = delay, .onEnd = [this, part, place] {
                                 // The pass has left to the right by now. It gets its new text, is
                                 // put below the screen and rises to its place. The stub does the
                                 // same 0.05 seconds later.
                                 showClub();
                                 part->setPosition(place.x, design::height);
                                 rt::tweens().to(openScope_, *part, on, {{rt::Property::Y, place.y}});
                             }});
            delay += rt::Seconds(0.05);
        }
    }

    void start(bool sweep) {
        const EquipmentMatchVo* match = club();
        if (!match) return;
        const CopyData& copies = CopyData::instance();
        // Checked here as well as in showClub(), so that a tap gets a message with the reason.
        // Missing stars are reported before missing challenges.
        if (sweep && copies.stars(CopyKind::Journey, match->clubId) < starsToSweep)
            return SimpleTips::showTips("需要3星通关");
        if (copies.challengesLeft(CopyKind::Journey, match->clubId) <= 0) return SimpleTips::showTips("剩余次数不足");
        sweep ? CopyMatch::sweep(CopyClub::of(*match)) : CopyMatch::challenge(CopyClub::of(*match));
    }

    ScrollList<ClubItem, const EquipmentMatchVo*> clubList_{
        clip("clubList"),
        {.orientation = ListOptions::Orientation::Horizontal, .beyondDesign = true, .showScrollBar = false},
        [](ClubItem& row, const EquipmentMatchVo* match, ListRowState place) { row.show(*match, place); }};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> awards_{
        clip("pass/awards/awardList"),
        {.orientation = ListOptions::Orientation::Horizontal, .padding = 3, .selectable = false},
        [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods)); }};
    HButton btnFigth_{clip("btnFigth")}, btnSaoDan_{clip("btnSaoDan")};
    rt::DisplayObject &pass_ = part("pass"), &stub_ = part("ticket"), &plane_ = part("plane");
    // Read before anything moves, as the places to which onOpen() and changePass() bring both
    // parts back. They need pass_ and stub_, so they must be declared after them.
    const rt::Point passAt_ = pass_.position(), stubAt_ = stub_.position();
    PictureSlot own_{picture("pass/own")}, picture_{picture("pass/picture")}, ticket_{picture("ticket/icon")};
    float planeAt_ = 0;  // index of the window, animated
    // Index of the club on the pass, kept apart from the list's own selection so that click() can
    // restore that one.
    int current_ = 0;
    bool isLoaded_ = false;
    rt::Scope requesting_;
};

const ModuleClass<AfcControl> afc("AfcControl");

}  // namespace
}  // namespace korvale
