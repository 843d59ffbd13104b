/*
 * Draws the info bar and turns its buttons into calls that open modules. It listens to no data
 * events itself: its owner calls refresh(), showFightPower(), rollFightPower() or
 * refreshMessageMark(), and each reads the current value from the shared data. The view of the
 * main screen extends refresh() with the user's name, level, portrait and VIP badge, and sorts
 * taps on its background by position.
 */
#include "modules/userbar/UserInfoBarView.h"

#include "data/Goods.h"
#include "data/UserData.h"
#include "data/bags/BagData.h"
#include "data/social/ChatMessageData.h"
#include "data/squad/FormationData.h"
#include "data/tables/VipConfig.h"
#include "data/user/UserInfo.h"
#include "runtime/base/Numbers.h"
#include "runtime/skin/Library.h"
#include "startup/ModuleIds.h"
#include "startup/ModuleManager.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

namespace korvale {

namespace {

constexpr std::pair<const char*, std::int32_t> purse[] = {{"goldTxt", goods::Diamonds},
                                                          {"euroTxt", goods::Euro},
                                                          {"staminaTxt", goods::Stamina},
                                                          {"energyTxt", goods::Energy}};

// The digits of a rich club get smaller, or they would cover the picture beside them.
void showCount(rt::TextField& field, std::int32_t count) {
    // Up to seven characters keep size 20: 9999999 does, while 10000000 has eight and gets 16. The
    // text must be set first, since its length decides.
    constexpr std::size_t roomy = 7;
    field.setText(std::to_string(count));
    rt::TextStyle style = field.style();
    style.size = field.text().size() > roomy ? 16 : 20;
    // Skips setting the style when the size stays the same, as in most updates within one range of
    // digits.
    if (style.size != field.style().size) field.setStyle(std::move(style));
}

std::int32_t fightPower() {
    return FormationData::instance().lineup().fightPower();
}

// Points exactly on an edge don't count as inside.
bool holds(const rt::Rect& area, rt::Point at) {
    return at.x > area.x && at.x < area.right() && at.y > area.y && at.y < area.bottom();
}

}  // namespace

UserInfoBarView::UserInfoBarView(Skin skin) : ModuleView(std::move(skin)) {
    opens(addGold_, ModuleIds::RechargeModule);
    opens(addEuro_, ModuleIds::QuickBuyEuroModule);
    opens(addEnergy_, ModuleIds::QuickBuyEnergyModule);
    opens(addStamina_, ModuleIds::QuickBuyStaminaModule);
    message_.clicked.connect(scope_, [this] {
        part("msgTipsMark").setVisible(false);
        ModuleManager::instance().open(ModuleIds::MessageModule);
    });
    // Hidden until the owner first calls refreshMessageMark().
    part("msgTipsMark").setVisible(false);
    // The clip is optional in a skin. Without it the button and the detail panel are never
    // created, and the handler that uses the panel isn't connected.
    if (rt::Clip* fight = find("mcFight")) {
        fight_.emplace(Skin(*fight));
        UIUtil::enlargeButton(*fight_, {1, 2});
        fightDetail_.emplace();
        fight_->clicked.connect(scope_, [this] { fightDetail_->setFightDetail(!fightDetail_->fightDetailVisible()); });
    }
}

// Stores a view, not a copy, of the id, so pass only strings that live as long as the button, such
// as constants.
void UserInfoBarView::opens(HButton& button, std::string_view moduleId) {
    button.clicked.connect(scope_, [moduleId] { ModuleManager::instance().open(moduleId); });
}

void UserInfoBarView::refresh() {
    for (const auto& [field, item] : purse) showCount(text(field), BagData::instance().propBag.getItemNum(item));
}

void UserInfoBarView::showFightPower() {
    // Stopped first, or a running roll would replace the exact number.
    fightRoll_.stop();
    text("fightTxt").setText(std::to_string(fightPower()));
}

void UserInfoBarView::rollFightPower() {
    // Starts from the text on show, so no old value has to be stored. Text that can't be parsed
    // counts as 0.
    const std::int32_t from = rt::wholeInt(text("fightTxt").text()).value_or(0), to = fightPower();
    if (from != to) fightRoll_.roll(from, to);
}

void UserInfoBarView::refreshMessageMark() {
    part("msgTipsMark").setVisible(ChatMessageData::instance().hasUnread());
}

HomeUserInfoBarView::HomeUserInfoBarView(Skin skin) : UserInfoBarView(std::move(skin)) {
    showMailMark(false);
    mail_.clicked.connect(scope_, [this] {
        showMailMark(false);
        ModuleManager::instance().open(ModuleIds::MailModule);
    });
    set_.clicked.connect(scope_, [] { ModuleManager::instance().open(ModuleIds::SettingModule); });
    content().clicked.connect(scope_, [this](const rt::PointerEvent& event) { tap(content().toOwn(event.stage)); });
}

void HomeUserInfoBarView::refresh() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    vip_.setImage(rt::library().picture(VipConfig::getVipSmallIcon(user.vipLv())));
    text("nameTxt").setText(user.name);
    text("lvTxt").setText(fmt::format("等级 {}", user.lv()));
    portraitSlot_.show(UserInfo::getIconUrl(user.icon));
    // The base part adds the currencies, which an override without this call would leave stale.
    UserInfoBarView::refresh();
}

// The portrait leads to the user's card, also from his name beside it; the badge on it leads to its privileges.
void HomeUserInfoBarView::tap(rt::Point at) {
    // The badge is tested first because the two areas may overlap. With a portrait of 80 by 80 at
    // (20, 10), the second area runs from x 10 to 280 and from y 0 to 100, so a tap at (200, 50),
    // beside the picture, still opens the user's panel.
    const rt::Rect portrait = portrait_.boundsIn(content());
    if (holds(vip_.boundsIn(content()).grown(5), at))
        ModuleManager::instance().open(ModuleIds::VIPModule);
    else if (holds({portrait.x - 10, portrait.y - 10, portrait.width + 190, portrait.height + 20}, at))
        ModuleManager::instance().open(ModuleIds::SelfUserInfoModule);
}

}  // namespace korvale
