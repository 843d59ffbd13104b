/*
 * Runs the club fight screen, which turns between three pages: the overview, the positions and the
 * matches. A chosen battlefield leads to its matches during the fight and to its positions at
 * other times. Pages draw from UnionFightData; requests are sent from here, and the notifier's
 * signals trigger the redraw when data arrives. Clicking a free position leads to signing up, an
 * occupied one to the appointment menu.
 */
#include "data/Markup.h"
#include "data/club/UnionData.h"
#include "data/club/UnionFightData.h"
#include "data/club/UnionFightNotifier.h"
#include "data/club/UnionFightTimes.h"
#include "data/user/ServerClock.h"
#include "modules/clubfight/FormationMenuView.h"
#include "modules/clubfight/UnionFightDetailView.h"
#include "modules/clubfight/UnionFightFormationView.h"
#include "modules/clubfight/UnionFightPanels.h"
#include "modules/clubfight/UnionFightView.h"
#include "modules/clubfight/UnionSignupStatusView.h"
#include "modules/match/MatchPlayManager.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

constexpr const char* notOpen = "暂未开放";

// The club fight. A battlefield shows its positions, and during the fight its matches.
class UnionFightControl final : public FullScreenModuleControl {
public:
    explicit UnionFightControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        fight_.chosen.connect(scope_, [this](std::int32_t type) { openBattlefield(type); });
        fight_.btnRules.clicked.connect(scope_, [this] { rules_.open(); });
        // The record button goes straight to the matches, whatever the time, starting with the
        // master battlefield.
        fight_.btnRecord.clicked.connect(scope_, [this] { openDetail(GameDefine::UNION_FIGHT_MASTER); });
        fight_.btnRank.clicked.connect(scope_, [this] { rank_.open(); });
        fight_.btnTrailer.clicked.connect(scope_, [this] { takesPart() ? trailer_.open() : explainLevel(); });
        places_.clicked.connect(scope_, [this](const UnionFightMemberInfo& slot) { choose(slot); });
        detail_.lookFight.connect(scope_, [](const UnionBattleInfo& battle) {
            MatchPlayManager::instance().playBattle(battle.battlefield, [](const ResultSummary&) {});
        });
        detail_.lockedClicked.connect(scope_, [] { SimpleTips::showTips(notOpen); });
    }

