/*
 * Shows the outcome of a match as a timed sequence: result, teams, suggestions or hero, stars and
 * rewards. show() sets everything to its hidden starting state and showRewards() fills the reward
 * list; play() then starts the tweens and timers, and emits played at the end by way of
 * dropGoods(). These steps run in the scope playing_, which clear() ends before it removes the
 * stars and the rewards.
 */
#include "modules/result/ResultBalanceView.h"

#include "data/Functions.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserInfo.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace korvale {

using rt::Property;

namespace {
constexpr int framesBetweenStars = 10;
constexpr rt::Point firstStar{538, 498};
constexpr float nextStar = 66;

// Up to five rewards are centred.
constexpr float listLeft = 297, listWidth = 686, goodsWidth = 133, goodsGap = 5, goodsFall = 150;
constexpr int goodsBeside = 5;
constexpr rt::Millis goodsWait{1030};
constexpr double goodsTime = 0.2, goodsApart = 0.05;
// Just long enough for five rewards: the fifth starts after 4 * 0.05 s and falls for 0.2 s, which
// makes 0.4 s.
constexpr rt::Millis goodsLie{400};

// The badges slide in from beyond the screen edges.
constexpr float badgeLeft = 344, badgeRight = 824, badgeComes = 620;
constexpr double badgeTime = 0.2, fadeTime = 0.1;
constexpr rt::Seconds slotsWait{0.35};
constexpr float suggestionTop = 276, suggestionRises = 48;
constexpr double suggestionTime = 0.25, nextSuggestion = 0.06;
constexpr const char* slots[]{"mcOneStar", "mcThreeStar", "mcLineDown"};
constexpr float lostBadge = 0.45f;  // opacity
}  // namespace

ResultBalanceView::ResultBalanceView(Skin skin)
    : MatchTeamsView(std::move(skin)),
      rewards_(clip("rewardList"),
               {.orientation = ListOptions::Orientation::Horizontal,
                .padding = goodsGap,
                .selectable = false,
                .showScrollBar = false},
               showAward) {
    // The lambda copies the string_view but not its characters, so the function names have to
    // outlive the buttons.
    const auto suggests = [this](HButton& button, std::string_view function) {
        button.clicked.connect(scope_, [this, function] { suggested.emit(function); });
    };
    suggests(btnSwitch_, functions::playerLevels);
    suggests(btnTactics_, functions::tacticsTraining);
    suggests(btnFormation_, functions::formations);
}

void ResultBalanceView::show(const ResultSummary& summary, const std::optional<MatchStats>& figures, int stars,
                             bool upToThree) {
    showTeams(summary);
    colourScore(summary);
    // Keeps the count within the three star places. Zero stars mean a defeat.
    starCount_ = std::clamp(stars, 0, 3);
    upToThree_ = upToThree;
    const bool won = stars > 0;
    win_.setVisible(won);
    fail_.setVisible(!won);
    (won ? win_ : fail_).gotoAndStop(1);
    part("mcOneStar").setVisible(!upToThree);
    part("mcThreeStar").setVisible(upToThree);
    part("mcLineDown").setVisible(!upToThree && !won);
    // Suggestions and hero exclude each other: the hero is visible exactly when helps is false.
    const bool helps = !won && summary.selfScore <= summary.targetScore;
    part("mcFailContent").setVisible(helps);
    btnTactics_.setUsable(isFunctionOpen(functions::tacticsTraining));

    // The player was the away side if his outcome contradicts the home side's score.
    const bool away = won ? summary.selfScore < summary.targetScore : summary.selfScore > summary.targetScore;
    hero_.setVisible(!helps);
    // A scorer is looked up only after a win with figures, otherwise the badge of the player's
    // side is shown. A win at 1:2 means that he was away, so the away goals and the target's badge
    // are used.
    hero_.show(won && figures ? BestScorer::of((away ? figures->away : figures->home).goals) : std::nullopt,
               UserInfo::getBigIconUrl(away ? summary.targetIcon : summary.selfIcon));
    hero_.content().setAlpha(won ? 1 : lostBadge);
    hideAllButScore();
}

void ResultBalanceView::colourScore(const ResultSummary& summary) {
    // Only the lower score gets the second text colour. In a draw neither is lower, so both keep
    // the main one.
    const auto colour = [](int goals, int others) {
        return rt::library().theme().colour(goals < others ? "text2" : "text").rgb;
    };
    text("selfScore").setTextColour(colour(summary.selfScore, summary.targetScore));
    text("targetScore").setTextColour(colour(summary.targetScore, summary.selfScore));
}

void ResultBalanceView::showRewards(const std::vector<GoodsInfo>& goods, const std::string& noGoods) {
    const int count = int(goods.size());
    // Each reward takes 133 + 5. Three leave 686 + 5 - 414 = 277 free, so the list moves right by
    // 138.5. With none or more than five nothing is free, and the list starts at its left edge.
    const float free =
        count < 1 || count > goodsBeside ? 0 : listWidth + goodsGap - (goodsWidth + goodsGap) * float(count);
    rewards_.content().setX(listLeft + free / 2);
    rt::DisplayObject& framed = part("gains");  // the area that the guide highlights
    framed.setX(listLeft + free / 2 - goodsGap);
    // The frame reaches one gap beyond the goods on both sides, so its full width is taken as 686
    // + 10 = 696. For three rewards the scale is 1 - 277 / 696, which leaves 419, or three goods
    // and four gaps.
    framed.setScaleX(1 - free / (listWidth + 2 * goodsGap));
    noGoods_.setText(noGoods);
    rewards_.setData(goods);
}

