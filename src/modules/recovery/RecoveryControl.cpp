/*
 * Lets the user pick players or gear and either recycle up to four of them for goods or reset a
 * single one for a price. The tab sets the mode, and the rules for that mode decide between the
 * coach view and the single view. Changes to the selection go through choose(), which stores
 * places_ and redraws the view that fits. Recycling asks first, then sends the request and, on
 * success, plays the coach's departure while the gains are held back. While the screen is open,
 * team and gear notices empty the places whose entries no longer qualify.
 */
#include "data/Functions.h"
#include "data/Markup.h"
#include "data/bags/Gains.h"
#include "data/squad/FormationData.h"
#include "data/squad/Recycling.h"
#include "engine/GuideMaskShape.h"
#include "modules/recovery/RecoveryResultPanel.h"
#include "modules/recovery/RecoverySelectPanel.h"
#include "runtime/Frames.h"
#include "runtime/base/Contains.h"
#include "runtime/motion/Tweens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/cells/RecoverySlotCell.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/SystemOpenUtil.h"

#include <algorithm>
#include <array>
#include <memory>

namespace korvale {
namespace {

using Entries = std::vector<RecoveryEntry>;
constexpr std::size_t placeCount = 4;
// Place i is drawn at x = 79 + 231 * i, thus at 79, 310, 541 and 772.
constexpr float placeWidth = 231, firstPlace = 79, windowY = 49, holdY = 215;
// The coach rests at x 52; it leaves to 1400 and comes back from -1400, so it crosses the screen
// in one direction.
constexpr float coachX = 52, away = 1400;
constexpr double shutTime = 0.15, leaveTime = 0.8, comeTime = 0.6, stepIn = 0.1;

// The recycling screen. Recycled players and gear leave in a coach; reset ones are handled one at a time.
class RecoveryControl final : public FullScreenModuleControl {
public:
    explicit RecoveryControl(ModuleSetup setup);

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override;

    // Decides between the two views: a mode that takes one entry uses the single view, others the
    // coach.
    bool isSingle() const { return RecoveryRules::maxSelected(mode_) == 1; }
    Entries chosen() const;

    void begin(RecoveryMode mode);

    void choose(Entries entries);
    void removeInvalid();
    void remove(std::size_t place);
    void openSelection();
    void chooseFirst();
    void recycle();
    void reset();
    void leave(Gains::Hold yield);

    void showMoney();
    void showCoach();
    void showSingle();

