/*
 * Shows one kind of bag content at a time and lets the user sell, use or combine entries and buy
 * more room. Players and gear share a list with multiple selection, items and pieces one with
 * single selection; list() gives the one that belongs to kind_. Changes of the bag end in
 * refresh(), which updates that list first and then the detail view and the capacity, since both
 * read from it. Orders go to BagData with answers bound to openScope_. After a sale, the old cell
 * positions must be stored before the refresh, because closeGaps() animates the cells from there.
 */
#include "data/ErrorCodes.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/badges/CounterManager.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/shop/ScoutData.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/user/UserData.h"
#include "modules/bag/BagItemDetail.h"
#include "modules/bag/BagZip.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/SelectButton.h"
#include "ui/control/TabBar.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/list/ScrollList.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/rewards/RewardPanels.h"
#include "ui/tips/CountPanel.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

#include <array>
#include <map>
#include <numeric>

namespace korvale {
namespace {

constexpr std::array tabNames{"球员", "装备", "道具", "碎片"};

// Items that are used on other screens. "使用" only shows a message for them, without asking for a number.
bool isUsedElsewhere(std::int32_t item) {
    constexpr std::array things{goods::ChestKey,      goods::StarCard,     goods::StageCard,   goods::LadderDareTicket,
                                goods::FormationPlan, goods::TrainingBook, goods::TacticsBook, goods::EquipScrap,
                                goods::SilverSeal,    goods::GoldenSeal};
    constexpr std::int32_t journeyTickets = 5;
    // The journey tickets have five consecutive ids, so an offset of 0 to 4 is a ticket, while 5
    // or a negative one isn't.
    const std::int32_t ticket = item - goods::JourneyTicket;
    return std::ranges::count(things, item) || (ticket >= 0 && ticket < journeyTickets);
}

// Text about missing pieces of a player: how many universal ones can replace them, or how many are missing even then.
std::string missingPiecesText(const ChipConfigInfo& chip, std::uint32_t held) {
    const std::int32_t missing = chip.missing(std::int32_t(held));
    if (missing == 0) return "";
    const std::uint32_t owned = BagData::instance().getItemNum(goods::UniversalChip);
    // Universal pieces beyond maxUniversal don't count. The minimum is taken before the cast, so
    // the cast only sees a number within that limit.
    const auto universal = std::int32_t(std::min<std::uint32_t>(owned, ChipConfigInfo::maxUniversal));
    // With 12 missing and 20 usable universal pieces, the text asks for 12 of them. With only 5
    // usable, the line below reports 12 - 5 = 7 still missing.
    if (missing <= universal) return fmt::format("，再用{}个万能碎片", highlight(missing));
    return fmt::format("，{}还差{}个", universal > 0 ? "算上万能碎片" : "", highlight(missing - universal));
}

class BagCell final : public BaseView {
public:
    BagCell() : BaseView("assets.bag.Cell") {
        setSize(151, 144);
        cell_.placeIn(place_);
        // The parts inside take no taps of their own, so a tap counts for the whole cell.
        content().setInteractiveChildren(false);
    }

    void show(const BagEntry& entry, bool selected) {
        cell_.show(entry.look());
        cell_.setSelected(selected);
    }

    rt::Point middle() const { return place_.toStage({IconBitmap::fullWidth / 2, IconBitmap::fullHeight / 2}); }

