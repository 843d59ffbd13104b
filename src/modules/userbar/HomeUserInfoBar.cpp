#include "data/Notifiers.h"
#include "data/social/ChatMessageData.h"
#include "data/social/MailData.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/userbar/UserInfoBar.h"
#include "protocol/Net.h"
#include "runtime/skin/Library.h"
#include "ui/control/ClickSound.h"
#include "ui/control/TextFieldTool.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/ScreenInSight.h"

#include "social.pb.h"

namespace korvale {
namespace {

bool holds(const rt::Rect& area, rt::Point at) {
    return at.x > area.x && at.x < area.right() && at.y > area.y && at.y < area.bottom();
}

// The info bar of the main screen, which also shows the user. It always exists, and opens and closes the info bar of
// the other screens.
class HomeUserInfoBarControl final : public UserInfoBar {
public:
    explicit HomeUserInfoBarControl(ModuleSetup setup) : UserInfoBar(std::move(setup)) {
        showMailMark(false);
        mail_.clicked.connect(scope_, [this] {
            showMailMark(false);
            ModuleManager::instance().open(ModuleIds::MailModule);
        });
        set_.clicked.connect(scope_, [] { ModuleManager::instance().open(ModuleIds::SettingModule); });
        content().clicked.connect(scope_,
                                  [this](const rt::PointerEvent& event) { tap(content().toLocal(event.stage)); });
        MailNotifier::e().onAddMail.connect(scope_, [this](const auto&) { showMailMark(true); });
        // Sent by the server at any time, or after a request from another screen.
        net().on<wire::MailUnreadCountRspMsg>(scope_,
                                              [this](const auto& mails) { showMailMark(mails.mail_count() > 0); });
        const ProtocolManager::BackgroundRequests inBackground;
        MailData::instance().requestUnreadCount();
        ChatMessageData::instance().requestOfflineMessages();
    }

private:
    void onOpen() override {
        UserInfoBar::onOpen();
        UserNotifier::e().onUpdateName.connect(openScope_, [this](const auto&) { showUser(); });
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showUser(); });
        ModuleNotifier::e().onShowModule.connect(openScope_, [this](auto&) { follow(); });
        ModuleNotifier::e().onHideModule.connect(openScope_, [this](auto&) { follow(); });
        ModuleNotifier::e().onChangeBar.connect(openScope_, [this] { follow(); });
    }

    void showUser() override {
        const SelfUserInfo& user = UserData::instance().userInfo;
        vip_.setImage(rt::library().picture(VipConfig::getVipSmallIcon(user.vipLv())));
        text("nameTxt").setText(user.name);
        TextFieldTool::fitLine(text("nameTxt"), {24, 20});
        text("lvTxt").setText(fmt::format("等级 {}", user.lv()));
        portraitSlot_.show(UserInfo::getIconUrl(user.icon));
        UserInfoBar::showUser();
    }
    void showMailMark(bool unread) { part("mailTipsMark").setVisible(unread); }

    // The portrait and the name open the user's panel, the VIP badge opens the VIP screen.
    void tap(rt::Point at) {
        const rt::Rect portrait = portrait_.boundsIn(content());
        const bool onVip = holds(vip_.boundsIn(content()).grown(5), at);
        if (!onVip && !holds({portrait.x - 10, portrait.y - 10, portrait.width + 190, portrait.height + 20}, at))
            return;
        playClickSound();
        ModuleManager::instance().open(onVip ? ModuleIds::VIPModule : ModuleIds::SelfUserInfoModule);
    }

    // Shows the bar that belongs to the visible screen. Screens may open and close in any order.
    void follow() {
        const FullScreenModuleControl* screen = screenInSight();
        if (!screen) return;  // the next one is still loading
        ModuleManager& modules = ModuleManager::instance();
        const bool home = screen == modules.getModule(ModuleIds::MainModule);
        setVisible(home);
        const bool other = !home && screen->hasBar();
        other ? modules.open(ModuleIds::UserInfoOtherBarModule) : modules.close(ModuleIds::UserInfoOtherBarModule);
    }

    HButton mail_{clip("mailBtn")}, set_{clip("setBtn")};
    rt::Picture &portrait_ = picture("portrait"), &vip_ = picture("vip");
    PictureSlot portraitSlot_{portrait_};
};

const ModuleClass<HomeUserInfoBarControl> homeUserInfoBar("HomeUserInfoBarControl");

}  // namespace
}  // namespace korvale
