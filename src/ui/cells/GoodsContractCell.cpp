/*
 * Fills the cell of a transfer offer in two steps. The base class first draws the goods, the price
 * and the remaining purchases, then the texts of the price skin get the name, the owned number,
 * the club and the activation state. An offer is either a chip, which leads to its player through
 * the chip table, or is looked up as a player directly.
 */
#include "ui/cells/GoodsContractCell.h"

#include "data/Markup.h"
#include "data/bags/BagData.h"
#include "data/bags/ShopInfo.h"
#include "data/collection/GatherModel.h"
#include "data/squad/FormationData.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/TextField.h"

#include <algorithm>

namespace korvale {

namespace {

// In characters, not bytes. Five still fit uncut; from six on the name is cut with a limit of 4.
constexpr std::size_t longestTitle = 5;

// The number that the account owns; players aren't in the bags.
std::int64_t ownedCount(std::int32_t propId) {
    // Two squad members with this srcID and three of his experience cards give 5.
    if (!PropConfigUtil::isPlayer(propId)) return BagData::instance().getItemNum(propId);
    const FormationData& squad = FormationData::instance();
    return std::ranges::count(squad.players(), propId, [](auto& player) { return player->srcID; }) +
           squad.countExpCards(propId);
}

}  // namespace

void GoodsContractCell::show(const ShopGoodsInfo& goods) {
    CellLook look = offerLook(goods);
    look.name.clear();  // it stands beside
    GoodsPriceCell::show(goods, look);
    // Null for goods that aren't chips; the lines below use this to tell the two cases apart.
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(goods.propID);
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(chip ? chip->playerID : goods.propID);
    std::string held = std::to_string(ownedCount(goods.propID));
    // With 12 chips owned and 30 needed for the player, the text is "12/30".
    if (chip) held += fmt::format("/{}", chip->compoundCount);
    const std::string name = goods.propName();
    price_.text("nameTxt").setText(rt::utf8::length(name) > longestTitle ? rt::utf8::cut(name, 4) : name);
    price_.text("hasTxt").setText(held);
    price_.text("TeamTxt").setText(player ? player->clubName : "");
    std::string state;
    // Stays empty without a chip or without an answer from the model, which also clears the text
    // of the previous offer.
    if (const auto activated = chip ? GatherModel::instance().isActivated(chip->playerID) : std::nullopt)
        state = *activated ? highlight("已激活") : colorText("未激活", themeColour("text2"));
    price_.text("JHTxt").setMarkup(state);
}

}  // namespace korvale
