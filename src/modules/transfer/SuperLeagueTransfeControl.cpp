/*
 * Runs the market where the player bids for the players on offer. Market data goes from
 * showMarket() into the list and from its selection through showOffer() to the table, the texts
 * and the price range. A bid sets the table talking; the verdict arrives through the notifier in
 * tell(), which lets the table act it out and shows the report before the market is drawn again.
 * While the table is talking, showOffer() changes nothing and no second bid can start. Gains are
 * held back from the bid until the result has been shown.
 */
#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/bags/Gains.h"
#include "data/collection/GatherModel.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "modules/transfer/TransfeReportPanel.h"
#include "modules/transfer/TransferSelectCell.h"
#include "modules/transfer/TransferTable.h"
#include "runtime/Frames.h"
#include "ui/control/HNumberStepper.h"
#include "ui/util/Countdown.h"
#include "ui/util/DateUtil.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace korvale {
namespace {

using Offer = wire::TransfeShopMsg;
constexpr int bidStep = 10;
constexpr std::size_t chanceLamps = 10;
constexpr rt::Millis flicker{90};

// The transfer market of the super league.
class SuperLeagueTransfeControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueTransfeControl(ModuleSetup setup);

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override;

    void showMoney();
    void showMarket();
    void showChance(int percent);
    void light(float lamps);
    void showOffer();
    void showPlayer(const PlayerConfigInfo& player);
    void coolDown(const Offer& offer);
    void bid();
    void tell(std::int32_t grid, bool isAgreed);

    ScrollList<TransferSelectCell, Offer, &Offer::grid> offers_;
    TransferTable table_{*this};
    HNumberStepper price_{clip("table/desk/paper/price/mcStep")};
    HButton btnRef_{clip("btnRef")}, btnTalk_{clip("offer/btnTalk")}, btnDetail_{clip("offer/btnDetail")};
    std::optional<int> chance_;  // shown by the lamps
    rt::Scope flickering_;
    Countdown cooling_;
    Gains::Hold gainsHold_;  // until the result has been shown
    TransfeReportPanel report_;
};

SuperLeagueTransfeControl::SuperLeagueTransfeControl(ModuleSetup setup)
    : FullScreenModuleControl(std::move(setup)),
      offers_(
          clip("list/mcContent"), {.colNum = 3, .padding = 11},
          [](TransferSelectCell& cell, const Offer& offer, ListRowState place) { cell.show(offer, place.selected); }) {
    text("offer/txtDetail").setMiddle(true);
    price_.setStep(bidStep);
    // The table draws the price in relation to the range of the stepper, so it gets all three
    // numbers.
    price_.changed.connect(scope_, [this](int price) { table_.showPrice(price, price_.minNum(), price_.maxNum()); });
    offers_.clicked.connect(scope_, [this](int) { showOffer(); });
    btnRef_.clicked.connect(scope_, [this] {
        TransferData::instance().refresh(rt::bound(openScope_, [this](Outcome outcome) {
            // A refresh brings new offers, so the choice goes back to the first. Selecting needs
            // at least one row.
            if (!outcome.succeeded() || offers_.count() == 0) return;
            offers_.selectIndex(0);
            showOffer();
        }));
    });
    btnTalk_.clicked.connect(scope_, [this] { bid(); });
    btnDetail_.clicked.connect(scope_, [this] {
        if (const Offer* offer = offers_.selected()) leaveFor(ModuleIds::PlayerDetailModule, offer->player_id());
    });
}

void SuperLeagueTransfeControl::onOpen() {
    TransferNotifier& market = TransferNotifier::e();
    market.onUpdateTransfe.connect(openScope_, [this] { showMarket(); });
    market.onUpdateTransfeOffer.connect(openScope_, [this](std::int32_t grid, bool agreed) { tell(grid, agreed); });
    BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showMoney(); });
    // Closing in the middle of a bid must leave nothing behind: the table returns to rest, pending
    // lamp changes are dropped and held gains are released.
    openScope_.atEnd([this] {
        table_.rest();
        flickering_.end();
        gainsHold_.reset();
    });
    // Forgets the last percentage, so that the first showing after opening lights the lamps
    // without flickering.
    chance_.reset();
    // Only a failure is dealt with here; new data is drawn by the handler of onUpdateTransfe.
    TransferData::instance().requestInfo(rt::bound(openScope_, [this](Outcome outcome) {
        if (!outcome.succeeded()) offers_.endLoading();
    }));
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::TRANSFE, "");
    // Draws what is already known without waiting for the answer to the request.
    showMarket();
}