    RecoveryMode mode_{};       // mode of the visible tab; the tab bar may already be ahead
    Entries places_;            // selected for this mode; a place may be empty
    bool isRecycling_ = false;  // a recycling request is pending
    TabBar tabs_{clip("mcTab")};
    HButton btnStore_{clip("btnStore")}, btnAuto_{clip("mcExecList/btnAuto")}, btnExec_{clip("mcExecList/btnExec")};
    HButton mcExec_{clip("near/mcExec")};
    std::array<RecoverySlotCell, placeCount> slots_;
    PlayerAvatarCard card_;
    ItemCell piece_;
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::id> yield_;
    RecoverySelectPanel select_;
    RecoveryResultPanel result_;
};

RecoveryControl::RecoveryControl(ModuleSetup setup)
    : FullScreenModuleControl(std::move(setup)),
      yield_(clip("near/mcAwardContent"),
             {.orientation = ListOptions::Orientation::Horizontal, .padding = 10, .selectable = false}, showAward) {
    tabs_.changed.connect(scope_, [this](int tab) { begin(RecoveryMode(tab)); });
    btnStore_.clicked.connect(scope_,
                              [] { SystemOpenUtil::openModule(functions::playerMarket, ModuleIds::RecoveryModule); });
    btnAuto_.clicked.connect(scope_, [this] { chooseFirst(); });
    btnExec_.clicked.connect(scope_, [this] { recycle(); });
    mcExec_.clicked.connect(scope_, [this] { reset(); });
    yield_.clicked.connect(scope_, [this](int index) { ItemTips::show(yield_[index].srcID); });
    clip("near/mcDefault").clicked.connect(scope_, [this](rt::PointerEvent&) { openSelection(); });
    clip("near/cardHolder").clicked.connect(scope_, [this](rt::PointerEvent&) { openSelection(); });

    for (std::size_t i = 0; i < placeCount; ++i) {
        slots_[i].content().setName(fmt::format("slot{}", i));
        slots_[i].placeIn(clip("coach/slots"));
        slots_[i].iconClicked.connect(scope_, [this] { openSelection(); });
        // Removes by place and not by entry, so the index matches places_, gaps included.
        slots_[i].deleteBtn.clicked.connect(scope_, [this, i] { remove(i); });
        for (const char* side : {"p", "e"})
            clip(fmt::format("coach/{}{}", side, i)).clicked.connect(scope_, [this](rt::PointerEvent&) {
                openSelection();
            });
    }
    card_.showLights = card_.showExpBar = true;
    card_.placeIn(clip("near/cardHolder/player"));
    piece_.placeIn(clip("near/cardHolder/piece"));
}

void RecoveryControl::onOpen() {
    // These connections belong to openScope_ and are made anew on each opening, unlike the button
    // connections of the constructor, which belong to scope_.
    BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showMoney(); });
    TeamNotifier::e().onUpdatePlayer.connect(openScope_, [this](const PlayerPtr&) { removeInvalid(); });
    TeamNotifier::e().onDelPlayers.connect(openScope_, [this](const std::vector<PlayerPtr>&) { removeInvalid(); });
    BagNotifier::e().onUpdatePlayerEquipBag.connect(openScope_, [this](const std::string&) { removeInvalid(); });
    part("coach").setX(coachX);  // a previous animation may have been interrupted
    showMoney();
    // A negative value, with no tab selected yet, becomes tab 0; otherwise the last tab is kept.
    tabs_.select(std::max(tabs_.selected(), 0));
    triggerGuide(GuideTrigger::Recovery, content());
    // Called directly as well, so that a reopened screen starts with an empty selection even if
    // select() finds the tab unchanged and reports nothing.
    begin(RecoveryMode(tabs_.selected()));
}

void RecoveryControl::begin(RecoveryMode mode) {
    // Must precede choose(), which picks the view by mode_.
    mode_ = mode;
    choose({});
}

void RecoveryControl::showMoney() {
    text("txtMoney").setText(std::to_string(BagData::instance().getItemNum(goods::ContractGold)));
}

// Drops the gaps, so an index into the result is no place number: A, empty, C gives A, C. Code
// that draws or removes by place uses places_ instead.
Entries RecoveryControl::chosen() const {
    Entries entries = places_;
    std::erase_if(entries, &RecoveryEntry::isEmpty);
    return entries;
}

// Taking the entries by value lets callers pass places_ itself after editing it.
void RecoveryControl::choose(Entries entries) {
    places_ = std::move(entries);
    part("coach").setVisible(!isSingle());
    part("mcExecList").setVisible(!isSingle());
    part("near").setVisible(isSingle());
    isSingle() ? showSingle() : showCoach();
}

// Removes entries from the selection that no longer qualify, e.g. after an account snapshot.
void RecoveryControl::removeInvalid() {
    if (isRecycling_) return;  // they are still needed for the animation
    const Entries offered = RecoveryRules::candidates(mode_);
    bool changed = false;
    for (RecoveryEntry& entry : places_) {
        if (entry.isEmpty() || rt::contains(offered, entry.id(), &RecoveryEntry::id)) continue;
        // The place is emptied and not erased, so the remaining entries stay in their windows.
        entry = {};
        changed = true;
    }
    // Notices that don't touch the selection cause no redraw.
    if (changed) choose(places_);
}

void RecoveryControl::remove(std::size_t place) {
    // places_ can be shorter than the four slots, as it holds no more than was chosen.
    if (place >= places_.size()) return;
    places_[place] = {};
    choose(places_);
}