    // Animates the cell from its former position, given relative to the current one.
    void moveUp(rt::Point away) {
        constexpr double closing = 0.2;
        // Only the inner clip is moved, so the place that the list gave to the cell stays
        // untouched. A cell that was 151 further right starts at home_.x + 151 and slides back to
        // home_.
        place_.setPosition(home_.x + away.x, home_.y + away.y);
        rt::tweens().to(scope_, place_, closing, {{rt::Property::X, home_.x}, {rt::Property::Y, home_.y}});
    }

private:
    rt::Clip& place_ = clip("cell");
    // Read once before any animation, so that a cell whose movement is interrupted still knows
    // where it belongs. It must be declared after place_.
    const rt::Point home_ = place_.position();
    ItemCell cell_;
};

using EntryList = ScrollList<BagCell, BagEntry, &BagEntry::id>;

void fillCell(BagCell& cell, const BagEntry& entry, ListRowState place) {
    cell.show(entry, place.selected);
}

// The bag screen, where unused players, gear and items are sold, used or combined.
class BagControl final : public FullScreenModuleControl {
public:
    explicit BagControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        tabs_.changed.connect(scope_, [this](int tab) { openTab(BagKind(tab)); });
        multiSelectList_.clicked.connect(scope_, [this](int index) { choose(index); });
        singleSelectList_.clicked.connect(scope_, [this](int) {
            flyToDetail();
            reportPieces(false);
        });
        for (EntryList* list : {&multiSelectList_, &singleSelectList_})
            list->layoutChanged.connect(scope_, [this, list] { closeGaps(*list); });
        autoSelect_.selectChanged.connect(scope_, [this](bool on) { selectCommon(on); });
        // Both buttons do the same; showDetail() shows the one that fits the current list.
        for (HButton* button : {&sellBtn_, &sellOneBtn_}) button->clicked.connect(scope_, [this] { sell(); });
        useBtn_.clicked.connect(scope_, [this] { use(); });
        numAddBtn_.clicked.connect(scope_, [this] { buyCapacity(); });
        storeBtn_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::StoreModule); });
        UIUtil::enlargeButton(numAddBtn_, {2, 2});
        CounterManager::instance().bindBadge(Badge::BAG, part("chipTag"));
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        // One action can change several bags. Putting the refresh off lets their notifications
        // share a single one.
        const auto changed = [this](std::int32_t) { refreshing_.callLater([this] { refresh(); }); };
        BagNotifier& notifier = BagNotifier::e();
        for (auto* bag : {&notifier.onUpdateItemBg, &notifier.onUpdatePlayerChipBag, &notifier.onUpdatePropBag})
            bag->connect(openScope_, changed);
        LineupNotifier::e().onChangeLineup.connect(openScope_, [changed](const LineupInfo&) { changed(0); });
        ResyncNotifier::e().onResynced.connect(openScope_, [this] { refresh(); });
        // A refresh that is still waiting must not run on a closed screen.
        openScope_.atEnd([this] { refreshing_.cancelCall(); });
        // On return, the tab is kept and only its content is renewed. Otherwise selecting the
        // first tab leads to openTab(), which fills the list.
        returning() ? refresh() : tabs_.select(int(BagKind::Player));
        triggerGuide(GuideTrigger::Bag, content());
    }

    bool isMany() const { return kind_ == BagKind::Player || kind_ == BagKind::Equip; }
    // kind_ decides which list this is, so it has to be set before the list is filled or read.
    EntryList& list() { return isMany() ? multiSelectList_ : singleSelectList_; }

    void openTab(BagKind kind) {
        kind_ = kind;
        multiSelectList_.setVisible(isMany());
        singleSelectList_.setVisible(!isMany());
        autoSelect_.setSelected(false);
        list().setData(bagEntries(kind_));
        // Gives the detail view something to show. isAutoSelected_ below marks this as the
        // screen's choice, which the first tap replaces.
        if (isMany() && list().count() > 0 && list().selection().empty()) list().selectIndex(0);
        isAutoSelected_ = true;
        showDetail();
        showCapacity();
        rt::frames().next(openScope_, [this] { reportPieces(kind_ == BagKind::Chip); });  // the cells exist by then
    }

    // The guide explains the pieces until one is tapped.
    void reportPieces(bool isNew) {
        // An empty list has no first cell, and then the guide isn't triggered at all.
        if (const BagCell* first = singleSelectList_.rowAt(0))
            triggerGuide(isNew ? GuideTrigger::BagPieces : GuideTrigger::Nothing, first->content());
    }

    // Updates the list in place. If the selected entry is gone, the next one is selected.
    void refresh() override {
        list().update(bagEntries(kind_));
        showDetail();
        showCapacity();
    }

    void showCapacity() {
        const std::int32_t capacity = UserData::instance().userInfo.bagCount(kind_);
        zip_.show(fmt::format("{}数量 :", tabNames[std::size_t(kind_)]), list().count(), capacity);
        // Compares the capacity the user has bought, not the number of entries, so the button also
        // shows while there is still room.
        numAddBtn_.setVisible(!BagCapacityConfig::instance().isAtMaxCapacity(capacity, kind_));
    }

    void showDetail() {
        const BagEntry* entry = list().selected();
        detail_.show(entry);

        const std::vector<BagEntry> chosen = list().selectedData();
        // The sum starts as a 64-bit number, which makes the whole addition 64-bit; a plain 0
        // would add up in int. Each entry counts with the price of one unit, even if it is a
        // stack.
        const std::int64_t price = std::accumulate(chosen.begin(), chosen.end(), std::int64_t(0),
                                                   [](auto sum, const BagEntry& e) { return sum + e.price(); });
        // In the list with multiple selection, anything chosen can be sold, even for 0. In the
        // other one, a price of 0 means that the entry can't be sold.
        const bool sells = isMany() ? !chosen.empty() : price > 0;
        text("sellTxt").setText(sells ? std::to_string(price) : entry ? "不可出售" : "0");
        // Only a selected entry that can't be sold hides the coin, and the text moves into its
        // place. Without an entry, the coin stays beside a "0".
        const bool isPriceless = entry && !sells;
        part("priceIcon").setVisible(!isPriceless);
        text("sellTxt").setX(part("priceIcon").x() + (isPriceless ? 0 : priceGap));
        for (HButton* button : {&sellBtn_, &sellOneBtn_}) button->setEnabled(sells);
        sellBtn_.setVisible(isMany());
        sellOneBtn_.setVisible(!isMany());
        autoSelect_.setVisible(isMany());
        useBtn_.setVisible(!isMany());
        // Enabled needs just an entry, while usable below also looks at what it is and what the
        // user owns. use() therefore has to cope with entries that aren't usable.
        useBtn_.setEnabled(entry != nullptr);
        useBtn_.setLabel(kind_ == BagKind::Chip ? "合 成" : "使用");
        useBtn_.setUsable(
            entry && (kind_ == BagKind::Chip ? seemsComplete(entry->goods) : !isUsedElsewhere(entry->goods.srcID)));
    }

    // Only decides how the button looks. compoundNow() asks canCompound() before anything is sent.
    // Pieces without a config are never complete.
    static bool seemsComplete(const GoodsInfo& pieces) {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(pieces.srcID);
        const BagData& bags = BagData::instance();
        return chip && bags.hasEnough(goods::Euro, chip->consumeEuro) &&
               chip->isWorthATry(pieces.num, bags.getItemNum(goods::UniversalChip));
    }

    // Moves the tapped entry from its cell to the detail view.
    void flyToDetail() {
        // The detail view must have the new entry before it flies in. A selected entry without a
        // cell is shown without the flight.
        showDetail();
        const BagCell* cell = list().rowAt(list().selectedIndex());
        if (cell) detail_.flyFrom(cell->middle());
    }

    // Stores the positions of the cells. After a sale, closeGaps() animates the remaining ones from there.
    void storePositions() {
        storedPositions_.clear();
        // Uses the id as the key, since the indices of the remaining entries change with the sale.
        // Entries without a cell at the moment are left out.
        for (int i = 0; i < list().count(); ++i)
            if (const BagCell* cell = list().rowAt(i)) storedPositions_[list()[i].id] = {cell->x(), cell->y()};
    }
    void closeGaps(EntryList& list) {
        // The layout also changes for other reasons than a sale; then nothing is stored and the
        // cells stay put.
        if (storedPositions_.empty()) return;
        // Empties the store, so that the cells are animated only once for a sale.
        const auto places = std::exchange(storedPositions_, {});
        for (int i = 0; i < list.count(); ++i) {
            BagCell* cell = list.rowAt(i);
            const auto before = cell ? places.find(list[i].id) : places.end();
            // A cell that was at x 302 and is now at 151 gets 151, the way back to its old place.
            // Entries that had no cell before the sale aren't animated.
            if (before != places.end()) cell->moveUp({before->second.x - cell->x(), before->second.y - cell->y()});
        }
    }

    // The first tap replaces the automatic selection, so that only entries chosen by the player are sold.
    void choose(int index) {
        // With entry 0 selected automatically, a tap on 3 leaves only 3 selected. A tap on 0
        // itself keeps it selected, though the list has just deselected it.
        if (std::exchange(isAutoSelected_, false)) {
            multiSelectList_.clearSelection();
            multiSelectList_.selectIndex(index);
        }
        // A tap that deselects an entry only updates the sum and the buttons, as there is nothing
        // to fly to the detail view.
        multiSelectList_.isIndexSelected(index) ? flyToDetail() : showDetail();
    }
    void selectCommon(bool common) {
        // An automatic selection counts as none here, otherwise a rare entry that the player never
        // tapped would be kept. commonSelection() then decides which of the manual ones stay.
        const std::vector<int> manual =
            std::exchange(isAutoSelected_, false) ? std::vector<int>() : multiSelectList_.selection();
        const std::vector<int> chosen = commonSelection(multiSelectList_.data(), manual, common);
        multiSelectList_.clearSelection();
        for (const int i : chosen) multiSelectList_.selectIndex(i);
        showDetail();
    }

    void sell() {
        std::vector<BagEntry> chosen = list().selectedData();
        if (chosen.empty()) return SimpleTips::showTips("未选中任何物品");
        // A stack goes to the panel for the number, which takes the place of the question below.
        if (!isMany() && chosen.front().goods.num > 1) return askHowManyToSell(chosen.front());
        std::vector<GoodsInfo> goods;
        // Collected over all chosen entries, so that a single question can give both reasons.
        bool isRare = false, isUpgraded = false;
        for (const BagEntry& entry : chosen) {
            goods.push_back(entry.goods);
            isRare |= entry.quality() >= BagEntry::rare;
            isUpgraded |= entry.isUpgraded();
        }
        std::string reason;
        if (isRare) reason = kind_ == BagKind::Chip ? "此碎片为稀有物品，" : "出售的物品中有稀有物品，";
        if (isUpgraded) reason += "其中有升过级的，出售不返还培养材料，";
        if (reason.empty()) return sellNow(goods);
        // The goods are copied into the callback, because the answer comes after this method has
        // returned. Button 1 is the second label; any other answer sells nothing.
        MsgBox::showMsgBox(openScope_, {.message = reason + "确认出售？", .buttonLabels = {"取 消", "确 认"}},
                           [this, goods](int button) {
                               if (button == 1) sellNow(goods);
                           });
    }
    void askHowManyToSell(const BagEntry& entry) {
        CountPanel::ask(openScope_,
                        {.action = "出售",
                         .goods = entry.goods.srcID,
                         .most = int(entry.goods.num),
                         .note = entry.heldText(),
                         .currency = goods::Euro,
                         .price = [each = entry.price()](int count) { return std::int64_t(count) * each; }},
                        [this, sold = entry.goods](int count) mutable {
                            sold.num = std::uint32_t(count);
                            sellNow({sold});
                            return true;
                        });
    }
    // Delays the message about the earned euro until the cells have moved.
    void sellNow(const std::vector<GoodsInfo>& goods) {
        // The message about the gains is held back as long as a copy of coins exists. The empty
        // callback below keeps one until closingDelay is over; after a failed sale, none is kept
        // any longer.
        const auto sold = [this, coins = Gains::instance().hold()](Outcome outcome) {
            if (!outcome.succeeded()) return;
            // refresh() selects another entry in place of the sold one. The player didn't choose
            // that, so the next tap has to replace it.
            isAutoSelected_ = true;
            autoSelect_.setSelected(false);
            // Must come before refresh(), which moves the cells.
            storePositions();
            refresh();
            rt::frames().after(openScope_, closingDelay, [coins] {});
        };
        BagData::instance().sell(goods, rt::bound(openScope_, sold));
    }

    void use() {
        const BagEntry* entry = list().selected();
        if (!entry) return;
        // Copied, because entry points into the list and the calls below may change its content.
        const GoodsInfo item = entry->goods;
        if (kind_ == BagKind::Chip) return compound(*entry);
        // Scout tickets are spent on the scout screen, and universal pieces lead to the tab where
        // they complete a player. Both are checked before the general cases, so that nothing is
        // used up here.
        if (std::ranges::count(ScoutData::prices, item.srcID, &ScoutData::Price::ticket))
            return leaveFor(ModuleIds::ScoutModule);
        if (item.srcID == goods::UniversalChip) return tabs_.select(int(BagKind::Chip));
        const ItemConfigInfo* config = ItemConfig::instance().getItemConfig(item.srcID);
        const bool isWorn = config && config->itemSonType();
        // No number is asked for if there is just one, if the item has an itemSonType(), or if it
        // is used on another screen.
        if (item.num <= 1 || isWorn || isUsedElsewhere(item.srcID)) return useNow(item.srcID, 1);
        CountPanel::ask(openScope_,
                        {.action = "使用", .goods = item.srcID, .most = int(item.num), .note = entry->heldText()},
                        [this, id = item.srcID](int count) {
                            useNow(id, count);
                            return true;
                        });
    }
    void useNow(std::int32_t itemId, int count) {
        BagData& bags = BagData::instance();
        // Stops at the first cost that the user can't pay and names it, so nothing is sent unless
        // all costs are covered. An item without a config gets a general name.
        for (const ConsumeVo& cost : bags.useCosts(itemId, count)) {
            if (bags.hasEnough(cost.id, cost.count)) continue;
            const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(cost.id);
            MsgBox::showMsgBox({.message = (item ? item->name : "物品") + " 数量不足"});
            return;
        }
        bags.useItem(itemId, count, rt::bound(openScope_, [this](Outcome outcome) {
                         if (outcome.succeeded()) refresh();
                     }));
    }

    void compound(const BagEntry& pieces) {
        const std::int32_t chipId = pieces.goods.srcID;
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(chipId);
        if (!chip) return;
        CountPanel::ask(
            openScope_,
            {.action = "合成",
             .goods = chipId,
             .note = pieces.heldText() + missingPiecesText(*chip, pieces.goods.num),
             .currency = goods::Euro,
             .price = [euro = chip->consumeEuro](int) { return std::int64_t(euro); },
             .isPaid = true,
             .guide = BagData::instance().canCompound(chipId) ? GuideTrigger::WholePlayer : GuideTrigger::Nothing},
            [this, chipId, euro = chip->consumeEuro](int) { return compoundNow(chipId, euro); });
    }
    bool compoundNow(std::int32_t chipId, std::int32_t euro) {
        BagData& bags = BagData::instance();
        // Checked again at this point, because the bag may have changed since the panel was
        // opened. Missing pieces are reported before missing euro, and false means that nothing
        // was sent.
        if (!bags.canCompound(chipId)) {
            SimpleTips::showTips("碎片不足");
            return false;
        }
        if (!bags.hasEnough(goods::Euro, euro)) {
            MsgBox::showErrorMsgBox(errors::NoEuro);
            return false;
        }
        bags.compoundPlayer(chipId, rt::bound(openScope_, [this](Outcome outcome) {
                                // Shows the message after the panel with the new player, which it would cover.
                                const auto tell = [] { SimpleTips::showTips("合成成功"); };
                                if (outcome.succeeded()) RewardPanels::instance().closed.once(openScope_, tell);
                                // Also runs after a failure, so that the list shows what the bag
                                // really holds.
                                refresh();
                            }));
        return true;
    }

    void buyCapacity() {
        const std::int32_t capacity = UserData::instance().userInfo.bagCount(kind_);
        const BagCapacityVo* step = BagCapacityConfig::instance().getNextCapacity(capacity, kind_);
        if (!step) return SimpleTips::showTips("背包容量已满!");
        const std::string question = fmt::format("是否花费{}增加{}个{}背包位置？",
                                                 colorText(fmt::format("{}钻石", step->consume), themeColour("hot")),
                                                 step->of(kind_) - capacity, tabNames[std::size_t(kind_)]);
        const auto bought = rt::bound(openScope_, [this](Outcome outcome) {
            if (!outcome.succeeded()) return;
            SimpleTips::showTips("增加背包容量成功!");
            showCapacity();
        });
        MsgBox::showMsgBox(openScope_, {.message = question, .buttonLabels = {"取 消", "确 定"}},
                           [kind = kind_, bought](int button) {
                               if (button == 1) BagData::instance().buyCapacity(kind, bought);
                           });
    }

    // Has to be longer than the 0.2 seconds that BagCell::moveUp() takes, or the message would
    // appear over moving cells.
    static constexpr rt::Millis closingDelay{400};
    static constexpr float priceGap = 38;

    BagKind kind_{};
    TabBar tabs_{clip("tabBtns")};
    BagItemDetail detail_{skin()};
    BagZip zip_{clip("zip")};
    SelectButton autoSelect_{clip("autoSelect")};
    HButton sellBtn_{clip("sellBtn")}, sellOneBtn_{clip("sellOneBtn")}, useBtn_{clip("useBtn")},
        numAddBtn_{clip("numAddBtn")}, storeBtn_{clip("storeBtn")};
    EntryList multiSelectList_{clip("manyHolder"), {.colNum = 5, .multiSelect = true}, fillCell};
    EntryList singleSelectList_{clip("oneHolder"), {.colNum = 5}, fillCell};
    bool isAutoSelected_ = true;                        // the selection was made by the screen, not by the player
    std::map<std::string, rt::Point> storedPositions_;  // cell positions before a sale
    CallLater refreshing_;
};

const ModuleClass<BagControl> bag("BagControl");

}  // namespace
}  // namespace korvale
