/*
 * Lets the user pay for levels with experience cards, chosen by tapping or through two automatic
 * switches. Each accepted change of the selection ends in sum(), which updates the price, the
 * button, the preview and the gain. Questions about too many cards are measured against
 * missingExp(), the experience up to the player's maximum level.
 */
#include "modules/players/ExpCardSelectPanel.h"

#include "data/Percents.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/TextFieldTool.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>
#include <functional>

namespace korvale {
namespace {

constexpr std::int32_t gradeSQuality = 9;  // quality of the experience cards of grade S

}  // namespace

ExpCardSelectPanel::ExpCardSelectPanel()
    : BaseUpPlayerPanel(GrowthStep::Level, "assets.player.ExpCardSelectSkin", 4, 15) {
    card_.showExpBar = true;
    autoSelect_.selectChanged.connect(scope_, [this](bool) { chooseAll(); });
    autoSelectS_.selectChanged.connect(scope_, [this](bool) { chooseAll(); });
    list_.layoutChanged.connect(scope_, [this] {
        const ItemCell* first = list_.rowAt(0);
        // Points the guide at the first card only once the list has laid out a row for it, and
        // only while nothing is selected.
        if (first && list_.selection().empty()) triggerGuide(GuideTrigger::ExpCards, first->content());
    });
}

void ExpCardSelectPanel::onOpen() {
    // The base fills the list and now() first; sum() at the end relies on both and sets future().
    BaseUpPlayerPanel::onOpen();
    autoSelect_.setSelected(false);
    autoSelectS_.setSelected(false);
    upBtn_.setEnabled(player().lv() < player().maxLv());
    text("mcGain/capTxt").setText(fmt::format("上限{}级", player().maxLv()));
    text("mcGain/newLvTxt").setText(std::to_string(player().lv()));
    bar_.show(filled_ = 0);
    sum();
}

// Asks for confirmation if the cards selected before already suffice for the maximum level.
void ExpCardSelectPanel::selectionChanged(int index) {
    if (!list_.isIndexSelected(index)) return sum();
    if (player().lv() >= PlayerConfig::instance().getMaxLevel(player().config.quality, -1)) {
        // The total was right before this tap, so taking the card back needs no new sum().
        list_.deselectIndex(index);
        return SimpleTips::showTips("球员已达最大等级，无法再升级");
    }
    std::vector<PlayerPtr> before = list_.selectedData();
    // Leaves out the card just tapped, so a card that crosses the limit itself passes without a
    // question. If 1000 is missing and 600 was selected, a card of 900 is accepted; the question
    // comes with the card after it.
    std::erase(before, list_[index]);
    if (GrowthRules::expOf(before) < missingExp()) return sum();
    MsgBox::showMsgBox(
        openScope_,
        {.title = "球员升级", .message = "球员等级已达当前等级的上限，是否继续？", .buttonLabels = {"取消", "继续"}},
        [this, card = list_[index]->id](int button) {
            if (const int at = list_.indexOf(card); button != 1 && at >= 0) list_.deselectIndex(at);
            sum();
        });
}

// Rebuilds the selection from the two switches, so cards tapped by hand before are dropped too.
// Grade S follows its own switch, the other cards follow autoSelect_.
void ExpCardSelectPanel::chooseAll() {
    list_.clearSelection();
    for (int i = 0; i < list_.count(); ++i) {
        const bool best = list_[i]->config.quality == gradeSQuality;
        if (best ? autoSelectS_.selected() : autoSelect_.selected()) list_.selectIndex(i);
    }
    // Shows the totals of the full selection while the question is open; the answer may reduce
    // them.
    sum();
    const std::vector<PlayerPtr> surplus = surplusOf(list_.selectedData());
    if (surplus.empty()) return;
    MsgBox::showMsgBox(openScope_,
                       {.title = "球员升级",
                        .message = "选中的卡比升到上限需要的多，\n只留够用的吗？",
                        .buttonLabels = {"全部使用", "只留够用的"}},
                       [this, surplus](int button) {
                           if (button == 0) return;
                           for (const PlayerPtr& card : surplus)
                               if (const int at = list_.indexOf(card->id); at >= 0) list_.deselectIndex(at);
                           sum();
                       });
}

std::int64_t ExpCardSelectPanel::missingExp() const {
    return PlayerConfig::instance().getExpAtLevel(player().maxLv(), player().config.quality) - player().exp();
}

// Returns the cards that aren't needed for the maximum level: the largest ones, and of equal ones the last.
std::vector<PlayerPtr> ExpCardSelectPanel::surplusOf(std::vector<PlayerPtr> cards) const {
    const auto expOf = [](const PlayerPtr& card) { return GrowthRules::expOf({&card, 1}); };
    // The stable sort keeps the order of equal cards, so reversing first puts the later ones
    // ahead.
    std::ranges::reverse(cards);
    std::ranges::stable_sort(cards, std::greater{}, expOf);
    // A card is dropped only if it fits into the spare experience, so the rest still covers what
    // is missing. For cards of 500, 300, 300 and 100 with 600 missing, 600 is spare: the 500 goes,
    // both 300s exceed the remaining 100, and the last 100 goes. The two 300s stay. If the cards
    // don't suffice, `spare` is negative and none is dropped.
    std::int64_t spare = GrowthRules::expOf(cards) - missingExp();
    std::vector<PlayerPtr> surplus;
    for (const PlayerPtr& card : cards) {
        // Goes on instead of stopping, since a smaller card further on may still fit.
        if (expOf(card) > spare) continue;
        spare -= expOf(card);
        surplus.push_back(card);
    }
    return surplus;
}

void ExpCardSelectPanel::sum() {
    // The price in euro equals the experience of the cards, so one number serves for both.
    const std::int32_t exp = cost();
    text("mcMoney/costTxt").setText(std::to_string(exp));
    upBtn_.setUsable(exp > 0);
    // Must precede showGain(), which reads future(). With nothing selected, stopPreview() makes it
    // equal to now(), and the gain reads "+0".
    exp > 0 ? startPreview(GrowthRules::grown(step_, player(), exp)) : stopPreview();
    showGain(exp);
    if (exp > 0) triggerGuide(GuideTrigger::ExpCardChosen, content());
}

// Counts up to the new level, and shows which part of the missing experience the cards have.
void ExpCardSelectPanel::showGain(std::int32_t exp) {
    constexpr double countTime = 0.3;
    text("mcGain/totalExpTxt").setText(std::to_string(exp));
    text("mcGain/gainTxt").setText(fmt::format("+{}", future().power - now().power));
    // Stops the previous count before a new one starts on the same field and bar. The bar goes on
    // from filled_, its current fraction, so quick taps don't make it jump back.
    counting_.end();
    TextFieldTool::tweenNumber(counting_, text("mcGain/newLvTxt"), future().level, countTime);
    rt::tweens().to(counting_, &filled_, countTime, {{filled_, fractionOf(exp, double(missingExp()))}},
                    {.onStep = [this] { bar_.show(filled_); }});
}

bool ExpCardSelectPanel::isReady() const {
    if (!list_.selection().empty()) return true;
    SimpleTips::showTips("请选择球员");
    return false;
}

}  // namespace korvale
