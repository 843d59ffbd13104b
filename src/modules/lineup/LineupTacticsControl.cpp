/*
 * Pages through the tactics one at a time and lets the user apply, unlock or upgrade the one on
 * view. tacticsId_ holds that tactic; browse() changes it and showTactics() redraws the page and
 * both panels from the line-up. While the screen is open, changes of the line-up, the bag or the
 * user's level, and the reply about mastery, lead back to showTactics(), so actions send a request
 * and leave the redrawing to those signals. An upgrade also passes through levelUpPanel_, which
 * must be told to wait before the request and hear about either outcome after it.
 */
#include "data/Functions.h"
#include "data/squad/FormationData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/TacticsConfig.h"
#include "data/user/OpenFunctions.h"
#include "modules/lineup/LineupLevelUpPanel.h"
#include "modules/lineup/TacticsDetailPanel.h"
#include "modules/lineup/TacticsUpPanel.h"
#include "runtime/text/TextField.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {
namespace {

// Ids run from 1, so the count is also the highest id.
constexpr std::int32_t tacticsCount = 14, highestLevel = 10;

// The screen of the tactics: how well the line-up fits each one, which one is in use, and their levels. Opened with
// `true`, it shows the super league's line-up.
class LineupTacticsControl final : public OpenedWith<bool, FullScreenModuleControl> {
public:
    explicit LineupTacticsControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        // Browsing wraps round at both ends: back from 1 leads to 14, and forward from 14 leads to
        // 1.
        for (HButton* button : {&previous_, &detail_.btnTurnL})
            button->clicked.connect(scope_, [this] { browse(tacticsId_ > 1 ? tacticsId_ - 1 : tacticsCount); });
        for (HButton* button : {&next_, &detail_.btnTurnR})
            button->clicked.connect(scope_, [this] { browse(tacticsId_ < tacticsCount ? tacticsId_ + 1 : 1); });
        for (HButton* button : {&detail_.btnSave, &up_.btnUse}) button->clicked.connect(scope_, [this] { use(); });
        detail_.btnEnter.clicked.connect(scope_, [this] { showUpPanel(true); });
        up_.closeBtn.clicked.connect(scope_, [this] { showUpPanel(false); });
        up_.btnUp.clicked.connect(scope_, [this] { upgrade(); });
        lock_.clicked.connect(scope_, [this] { unlock(); });
    }

private:
    std::string_view background() const override { return "tactics"; }