// Players are shown in the windows, with their bags in the luggage holds; gear is shown in the holds.
void RecoveryControl::showCoach() {
    const bool players = RecoveryRules::takesPlayers(mode_);
    btnExec_.setUsable(!chosen().empty());
    for (std::size_t i = 0; i < placeCount; ++i) {
        // Places past the end of places_ count as free, as do empty ones within it.
        const bool taken = i < places_.size() && !places_[i].isEmpty();
        clip(fmt::format("coach/window{}", i)).gotoAndStop(taken ? 2 : 1);
        // Gear modes show frame 2 for each hold. With players, a hold shows frame 3 under a taken
        // place and frame 1 under a free one.
        clip(fmt::format("coach/hold{}", i)).gotoAndStop(!players ? 2 : taken ? 3 : 1);
        part(fmt::format("coach/p{}", i)).setVisible(players && !taken);
        part(fmt::format("coach/e{}", i)).setVisible(!players && !taken);
        slots_[i].setVisible(taken);
        // Brings back the delete buttons that leave() hid for the departure.
        slots_[i].deleteBtn.setVisible(true);
        slots_[i].setPosition(firstPlace + placeWidth * float(i), players ? windowY : holdY);
        if (taken) slots_[i].show(places_[i].look());
    }
}

void RecoveryControl::showSingle() {
    const Entries chosen = this->chosen();
    // Points into the local copy, so it is valid for this call only and must not be captured by a
    // callback.
    const RecoveryEntry* entry = chosen.empty() ? nullptr : &chosen.front();
    // Without an entry the price is 0, which also disables the button and dims the price below.
    const std::int32_t price = entry ? RecoveryRules::price(mode_, *entry) : 0;
    const bool player = entry && entry->player;
    part("near/mcDefault").setVisible(!entry);
    part("near/mcAwardDefault").setVisible(!entry);
    part("near/cardHolder").setVisible(entry);
    part("near/cardHolder/player").setVisible(player);
    part("near/cardHolder/piece").setVisible(entry && !player);
    part("near/levels").setVisible(entry && !player);
    yield_.setData(entry ? RecoveryRules::yield(mode_, chosen) : std::vector<GoodsInfo>());
    mcExec_.setLabel(mode_ == RecoveryMode::Retrain ? "重新训练" : "重 生");
    mcExec_.setEnabled(price > 0);
    text("near/txtMoney").setText(std::to_string(price));
    for (const char* name : {"near/price", "near/txtMoney"}) part(name).setAlpha(price > 0 ? 1 : 0.5f);
    if (player) {
        card_.show(*entry->player, FormationData::instance().lineup());
    } else if (entry) {
        piece_.show(entry->look());
        text("near/levels/txtLv").setText(std::to_string(entry->piece.info().level));
        text("near/levels/txtRefLv").setText(std::to_string(entry->piece.info().refineLevel));
    }
}

void RecoveryControl::openSelection() {
    playClickSound();
    // The selection is ignored if the tab has changed meanwhile.
    select_.choose(mode_, chosen(), [this, asked = mode_](Entries entries) {
        if (asked == mode_) choose(std::move(entries));
    });
}

// Selects the least valuable common candidates, and shows them one after another.
void RecoveryControl::chooseFirst() {
    const bool players = RecoveryRules::takesPlayers(mode_);
    if (RecoveryRules::candidates(mode_).empty())
        return SimpleTips::showTips(players ? getString(2092001) : "没有可以回收的装备");
    Entries entries = RecoveryRules::commonCandidates(mode_);
    if (entries.empty()) return SimpleTips::showTips(players ? "只剩稀有球员，请自己挑选" : "只剩稀有装备，请自己挑选");
    // Keeps the first four, so the choice depends on the order in which commonCandidates() returns
    // them.
    if (entries.size() > placeCount) entries.resize(placeCount);
    choose(std::move(entries));
    for (std::size_t i = 0; i < places_.size(); ++i) {
        // choose() has just made the slots visible. They are hidden again and return at 0, 100,
        // 200 and 300 ms.
        slots_[i].setVisible(false);
        rt::frames().after(openScope_, rt::Millis(int(stepIn * 1000) * int(i)), [this, i] {
            // The selection or the tab may have changed during the delay, so the place is checked
            // again before its slot appears.
            if (i >= places_.size() || places_[i].isEmpty() || isSingle()) return;
            slots_[i].setVisible(true);
            slots_[i].pop();
        });
    }
}

