/*
 * Turns the server's answer to a match into the result screen. The showResult() overloads copy the
 * scores into summary_, choose the star rating and the module to return to, and pass these to
 * show(), which opens the View one frame later. Rewards come separately through ObtainNotifier,
 * before or after the view opens, and wait in goods_. Names, icons and figures come from
 * resultData(), which must run before showResult() because it replaces the whole summary and drops
 * the collected rewards. When the view closes, closed() resets the rewards and their text for the
 * next match and runs resultCallback.
 */
#include "modules/result/ResultPanel.h"

#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/EnergyReserve.h"
#include "data/bags/Gains.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tasks/TaskData.h"
#include "modules/result/MatchStatisticsView.h"
#include "modules/result/ResultBalanceView.h"
#include "protocol/ObtainSource.h"
#include "runtime/Frames.h"
#include "ui/celebration/CelebrationStage.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopPanelQueue.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/SystemOpenUtil.h"

#include "league.pb.h"
#include "match.pb.h"

#include <utility>

namespace korvale {
namespace {

constexpr std::int32_t excellentCopy = 1;
constexpr CelebrationStage::Halves besideHero{.apart = 310, .size = 116};
constexpr rt::Point boardLeft{300, 400}, boardRight{980, 400};
constexpr auto zoomTime = std::chrono::duration_cast<rt::Millis>(rt::Seconds(zoom::inTime));
constexpr rt::Millis confettiDelay{80};
constexpr const char* noRewards = "这场不发奖励";

// A draw counts as not won here, so it gets the light of a defeat with a single lamp.
CelebrationLight lightOf(bool won) {
    CelebrationLight light = won ? CelebrationLight::turf() : CelebrationLight::failure();
    if (won)
        light.confetti = 90;
    else
        light.lamps = 1;
    return light;
}

// The name of a club or copy; empty if the tables no longer contain it.
std::string copyClubName(std::int32_t id) {
    // The tables are searched in this order, so an id that occurs in several of them takes its
    // name from the first.
    if (const auto* club = ExcellentConfig::instance().getExcellent(id)) return club->name;
    if (const auto* match = EquipmentMatchConfig::instance().getMatch(id)) return match->name;
    if (const auto* club = KingConfig::instance().getKingClub(id)) return club->name;
    if (const auto* club = TopBattleConfig::instance().getTopClub(id)) return club->name;
    return {};
}

// An empty name, as copyClubName() returns for an unknown id, reports nothing.
void reportLevel(const std::string& name, bool won) {
    if (!name.empty()) UsageNotifier::e().onLevelEnd.emit(name, won);
}

}  // namespace

// Holds the balance and the statistics page, of which one is visible at a time. The view is built
// for the first result and then reused, so show() has to reset whatever the last match left
// behind. It reads the match from its owner, which also owns the view.
class ResultPanel::View : public PopUpPanel {
public:
    explicit View(ResultPanel& owner) : PopUpPanel("com.app.match.result"), owner_(owner) {
        balance.btnCancel.clicked.connect(scope_, [this] { confirm(); });
        statistics.btnClose.clicked.connect(scope_, [this] { confirm(); });
        balance.btnStatistics.clicked.connect(scope_, [this] { showStatistics(true); });
        // Reports parts that are hidden while the statistics are shown.
        balance.played.connect(scope_, [this] {
            triggerGuide(GuideTrigger::Result, balance.btnCancel.content());
            triggerGuide(won_ ? GuideTrigger::Victory : GuideTrigger::Nothing, balance.content());
        });
        balance.suggested.connect(scope_, [this](std::string_view function) { follow(function); });
    }

    void show(Stars stars, std::string_view returnModule) {
        returnModule_ = returnModule;
        won_ = stars.count > 0;
        // A match without stars is a draw if the scores are equal: 1:1 with no star is drawn, 1:1
        // with one star is won.
        drawn_ = !won_ && owner_.summary_.selfScore == owner_.summary_.targetScore;
        balance.show(owner_.summary_, owner_.figures_, stars.count, stars.three);
        // Without figures the statistics page may still hold those of an earlier match, so the
        // button leading to it is disabled.
        balance.btnStatistics.setEnabled(owner_.figures_.has_value());
        balance.showRewards(owner_.goods_, owner_.noGoods_);
        if (owner_.figures_) {
            statistics.showStatistics(*owner_.figures_);
            statistics.showTeams(owner_.summary_);
        }
        // The last match may have been closed from the statistics page, so the view returns to the
        // balance page before it opens.
        showStatistics(false);
        open();
    }

    ResultBalanceView balance{clip("balance")};
    MatchStatisticsView statistics{clip("statistics")};

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    void onOpen() override {
        // The stage is shared and may still carry words from an earlier use. The new ones follow
        // in onOpened().
        stage_->clearRibbonText();
        stage_->enter(openScope_, lightOf(won_), {}, zoomTime);
    }
    void onOpened() override {
        // The word for the outcome is split into its two characters, one for each half of the
        // ribbon.
        const auto [left, right] = won_     ? std::pair("胜", "利")
                                   : drawn_ ? std::pair("平", "局")
                                            : std::pair("失", "败");
        stage_->setRibbonText(left, right, besideHero);
        stage_->jolt();
        rt::frames().after(openScope_, confettiDelay, [this] { stage_->throwConfetti(boardLeft, boardRight); });
        balance.play();
    }
    void onClose() override {
        balance.clear();
        owner_.closed();
    }

