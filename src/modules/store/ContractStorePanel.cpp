/*
 * Sells players and pieces of players for contracts, and shows the contracts held and the
 * refreshes left. Each cell joins the offer with the player's data, the number owned and whether
 * he is activated. The panel redraws the contracts when the bag changes, but the refreshes every
 * second, because they return with time. Both run in open_, so they belong to one opening.
 */
#include "modules/store/ContractStorePanel.h"

#include "data/GradeColour.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/collection/GatherModel.h"
#include "data/squad/FormationData.h"
#include "data/tables/SmallTables.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/Frames.h"
#include "runtime/text/TextField.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// Returns the number owned by the account. Players are counted in the squad, because the bags don't contain them.
std::int64_t ownedCount(std::int32_t propId) {
    if (!PropConfigUtil::isPlayer(propId)) return BagData::instance().getItemNum(propId);
    const FormationData& squad = FormationData::instance();
    // Adds the squad members with this id to the cards counted by countExpCards; two members and
    // three cards give 5.
    return std::ranges::count(squad.players(), propId, [](auto& player) { return player->srcID; }) +
           squad.countExpCards(propId);
}

// A player, or pieces of one, for sale. Shows how many the club already has.
class GoodsContractCell final : public GoodsRow {
public:
    GoodsContractCell() : GoodsRow("assets.GoodsPriceItemContract") {
        setSize(394, 212);
        content().setInteractiveChildren(false);
    }

    void show(const ShopGoodsInfo& goods, bool) override {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(goods.propID);
        // A chip leads to its player, while another offer is looked up by its own id. The result
        // can be null, so each use below has a fallback.
        const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(chip ? chip->playerID : goods.propID);
        price_.show(goods);
        portrait_.show(PropConfigUtil::getIconUrl(goods.propID));
        part("light").setColour(rt::ColourTransform::tint(gradeColour(PropConfigUtil::getQuality(goods.propID))));
        position_.setVisible(player && player->pos > 0);
        if (player && player->pos > 0) position_.gotoAndStop(player->pos);
        part("piece").setVisible(goods.propNum > 1);
        text("piece/numTxt").setText(countText(std::uint32_t(goods.propNum)));

        text("nameTxt").setText(player ? player->name : goods.propName());
        text("TeamTxt").setText(player ? player->clubName : "");
        const std::int64_t owned = ownedCount(goods.propID);
        // A whole player shows a plain number. Pieces show the number owned against the number
        // needed: 3 of 10 appears as a highlighted 3/10, and from 10 on the text takes the colour
        // for success.
        text("hasTxt").setMarkup("拥有 " + (!chip ? highlight(owned)
                                            : owned < chip->compoundCount
                                                ? highlight(held(owned, *chip))
                                                : colorText(held(owned, *chip), themeColour("ok"))));
        std::string state;
        // Stays empty for an offer that isn't a chip or has no known activation. The text is set
        // even then, so nothing remains from goods shown in this cell before.
        if (const auto activated = chip ? GatherModel::instance().isActivated(chip->playerID) : std::nullopt)
            state = *activated ? highlight("已激活") : colorText("未激活", themeColour("warn"));
        text("JHTxt").setMarkup(state);
    }

private:
    static std::string held(std::int64_t owned, const ChipConfigInfo& chip) {
        return fmt::format("{}/{}", owned, chip.compoundCount);
    }

    rt::Clip& position_ = clip("posMark");
    PictureSlot portrait_{picture("man")};
    PriceTag price_{*this};
};

}  // namespace

ContractStorePanel::ContractStorePanel(Skin skin)
    : StoreGoodsPanel(std::move(skin), ShopType::C_CONTRACT, {.colNum = 3, .selectable = false},
                      [] { return std::make_unique<GoodsContractCell>(); }) {
    btnGo_.clicked.connect(scope_, [this] { toRecovery.emit(); });
}

void ContractStorePanel::onOpen() {
    BagNotifier::e().onUpdatePropBag.connect(open_, [this](std::int32_t) { showContracts(); });
    rt::frames().repeat(open_, std::chrono::seconds(1), [this] { showAllowance(); });
    showContracts();
    // Called directly as well, so that the texts don't wait for the timer.
    showAllowance();
}

void ContractStorePanel::showContracts() {
    text("txtContract").setText(std::to_string(BagData::instance().getItemNum(goods::ContractGold)));
}

void ContractStorePanel::showAllowance() {
    ShopData& shops = ShopData::instance();
    // Must come first, so that the counts read below include the refreshes regained by now.
    shops.regain();
    const std::int32_t most = AutoMaxCountConfig::instance().maxContract(), left = shops.freeRefreshTimes();
    text("txtCount").setText(fmt::format("{}/{}", left, most));
    text("txtDiamondCount").setText(std::to_string(shops.goldRefreshTimes()));
    const auto next = shops.nextFreeRefresh();
    // Shows the time until the allowance is full, not until the next refresh. With 7 of 10 left,
    // three are missing: the first comes at next and the other two take one contractTime each,
    // hence most - left - 1 = 2. Without a known next time the text is empty.
    text("txtFull").setText(
        left >= most ? "已满!"
        : next       ? DateUtil::formatRemaining(*next + AutoMaxCountConfig::contractTime * (most - left - 1))
                     : "");
    showRefreshCost();
}

}  // namespace korvale
