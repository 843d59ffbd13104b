/*
 * Takes a contract from the choice of a star to its reward. Select lists the stars and hands the
 * chosen one to Contract, which sends the signing; Progress follows a running contract and ends
 * it, either at its term or early for a price. All three inherit from Step, which keeps a copy of
 * the sponsor and supplies the callback that closes the panel and emits changed. DaiYanPanels
 * creates each panel at its first use and keeps it, so show() must replace the data of the
 * previous opening.
 */
#include "modules/pvp/DaiYanPanels.h"

#include "data/AnalyticsEventId.h"
#include "data/ErrorCodes.h"
#include "data/UsageNotifier.h"
#include "data/league/EndorsementData.h"
#include "data/league/EndorsementRules.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/texts/LanguageConfig.h"
#include "data/user/ServerClock.h"
#include "modules/pvp/SponsorBillboard.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/control/FillBar.h"
#include "ui/util/Countdown.h"
#include "ui/util/DateUtil.h"

#include <algorithm>
#include <set>

namespace korvale {
namespace {

// Returns the stars without a contract, one card of each.
std::vector<PlayerPtr> candidates() {
    std::vector<PlayerPtr> stars;
    std::set<std::int32_t> seen;
    // insert() runs first and succeeds once for each srcID, so of two cards of the same star only
    // the first in the list can be offered.
    for (const PlayerPtr& player : FormationData::instance().players())
        if (seen.insert(player->srcID).second && player->config.quality >= starQuality &&
            !EndorsementData::instance().isBusy(player->srcID))
            stars.push_back(player);
    return stars;
}

// Returns the possible rewards of a contract; a piece of the star is guaranteed.
std::vector<GoodsInfo> contractAwards(const Sponsor& sponsor, std::int32_t playerId) {
    std::vector<GoodsInfo> awards = sponsor.match->adCardAwards;
    if (const ChipConfigInfo* chip = ChipConfig::instance().getChipByPlayer(playerId)) {
        GoodsInfo sure(chip->srcID);
        sure.must = true;
        // A guaranteed award already at the front gives way to the piece: with piece C, a
        // guaranteed A followed by B becomes C, B, while an ordinary A followed by B becomes C, A,
        // B.
        if (!awards.empty() && awards.front().must) awards.erase(awards.begin());
        awards.insert(awards.begin(), sure);
    }
    return awards;
}

using Awards = ScrollList<ItemCell, GoodsInfo>;
constexpr ListOptions awardsLook{
    .orientation = ListOptions::Orientation::Horizontal, .padding = 8, .selectable = false, .showScrollBar = false};
void fillAward(ItemCell& cell, const GoodsInfo& goods) {
    CellLook look = awardLook(goods);
    if (goods.must) look.mark = CellMark::Must;
    cell.show(look);
}

}  // namespace

float elapsedFraction(const Sponsor& sponsor) {
    // Without this test a length of 0 would reach the division below.
    if (sponsor.timeType <= 0) return 0;
    const double left = double(sponsor.leftTime - ServerClock::time());
    // With a length of 7200 and 1800 left, the result is 1 - 0.25 = 0.75. After the end, left is
    // negative and the clamp holds the result at 1; more time left than the whole length gives 0.
    return float(std::clamp(1 - left / double(sponsor.timeType), 0., 1.));
}

// Base class of the panels of a contract.
class DaiYanPanels::Step : public PopUpPanel {
public:
    Step(DaiYanPanels& panels, const char* skin) : PopUpPanel(skin), panels_(panels) {}

protected:
    Done closesWhenDone() {
        return rt::bound(openScope_, [this](Outcome outcome) {
            // A refused request leaves the panel open, so the user can try again or choose
            // differently.
            if (outcome.isRefusal()) return;
            close();
            panels_.changed.emit();
        });
    }

