/*
 * Lets the player fill the bench and shows which bonds and strength it brings. The lineup lives in
 * draft_; showBench passes its bench through bench_, which settles who sits where, into the slot
 * list, and then redraws the totals and the bond blocks. A tap leads by way of the card or the
 * selection to change, which alters only the draft, and the draft's changed signal brings control
 * back to showBench.
 */
#include "data/squad/FightCapacityUtil.h"
#include "data/tables/squad/FetterConfig.h"
#include "modules/lineup/BenchSlots.h"
#include "modules/lineup/CheckFieldPlayerPanel.h"
#include "modules/lineup/FetterTargetDescView.h"
#include "modules/lineup/LineupChoices.h"
#include "modules/lineup/PlayerSelectPanel.h"
#include "runtime/text/TextField.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/list/ListView.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr float blockGap = 12;  // between the bonds of two players
constexpr const char* blocks = "blocks";

// openLevel is 0 for an empty place that is already open, and otherwise the level that opens it.
void fillSlot(ItemCell& cell, const BenchSlotData& slot) {
    if (!slot.player) return cell.showPlace(slot.openLevel);
    CellLook look = playerLook(*slot.player);
    look.vitality = slot.vitality;
    cell.show(look);
}

// The screen of the substitutes. They don't play, but complete bonds and add part of their strength to the team. Opened
// with `true`, it shows the bench of the super league.
class BenchPlayerControl final : public OpenedWith<bool, FullScreenModuleControl> {
public:
    explicit BenchPlayerControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        slots_.clicked.connect(scope_, [this](int index) { tap(index); });
        slots_.layoutChanged.connect(scope_, [this] {
            if (const ItemCell* first = slots_.rowAt(0)) triggerGuide(GuideTrigger::Bench, first->content());
        });
        helpBtn_.clicked.connect(scope_, [this] { showHelp(true); });
        closeHelpBtn_.clicked.connect(scope_, [this] { showHelp(false); });
        rt::Clip& fetterHolder = clip("container/fetterListHolder");
        fetterHolder.add(fetters_.view().shared_from_this());
        // designSize is a copy from construction, so each change starts from it: at a height of
        // 400, extra heights of 60 and then 30 give 460 and 430, not 490.
        fetterHolder.extraHeightChanged.connect(scope_, [this, designSize = fetters_.viewport()](float by) {
            fetters_.setViewport(designSize + rt::Point{0, by});
        });
        // index points into gaining_, so that list must be set before the rows built from it.
        fetters_.registerRow<FetterTargetDescView>(blocks, [this](FetterTargetDescView& block, int index) {
            block.show(*gaining_[std::size_t(index)], draft_->serverLineup());
        });
    }

private:
    std::string_view background() const override { return "team"; }

    void onOpen() override {
        draft_.emplace(data().value_or(false));
        draft_->changed.connect(openScope_, [this] { showBench(); });
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showBench(); });
        // Clears what the last opening left, which may have been the other bench. gaining_ and the
        // rows go together: if only the rows were emptied, showFetters could take the players as
        // unchanged and build none.
        bench_ = {};
        gaining_.clear();
        fetters_.setRows({});
        showHelp(false);
        showBench();
    }

    void showHelp(bool help) {
        part("container").setVisible(!help);
        part("helpPanel").setVisible(help);
    }

    void showBench() {
        bench_.take(draft_->bench());
        slots_.update(bench_.slots(UserData::instance().userInfo.lv(), draft_->isSuperLeague()));
        const LineupInfo& lineup = draft_->serverLineup();
        const auto write = [this](const char* field, std::int64_t number) {
            text(fmt::format("container/activeCountTxt/{}", field)).setText(std::to_string(number));
        };
        write("countTxt", std::int64_t(lineup.activeFetters().size()));
        write("fetterPowerTxt", FightCapacityUtil::fetterFightPower(lineup));
        write("benchPowerTxt", FightCapacityUtil::benchFightPower(lineup, lineup.isSuperLeague()));
        showFetters(lineup);
    }

    // Shows a block for each field player with bonds, the best player first.
    void showFetters(const LineupInfo& lineup) {
        // Gives 0 for an empty place, so the erase below also removes the null players that the
        // sort would dereference.
        const auto fettersOf = [](const PlayerPtr& player) {
            return player ? FetterConfig::instance().getPlayerFetters(player->srcID, true).size() : 0;
        };
        std::vector<PlayerPtr> players(lineup.players.begin(), lineup.players.end());
        std::erase_if(players, [&](const PlayerPtr& player) { return fettersOf(player) == 0; });
        // Negating puts high quality first: quality 5 with srcID 900 comes before quality 4 with
        // srcID 100. Equal quality goes by the lower srcID.
        std::ranges::sort(players, {},
                          [](const PlayerPtr& player) { return std::pair(-player->config.quality, player->srcID); });
        // Stores the new list and compares it with the old one by pointer and order. If they
        // match, the row heights still hold and only the contents are redrawn.
        if (std::exchange(gaining_, players) == players) return fetters_.refreshRows();
        std::vector<ListView::Row> rows;
        for (const PlayerPtr& player : players)
            rows.push_back({FetterTargetDescView::lengthOf(fettersOf(player)) + blockGap, blocks});
        fetters_.setRows(std::move(rows));
    }

    void tap(int index) {
        const BenchSlotData slot = slots_[index];
        // Noted before any choice, so that a player picked afterwards lands in the tapped place.
        bench_.prefer(std::size_t(index));
        if (slot.openLevel > 0) return SimpleTips::showTips(fmt::format("{}级解锁", slot.openLevel));
        if (!slot.player) return choose(nullptr);
        if (!card_) card_.emplace(std::array<std::string_view, 2>{"替 换", "下 场"});
        // Holds its own PlayerPtr, since the bench may change while the card is open.
        card_->show(*slot.player, draft_->serverLineup(), [this, player = slot.player](int button) {
            if (button == 0)
                choose(player);
            else
                change(player, nullptr);
        });
    }

    void choose(const PlayerPtr& out) {
        if (!select_) select_.emplace();
        select_->choose(LineupChoices::forBench(*draft_, out.get()), out.get(), draft_->serverLineup(),
                        [this, out](const PlayerPtr& in) { change(out, in); });
    }

    // A null out only adds and a null in only removes. Swapping B for D turns A, B, C into A, C,
    // D, yet D appears in B's place, because tap made that the preferred one.
    void change(const PlayerPtr& out, const PlayerPtr& in) {
        std::vector<PlayerPtr> bench = draft_->bench();
        std::erase(bench, out);
        if (in) bench.push_back(in);
        draft_->change(draft_->players(), bench, draft_->formID(), {}, draft_->serverLineup().tacticsId);
    }

    std::optional<LineupDraft> draft_;
    BenchSlots bench_;
    ScrollList<ItemCell, BenchSlotData, &BenchSlotData::index> slots_{
        clip("container/listHolder"), {.colNum = 2, .padding = 17, .selectable = false}, fillSlot};
    std::vector<PlayerPtr> gaining_;  // with bonds, best first
    ListView fetters_{{clip("container/fetterListHolder").width(), clip("container/fetterListHolder").height()}};
    HButton helpBtn_{clip("container/helpBtn")}, closeHelpBtn_{clip("helpPanel/closeBtn")};
    std::optional<CheckFieldPlayerPanel> card_;
    std::optional<PlayerSelectPanel> select_;
};

const ModuleClass<BenchPlayerControl> bench("BenchPlayerControl");

}  // namespace
}  // namespace korvale
