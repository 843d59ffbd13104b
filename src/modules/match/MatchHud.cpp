/*
 * Shows the flat displays over the pitch: score and clock, the control bar, and the animations for
 * events. The views are built from named skins, whose text fields and pictures are filled by path.
 * The control bar remembers the minute it was last given, which decides whether skipping is
 * allowed; it reports a skip by signal, but pauses the match itself while the line-up screen
 * opens. The overlay owns its animations and replaces the old one when the next begins.
 */
#include "modules/match/MatchHud.h"

#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "modules/match/MatchGame.h"
#include "modules/match/MatchPicture.h"
#include "render3d/figure/ClothKit.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/system/Application.h"
#include "runtime/text/TextField.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr float barHeight = 80, barGap = 5, foldedWidth = 64;
constexpr float skipXWithMinutes = 18, skipX = 38;  // x of the skip label with and without remaining minutes

}  // namespace

MatchHeadInfo::MatchHeadInfo(const MatchData& match) : BaseView("com.fight.headinfo") {
    content().setName("MatchHeadInfo");
    text("homeTeamName").setText(match.homeTeam.teamName);
    text("awayTeamName").setText(match.awayTeam.teamName);
    part("homeMark").setColour(rt::ColourTransform::tint(coloursOf(match.homeTeam.kit).first));
    part("awayMark").setColour(rt::ColourTransform::tint(coloursOf(match.awayTeam.kit).first));
}

void MatchHeadInfo::setScore(int home, int away) {
    text("homeTxt").setText(std::to_string(home));
    text("awayTxt").setText(std::to_string(away));
}

// Pads to two digits, so minute 7 reads 07; from 100 on, the minute takes three.
void MatchHeadInfo::updateClock(int minute, int second) {
    text("minuteTxt").setText(fmt::format("{:02}", minute));
    text("secondTxt").setText(fmt::format("{:02}", second));
}

void MatchHeadInfo::showInjuryTime(int minutes) {
    // Created at the first announcement and reused after that. Position and transparency are
    // therefore set back each time, so that the bar slides from 570 to 580 and fades in again.
    if (!injury_) {
        injury_.emplace("Skin_Game_InjuryTimeBar");
        addChild(*injury_);
    }
    injury_->text("txt").setText(fmt::format("+{}", minutes));
    injury_->setPosition(570, 5);
    injury_->content().setAlpha(0);
    rt::tweens().to(scope_, injury_->content(), 0.6, {{rt::Property::X, 580}, {rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::ExpoOut});
}

void MatchHeadInfo::hideInjuryTime() {
    // Fades the bar out but keeps it for the next announcement. Before the first one there is
    // nothing to hide.
    if (injury_) rt::tweens().to(scope_, injury_->content(), 0.6, {{rt::Property::Alpha, 0}});
}

MatchControlBar::MatchControlBar(const MatchData& match) : BaseView("com.fight.control"), match_(match) {
    content().setName("MatchControlBar");
    // One of the two buttons shows at a time. replaceEnabled_ takes the place of btnReplace_ when
    // the match forbids substitutions, and its handler explains that a replay's line-up can't be
    // changed.
    btnReplace_.setVisible(match.canReplace);
    replaceEnabled_.setVisible(!match.canReplace);
    replaceEnabled_.setUsable(false);
    btnJump_.clicked.connect(scope_, [this] { skip(); });
    btnReplace_.clicked.connect(scope_, [this] { replace(); });
    btnChange_.clicked.connect(scope_, [this] { toggle(); });
    replaceEnabled_.clicked.connect(scope_, [] { SimpleTips::showTips("回放比赛不允许调整阵容"); });
    // Frame 2 is the look of the folded bar, as in toggle().
    clip("btnChange").gotoAndStop(2);
    // place() asks the parent for the screen edge, so the position can't be set before the bar is
    // on the stage. A resize moves it sideways and keeps its height.
    content().enteredStage.connect(scope_, [this] { setPosition(place(), design::height - barHeight - barGap); });
    rt::stage().resized.connect(scope_, [this] { setPosition(place(), y()); });
    setMinute(0);
}

void MatchControlBar::setMinute(int minute) {
    minute_ = minute;
    // If skipping starts at minute 30, minute 12 shows 18'. From minute 30 on, the number
    // disappears and the label moves from x 18 to 38 to fill the gap.
    const int left = skipFrom() - minute;
    text("btnJump/cdTxt").setText(left > 0 ? fmt::format("{}'", left) : "");
    text("btnJump/word").setX(left > 0 ? skipXWithMinutes : skipX);
}

// Aligned to the edge of the screen, which may be wider than the design.
float MatchControlBar::place() const {
    const float edge = content().parent()->toLocal({float(rt::stage().stageWidth()), 0}).x;
    // Folded, the bar sticks out by 64 units: with the edge at 1000 it stands at 936, and the rest
    // lies beyond the screen.
    return edge - (expanded_ ? width() : foldedWidth);
}

void MatchControlBar::toggle() {
    expanded_ = !expanded_;
    // place() already sees the new state and gives the target. The button's look changes and
    // `unfolded` is emitted when the movement has ended, so listeners find the bar in its final
    // position.
    rt::tweens().to(scope_, content(), 0.5, {{rt::Property::X, place()}}, {.onEnd = [this] {
                        clip("btnChange").gotoAndStop(expanded_ ? 1 : 2);
                        if (expanded_) unfolded.emit();
                    }});
}

void MatchControlBar::skip() {
    // Too early a tap gets a message and no skip. On Windows the minute doesn't matter.
    if (minute_ < skipFrom() && !rt::application().system().starts_with("Windows"))
        return SimpleTips::showTips(fmt::format("{}秒之后方可跳过", skipFrom()));
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::CAREERS_SKIP, "");
    skipped.emit();
}