    DaiYanPanels& panels_;
    Sponsor sponsor_{};
};

// Selects the length of a contract: three options, each with its price in stamina.
class DaiYanPanels::Contract final : public Step {
public:
    explicit Contract(DaiYanPanels& panels) : Step(panels, "assets.SYS.DaiYanQianYuePanel") {
        for (int i = 0; i < 3; ++i) onTap(scope_, part(fmt::format("option{}", i)), [this, i] { choose(i); });
        btnSelect_.clicked.connect(scope_, [this] { sign(); });
    }

    void show(const Sponsor& sponsor, PlayerPtr player) {
        sponsor_ = sponsor;
        player_ = std::move(player);
        // The parameter has been moved from, so only player_ may be used from here on.
        picture_.show(*sponsor.match, SponsorBillboard::Place::Taken, player_->srcID);
        rewards_.setData(contractAwards(sponsor, player_->srcID));
        for (int i = 0; i < 3; ++i)
            text(fmt::format("option{}/txtNum", i)).setText(std::to_string(sponsor.match->priceOf(i).num));
        // The option of the previous opening stays selected; the call brings marks and colours in
        // line with it.
        choose(option_);
        open();
    }

private:
    const GoodsInfo& price() const { return sponsor_.match->priceOf(option_); }
    void choose(int option) {
        option_ = option;
        for (int i = 0; i < 3; ++i) {
            part(fmt::format("option{}/selectMark", i)).setVisible(i == option);
            text(fmt::format("option{}/txtNum", i))
                .setTextColour(i == option ? themeColour("hi") : themeColour("text2"));
        }
    }
    void sign() {
        // Stamina equal to the price is enough: 30 against 30 passes, while 29 shows the tip and
        // sends nothing.
        if (BagData::instance().propBag.stamina() < std::int32_t(price().num)) return SimpleTips::showTips("耐力不足");
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::DB_BUSINESS_JOIN, player_->config.name);
        EndorsementData::instance().represent(sponsor_.match->adCardId, *player_, option_, closesWhenDone());
    }

    PlayerPtr player_;
    int option_ = 0;
    HButton btnSelect_{clip("btnSelect")};
    SponsorBillboard picture_{clip("picture")};
    Awards rewards_{clip("rewardList"), awardsLook, fillAward};
};

class EnvoyRow : public BaseView {
public:
    explicit EnvoyRow(Skin skin) : BaseView(std::move(skin)) {}
    PictureSlot face{picture("face/icon")};
};

class DaiYanPanels::Select final : public Step {
public:
    explicit Select(DaiYanPanels& panels)
        : Step(panels, "assets.SYS.DaiYanSelectPanel"),
          players_(clip("playerList"), {.colNum = 2, .padding = 8, .selectable = false}, "assets.SYS.DaiYanSelectItem",
                   [](EnvoyRow& row, const PlayerPtr& player) {
                       // The result is null if the bag has no pieces of this star, which is shown
                       // as 0.
                       const GoodsInfo* chips = BagData::instance().playerChipBag.getChipByPlayer(player->srcID);
                       row.text("txtPlayerLv").setText(fmt::format("等级 {}", player->lv()));
                       row.text("txtPlayerName").setText(player->config.name);
                       row.text("txtChipNum").setText(std::to_string(chips ? chips->num : 0));
                       row.clip("m_posMark").gotoAndStop(std::clamp(player->config.pos, 1, 4));
                       row.face.show(player->config.iconUrl());
                   }) {
        players_.clicked.connect(scope_, [this](int index) {
            // This copy of the pointer keeps the card valid whatever closing does to the list.
            const PlayerPtr player = players_[index];
            close();
            if (!panels_.contract_) panels_.contract_ = std::make_unique<Contract>(panels_);
            panels_.contract_->show(sponsor_, player);
        });
    }

    void show(const Sponsor& sponsor) {
        sponsor_ = sponsor;
        // The stars are collected at each opening, because one who has signed since the last time
        // must not be offered again.
        players_.setData(candidates());
        open();
    }

private:
    ScrollList<EnvoyRow, PlayerPtr> players_;
};