void SuperLeagueTransfeControl::showMoney() {
    constexpr float gap = 14;
    rt::TextField &money = text("txtMoney"), &label = text("moneyTxt");
    money.setText(std::to_string(BagData::instance().getItemNum(goods::TransferGold)));
    // Puts the label to the left of the number, which ends at the right edge of its field. With
    // the field at 100 and 120 wide, a number 50 wide and a label 40 wide, the label starts at 116
    // and ends at 156, 14 before the number at 170.
    label.setX(money.x() + money.width() - money.textWidth() - gap - label.textWidth());
}

void SuperLeagueTransfeControl::showMarket() {
    showMoney();
    const wire::TransfeInfoRspMsg* market = TransferData::instance().info();
    if (!market) {
        light(0);
        return showOffer();
    }
    text("btnRef/txtRefMoney").setText(std::to_string(market->gold()));
    text("txtRPDetail").setText(fmt::format("刷新增加出现S级{}%的几率", market->incrate()));
    text("txtRefNum").setText(std::to_string(market->refresh_count()));
    btnRef_.setUsable(market->refresh_count() > 0);
    showChance(std::clamp(market->nowrate(), 0, 100));
    // The list must be updated before showOffer(), which reads the selected offer from it.
    offers_.update({market->shop_info().begin(), market->shop_info().end()});
    showOffer();
}

// One lamp per ten percent. New ones flicker twice.
void SuperLeagueTransfeControl::showChance(int percent) {
    constexpr int flickers = 4;
    text("txtRPRadio").setText(fmt::format("{}%", percent));
    const float lamps = float(percent * int(chanceLamps)) / 100;
    // Other updates of the market come through here with the same percentage. Returning early lets
    // a flicker that is under way finish.
    if (chance_ == percent) return;
    // The first showing has no earlier value, so the new one stands in for it and nothing
    // flickers.
    const int before = std::exchange(chance_, percent).value_or(percent);
    // Changes still pending from an earlier rise would otherwise overwrite the new state.
    flickering_.end();
    light(lamps);
    if (before >= percent) return;
    // After a rise from 30 to 45 percent, the lamps show 3 at 90 ms, 4.5 at 180, 3 at 270 and 4.5
    // at 360. The number of changes must be even, so that the last one leaves the new state.
    for (int i = 0; i < flickers; ++i)
        rt::frames().after(flickering_, flicker * (i + 1), [this, lamps, before, i] {
            light(i % 2 == 0 ? float(before * int(chanceLamps)) / 100 : lamps);
        });
}

void SuperLeagueTransfeControl::light(float lamps) {
    // A value of 3.5 lights lamps 0 to 2 fully and lamp 3 by half, and leaves the rest dark.
    for (std::size_t i = 0; i < chanceLamps; ++i)
        part(fmt::format("lamp{}", i)).setAlpha(std::clamp(lamps - float(i), 0.f, 1.f));
}

void SuperLeagueTransfeControl::showOffer() {
    if (table_.isTalking()) return;  // the table shows the result first
    const Offer* offer = offers_.selected();
    const auto* player = offer ? PlayerConfig::instance().getPlayerConfig(offer->player_id()) : nullptr;
    part("offer").setVisible(player);
    // The countdown may belong to the offer selected before and would go on writing its time into
    // the field.
    cooling_.stop();
    if (!player) return table_.seat(nullptr, TransferTable::Stamp::None);
    // A state that is neither open nor refused is shown as signed.
    const bool open = offer->statu() == TransferData::Open, refused = offer->statu() == TransferData::Refused;
    table_.seat(player, open      ? TransferTable::Stamp::None
                        : refused ? TransferTable::Stamp::Failed
                                  : TransferTable::Stamp::Signed);
    btnTalk_.setVisible(open);
    part("offer/mcTime").setVisible(refused);
    text("offer/txtDetail")
        .setMarkup(open      ? getString(2080002, player->name, offer->max_price())
                   : refused ? getString(2080004, player->name)
                             : getString(2080006, player->name));
    showPlayer(*player);
    // The range is set before the number, which has to lie within the limits of this offer and not
    // those of the previous one. Bidding starts at the highest price.
    price_.setRange(offer->min_price(), offer->max_price());
    price_.setNum(offer->max_price());
    table_.showPrice(price_.num(), price_.minNum(), price_.maxNum());
    // Must stay last: if the waiting time is already over, coolDown() draws the market again and
    // so enters this method anew.
    if (refused) coolDown(*offer);
}