void MatchControlBar::replace() {
    toggle();
    // In the first match, one visit is enough; the guide shows the bar again in the second half.
    if (UserData::instance().userInfo.newbie == NewbieStepEnum::FirstHalf) setVisible(false);
    // Pauses the match until the screen is shown, which then pauses it itself, or can't be opened.
    openingScope_.end();
    // The empty callback exists for its capture: it owns the pause, so the match goes on as soon
    // as the scope ends.
    openingScope_.atEnd([pause = MatchGame::instance().pause()] {});
    // Either signal ends the scope. Both are connected before open(), so that one emitted during
    // that call isn't missed.
    ModuleNotifier::e().onShowModule.connect(openingScope_, [this](const std::string&) { openingScope_.end(); });
    ModuleManager::instance().tip.connect(openingScope_, [this](const std::string&) { openingScope_.end(); });
    ModuleManager::instance().open(ModuleIds::LineupFightModule);
}

// Assigning to `place` destroys the view that was there, so a new event cuts off an animation
// still running in the same place.
BaseView& MatchEventOverlay::play(const char* skin, std::unique_ptr<BaseView>& place) {
    place = std::make_unique<BaseView>(skin);
    place->content().setName(skin);
    place->placeIn(ground_);
    // Lets touches through to the pitch beneath.
    place->content().setInteractive(false);
    rt::Clip& movie = place->skin();
    // The movie hides itself at the end instead of being destroyed, since this callback runs from
    // the movie itself. The view stays until it is replaced.
    movie.playOnce([&movie] { movie.setVisible(false); });
    return *place;
}

void MatchEventOverlay::showKickOff() {
    BaseView& movie = play("assets.MatchKickOffAnimation");
    movie.setPosition(design::width / 2, 510);
    movie.text("nameHolderA/txt").setText(match_.homeTeam.teamName);
    movie.text("nameHolderB/txt").setText(match_.awayTeam.teamName);
    pictures_.clear();
    for (const auto& [place, team] : {std::pair{"logA/icon", &match_.homeTeam}, {"logB/icon", &match_.awayTeam}}) {
        showPicture(movie.picture(place), team->logoKey);
    }
}

void MatchEventOverlay::showScorer(const MatchPlayerData& player, const std::string& time) {
    // The slots were made for pictures of earlier views, so they go before the old banner is
    // replaced.
    pictures_.clear();
    banner_ = std::make_unique<BaseView>("com.fight.GoalPlayerView");
    banner_->content().setName("GoalPlayerView");
    banner_->placeIn(ground_);
    banner_->content().setInteractive(false);
    const MatchTeamData& team = match_.team(player.teamId);
    banner_->text("teamNameHolder/txt").setText(team.teamName);
    banner_->text("descHolder/txt").setText(fmt::format("{} 在{} 取得进球", player.name, time));
    showPicture(banner_->picture("playerIconHolder/face/icon"), "imgAssets/player/" + player.icon + ".png");
    showPicture(banner_->picture("teamIconHolder/icon"), team.logoKey);
    rt::Clip& movie = banner_->skin();
    movie.playOnce([&movie] { movie.setVisible(false); });
}

void MatchEventOverlay::showGameFinish() {
    // Removes a scorer's banner that may still be running, so that it doesn't overlap the final
    // animation.
    banner_.reset();
    play("Skin_Game_Event_GameFinish");
}

void MatchEventOverlay::showPicture(rt::Picture& place, const std::string& path) {
    // Held by pointer, so that a slot keeps its address when the list grows for the next picture.
    pictures_.push_back(std::make_unique<PictureSlot>(place));
    showInMatch(*pictures_.back(), place, path);
}

void MatchEventOverlay::setRoundLoading(bool shown) {
    if (!shown) return loading_.reset();
    // A repeated request leaves the running display alone, so that it doesn't slide in again.
    if (loading_) return;
    loading_ = std::make_unique<BaseView>("Skin_Game_Event_RoundLoading");
    loading_->placeIn(ground_);
    // Starts 40 units below the design's lower edge and rises to the middle.
    loading_->setPosition(design::width / 2, design::height + 40);
    rt::tweens().to(showing_, loading_->content(), 0.6, {{rt::Property::Y, design::height / 2}},
                    {.ease = rt::Ease::ExpoOut});
}

}  // namespace korvale