// The progress of a contract, which can be ended early for diamonds.
class DaiYanPanels::Progress final : public Step {
public:
    explicit Progress(DaiYanPanels& panels) : Step(panels, "assets.SYS.DaiYanIngPanel") {
        btnOk_.clicked.connect(scope_, [this] {
            // One button does two jobs: once the term is over it takes the reward, before that it
            // opens the question about ending early. The state is tested at the click, not taken
            // from the label.
            if (isOver())
                take(false);
            else
                showSkip(true);
        });
        btnSkip_.clicked.connect(scope_, [this] { skip(); });
        skipClose_.clicked.connect(scope_, [this] { showSkip(false); });
    }

    void show(const Sponsor& sponsor) {
        sponsor_ = sponsor;
        open();
    }

private:
    void onOpen() override {
        picture_.show(*sponsor_.match, SponsorBillboard::Place::Taken, sponsor_.playerId);
        rewards_.setData(contractAwards(sponsor_, sponsor_.playerId));
        showSkip(false);
        refresh();
        seconds_.countUp(0, [this](int) { refresh(); });
    }
    void onClose() override { seconds_.stop(); }
    void onCloseClick() override {
        // While the question is open, a click on the panel's close button is ignored; the question
        // has to be closed first.
        if (!skipping_) close();
    }

    void refresh() override {
        const bool over = isOver();
        // The term can end while the question is open; the offer is then withdrawn, because the
        // reward can be taken without ending early.
        if (over && skipping_) showSkip(false);
        const auto* star = PlayerConfig::instance().getPlayerConfig(sponsor_.playerId);
        const std::string name[] = {star ? star->name : ""};
        text("txttime").setText(over ? "00:00:00" : DateUtil::formatRemaining(sponsor_.leftTime));
        text("txtInfo").setText(LanguageConfig::instance().getText(over ? 2026002 : 2026001, name));
        bar_.show(over ? 1 : elapsedFraction(sponsor_));
        btnOk_.setLabel(over ? "领取奖励" : "提前结束");
        // This tests whether there is a price, not how high it is: a price of 0 would still enable
        // the button, while an empty one disables it until the term is over.
        btnOk_.setEnabled(over || cost());
        // The price is worked out from the time left, so it is written again on each tick.
        if (skipping_ && cost()) text("skipPanel/txtNum").setText(std::to_string(*cost()));
    }

    bool isOver() const { return sponsor_.state() == SponsorOver; }
    std::optional<std::int32_t> cost() const {
        return earlyEndCost(sponsor_.timeType, sponsor_.leftTime - ServerClock::time(),
                            EndorsementData::instance().contractsLeft());
    }
    void showSkip(bool shown) {
        skipping_ = shown;
        part("skipPanel").setVisible(shown);
        if (shown) text("skipPanel/txtNum").setText(std::to_string(cost().value_or(0)));
    }
    void skip() {
        if (BagData::instance().propBag.gold() < cost().value_or(0)) return MsgBox::showErrorMsgBox(errors::NoDiamonds);
        take(true);
    }
    // early is true when it comes from skip() and false when the term has passed.
    void take(bool early) { EndorsementData::instance().takeReward(sponsor_.match->adCardId, early, closesWhenDone()); }

    bool skipping_ = false;
    Countdown seconds_;
    HButton btnOk_{clip("btnOk")}, btnSkip_{clip("skipPanel/btnSkip")}, skipClose_{clip("skipPanel/btnClose")};
    SponsorBillboard picture_{clip("picture")};
    Awards rewards_{clip("rewardList"), awardsLook, fillAward};
    FillBar bar_{part("timeBar")};
};

// Constructor and destructor are defined here, where the panel classes are complete; the header
// only declares those classes, and unique_ptr needs the full type to delete them.
DaiYanPanels::DaiYanPanels() = default;
DaiYanPanels::~DaiYanPanels() = default;

void DaiYanPanels::choosePlayer(const Sponsor& sponsor) {
    if (!select_) select_ = std::make_unique<Select>(*this);
    select_->show(sponsor);
}

void DaiYanPanels::showProgress(const Sponsor& sponsor) {
    if (!progress_) progress_ = std::make_unique<Progress>(*this);
    progress_->show(sponsor);
}

}  // namespace korvale
