#include "modules/result/ResultBalanceView.h"

#include "data/Functions.h"
#include "data/user/UserInfo.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <algorithm>

namespace korvale {

namespace {
constexpr int framesBetweenStars = 10;
constexpr rt::Point firstStar{538, 498};
constexpr float nextStar = 66;

// Few goods stand in the middle.
constexpr float listLeft = 320, listWidth = 640, goodsWidth = 133, goodsGap = 12, goodsTop = 574, goodsFall = 120;
constexpr int goodsBeside = 4;
constexpr rt::Millis goodsWait{1000};
constexpr double goodsTime = 0.2;
constexpr float lostBadge = 0.45f;  // how bright it is
}  // namespace

ResultBalanceView::ResultBalanceView(Skin skin)
    : MatchTeamsView(std::move(skin)),
      rewards_(clip("rewardList"),
               {.way = ListLook::Way::Across,
                .padding = goodsGap,
                .selectable = false,
                .showScrollBar = false,
                .showPageDots = false},
               showAward) {
    const auto suggests = [this](HButton& button, std::string_view function) {
        button.clicked.connect(scope_, [this, function] { suggested.emit(function); });
    };
    suggests(btnSwitch_, functions::playerLevels);
    suggests(btnTactics_, functions::tacticsTraining);
    suggests(btnFormation_, functions::formations);
}

void ResultBalanceView::show(const ResultSummary& summary, const std::optional<MatchFigures>& figures, int stars,
                             bool upToThree) {
    showTeams(summary);
    colourScore(summary);
    starCount_ = std::clamp(stars, 0, 3);
    upToThree_ = upToThree;
    const bool won = stars > 0;
    win_.setVisible(won);
    fail_.setVisible(!won);
    (won ? win_ : fail_).gotoAndStop(1);
    part("mcOneStar").setVisible(!upToThree);
    part("mcThreeStar").setVisible(upToThree);
    part("mcLineDown").setVisible(!upToThree && !won);
    const bool helps = !won && summary.selfScore <= summary.targetScore;
    part("mcFailContent").setVisible(helps);

    // Who has won or lost away was the guest.
    const bool away = won ? summary.selfScore < summary.targetScore : summary.selfScore > summary.targetScore;
    hero_.setVisible(!helps);
    hero_.show(won && figures ? BestScorer::of((away ? figures->away : figures->home).goals) : std::nullopt,
               UserInfo::getBigIconUrl(away ? summary.targetIcon : summary.selfIcon));
    hero_.content().setAlpha(won ? 1 : lostBadge);
    rewards_.content().setAlpha(0);
}

void ResultBalanceView::colourScore(const ResultSummary& summary) {
    const auto colour = [](int goals, int others) {
        return rt::library().theme().colour(goals < others ? "text2" : "text").rgb;
    };
    text("selfScore").setTextColour(colour(summary.selfScore, summary.targetScore));
    text("targetScore").setTextColour(colour(summary.targetScore, summary.selfScore));
}

void ResultBalanceView::showRewards(const std::vector<GoodsInfo>& goods, const std::string& otherwise) {
    const int count = int(goods.size());
    const float free =
        count < 1 || count > goodsBeside ? 0 : listWidth + goodsGap - (goodsWidth + goodsGap) * float(count);
    rewards_.content().setX(listLeft + free / 2);
    noGoods_.setText(otherwise.empty() ? "这场不发奖励" : otherwise);
    rewards_.setData(goods);
}

void ResultBalanceView::play() {
    (starCount_ > 0 ? win_ : fail_).playOnce();
    hero_.jump();
    rt::DisplayObject& goods = rewards_.content();
    goods.setY(goodsTop - goodsFall);
    rt::tweens().to(playing_, goods, goodsTime, {{rt::Property::Y, goodsTop}, {rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::QuadIn, .delay = goodsWait});
    if (!upToThree_) {
        if (starCount_ > 0) playStar(1);
        return;
    }
    for (int i = 0; i < starCount_; ++i)
        rt::frames().inFrames(playing_, framesBetweenStars * i + 1, [this, i] { playStar(i); });
}

void ResultBalanceView::playStar(int place) {
    const auto star = stars_.emplace_back(rt::library().skin("com.animation.star"));
    star->setPosition(firstStar.x + nextStar * float(place), firstStar.y);
    content().add(star);
    star->playOnce();
}

void ResultBalanceView::clear() {
    playing_.end();
    for (const auto& star : stars_) star->removeFromParent();
    stars_.clear();
    showRewards({});
}

}  // namespace korvale