private:
    std::string_view background() const override { return "unionpk"; }

    void onOpen() override {
        UnionFightNotifier& notifier = UnionFightNotifier::e();
        // Both pages are redrawn, whichever is visible, so turning between them doesn't reveal old
        // data.
        notifier.onUnionFightInfo.connect(openScope_, [this] {
            fight_.refresh();
            places_.refresh();
        });
        notifier.onUnionFightRst.connect(openScope_, [this] { detail_.refresh(); });
        UnionNotifier::e().onSelfExitUnionSuccess.connect(openScope_, [this] { returnToClub(); });
        // Changes may have been missed before a resync, so the state is requested again.
        ResyncNotifier::e().onResynced.connect(openScope_, [] { UnionFightData::instance().requestInfo(); });
        turnTo(fight_);
        note_.open();
        UnionFightData::instance().requestInfo();
    }
    void onClose() override {
        note_.close();
        detail_.close();
    }

    // Returns from a battlefield to the overview first.
    void onCloseClick() override {
        if (fight_.visible()) return FullScreenModuleControl::onCloseClick();
        detail_.close();
        turnTo(fight_);
    }

    // After a dismissal, a match that the player is watching goes on to its end.
    void returnToClub() {
        // Calls the base class directly: this class's own onCloseClick() would only go back to the
        // overview when another page is visible.
        const auto leave = [this] { FullScreenModuleControl::onCloseClick(); };
        if (!MatchPlayManager::instance().isPlaying()) return leave();
        // Connected on openScope_, so that it belongs to this opening of the screen.
        MatchNotifier::e().onMatchPlayComplete.connect(openScope_, leave);
    }

    // Exactly one of the three pages is visible afterwards. It is refreshed on the turn, as it may
    // have been hidden while data changed.
    void turnTo(BaseView& page) {
        for (BaseView* each : std::initializer_list<BaseView*>{&fight_, &places_, &detail_})
            each->setVisible(each == &page);
        page.refresh();
        fight_.btnTrailer.setUsable(takesPart());
    }

    // False without a club as well as below the level, so callers needn't test for a club first.
    static bool takesPart() {
        const UnionDetailInfo* club = UnionData::instance().info();
        return club && club->lv() >= unionFightLevel;
    }
    static void explainLevel() { SimpleTips::showTips(getString(UnionSignupStatusView::levelTooLowText)); }

    void openBattlefield(std::int32_t type) {
        // The time is read at each choice, so the same battlefield can lead to a different page
        // once the fight begins.
        if (UnionFightTimes::isFightTime(ServerClock::time())) return openDetail(type);
        UnionFightData::instance().requestInfo();  // the server doesn't report sign-ups of others
        // The battlefield type doubles as the index on the positions page.
        places_.setSelectedIndex(type);
        turnTo(places_);
    }

    void openDetail(std::int32_t type) {
        // Substitutes have no matches to show, so the present page stays and only a tip appears.
        if (type == GameDefine::UNION_FIGHT_SUBSTITUTES) return SimpleTips::showTips(notOpen);
        // The page opens with the results already held; onUnionFightRst redraws it when the new
        // ones arrive.
        UnionFightData::instance().requestFightResult();
        detail_.open(type);
        turnTo(detail_);
    }

    void choose(const UnionFightMemberInfo& slot) {
        if (!takesPart()) return explainLevel();
        const std::int64_t now = ServerClock::time();
        // A free position can be taken only while sign-up is open; after that, a tip names the
        // reason.
        if (!slot.isOccupied())
            return UnionFightTimes::isSignupOpen(now) ? askToSignUp(slot.type, slot.position)
                                                      : SimpleTips::showTips("报名已截止，北京时间20:30再开放");
        // The menu opens for every member who takes part, but appointing needs the club's leader
        // and a time outside the fight. Others can still see whom the position belongs to.
        menu_.show(slot, UnionData::instance().isLedByPlayer() && !UnionFightTimes::isFightTime(now));
    }

    void askToSignUp(std::int32_t type, std::int32_t position) {
        // Captures nothing, so the callback below can copy it and look the player up afresh rather
        // than reuse an old result.
        const auto hasPlace = [] {
            return UnionFightData::instance().findMember(UserData::instance().userInfo.id) != nullptr;
        };
        // A player who already has a place isn't asked at all; from here, moving is possible only
        // if the place was gained while the question was open.
        if (hasPlace()) return SimpleTips::showTips("已报名联盟战");
        const char* name = GameDefine::UNION_FIGHT_STRING[std::size_t(type)];
        // The callback runs after this function has returned, so it copies type and position.
        // Button 1 is the confirming one.
        MsgBox::showMsgBox(openScope_,
                           {.title = "联盟战",
                            .message = "报名参加" + colorText(name, themeColour("hot")),
                            .buttonLabels = {"取消", "报名"}},
                           [=](int button) {
                               if (button != 1) return;
                               // Another member may have appointed the player while the question was open.
                               hasPlace() ? UnionFightData::instance().signupMove(type, position)
                                          : UnionFightData::instance().signup(type, position);
                           });
    }

    UnionFightView fight_{clip("mcFightContent")};
    UnionFightFormationView places_{clip("mcFormationChangeContent")};
    UnionFightDetailView detail_{clip("mcFightDetailContent")};
    UnionSignupStatusView note_{clip("mcUnionFightNote")};
    FormationMenuView menu_;
    UnionFightTrailerPanel trailer_;
    UnionFightRankView rank_;
    UnionRulePanel rules_;
};

const ModuleClass<UnionFightControl> unionFight("UnionFightControl");

}  // namespace
}  // namespace korvale