void SuperLeagueTransfeControl::showPlayer(const PlayerConfigInfo& player) {
    constexpr float gap = 8;
    constexpr int gradeA = 5, gradeS = 6;  // frames for players without a title
    clip("offer/plate/mcPosition").gotoAndStop(player.pos);
    rt::TextField& name = text("offer/plate/txtName");
    name.setText(player.name);
    // `at` is the left edge of the next sign. With the name at 20 and its text 60 wide, the title
    // goes to 88; if the title is 40 wide, the power follows at 136, and without a title it takes
    // the 88.
    float at = name.x() + name.textWidth() + gap;
    rt::Clip& title = clip("offer/plate/mcMaxQuality");
    title.setVisible(player.quality >= quality::purple);
    title.gotoAndStop(player.famous > 0 ? player.famous : player.quality >= quality::golden ? gradeS : gradeA);
    title.setX(at);
    if (title.visible()) at += title.width() + gap;
    part("offer/plate/power").setX(at);
    text("offer/plate/txtFight").setX(at + part("offer/plate/power").width() + gap / 2);
    // The power is worked out for a player built from the configuration id alone, set against the
    // current lineup.
    text("offer/plate/txtFight")
        .setText(std::to_string(
            FightCapacityUtil::playerFightPower(PlayerInfo(player.configId), FormationData::instance().lineup())));
    // No value hides the collection mark altogether; otherwise the value picks the text.
    const std::optional<bool> activated = GatherModel::instance().isActivated(player.configId);
    part("offer/plate/collection").setVisible(activated.has_value());
    text("offer/plate/collection/txtJH").setText(activated.value_or(false) ? "已激活" : "未激活");
}

// When the countdown ends, the player can be made another offer.
void SuperLeagueTransfeControl::coolDown(const Offer& offer) {
    // Captures the grid and not the offer, because the offer lies in the list that showMarket()
    // replaces.
    const auto tell = [this, grid = offer.grid()](std::int64_t left) {
        text("offer/mcTime/txtTime").setText(DateUtil::formatSeconds(double(left)));
        if (left > 0) return;
        // This must take the offer out of its refused state, or showMarket() would lead straight
        // back here without end.
        TransferData::instance().reopen(grid);
        showMarket();
    };
    const std::int64_t left = DateUtil::remainingSeconds(offer.cool_time());
    // Started before the direct call below, which fills in the time at once. If no time is left,
    // that call redraws the offer and so stops this countdown; the other way round it would be
    // started after the redraw.
    cooling_.start(double(left), tell);
    tell(left);
}

void SuperLeagueTransfeControl::bid() {
    const Offer* offer = offers_.selected();
    if (!offer || table_.isTalking()) return;
    // Taken before the request is sent, so that gains arriving with the answer don't give the
    // result away.
    gainsHold_ = Gains::instance().hold();
    table_.push();
    btnTalk_.setVisible(false);
    // The price is read before the answer, and success needs nothing here, as the verdict comes
    // through tell(). Bound to scope_ and not to openScope_, so a failure is handled even after
    // the screen was closed.
    TransferData::instance().offer(offer->grid(), price_.num(), rt::bound(scope_, [this](Outcome outcome) {
                                       if (outcome.succeeded()) return;
                                       // The table has to rest before showMarket(), since
                                       // showOffer() returns early while it is talking.
                                       table_.rest();
                                       gainsHold_.reset();
                                       showMarket();
                                   }));
}

void SuperLeagueTransfeControl::tell(std::int32_t grid, bool isAgreed) {
    const int index = offers_.indexOf(grid);
    // Looked up before the table acts, as the list may have changed by the time the report is
    // shown. The pointer leads into the configuration and not into the list.
    const auto* player = index < 0 ? nullptr : PlayerConfig::instance().getPlayerConfig(offers_[index].player_id());
    // Closes the bid. The gains are released even if the screen is no longer shown; the redraw and
    // the message need it to be visible.
    const auto end = [this, isAgreed] {
        gainsHold_.reset();
        if (!isShown()) return;
        showMarket();
        if (!isAgreed) SimpleTips::showTips("谈判失败!");
    };
    table_.decide(isAgreed, [this, isAgreed, player, end] {
        // If the offer is no longer listed or its player is unknown, the report is left out and
        // the bid is closed directly. Otherwise the report receives `end` to call.
        player ? report_.show(getString(isAgreed ? 2080005 : 2080004, player->name), end) : end();
    });
}

const ModuleClass<SuperLeagueTransfeControl> transfers("SuperLeagueTransfeControl");

}  // namespace
}  // namespace korvale
