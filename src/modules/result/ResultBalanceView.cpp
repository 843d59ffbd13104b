#include "modules/result/ResultBalanceView.h"

#include "runtime/Frames.h"
#include "runtime/skin/Library.h"

#include <algorithm>

namespace korvale {

namespace {
constexpr int framesBetweenStars = 10;
constexpr rt::Point firstStar{191, 84};
constexpr float nextStar = 55;

void playOnce(rt::Clip& movie) {
    movie.setAction(movie.totalFrames(), [&movie] { movie.stop(); });
    movie.gotoAndPlay(1);
}
}  // namespace

ResultBalanceView::ResultBalanceView(Skin skin)
    : MatchTeamsView(std::move(skin)),
      rewards_(clip("rewardList"),
               {.way = ListLook::Way::Across,
                .padding = 20,
                .selectable = false,
                .showScrollBar = false,
                .showPageDots = false},
               [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods)); }) {
    const auto suggests = [this](HButton& button, std::string_view function) {
        button.clicked.connect(scope_, [this, function] { suggested.emit(function); });
    };
    suggests(btnSwitch_, "XT00105");
    suggests(btnTactics_, "XT00112");
    suggests(btnFormation_, "XT00110");
}

void ResultBalanceView::show(const ResultSummary& summary, int stars, bool upToThree) {
    showTeams(summary);
    starCount_ = std::clamp(stars, 0, 3);
    upToThree_ = upToThree;
    const bool won = stars > 0;
    win_.setVisible(won);
    fail_.setVisible(!won);
    (won ? win_ : fail_).gotoAndStop(1);
    part("mcOneStar").setVisible(!upToThree);
    part("mcThreeStar").setVisible(upToThree);
    part("mcLineDown").setVisible(!upToThree && !won);
    part("mcFailContent").setVisible(!won && summary.selfScore <= summary.targetScore);
}

void ResultBalanceView::showRewards(const std::vector<GoodsInfo>& goods) {
    rewards_.setData(goods);
}

void ResultBalanceView::play() {
    playOnce(starCount_ > 0 ? win_ : fail_);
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
    playOnce(*star);
}

void ResultBalanceView::clear() {
    playing_.end();
    for (const auto& star : stars_) star->removeFromParent();
    stars_.clear();
    showRewards({});
}

}  // namespace korvale
