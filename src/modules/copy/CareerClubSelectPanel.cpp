/*
 * Shows one chapter of the career as a road of clubs with its star awards, and leads from a club
 * to its match panel. update() chooses the chapter and places the list, while refresh() redraws
 * the same chapter after changes and scrolls if the next club has moved on. A tap passes the
 * checks in click(), then openMatchView(), where introduce() may put a guide line before
 * openTicket(). league_, next_ and ticket_ are shared state: together they tell whether a finished
 * match was against the next club.
 */
#include "modules/copy/CareerClubSelectPanel.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/user/GuideFlags.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "modules/guide/GuideManager.h"
#include "modules/match/MatchPlayManager.h"
#include "runtime/motion/Tweens.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/SystemOpenUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr std::int32_t firstChapter = 100;
constexpr std::int32_t newTipText = 2099001;
constexpr double unrollTime = 0.3;
constexpr rt::Point pitch{24, 164};
constexpr float pitchWidth = 1008;
constexpr int visibleClubs = 3;  // number of clubs visible before the next one

// Explains the first steps to a new manager.
class CopyNewTipPanel : public PopUpPanel {
public:
    CopyNewTipPanel() : PopUpPanel("com.app.match.newPanel") {
        closeBtn()->setLabel("确定");
        text("txtTip").setMarkup(getString(newTipText));
    }
};

// The boxes keep the order of the tiers, and a league without an award entry gets none.
std::vector<AwardBox> boxesOf(const LeagueVo& league) {
    std::vector<AwardBox> boxes;
    if (const LeagueStarAwardVo* award = LeagueStarAwardConfig::instance().getStarAward(league.leagueId))
        for (const LeagueStarAwardVo::Tier& tier : award->tiers)
            boxes.push_back(
                {tier.starCount, CopyData::instance().isStarAwardTaken(league.leagueId, tier.starCount), tier.awards});
    return boxes;
}

}  // namespace

CareerClubSelectPanel::CareerClubSelectPanel()
    : BaseView("com.app.match.clubSelectSkin"),
      list_(clip("road/mcContents"),
            {.orientation = ListOptions::Orientation::Horizontal, .selectable = false, .showScrollBar = false},
            [](ClubSelectItem& row, const ClubItemData& data) { row.show(data); }),
      awards_(skin(), "个星可以获得", {.box = "icon", .points = "tfCount", .bar = "bar"}) {
    list_.clicked.connect(scope_, [this](int index) { click(index); });
    list_.layoutChanged.connect(scope_, [this] {
        // Clubs are passed in order, so the number passed is also the index of the next one: after
        // 3 passed clubs it is index 3. The guide waits until the list can supply that row.
        const ClubSelectItem* next = league_ ? list_.rowAt(CopyData::instance().passedClubs(*league_)) : nullptr;
        if (next) triggerGuide(GuideTrigger::CareerClubs, next->content());
    });
    awards_.take.connect(scope_, [this](int tier) {
        // The last box of the first chapter contains pieces of a player, which have a guide.
        const bool pieces = league_->leagueId == firstChapter && tier + 1 == int(awards_.boxes().size());
        // Captures the flag by value, because another chapter may be shown by the time the answer
        // arrives.
        const auto taken = [pieces](Outcome outcome) {
            if (outcome.succeeded() && pieces) GuideFlags::instance().startFunctionGuide(functions::playerPieces);
        };
        CopyData::instance().takeStarAward(league_->leagueId, awards_.boxes()[std::size_t(tier)].points, taken);
    });
    for (HButton* button : {&btnClose_, &btnOn_}) button->clicked.connect(scope_, [this] { left.emit(); });
    // After a victory, scrolls while the result covers the list: a tap on a moving list would only stop it.
    MatchNotifier::e().onMatchPlayComplete.connect(scope_, [this] {
        // A repeated match against an earlier club must not move the list, so the club of the
        // match panel has to be the next one.
        const bool isNext =
            league_ && ticket_ && next_ >= 0 && league_->clubs[std::size_t(next_)].clubId == ticket_->club().id;
        // next_ still names the club just beaten, hence the + 1: with next_ at 4 the list scrolls
        // to index 2.
        if (isNext && MatchPlayManager::instance().result().isSuccess) scrollTo(next_ + 1);
    });
    mcNewTip_.clicked.connect(scope_, [this] {
        if (!newTip_) newTip_ = std::make_unique<CopyNewTipPanel>();
        newTip_->open();
    });
}

