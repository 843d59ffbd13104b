#include "modules/pvp/BusinessDaiyanView.h"

#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/league/EndorsementData.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/league/OpponentConfig.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

namespace korvale {

namespace {

bool reachesLevel(const AdCardMatchVo& sponsor) {
    return UserData::instance().userInfo.lv() >= sponsor.level;
}

}  // namespace

BusinessDaiYanItem::BusinessDaiYanItem()
    : BaseView("com.app.pvp.businessdaiyanItem"),
      rewards_(clip("rewardList"),
               {.way = ListLook::Way::Across,
                .padding = 4,
                .selectable = false,
                .showScrollBar = false,
                .showPageDots = false},
               [](ItemCell& cell, const GoodsInfo& goods) {
                   const PlayerPtr player = FormationData::instance().findPlayer(goods.id);
                   cell.show(player ? playerLook(*player) : awardLook(goods));
               }) {}

bool BusinessDaiYanItem::isOpen() const {
    return sponsor_->state != SponsorLocked && reachesLevel(*sponsor_);
}

void BusinessDaiYanItem::show(AdCardMatchVo& sponsor) {
    sponsor_ = &sponsor;
    const bool open = isOpen(), beaten = open && sponsor.state != SponsorOpen;
    constexpr const char* labels[] = {"挑战", "前往", "代言中", "领取奖励"};
    picture_.show(sponsor.adCardId, sponsor.icon, sponsor.adCardName);
    text("txtPower").setText(std::to_string(sponsor.fightingCapacity));
    text("txtLockLv").setText(fmt::format("等级 {}", sponsor.level));
    part("btnlock").setVisible(!open);
    part("txtLockLv").setVisible(!open);
    part("txtFirstReward").setVisible(!beaten);
    part("txtTime").setVisible(beaten);
    part("timeProgressBG").setVisible(beaten);
    btnChallenge.setVisible(open);
    part("topBG").setVisible(open);
    if (open) btnChallenge.setLabel(labels[std::clamp(sponsor.state, 0, 3)]);
    showTime();
    showAwards();
}

void BusinessDaiYanItem::showAwards() {
    if (!isOpen() || sponsor_->state == SponsorOpen) return rewards_.setData(sponsor_->firstAward);
    if (sponsor_->state == SponsorFree) return rewards_.setData({GoodsInfo(goods::SponsorsPay)});
    GoodsInfo star(sponsor_->playerId);
    star.id = sponsor_->playerStrId;
    rewards_.setData({star});
}

void BusinessDaiYanItem::step() {
    if (!sponsor_ || sponsor_->state != SponsorRunning) return;
    if (DateUtil::remainingSeconds(sponsor_->leftTime) > 0) return showTime();
    sponsor_->state = SponsorOver;
    show(*sponsor_);
}

void BusinessDaiYanItem::showTime() {
    const bool working = isOpen() && (sponsor_->state == SponsorRunning || sponsor_->state == SponsorOver);
    bar_.setVisible(working);
    if (!working) {
        text("txtTime").setText("暂无球员代言");
        return;
    }
    const bool over = sponsor_->state == SponsorOver;
    text("txtTime").setText(over ? "00：00：00" : DateUtil::formatRemaining(sponsor_->leftTime));
    bar_.setWidth(fullBar_ * (over ? 1 : elapsedShare(*sponsor_)));
}

BusinessDaiyanView::BusinessDaiyanView()
    : PvpPage("com.app.pvp.businessdaiyan"),
      matches_(
          clip("businessDaiyanList"),
          {.way = ListLook::Way::Across,
           .padding = 16,
           .selectable = false,
           .snaps = true,
           .showScrollBar = false,
           .showPageDots = false},
          [this] {
              auto item = std::make_unique<BusinessDaiYanItem>();
              const BusinessDaiYanItem* row = item.get();
              item->btnChallenge.clicked.connect(scope_, [this, row] {
                  if (const int index = matches_.indexOf(*row); index >= 0) press(*matches_[index]);
              });
              return item;
          },
          [](BusinessDaiYanItem& item, AdCardMatchVo* sponsor) { item.show(*sponsor); }) {
    nextButton_.clicked.connect(scope_, [this] { matches_.scrollNext(); });
    lastButton_.clicked.connect(scope_, [this] { matches_.scrollPrev(); });
    matches_.clicked.connect(scope_, [this](int index) { explain(*matches_[index]); });
    matches_.arranged.connect(scope_, [this] {
        nextButton_.setVisible(!matches_.isAtEnd());
        lastButton_.setVisible(!matches_.isAtStart());
    });
    panels_.changed.connect(scope_, [this] { refresh(); });
    matches_.setData(sponsors());
    refresh();
}

void BusinessDaiyanView::enter() {
    EndorsementData::instance().requestSponsors(rt::bound(scope_, [this](std::int32_t) { refresh(); }));
    seconds_.countUp(0, [this](int) {
        for (int i = 0; i < matches_.count(); ++i)
            if (auto* item = matches_.rowAt(i)) item->step();
    });
}

void BusinessDaiyanView::refresh() {
    text("txtCount").setText(std::to_string(EndorsementData::instance().contractsLeft()));
    matches_.refresh();
}

void BusinessDaiyanView::press(AdCardMatchVo& sponsor) {
    switch (sponsor.state) {
        case SponsorOpen:
            return reachesLevel(sponsor) ? challenge(sponsor) : explain(sponsor);
        case SponsorFree:
            if (EndorsementData::instance().contractsLeft() <= 0) return SimpleTips::showTips("今日代言次数到达上限");
            return panels_.choosePlayer(sponsor);
        default:
            if (sponsor.state == SponsorRunning) return panels_.showProgress(sponsor);
            EndorsementData::instance().takeReward(sponsor.adCardId, false,
                                                   rt::bound(scope_, [this](std::int32_t) { refresh(); }));
    }
}

void BusinessDaiyanView::challenge(const AdCardMatchVo& sponsor) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    ResultPanel::instance().resultData({.selfName = user.name,
                                        .selfIcon = user.icon,
                                        .targetName = sponsor.adCardName,
                                        .targetIcon = std::to_string(sponsor.icon)});
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::DB_BUSINESS_CHALLENGE, "");
    const auto play = [this](const wire::AdCardFightRspMsg& match) {
        refresh();
        MatchPlayManager::instance().playBattle(
            match.battle_id(), [](const wire::AdCardFightRspMsg& match) { ResultPanel::instance().showResult(match); },
            match);
    };
    EndorsementData::instance().fight(sponsor.adCardId, rt::bound(scope_, play));
}

void BusinessDaiyanView::explain(const AdCardMatchVo& sponsor) {
    if (sponsor.state == SponsorLocked)
        SimpleTips::showTips("请先完成上一个代言赛");
    else if (!reachesLevel(sponsor))
        SimpleTips::showTips("你还没达到挑战等级");
}

}  // namespace korvale
