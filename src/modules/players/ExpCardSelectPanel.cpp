#include "modules/players/ExpCardSelectPanel.h"

#include "ui/guide/GuideTrigger.h"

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
        if (first && list_.selection().empty()) triggerGuide(GuideTrigger::ExpCards, first->content());
    });
}

void ExpCardSelectPanel::onOpen() {
    BaseUpPlayerPanel::onOpen();
    autoSelect_.setSelected(false);
    autoSelectS_.setSelected(false);
    upBtn_.setEnabled(player().lv() < player().maxLv());
    sum();
}

// Asks for confirmation if the cards selected before already suffice for the maximum level.
void ExpCardSelectPanel::selectionChanged(int index) {
    if (!list_.isIndexSelected(index)) return sum();
    if (player().lv() >= PlayerConfig::instance().getMaxLevel(player().config.quality, -1)) {
        list_.deselectIndex(index);
        return SimpleTips::showTips("球员已达最大等级，无法再升级");
    }
    std::vector<PlayerPtr> before = list_.selectedData();
    std::erase(before, list_[index]);
    if (!isEnough(GrowthRules::expOf(before))) return sum();
    MsgBox::showMsgBox(
        openScope_,
        {.title = "球员升级", .message = "球员等级已达当前等级的上限，是否继续？", .buttonLabels = {"取消", "继续"}},
        [this, card = list_[index]->id](int button) {
            if (const int at = list_.indexOf(card); button != 1 && at >= 0) list_.deselectIndex(at);
            sum();
        });
}

void ExpCardSelectPanel::chooseAll() {
    list_.clearSelection();
    for (int i = 0; i < list_.count(); ++i) {
        const bool best = list_[i]->config.quality == gradeSQuality;
        if (best ? autoSelectS_.selected() : autoSelect_.selected()) list_.selectIndex(i);
    }
    sum();
    const std::vector<PlayerPtr> chosen = list_.selectedData();
    const std::size_t enough = enoughOf(chosen);
    if (enough == chosen.size()) return;
    MsgBox::showMsgBox(
        openScope_,
        {.title = "球员升级",
         .message = "选中的卡比升到上限需要的多，\n只留够用的吗？",
         .buttonLabels = {"全部使用", "只留够用的"}},
        [this, surplus = std::vector(chosen.begin() + std::ptrdiff_t(enough), chosen.end())](int button) {
            if (button != 1) return;
            for (const PlayerPtr& card : surplus)
                if (const int at = list_.indexOf(card->id); at >= 0) list_.deselectIndex(at);
            sum();
        });
}

bool ExpCardSelectPanel::isEnough(std::int64_t exp) const {
    return player().exp() + exp >= PlayerConfig::instance().getExpAtLevel(player().maxLv(), player().config.quality);
}

// The number of cards, counted from the first, that suffice for the maximum level.
std::size_t ExpCardSelectPanel::enoughOf(std::span<const PlayerPtr> cards) const {
    std::size_t enough = 0;
    for (std::int64_t exp = 0; enough < cards.size() && !isEnough(exp); ++enough)
        exp += GrowthRules::expOf(cards.subspan(enough, 1));
    return enough;
}

void ExpCardSelectPanel::sum() {
    const std::int32_t exp = cost();
    const PlayerInfo future = GrowthRules::grown(step_, player(), exp);
    text("mcGain/totalExpTxt").setText(std::to_string(exp));
    text("mcMoney/costTxt").setText(std::to_string(exp));
    text("mcGain/newLvTxt").setText(std::to_string(future.lv()));
    upBtn_.setUsable(exp > 0);
    exp > 0 ? startPreview(future) : stopPreview();
    if (exp > 0) triggerGuide(GuideTrigger::ExpCardChosen, content());
}

bool ExpCardSelectPanel::isReady() const {
    if (!list_.selection().empty()) return true;
    SimpleTips::showTips("请选择球员");
    return false;
}

}  // namespace korvale