void ResultBalanceView::hideAllButScore() {
    for (const char* name : {"board", "selfName", "targetName", "mcFailContent"}) part(name).setAlpha(0);
    // Only the opacity changes here. The visibility set in show() stays, so the fade in play()
    // reveals just the slots that fit this result.
    for (const char* name : slots) part(name).setAlpha(0);
    for (const char* name : {"badgeSelf", "badgeTarget"}) part(name).setVisible(false);
    for (HButton* button : {&btnCancel, &btnStatistics}) button->setVisible(false);
    win_.setAlpha(0);
    fail_.setAlpha(0);
    rewards_.content().setAlpha(0);
}

void ResultBalanceView::play() {
    rt::Clip& lines = starCount_ > 0 ? win_ : fail_;
    lines.setAlpha(1);
    lines.playOnce();
    for (HButton* button : {&btnCancel, &btnStatistics}) button->setVisible(true);
    bringTeams();
    bringSuggestions();
    hero_.jump();
    // All slots are faded in, including the invisible ones, where it has no effect on the screen.
    for (const char* name : slots)
        rt::tweens().to(playing_, part(name), fadeTime, {{Property::Alpha, 1}}, {.delay = slotsWait});
    // The rewards are read when this timer fires, so showRewards() must have been called by then.
    rt::frames().after(playing_, goodsWait, [this] { dropGoods(); });
    if (!upToThree_) {
        // A single star goes to place 1, the middle of the three: x = 538 + 66 = 604.
        if (starCount_ > 0) playStar(1);
        return;
    }
    // The stars start in frames 1, 11 and 21, at places 0 to 2.
    for (int i = 0; i < starCount_; ++i)
        rt::frames().inFrames(playing_, framesBetweenStars * i + 1, [this, i] { playStar(i); });
}

void ResultBalanceView::bringTeams() {
    rt::tweens().to(playing_, part("board"), fadeTime, {{Property::Alpha, 1}});
    // The badges start at 344 - 620 = -276 and 824 + 620 = 1444 and slide to their places. The
    // names wait until the badges have arrived.
    for (const auto& [name, place, way] :
         {std::tuple("badgeSelf", badgeLeft, -badgeComes), std::tuple("badgeTarget", badgeRight, badgeComes)}) {
        rt::DisplayObject& badge = part(name);
        badge.setVisible(true);
        badge.setX(place + way);
        rt::tweens().to(playing_, badge, badgeTime, {{Property::X, place}});
    }
    for (const char* name : {"selfName", "targetName"})
        rt::tweens().to(playing_, part(name), fadeTime, {{Property::Alpha, 1}}, {.delay = rt::Seconds(badgeTime)});
}

// After a defeat, the suggested functions rise from behind the board.
void ResultBalanceView::bringSuggestions() {
    rt::tweens().to(playing_, part("mcFailContent"), suggestionTime, {{Property::Alpha, 1}});
    double after = 0;
    for (HButton* button : {&btnSwitch_, &btnTactics_, &btnFormation_}) {
        button->content().setY(suggestionTop + suggestionRises);
        // exchange() returns the old delay and stores the next one, so the buttons start after 0,
        // 0.06 and 0.12 s.
        rt::tweens().to(
            playing_, button->content(), suggestionTime, {{Property::Y, suggestionTop}},
            {.ease = rt::Ease::BackOut, .delay = rt::Seconds(std::exchange(after, after + nextSuggestion))});
    }
}

void ResultBalanceView::dropGoods() {
    rewards_.content().setAlpha(1);
    for (int i = 0; i < rewards_.count(); ++i) {
        BaseView* goods = rewards_.rowAt(i);
        // A row can be null, in which case there is nothing to move. The index still sets the
        // delay of the others.
        if (!goods) continue;
        // The final place has to be read before the row is lifted by 150, as the tween returns to
        // it.
        const float place = goods->y();
        goods->content().setY(place - goodsFall);
        rt::tweens().to(playing_, goods->content(), goodsTime, {{Property::Y, place}},
                        {.ease = rt::Ease::QuadIn, .delay = rt::Seconds(goodsApart * i)});
    }
    // The time is fixed, so played is emitted even if there are no rewards.
    rt::frames().after(playing_, goodsLie, [this] { played.emit(); });
}

void ResultBalanceView::playStar(int place) {
    // Kept in stars_ so that clear() can take the star off the screen again.
    const auto star = stars_.emplace_back(rt::library().skin("com.animation.star"));
    star->setPosition(firstStar.x + nextStar * float(place), firstStar.y);
    content().add(star);
    star->playOnce();
}

void ResultBalanceView::clear() {
    // This comes first, since a pending timer could otherwise add a star or drop rewards after the
    // clean-up.
    playing_.end();
    for (const auto& star : stars_) star->removeFromParent();
    stars_.clear();
    showRewards({});
}

}  // namespace korvale
