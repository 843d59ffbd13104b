/*
 * Runs the shop screen: tabs switch between two shelves and the player market, and buttons lead on
 * to other modules. The constructor connects signals once; onOpen() then selects a tab, whose
 * change handler showTab() closes the other panels and opens the chosen one. Panels report new
 * goods through `renewed`, which makes the awning swing. When the screen closes, the panels are
 * closed with it.
 */
#include "data/AnalyticsEventId.h"
#include "data/Functions.h"
#include "data/UsageNotifier.h"
#include "engine/Design.h"
#include "modules/store/ContractStorePanel.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Skin.h"
#include "ui/Screens.h"
#include "ui/control/LevelLockButton.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

// An offer on a shelf, with its price tag.
class ShelfCell : public GoodsPriceCell {
public:
    ShelfCell() : GoodsPriceCell("assets.store.PriceItem") {}

    void show(const ShopGoodsInfo& goods) {
        GoodsPriceCell::show(goods);
        // Centres the price below the item.
        constexpr float cell = 133, coin = 36;
        // Coin and text are centred as one block, so this has to follow show(), which sets the
        // text. With a text 47 wide, left is (133 - 36 - 47) / 2 = 25: the coin starts at 25 and
        // the text runs from 61 to 108.
        rt::TextField& cost = price_.text("costValueTxt");
        const float left = (cell - coin - cost.textWidth()) / 2;
        price_.part("mcMoney").setX(left);
        cost.setX(left + coin);
    }
};

// A section of the shelf with an offer.
class ShelfRow final : public GoodsRow {
public:
    ShelfRow() : GoodsRow("assets.store.ShelfItem") {
        constexpr rt::Point size{226, 224};
        constexpr float cellWidth = 133, cellScale = 1.1f;
        const float growth = tabletGrowth();
        setSize(size.x, size.y * growth);
        part("shelf").setScale(1, growth);
        rt::Clip& holder = clip("cell");
        // Only the height of the row grows, so the larger cell must be centred again in the fixed
        // width. At growth 1 the cell is 146.3 wide and starts at 39.85; at 1.42 it is about 207.7
        // wide and starts near 9.1.
        holder.setPosition((size.x - cellWidth * cellScale * growth) / 2, holder.y() * growth);
        holder.setScale(cellScale * growth);
        holder.setInteractiveChildren(false);  // the whole row is the touch target
        cell_.placeIn(holder);
    }

    void show(const ShopGoodsInfo& goods, bool) override { cell_.show(goods); }

private:
    // Two rows fill the height of a tablet, too.
    static float tabletGrowth() {
        constexpr float largest = 1.42f;
        const LayerFit fit = fitLayers(rt::stage().stageWidth(), rt::stage().stageHeight());
        // Runs evenly from 1 at tallness 0 to 1.42 at tallness 1; a tallness of 0.5 gives 1.21.
        return 1 + (largest - 1) * rt::tallness(fit.offset.y / fit.scale.y);
    }

    ShelfCell cell_;
};

std::unique_ptr<GoodsRow> shelfRow() {
    return std::make_unique<ShelfRow>();
}

// The three shops, under one awning.
class StoreControl final : public OpenedWith<SystemOpenData, FullScreenModuleControl> {
public:
    explicit StoreControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        tabs_.changed.connect(scope_, [this](int tab) { showTab(std::size_t(tab)); });
        bagBtn_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::BagModule); });
        market_.toRecovery.connect(scope_, [this] { leaveFor(ModuleIds::RecoveryModule); });
        for (StoreGoodsPanel* panel : panels_) panel->renewed.connect(scope_, [this] { swing(); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        openScope_.atEnd([this] {
            for (StoreGoodsPanel* panel : panels_) panel->close();
        });
        // The requested tab counts only on a fresh opening. A player who comes back finds the tab
        // he left, and a negative selection becomes the first tab.
        tabs_.select(data() && !returning() ? data()->tab : std::max(0, tabs_.selected()));
    }

    void showTab(std::size_t tab) {
        constexpr std::array titles{"普通商城", "道具商城", "球员市场"};
        // Titles, tabs and panels_ share one order, so a new shop has to take the same place in
        // each.
        if (!isShown()) return;
        for (StoreGoodsPanel* panel : panels_)
            if (panel != panels_.at(tab)) panel->close();
        panels_[tab]->open();
        text("txtName").setText(titles[tab]);
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SHOP_PANEL, titles[tab]);
    }

    // The awning swings when a shop has new goods.
    void swing() {
        constexpr double halfSwing = 0.15, allSwings = 0.6;
        constexpr float depth = 4;
        rt::Clip& awning = clip("awning");
        for (const auto& scallop : awning.children()) {
            // The wave runs along the awning by x. A scallop halfway along starts after 0.15 s and
            // is back up at 0.45 s; one at the far edge would start at 0.3 s and end at 0.6 s.
            const double delay = double(scallop->x() / awning.width()) * (allSwings - 2 * halfSwing);
            // Tied to openScope_, so the movement ends when the screen closes.
            rt::tweens().to(openScope_, *scallop, halfSwing, {{rt::Property::Y, depth}},
                            {.delay = rt::Seconds(delay), .onEnd = [this, scallop] {
                                 rt::tweens().to(openScope_, *scallop, halfSwing, {{rt::Property::Y, 0}});
                             }});
        }
    }

    TabBar tabs_{clip("tabBtns")};
    HButton bagBtn_{clip("bagBtn")};
    LevelLockButton lock_{clip("lockBtn2"), functions::playerMarket, {0, 30}};
    // Nothing stays selected on these shelves: a click goes to the base choose(), which asks for
    // the quantity at once.
    StoreGoodsPanel normal_{clip("normalStore"), ShopType::NORMAL, {.colNum = 5, .selectable = false}, shelfRow},
        tools_{clip("cnormalStore"), ShopType::C_NORMAL, {.colNum = 5, .selectable = false}, shelfRow};
    ContractStorePanel market_{clip("contractStore")};
    const std::array<StoreGoodsPanel*, 3> panels_{&normal_, &tools_, &market_};
};

// Nothing here refers to this object again; it exists for what its constructor does with the class
// and its name at program start.
const ModuleClass<StoreControl> store("StoreControl");

}  // namespace
}  // namespace korvale
