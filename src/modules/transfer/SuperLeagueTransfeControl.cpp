#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/bags/Gains.h"
#include "data/collection/GatherModel.h"
#include "data/league/TransferData.h"
#include "data/squad/FormationData.h"
#include "modules/transfer/TransfeReportAnimPanel.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/control/HNumberStepper.h"
#include "ui/util/Countdown.h"
#include "ui/util/DateUtil.h"

#include <memory>
#include <utility>

namespace korvale {
namespace {

using Offer = wire::TransfeShopMsg;
constexpr int bidStep = 10;

// The screen of the super league's transfer market: a few players, and what each may cost.
class SuperLeagueTransfeControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueTransfeControl(ModuleSetup setup);

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override;

    void showMoney();
    void showMarket();
    void showOffer();
    void coolDown(const Offer& offer);
    void bid();
    void tell(std::int32_t grid, bool isAgreed);

    ScrollList<ItemCell, Offer, &Offer::grid> offers_;
    PlayerAvatarCard card_;
    HNumberStepper price_{clip("offer/mcStep")};
    HButton btnRef_{clip("btnRef")}, btnTalk_{clip("offer/btnTalk")}, btnDetail_{clip("offer/btnDetail")};
    const float fullBar_ = part("mcRadio").width();
    Countdown cooling_;
    Gains::Hold held_;  // until the result has been told
    TransfeReportAnimPanel report_;
};

SuperLeagueTransfeControl::SuperLeagueTransfeControl(ModuleSetup setup)
    : FullScreenModuleControl(std::move(setup)),
      offers_(clip("mcContent"), {.colNum = 3, .padding = 24}, [](ItemCell& cell, const Offer& offer, ListPlace place) {
          const auto* player = PlayerConfig::instance().getPlayerConfig(offer.player_id());
          CellLook look = player ? playerLook(*player) : CellLook();
          if (offer.statu() == TransferData::Agreed) look.mark = CellMark::Taken;
          look.owned = offer.statu() != TransferData::Refused;
          cell.show(look);
          cell.setSelected(place.selected);
      }) {
    card_.showLights = true;
    card_.placeIn(clip("offer/avatarHolder"));
    price_.setStep(bidStep);
    offers_.clicked.connect(scope_, [this](int) { showOffer(); });
    btnRef_.clicked.connect(scope_, [] { TransferData::instance().refresh(); });
    btnTalk_.clicked.connect(scope_, [this] { bid(); });
    btnDetail_.clicked.connect(scope_, [this] {
        if (const Offer* offer = offers_.selected()) leaveFor(ModuleIds::PlayerDetailModule, offer->player_id());
    });
}

void SuperLeagueTransfeControl::onOpen() {
    TransferNotifier& market = TransferNotifier::e();
    market.onUpdateTransfe.connect(onStage_, [this] { showMarket(); });
    market.onUpdateTransfeOffer.connect(onStage_, [this](std::int32_t grid, bool agreed) { tell(grid, agreed); });
    BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t) { showMoney(); });
    onStage_.atEnd([this] { held_.reset(); });
    TransferData::instance().requestInfo();
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::TRANSFE, "");
    showMarket();
}

void SuperLeagueTransfeControl::showMoney() {
    text("txtMoney").setText(std::to_string(BagData::instance().getItemNum(goods::TransferGold)));
}

void SuperLeagueTransfeControl::showMarket() {
    showMoney();
    const wire::TransfeInfoRspMsg* market = TransferData::instance().info();
    part("offer").setVisible(market && market->shop_info_size() > 0);
    if (!market) return;
    text("txtRefMoney").setText(std::to_string(market->gold()));
    text("txtRPDetail").setText(fmt::format("刷新增加出现S级{}%的几率", market->incrate()));
    text("txtRefNum").setText(std::to_string(market->refresh_count()));
    text("txtRPRadio").setText(fmt::format("{}%", market->nowrate()));
    part("mcRadio").setWidth(fullBar_ * float(std::clamp(market->nowrate(), 0, 100)) / 100);
    offers_.update({market->shop_info().begin(), market->shop_info().end()});
    showOffer();
}

void SuperLeagueTransfeControl::showOffer() {
    const Offer* offer = offers_.selected();
    const auto* config = offer ? PlayerConfig::instance().getPlayerConfig(offer->player_id()) : nullptr;
    part("offer").setVisible(config);
    if (!config) return;
    card_.show(PlayerInfo(config->configId), FormationData::instance().lineup());
    const bool open = offer->statu() == TransferData::Open, refused = offer->statu() == TransferData::Refused;
    price_.setVisible(open);
    part("offer/txtPrice").setVisible(open);
    btnTalk_.setVisible(open);
    part("offer/mcTime").setVisible(refused);
    const std::string& name = config->name;
    text("offer/txtDetail")
        .setMarkup(open      ? getString(2080002, name, offer->max_price())
                   : refused ? getString(2080004, name)
                             : getString(2080006, name));
    const std::optional<bool> activated = GatherModel::instance().isActivated(config->configId);
    part("offer/collection").setVisible(activated.has_value());
    text("offer/collection/txtJH").setText(activated.value_or(false) ? "已激活" : "未激活");
    price_.setRange(offer->min_price(), offer->max_price());
    price_.setNum(offer->max_price());
    cooling_.stop();
    if (refused) coolDown(*offer);
}

// When his time has passed he talks again.
void SuperLeagueTransfeControl::coolDown(const Offer& offer) {
    const auto tell = [this, grid = offer.grid()](std::int64_t left) {
        text("offer/mcTime/txtTime").setText(DateUtil::formatSeconds(double(left)));
        if (left > 0) return;
        TransferData::instance().reopen(grid);
        showMarket();
    };
    const std::int64_t left = DateUtil::remainingSeconds(offer.cool_time());
    cooling_.start(double(left), tell);
    tell(left);
}

void SuperLeagueTransfeControl::bid() {
    const Offer* offer = offers_.selected();
    if (!offer) return;
    held_ = Gains::instance().hold();
    TransferData::instance().offer(offer->grid(), price_.num(), rt::bound(scope_, [this](std::int32_t errCode) {
                                       if (errCode != 0) held_.reset();
                                   }));
}

void SuperLeagueTransfeControl::tell(std::int32_t grid, bool isAgreed) {
    const int index = offers_.indexOf(grid);
    const auto* player = index < 0 ? nullptr : PlayerConfig::instance().getPlayerConfig(offers_[index].player_id());
    const std::string joined = player ? getString(2080005, player->name) : "";
    report_.show(isAgreed, [this, isAgreed, joined] {
        held_.reset();
        isAgreed ? SimpleTips::showTips(joined) : SimpleTips::showTips("谈判失败!");
        showMarket();
    });
}

const ModuleClass<SuperLeagueTransfeControl> transfers("SuperLeagueTransfeControl");

}  // namespace
}  // namespace korvale
