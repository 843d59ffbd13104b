/*
 * Shows the sponsors as a row of cards and starts what a sponsor's state permits: a fight, the
 * choice of a star, the progress of a contract or the taking of a reward. EndorsementData holds
 * the sponsors; requests go there, and their answers lead back to refresh(), which hands the cards
 * the current data. Between requests a counter calls step() on the cards every second, so a
 * contract that runs out changes its card without a new request.
 */
#include "modules/pvp/BusinessDaiyanView.h"

#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/league/OpponentConfig.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"
#include "ui/Screens.h"
#include "ui/util/DateUtil.h"

namespace korvale {
namespace {

bool reachesLevel(const Sponsor& sponsor) {
    return UserData::instance().userInfo.lv() >= sponsor.match->level;
}

}  // namespace

BusinessDaiYanItem::BusinessDaiYanItem()
    : BaseView("com.app.pvp.businessdaiyanItem"),
      rewards_(clip("rewardList"),
               {.orientation = ListOptions::Orientation::Horizontal,
                .padding = 4,
                .selectable = false,
                .showScrollBar = false},
               [](ItemCell& cell, const GoodsInfo& goods) {
                   const PlayerPtr player = FormationData::instance().findPlayer(goods.id);
                   cell.show(player ? playerLook(*player) : awardLook(goods));
               }) {}

bool BusinessDaiYanItem::isOpen() const {
    return state_ != SponsorLocked && reachesLevel(sponsor_);
}

void BusinessDaiYanItem::show(const Sponsor& sponsor) {
    using Place = SponsorBillboard::Place;
    // Both arrays are indexed by the state, from open at 0 to over at 3. The clamp keeps other
    // values, such as locked, within the four entries.
    constexpr Place places[] = {Place::Plain, Place::Free, Place::Taken, Place::Done};
    constexpr const char* labels[] = {"挑战", "前往", "代言中", "领取奖励"};
    // A card can be given another sponsor, so the greeting needs the same match as before and a
    // change from free to running. The old values must be read here, before the next lines
    // overwrite them.
    const bool same = sponsor_.match == sponsor.match, wasFree = same && state_ == SponsorFree;
    sponsor_ = sponsor;
    state_ = sponsor.state();
    const AdCardMatchVo& match = *sponsor.match;
    const bool open = isOpen(), beaten = open && state_ != SponsorOpen;
    const int step = std::clamp(state_, 0, 3);
    picture_.show(match, open ? places[step] : Place::Dark, sponsor.playerId);
    if (wasFree && state_ == SponsorRunning) picture_.greet();
    text("txtPower").setText(std::to_string(match.fightingCapacity));
    text("txtLockLv").setText(fmt::format("等级 {}", match.level));
    part("btnlock").setVisible(!open);
    part("txtLockLv").setVisible(!open);
    part("txtFirstReward").setVisible(!beaten);
    part("txtFree").setVisible(open && state_ == SponsorFree);
    part("timeProgressBG").setVisible(beaten);
    part("txtTime").setVisible(beaten && state_ != SponsorFree);
    btnChallenge.setVisible(open);
    btnChallenge.setLabel(labels[step]);
    btnChallenge.setUsable(state_ != SponsorFree || EndorsementData::instance().contractsLeft() > 0);
    rewards_.content().setX(beaten ? 14 : 126);
    rewards_.content().setAlpha(open ? 1 : 0.6f);
    showTime();
    showAwards();
}

void BusinessDaiYanItem::showAwards() {
    if (!isOpen() || state_ == SponsorOpen) return rewards_.setData(sponsor_.match->firstAward);
    if (state_ == SponsorFree) return rewards_.setData({GoodsInfo(goods::SponsorsPay)});
    GoodsInfo star(sponsor_.playerId);
    // With the id of the star's own card, the cell finds him through findPlayer() and draws him as
    // a player instead of as goods.
    star.id = sponsor_.playerStrId;
    rewards_.setData({star});
}

void BusinessDaiYanItem::step() {
    if (state_ != SponsorRunning) return;
    // state_ is what the card shows, state() what holds now; once they differ, the whole card is
    // drawn again. show() gets a copy because it assigns its argument to sponsor_.
    sponsor_.state() == SponsorRunning ? showTime() : show(Sponsor(sponsor_));
}

void BusinessDaiYanItem::showTime() {
    const bool working = isOpen() && (state_ == SponsorRunning || state_ == SponsorOver);
    if (!working) return bar_.show(0);
    const bool over = state_ == SponsorOver;
    // leftTime is the moment of the end, not a duration: elapsedFraction() subtracts the server's
    // time from it.
    text("txtTime").setText(over ? "00：00：00" : DateUtil::formatRemaining(sponsor_.leftTime));
    bar_.show(over ? 1 : elapsedFraction(sponsor_));
}

BusinessDaiyanView::BusinessDaiyanView()
    : PvpPage("com.app.pvp.businessdaiyan"),
      matches_(
          clip("businessDaiyanList"),
          {.orientation = ListOptions::Orientation::Horizontal,
           .padding = 16,
           .selectable = false,
           .snaps = true,
           .showScrollBar = false},
          [this] {
              auto item = std::make_unique<BusinessDaiYanItem>();
              const BusinessDaiYanItem* row = item.get();
              // The sponsor is looked up at the click, since the row may show another one than
              // when it was made. A row that is not in the list gives a negative index, and the
              // click is ignored.
              item->btnChallenge.clicked.connect(scope_, [this, row] {
                  if (const int index = matches_.indexOf(*row); index >= 0) press(matches_[index]);
              });
              return item;
          },
          [this](BusinessDaiYanItem& item, const Sponsor& sponsor) {
              item.show(sponsor);
              const Sponsor* best = next();
              item.btnChallenge.setRecommended(best && best->match == sponsor.match);
          }) {
    matches_.clicked.connect(scope_, [this](int index) { explain(matches_[index]); });
    panels_.changed.connect(scope_, [this] { refresh(); });
    matches_.setData(EndorsementData::instance().sponsors());
    refresh();
}

void BusinessDaiyanView::enter() {
    EndorsementData::instance().requestSponsors(rt::bound(scope_, [this](Outcome) { refresh(); }));
    seconds_.countUp(0, [this](int) {
        for (int i = 0; i < matches_.count(); ++i)
            if (auto* item = matches_.rowAt(i)) item->step();
    });
}

void BusinessDaiyanView::refresh() {
    text("txtCount").setText(std::to_string(EndorsementData::instance().contractsLeft()));
    matches_.update(EndorsementData::instance().sponsors());
}

// Returns the recommended sponsor: one with a reward to take, else one to challenge, else one who needs a star.
const Sponsor* BusinessDaiyanView::next() const {
    // The state outranks the position: if the first sponsor can be challenged and the third has a
    // reward waiting, the third is returned. The pointer leads into the list of EndorsementData,
    // so use it at once and do not store it.
    for (const int state : {SponsorOver, SponsorOpen, SponsorFree})
        for (const Sponsor& sponsor : EndorsementData::instance().sponsors())
            if (sponsor.state() == state && reachesLevel(sponsor)) return &sponsor;
    return nullptr;
}

void BusinessDaiyanView::lightNext() {
    const Sponsor* best = next();
    for (int i = 0; best && i < matches_.count(); ++i)
        if (auto* item = matches_.rowAt(i); item && matches_[i].match == best->match) item->lightUp();
}

void BusinessDaiyanView::press(const Sponsor& sponsor) {
    // The state is asked anew, so a contract that has expired since the card was drawn leads to
    // the reward and not to the progress panel.
    switch (sponsor.state()) {
        case SponsorOpen:
            return reachesLevel(sponsor) ? challenge(*sponsor.match) : explain(sponsor);
        case SponsorFree:
            if (EndorsementData::instance().contractsLeft() <= 0) return SimpleTips::showTips("今日代言次数到达上限");
            return panels_.choosePlayer(sponsor);
        case SponsorRunning:
            return panels_.showProgress(sponsor);
        default:
            EndorsementData::instance().takeReward(sponsor.match->adCardId, false,
                                                   rt::bound(scope_, [this](Outcome) { refresh(); }));
    }
}

// Sets the names and icons for the result first, then chains the answers: fight() brings the
// outcome, playBattle() plays it, and after that the result appears. The page is refreshed before
// the battle is played.
void BusinessDaiyanView::challenge(const AdCardMatchVo& sponsor) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    ResultPanel::instance().resultData({.selfName = user.name,
                                        .selfIcon = user.icon,
                                        .targetName = sponsor.adCardName,
                                        .targetIcon = std::to_string(sponsor.icon)});
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::DB_BUSINESS_CHALLENGE, "");
    const auto play = [this](const wire::AdCardFightRspMsg& match) {
        refresh();
        // A match with at least one star also sets resultCallback, through which the next
        // recommended sponsor is lit up; without a star it is not set here.
        const auto played = [this](const wire::AdCardFightRspMsg& match) {
            ResultPanel::instance().showResult(match);
            if (match.star_count() > 0)
                ResultPanel::instance().resultCallback = rt::bound(scope_, [this] { lightNext(); });
        };
        MatchPlayManager::instance().playBattle(match.battle_id(), rt::bound(scope_, played), match);
    };
    EndorsementData::instance().fight(sponsor.adCardId, rt::bound(scope_, play));
}

void BusinessDaiyanView::explain(const Sponsor& sponsor) {
    // A locked sponsor whose level is also too high gets only the first text; one that can be
    // played gets none.
    if (sponsor.state() == SponsorLocked)
        SimpleTips::showTips("请先完成上一个代言赛");
    else if (!reachesLevel(sponsor))
        SimpleTips::showTips("你还没达到挑战等级");
}

}  // namespace korvale