void CareerClubSelectPanel::update(const LeagueVo& league) {
    // Only the address is kept, so the league must outlive its time on this panel.
    league_ = &league;
    mcNewTip_.setVisible(league.leagueId == firstChapter);
    refresh();
    // Keeps the passed clubs in view before the next one: 5 passed clubs start the list at index
    // 2, and 2 passed clubs at index 0.
    list_.scrollToIndex(std::max(CopyData::instance().passedClubs(league) - visibleClubs, 0));
}

void CareerClubSelectPanel::scrollTo(int nextClub) {
    // With three clubs or fewer before it, the next club is already visible from the start, so the
    // list is left alone.
    if (nextClub > visibleClubs) list_.scrollToIndex(nextClub - visibleClubs);
}

void CareerClubSelectPanel::unroll() {
    hiddenFraction_ = 1;
    // Hides the road at once, so that it does not flash up in full before the first step of the
    // animation.
    showUnrolled();
    rt::tweens().to(scope_, &hiddenFraction_, unrollTime, {{hiddenFraction_, 0}},
                    {.onStep = [this] { showUnrolled(); }});
}

// Moves the road and its visible window by the same amount, so the picture stands still while its
// left edge moves from right to left. At a fraction of 0.25, 252 are hidden: the road sits at x =
// 276 with a window 756 wide. At 0 the window is removed and the road is back at its own position.
void CareerClubSelectPanel::showUnrolled() {
    const float hidden = pitchWidth * hiddenFraction_, above = hidden > 0 ? design::fullBleed.y : 0;
    rt::DisplayObject& road = part("road");
    road.setPosition(pitch.x + hidden, pitch.y + above);
    road.setScrollRect(hidden > 0
                           ? std::optional(rt::Rect{hidden, above, pitchWidth - hidden, design::fullBleed.height})
                           : std::nullopt);
}

void CareerClubSelectPanel::refresh() {
    if (!league_) return;
    showRoad();
    showStars();
}

void CareerClubSelectPanel::showRoad() {
    const CopyData& copies = CopyData::instance();
    const int passed = copies.passedClubs(*league_), count = int(league_->clubs.size());
    std::vector<ClubItemData> clubs;
    const std::int32_t level = UserData::instance().userInfo.lv();
    int next = -1;
    for (int i = 0; i < count; ++i) {
        const LeagueClubVo& club = league_->clubs[std::size_t(i)];
        const std::int32_t stars = copies.stars(CopyKind::Career, club.clubId);
        // The next club is the first one without stars; -1 means that there is none.
        if (next < 0 && stars == 0) next = i;
        // With 4 passed clubs, index 4 is open and index 5 onwards is locked. The last value is
        // the level still required, given just for the next club and 0 if the user has reached it.
        clubs.push_back({&club, i, count, i > passed, i == next, stars,
                         copies.challengesLeft(CopyKind::Career, club.clubId),
                         i == next && club.level > level ? club.level : 0});
    }
    text("tfStatus").setText(fmt::format("{}/ {}", passed, count));
    // The first club's address tells whether the chapter has changed, so a league must have at
    // least one club. This has to be decided before the vector is moved into the list.
    const bool another = list_.count() == 0 || list_[0].club != clubs[0].club;
    another ? list_.setData(std::move(clubs)) : list_.update(std::move(clubs));
    // Compares with the old next_, so it must run before the assignment below. For a new chapter,
    // update() does the placing instead.
    if (!another && next > next_) scrollTo(next);
    next_ = next;
    // The chapter is finished and a later one has been reached, so the button to go on replaces
    // the one to close. Both emit left.
    const bool nextWaits = next < 0 && copies.furthestLeagueId() > league_->leagueId;
    btnOn_.setVisible(nextWaits);
    btnClose_.setVisible(!nextWaits);
}