    void onOpen() override {
        // onOpen() makes these connections at each opening, so they go into openScope_, while the
        // buttons connected once in the constructor use scope_.
        LineupNotifier::e().onChangeLineup.connect(openScope_, [this](const LineupInfo&) { showTactics(); });
        BagNotifier::e().onUpdateItemBg.connect(openScope_, [this](std::int32_t) { showTactics(); });
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showTactics(); });
        detail_.part("dim").setVisible(false);
        up_.setVisible(false);
        // Draws at once with the mastery known so far; the reply to the request below draws again.
        browse(lineup().tacticsId);
        triggerGuide(GuideTrigger::Tactics, content());
        // The mastery changes with every match.
        FormationData::instance().requestTacticsMastery(rt::bound(openScope_, [this](Outcome) { showTactics(); }));
    }

    // The flag is optional: opened without data, the screen works on the ordinary line-up.
    LineupInfo& lineup() const { return FormationData::instance().lineup(data().value_or(false)); }

    void showUpPanel(bool up) {
        detail_.part("dim").setVisible(up);
        up_.slide(up);
        // While the panel is open, it covers what the guide explains.
        triggerGuide(up ? GuideTrigger::Nothing : GuideTrigger::Tactics, content());
    }

    void browse(std::int32_t tacticsId) {
        tacticsId_ = tacticsId;
        showTactics();
    }

    void showTactics() {
        const LineupInfo& own = lineup();
        const TacticsUnlockVo& tactics = tacticsOf(tacticsId_);
        clip("selectPanel/tacticsClip").gotoAndStop(tacticsId_);
        text("selectPanel/tactics").setText(tactics.tacticsName);
        text("selectPanel/tacticsType").setText(std::string(tactics.kindName()) + "型");
        text("selectPanel/lineup").setText(FormationData::formationName(own.formID, " "));
        part("selectPanel/inUse").setVisible(own.tacticsId == tacticsId_);
        fit_.show(TacticsLook(own, tacticsId_).fitRate(own.players));
        lock_.setVisible(!own.getTactics(tacticsId_));
        // Only a tactic that is unlocked and not yet in use can be applied. With 5 in use and 3
        // unlocked, the buttons work on 3 but not on 5, nor on a locked 7.
        const bool isNew = own.getTactics(tacticsId_) && own.tacticsId != tacticsId_;
        for (HButton* button : {&detail_.btnSave, &up_.btnUse}) button->setUsable(isNew);
        detail_.btnEnter.setVisible(isFunctionOpen(functions::tacticsTraining));
        detail_.show(own, tacticsId_);
        up_.show(own, tacticsId_);
    }

    // Returns true after telling the user that the tactic is locked. upgrade() relies on this
    // check, because it then dereferences getTactics(), which is null for a locked tactic.
    bool refuseLocked() const {
        if (lineup().getTactics(tacticsId_)) return false;
        SimpleTips::showTips("请先解锁该战术!!!");
        return true;
    }

    void use() {
        if (refuseLocked()) return;
        LineupInfo& own = lineup();
        if (own.tacticsId == tacticsId_) return SimpleTips::showTips("你的球队正用着这套战术");
        // The super league's line-up is sent whole, with its players, bench and formation
        // unchanged and the tactic added; the ordinary one needs only the id.
        if (own.isSuperLeague())
            FormationData::instance().changeLineup(own.players, own.benchPlayers, own.formID, {}, true, tacticsId_);
        else
            FormationData::instance().useTactics(tacticsId_);
    }

    void upgrade() {
        if (refuseLocked()) return;
        if (lineup().getTactics(tacticsId_)->lv >= highestLevel) return SimpleTips::showTips("该战术已经达到最大等级");
        // Comes after the early returns, so that a refused upgrade leaves no hold behind, and
        // before the request, so that the message is already held when the reply arrives.
        levelUpPanel_.wait();
        // The id is copied because the user may browse on before the reply. scope_ rather than
        // openScope_ keeps the callback from depending on this opening, as the hold has to end
        // either way.
        FormationData::instance().upgradeTactics(
            tacticsId_, rt::bound(scope_, [this, id = tacticsId_](Outcome outcome) {
                // The level is read again on the reply, so the celebration shows the stored level
                // and not a guess of the old one plus one.
                outcome.succeeded() ? levelUpPanel_.celebrateTactics(id, lineup().getTactics(id)->lv)
                                    : levelUpPanel_.giveUp();
            }));
    }

    void unlock() {
        const TacticsUnlockVo& tactics = tacticsOf(tacticsId_);
        if (lineup().getTactics(tacticsId_)) return;
        std::string price;
        for (const ConsumeVo& cost : tactics.consumes)
            price += fmt::format("{}x{}", PropConfigUtil::getName(cost.id), cost.count);
        // Success returns to the tactic the line-up uses, which need not be the one on view
        // before.
        const auto unlocked = rt::bound(openScope_, [this](Outcome outcome) {
            if (outcome.succeeded()) browse(lineup().tacticsId);
        });
        MsgBox::showMsgBox(openScope_,
                           {.title = "战术", .message = fmt::format("需要花费{}解锁 {}", price, tactics.tacticsName)},
                           [&tactics, unlocked](int button) {
                               // The bag is checked when the button is pressed, not when the box
                               // opens. Holding `tactics` by reference works because tacticsOf()
                               // returns a table row or a static empty one, not a temporary.
                               if (button == 0 && BagData::instance().checkConsumes(tactics.consumes))
                                   FormationData::instance().unlockTactics(tactics.id, unlocked);
                           });
    }

    std::int32_t tacticsId_ = 1;
    HButton previous_{clip("selectPanel/btnTacticsL")}, next_{clip("selectPanel/btnTacticsR")};
    HButton lock_{clip("selectPanel/mcLock")};
    FitRateView fit_{clip("selectPanel/fitClip")};
    TacticsDetailPanel detail_{clip("tacticsDetailPanel")};
    TacticsUpPanel up_{clip("tacticsUpPanel")};
    LineupLevelUpPanel levelUpPanel_;
};

const ModuleClass<LineupTacticsControl> tactics("LineupTacticsControl");

}  // namespace
}  // namespace korvale
