/*
 * Keeps the currencies, the line-up's power and the unread mark of an info bar up to date, and
 * opens other modules from its buttons. The constructor connects to scope_, while onOpen()
 * connects to openScope_ and then draws the current values once, because events report only later
 * changes. Bag events go through the virtual showUser(), so a derived bar can add its own fields
 * on the same path. The bar of the other screens adds only a position.
 */
#include "modules/userbar/UserInfoBar.h"

#include "data/Goods.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/social/ChatMessageData.h"
#include "data/squad/FormationData.h"
#include "runtime/base/Numbers.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/util/NumberUtil.h"
#include "ui/util/UIUtil.h"

namespace korvale {
namespace {

constexpr std::pair<const char*, std::int32_t> purse[] = {{"goldTxt", goods::Diamonds},
                                                          {"euroTxt", goods::Euro},
                                                          {"staminaTxt", goods::Stamina},
                                                          {"energyTxt", goods::Energy}};

}  // namespace

UserInfoBar::UserInfoBar(ModuleSetup setup) : ModuleControl(std::move(setup)) {
    opens(addGold_, ModuleIds::RechargeModule);
    opens(addEuro_, ModuleIds::QuickBuyEuroModule);
    opens(addEnergy_, ModuleIds::QuickBuyEnergyModule);
    opens(addStamina_, ModuleIds::QuickBuyStaminaModule);
    message_.clicked.connect(scope_, [this] {
        part("msgTipsMark").setVisible(false);
        ModuleManager::instance().open(ModuleIds::MessageModule);
    });
    // A skin may come without this clip. Then both optionals stay empty, and no handler exists
    // that would dereference them.
    if (rt::Clip* fight = find("mcFight")) {
        fight_.emplace(Skin(*fight));
        UIUtil::enlargeButton(*fight_, {1, 2});
        fightDetail_.emplace();
        fight_->clicked.connect(scope_, [this] { fightDetail_->setFightDetail(!fightDetail_->fightDetailVisible()); });
    }
    MessageNotifier& messages = MessageNotifier::e();
    messages.onGetMessages.connect(scope_, [this] { showMessageMark(); });
    messages.onAcceptMsg.connect(scope_, [this](const auto&) { showMessageMark(); });
    messages.onReadMsg.connect(scope_, [this](std::int32_t) { showMessageMark(); });
}

// The handler keeps only a view of the id, so its characters must outlive the button. The
// ModuleIds constants do.
void UserInfoBar::opens(HButton& button, std::string_view moduleId) {
    button.clicked.connect(scope_, [moduleId] { ModuleManager::instance().open(moduleId); });
}

void UserInfoBar::onOpen() {
    BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showUser(); });
    LineupNotifier::e().onFightPower.connect(
        openScope_, [this](const LineupInfo&, std::int32_t, std::int32_t) { showFightPower(true); });
    // Moves the bar above screens that open later.
    ModuleNotifier::e().onShowModule.connect(openScope_, [this](const std::string&) {
        LayerManager::instance().addToLayer(layerName(), content().shared_from_this());
    });
    showUser();
    // Without rolling, because opening the bar isn't a change of the power.
    showFightPower(false);
    showMessageMark();
}

void UserInfoBar::showUser() {
    for (const auto& [field, item] : purse)
        text(field).setText(NumberUtil::formatMoney(BagData::instance().propBag.getItemNum(item)));
}

// `rolling` animates the change.
void UserInfoBar::showFightPower(bool rolling) {
    // The text field itself holds the old value. Text that isn't a number, such as an empty field,
    // counts as 0.
    const std::int32_t from = rt::parseInt(text("fightTxt").text()).value_or(0);
    const std::int32_t to = FormationData::instance().lineup().fightPower();
    if (rolling && from != to) return fightRoll_.roll(from, to);
    // The number on show is already right, so the text is left alone.
    if (rolling) return;
    // A roll still under way would write over the text set below.
    fightRoll_.stop();
    text("fightTxt").setText(std::to_string(to));
}

void UserInfoBar::showMessageMark() {
    part("msgTipsMark").setVisible(ChatMessageData::instance().hasUnread());
}

namespace {

// The info bar of all other full screens.
class UserInfoOtherBarControl final : public UserInfoBar {
public:
    explicit UserInfoOtherBarControl(ModuleSetup setup) : UserInfoBar(std::move(setup)) { setPosition(300, 20); }
};

const ModuleClass<UserInfoOtherBarControl> userInfoOtherBar("UserInfoOtherBarControl");

}  // namespace
}  // namespace korvale