void CareerClubSelectPanel::showStars() {
    const CopyData& copies = CopyData::instance();
    const std::int32_t stars = copies.stars(*league_);
    awards_.show(stars, boxesOf(*league_));
    // The tag points to awards in other chapters, so the one on screen is left out.
    part("chaptersTag").setVisible(std::ranges::any_of(copies.getVisibleLeagues(), [&](const LeagueVo* other) {
        return other != league_ && copies.hasStarAward(*other);
    }));
    text("tfStar").setText(fmt::format("{}/ {}", stars, league_->starTotal()));
    // The frame serves as the state: 1 shows the diamond, 2 lights the cup and 3 fades it to half.
    const int state = clip("icon2").currentFrame();
    part("diamondIcon").setVisible(state == 1);
    part("cupLight").setVisible(state == 2);
    part("mcCup").setAlpha(state == 3 ? 0.5f : 1);
    cup_.show(league_->iconUrl());
}

// Needs a chapter set by update(). A club from another chapter is ignored, and the checks of
// click() are not applied here.
void CareerClubSelectPanel::gotoIndex(std::int32_t clubId) {
    const auto club = std::ranges::find(league_->clubs, clubId, &LeagueClubVo::clubId);
    if (club == league_->clubs.end()) return;
    list_.showIndex(int(club - league_->clubs.begin()));
    openMatchView(*club);
}

void CareerClubSelectPanel::click(int index) {
    const LeagueClubVo& club = *list_[index].club;
    // The lock is tested first, so a locked club gives this tip even if the level is also too low.
    if (list_[index].locked) return SimpleTips::showTips("不能直接跳过副本!");
    if (club.level > UserData::instance().userInfo.lv())
        return SimpleTips::showTips(fmt::format("需要等级{},当前等级不足!", club.level));
    if (club.challengeCount < 1) return SimpleTips::showTips("没有挑战次数了");
    openMatchView(club);
}

// Before the first match against some clubs, the guide shows a line or leads to another screen. Returns whether it did.
bool CareerClubSelectPanel::introduce(const LeagueClubVo& club) {
    struct Occasion {
        std::int32_t clubId, line;
        std::string_view guide;
    };
    constexpr Occasion occasions[]{
        {106, 29, ""}, {206, 28, ""}, {209, 30, guides::formations}, {203, 43, guides::journey}};
    const auto occasion = std::ranges::find(occasions, club.clubId, &Occasion::clubId);
    const bool beaten = CopyData::instance().stars(CopyKind::Career, club.clubId) > 0;
    if (beaten || occasion == std::end(occasions)) return false;
    const std::string_view guide = occasion->guide;
    const GuideFlags& flags = GuideFlags::instance();
    // A guide that is finished or already running is not started again, and the match panel opens
    // directly.
    if (!guide.empty() && (flags.isFlagSet(guide) || flags.currentGuideId() == guide)) return false;
    // The guide to the journey needs a ticket. Without one it is skipped, and the match panel opens.
    const bool leads =
        !guide.empty() && (guide != guides::journey || BagData::instance().getItemNum(goods::JourneyTicket) > 0);
    // Runs after this function has returned, so the club must stay valid until then; the guide's
    // name is a view of a constant and can be copied.
    const auto next = [this, guide, leads, &club] {
        if (!leads) {
            // For club 203 without a ticket this marks the journey guide as done, so the next tap
            // goes straight to the match.
            GuideFlags::instance().setFlag(guide);
            return openTicket(club);
        }
        GuideFlags::instance().startFunctionGuide(guide);
        // The journey starts from the main screen, so the user is taken back there; the guide to
        // formations just starts.
        if (guide == guides::journey) SystemOpenUtil::backToMain();
    };
    GuideManager::instance().show(occasion->line, rt::bound(scope_, next));
    return true;
}

void CareerClubSelectPanel::openMatchView(const LeagueClubVo& club) {
    // If a line is shown, its callback decides whether the match panel opens afterwards.
    if (!introduce(club)) openTicket(club);
}

void CareerClubSelectPanel::openTicket(const LeagueClubVo& club) {
    // Created at the first use and kept, since the handler for finished matches reads the club
    // from it.
    if (!ticket_) ticket_ = std::make_unique<MatchChallengeStarPanel>();
    ticket_->show(CopyClub::of(club));
}

}  // namespace korvale
