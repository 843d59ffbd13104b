#include "ui/cells/GoodsPriceCell.h"

#include "data/Markup.h"
#include "data/bags/BagData.h"
#include "data/bags/ShopInfo.h"
#include "data/squad/FormationData.h"
#include "data/tables/ChipConfig.h"
#include "data/tables/PlayerConfig.h"
#include "data/tables/PropConfigUtil.h"
#include "runtime/text/TextField.h"

#include <algorithm>

namespace korvale {

namespace {

enum class Mark { None, SoldOut, Limited, Recommended };  // frames of the price's mark

Mark markOf(const ShopGoodsInfo& goods) {
    if (goods.isSoldOut()) return Mark::SoldOut;
    return goods.isLimited ? Mark::Limited : goods.isRecommend ? Mark::Recommended : Mark::None;
}

// Players aren't in the bags.
std::int64_t ownedCount(std::int32_t propId) {
    if (!PropConfigUtil::isPlayer(propId)) return BagData::instance().getItemNum(propId);
    const FormationData& squad = FormationData::instance();
    return std::ranges::count(squad.players(), propId, [](auto& player) { return player->srcID; }) +
           squad.countExpCards(propId);
}

}  // namespace

std::string purchaseLimit(const ShopGoodsInfo& goods) {
    constexpr std::uint32_t yellow = 0xFBE102;
    if (goods.buyMaxTimes <= 0) return "";
    if (goods.isLimited) return "限购" + colorText("1", yellow) + "次";
    const std::int32_t left = std::max(0, goods.buyMaxTimes - goods.buyTimes);
    return "今日可买" + colorText(std::to_string(left), yellow) + "件";
}

GoodsPriceCell::GoodsPriceCell(Skin price) : price_(std::move(price)) {
    addChild(price_);
    setSize();
}

void GoodsPriceCell::show(const ShopGoodsInfo& goods) {
    CellLook look = awardLook(GoodsInfo(goods.propID, std::uint32_t(goods.propNum)));
    const bool plays = PropConfigUtil::isPlayer(goods.propID) && look.pos > 0;
    if (plays || PropConfigUtil::isEquip(goods.propID)) look.level = 1;
    look.owned = !goods.isSoldOut();
    ItemCell::show(look);

    money_.show(PropConfigUtil::getIconUrl(goods.payType));
    price_.text("costValueTxt").setText(std::to_string(goods.payValue()));
    price_.text("limitedTxt").setMarkup(purchaseLimit(goods));
    const Mark mark = markOf(goods);
    mark_.setVisible(mark != Mark::None);
    if (mark != Mark::None) mark_.gotoAndStop(int(mark));
}

void GoodsContractCell::show(const ShopGoodsInfo& goods, std::optional<bool> activated) {
    GoodsPriceCell::show(goods);
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(goods.propID);
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(chip ? chip->playerID : goods.propID);
    std::string held = std::to_string(ownedCount(goods.propID));
    if (chip) held += fmt::format("/{}", chip->compoundCount);
    price_.text("nameTxt").setText(goods.propName());
    price_.text("hasTxt").setText(held);
    price_.text("TeamTxt").setText(player ? player->clubName : "");
    rt::TextField& state = price_.text("JHTxt");
    state.setText(!activated ? "" : *activated ? "已激活" : "未激活");
    state.setTextColour(activated.value_or(false) ? 0xFCE203 : 0xCCCCCC);
}

}  // namespace korvale