    // The ribbon's text is removed for the statistics and not restored here. That suffices because
    // the statistics page leads only to confirm(), and onOpened() sets the text again.
    void showStatistics(bool shown) {
        statistics.setVisible(shown);
        balance.setVisible(!shown);
        if (shown) stage_->clearRibbonText();
    }

    // The callback is taken out of the owner before it runs, so it may set a new closeCallback for
    // a following match without losing it.
    void confirm() {
        owner_.close();
        if (const auto call = std::exchange(owner_.closeCallback, nullptr)) call();
    }

    // Clears closeCallback before closing, since following a suggestion doesn't count as
    // confirming. The PVP module is closed only if the suggested module could be opened.
    void follow(std::string_view function) {
        owner_.closeCallback = nullptr;
        owner_.close();
        if (SystemOpenUtil::openModule(function, returnModule_)) ModuleManager::instance().close(ModuleIds::PVPModule);
    }

    ResultPanel& owner_;
    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    std::string returnModule_;
    bool won_ = false, drawn_ = false;
};

ResultPanel::ResultPanel() : noGoods_(noRewards) {
    ObtainNotifier::e().onObtain.connect(scope_, [this](const Obtained& obtained) {
        if (!ObtainSource::isMatch(obtained.sourceId)) return;
        // Merging into an empty list replaces the rewards of an earlier notification instead of
        // adding to them.
        goods_ = mergeGoods({}, obtained.goods);
        // If the view isn't there yet, the goods stay in goods_ until View::show() reads them.
        if (isShowing_ && view_) view_->balance.showRewards(goods_, noGoods_);
    });
    // Closing this way skips closeCallback, because only View::confirm() calls it.
    ModuleNotifier::e().onBackToMain.connect(scope_, [this] { close(); });
}

// Defined here because destroying view_ needs the complete View class.
ResultPanel::~ResultPanel() = default;

void ResultPanel::resultData(ResultSummary summary, std::optional<MatchStats> figures) {
    summary_ = std::move(summary);
    figures_ = std::move(figures);
    goods_.clear();
    noGoods_ = noRewards;
}

void ResultPanel::showResult(const wire::ChallengeClubRspMsg& result) {
    const bool won = result.star_count() > 0;
    EnergyReserve::instance().settle(won);
    summary_.selfScore = result.self_score();
    summary_.targetScore = result.target_score();
    const LeagueClubVo* club = LeagueConfig::instance().getClub(result.club_id());
    if (club) reportLevel(club->clubName, won);
    // A club missing from the table is rated with up to three stars, like one of type 1, but its
    // level isn't reported.
    show({result.star_count(), !club || club->type == 1}, ModuleIds::CopyModule);
}

void ResultPanel::showResult(const wire::ChallengeOtherClubRspMsg& result) {
    const bool won = result.star_count() > 0;
    // Other league types leave the energy reserve untouched.
    if (result.league_type() == excellentCopy) EnergyReserve::instance().settle(won);
    summary_.selfScore = result.self_score();
    summary_.targetScore = result.target_score();
    reportLevel(copyClubName(result.club_id()), won);
    // The table that knows the id decides where the player returns to; an id found in none leads
    // to the CopyModule.
    const bool journey = EquipmentMatchConfig::instance().getMatch(result.club_id()) != nullptr;
    show({result.star_count()}, journey ? ModuleIds::AFCModule : ModuleIds::CopyModule);
}

void ResultPanel::showResult(const wire::RankStartRspMsg& result, std::string gained) {
    // An empty text keeps the default message about missing rewards.
    if (!gained.empty()) noGoods_ = std::move(gained);
    summary_.selfScore = result.self_score();
    summary_.targetScore = result.target_score();
    show({result.star_count()}, ModuleIds::PVPModule);
}

void ResultPanel::showResult(const wire::AdCardFightRspMsg& result) {
    summary_.selfScore = result.self_socre();
    summary_.targetScore = result.tagter_socre();
    show({result.star_count()}, ModuleIds::PVPModule);
}

void ResultPanel::showResult(const wire::PVPLeaguePreChallengeRspMsg& result, std::string gained) {
    if (!gained.empty()) noGoods_ = std::move(gained);
    summary_.selfScore = result.left_score();
    summary_.targetScore = result.right_score();
    show({result.star_count()}, ModuleIds::SuperLeagueModule);
}

void ResultPanel::showResult(const ResultSummary& result) {
    noGoods_ = "回放不发奖励";
    summary_ = result;
    show({result.starCount}, ModuleIds::SuperLeagueCourseModule);
}

// isShowing_ is set at once, but the view opens in the next frame, so a close() in between cancels
// it. The module's name is copied because the view of it may no longer be valid by then. taskHold
// is kept by the callback and lives as long as it does.
void ResultPanel::show(Stars stars, std::string_view returnModule) {
    isShowing_ = true;
    rt::frames().next(scope_, [this, stars, returnModule = std::string(returnModule), taskHold = TaskData::hold()] {
        if (!isShowing_) return;
        if (!view_) view_ = std::make_unique<View>(*this);
        view_->show(stars, returnModule);
    });
}

void ResultPanel::close() {
    isShowing_ = false;
    if (view_) view_->close();
}

// Runs from View::onClose(). The rewards are reset before resultCallback, so the callback can
// prepare the next match without having its data cleared afterwards. Deferred pop-ups are released
// last.
void ResultPanel::closed() {
    goods_.clear();
    noGoods_ = noRewards;
    if (const auto call = std::exchange(resultCallback, nullptr)) call();
    triggerGuide(GuideTrigger::ResultLeft);
    PopPanelQueue::instance().releaseDeferred();
}

}  // namespace korvale