void RecoveryControl::recycle() {
    const bool players = RecoveryRules::takesPlayers(mode_);
    // A copy, which the confirmation carries along: the entries sent are those the user was asked
    // about, even if places_ changes in between.
    const Entries chosen = this->chosen();
    if (chosen.empty()) return SimpleTips::showTips(getString(players ? 2092003 : 2092005));
    result_.ask(mode_, chosen, [this, players, chosen] {
        // Set on confirmation, not when the question is shown, so a cancelled question doesn't
        // stop removeInvalid() from working.
        isRecycling_ = true;
        // Bound to scope_ and not to openScope_, so that closing the screen during the request
        // doesn't leave isRecycling_ set. The hold on the gains is taken here, before either
        // request is sent.
        const Done done = rt::bound(scope_, [this, yield = Gains::instance().hold()](Outcome outcome) {
            isRecycling_ = false;
            // After a failure the selection stays, but removeInvalid() catches up on the notices
            // that were ignored while the request was pending.
            outcome.succeeded() ? leave(yield) : removeInvalid();
        });
        if (players) {
            std::vector<PlayerPtr> cards;
            for (const RecoveryEntry& entry : chosen) cards.push_back(entry.player);
            Recycling::instance().recycle(cards, done);
        } else {
            std::vector<GearPiece> pieces;
            for (const RecoveryEntry& entry : chosen) pieces.push_back(entry.piece);
            Recycling::instance().recycle(pieces, done);
        }
    });
}

void RecoveryControl::reset() {
    const Entries chosen = this->chosen();
    if (chosen.empty()) return;
    const RecoveryEntry& entry = chosen.front();
    const std::int32_t price = RecoveryRules::price(mode_, entry);
    // The same condition that disables the button in showSingle(): without a positive price there
    // is nothing to confirm.
    if (price <= 0) return;
    const bool player = entry.player != nullptr;
    const std::string cost = colorText(fmt::format("{}钻石", price), themeColour("hot"));
    MsgBox::showMsgBox(openScope_,
                       {.title = player ? "训练" : "重生",
                        .message = fmt::format("是否花费{}{}?", cost, player ? "重新训练" : "重生装备"),
                        .buttonLabels = {"取消", "确定"}},
                       [entry](int button) {
                           // Button 1 is the second label, the confirming one. The entry is
                           // captured by value, because the list it came from is gone by the time
                           // of the answer.
                           if (button != 1) return;
                           if (entry.player) return Recycling::instance().retrain(entry.player);
                           // The reset takes two lists of ids; the piece goes into the first if it
                           // has an equip and into the second if not.
                           const std::vector<std::string> id{entry.id()}, none;
                           entry.piece.equip() ? EquipResultTips::instance().reset(id, none)
                                               : EquipResultTips::instance().reset(none, id);
                       });
}

// The coach drives off and an empty one arrives. The received goods are shown in between.
void RecoveryControl::leave(Gains::Hold yield) {
    // Empties the selection at once, so that a click during the departure can't recycle the same
    // entries again. The slots aren't redrawn yet, so players remain visible in the windows as the
    // coach drives off.
    places_.clear();
    for (std::size_t i = 0; i < placeCount; ++i) {
        clip(fmt::format("coach/hold{}", i)).gotoAndStop(1);
        slots_[i].deleteBtn.setVisible(false);
        if (!RecoveryRules::takesPlayers(mode_)) slots_[i].setVisible(false);  // the closed hold covers gear
    }
    rt::DisplayObject& coach = part("coach");
    // The callback owns the hold on the gains and the blocker, so both last through the departure.
    // It is mutable because it releases the gains itself.
    const auto come = [this, &coach, yield = std::move(yield), blocker = GuideMaskShape::hold()]() mutable {
        yield.reset();
        // Redraws the coach as empty while it is out of sight, before it is moved to the left
        // side.
        choose({});
        coach.setX(-away);
        rt::tweens().to(openScope_, coach, comeTime, {{rt::Property::X, coachX}}, {.ease = rt::Ease::QuadOut});
    };
    // The coach waits 0.15 seconds with its holds closed, then takes 0.8 to leave. The goods
    // appear after about 0.95 seconds, and the empty coach is in place 0.6 later.
    rt::tweens().to(openScope_, coach, leaveTime, {{rt::Property::X, away}},
                    {.ease = rt::Ease::QuadIn, .delay = rt::Seconds(shutTime), .onEnd = come});
}

const ModuleClass<RecoveryControl> recovery("RecoveryControl");

}  // namespace
}  // namespace korvale
