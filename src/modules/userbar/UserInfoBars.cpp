/*
 * Connects the two info bars, one for the main screen and one for the others, to the data they
 * show. Each setSkin() builds its view through useBar(), which must have run before an event or
 * onShow() reaches bar_. Events then lead to a redraw from the shared data, and onShow() redraws
 * everything once. The main screen's control also decides which bar is seen: follow() looks at the
 * id of each module shown, hides or shows its own view, and opens or closes the other bar through
 * the ModuleManager.
 */
#include "data/Notifiers.h"
#include "data/social/ChatMessageData.h"
#include "data/social/MailData.h"
#include "modules/userbar/UserInfoBarView.h"
#include "protocol/Net.h"
#include "startup/ModuleIds.h"
#include "startup/ModuleManager.h"
#include "startup/ModuleNotifier.h"
#include "ui/module/ModuleControl.h"

#include "social.pb.h"

#include <algorithm>
#include <array>

namespace korvale {

namespace {

// Panels that open over a screen and leave its bar as it is.
constexpr std::array overlays{ModuleIds::OtherUserInfoModule,
                              ModuleIds::MailModule,
                              ModuleIds::SelfUserInfoModule,
                              ModuleIds::RoleCreateModule,
                              ModuleIds::MessageModule,
                              ModuleIds::DailySignModule,
                              ModuleIds::SevenDayModule,
                              ModuleIds::QuickBuyEnergyModule,
                              ModuleIds::QuickBuyEuroModule,
                              ModuleIds::RechargeModule,
                              ModuleIds::VIPModule,
                              ModuleIds::SettingModule,
                              ModuleIds::QuickBuyStaminaModule};

// What both bars show and follow.
class UserInfoBarControl : public ModuleControl {
protected:
    using ModuleControl::ModuleControl;

    // Returns the view with its concrete type, while bar_ keeps it as the base class. Calls
    // through bar_ still reach the refresh() of the main screen's view, because that method is
    // virtual.
    template <class View>
    View& useBar(std::shared_ptr<rt::Clip> skin) {
        View& view = use<View>(std::move(skin));
        bar_ = &view;
        // Connected to scope_, unlike the bag and line-up events in addEvents(), which use
        // onStage_.
        MessageNotifier& messages = MessageNotifier::e();
        messages.onGetMessages.connect(scope_, [this] { bar_->refreshMessageMark(); });
        messages.onAcceptMsg.connect(scope_, [this](const auto&) { bar_->refreshMessageMark(); });
        messages.onReadMsg.connect(scope_, [this](std::int32_t) { bar_->refreshMessageMark(); });
        return view;
    }
    void addEvents() override {
        BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t) { bar_->refresh(); });
        LineupNotifier::e().onFightPower.connect(
            onStage_, [this](const LineupInfo&, std::int32_t, std::int32_t) { bar_->rollFightPower(); });
    }
    void onShow() override {
        ModuleControl::onShow();
        bar_->refresh();
        // Sets the power at once; only a change reported by onFightPower rolls.
        bar_->showFightPower();
        bar_->refreshMessageMark();
    }

private:
    // Null until setSkin() has called useBar().
    UserInfoBarView* bar_ = nullptr;
};

// Stands over every full screen but the main one.
class UserInfoOtherBarControl final : public UserInfoBarControl {
public:
    UserInfoOtherBarControl() : UserInfoBarControl(ModuleIds::UserInfoOtherBarModule) {}
    void setSkin(std::shared_ptr<rt::Clip> skin) override {
        useBar<UserInfoBarView>(std::move(skin)).setPosition(300, 20);
    }
};

// Belongs to the main screen. It stays on the stage behind the others and puts up their bar.
class HomeUserInfoBarControl final : public UserInfoBarControl {
public:
    HomeUserInfoBarControl() : UserInfoBarControl(ModuleIds::HomeUserInfoBarModule) {}

    void setSkin(std::shared_ptr<rt::Clip> skin) override {
        // The same object as bar_, kept with its own type because the base view has no mail mark.
        view_ = &useBar<HomeUserInfoBarView>(std::move(skin));
        MailNotifier::e().onAddMail.connect(scope_, [this](const auto&) { view_->showMailMark(true); });
        // The server counts anew whenever it likes, or another screen asks.
        net().on<wire::MailUnreadCountRspMsg>(
            scope_, [this](const auto& mails) { view_->showMailMark(mails.mail_count() > 0); });
        // Requested after the handler for the answer is connected, so that the answer finds it.
        MailData::instance().requestUnreadCount();
        ChatMessageData::instance().requestOfflineMessages();
    }

private:
    void addEvents() override {
        // Without this call the bar would miss changes of the currencies and the power.
        UserInfoBarControl::addEvents();
        UserNotifier::e().onUpdateName.connect(onStage_, [this](const auto&) { view_->refresh(); });
        UserNotifier::e().onUserLvUpgrade.connect(onStage_, [this](std::int32_t) { view_->refresh(); });
        ModuleNotifier::e().onShowModule.connect(onStage_, [this](const std::string& id) { follow(id); });
    }

    // For example, MailModule returns at once and changes nothing, MainModule shows this bar and
    // closes the other, and an id outside the list, other than the two below, does the reverse.
    void follow(const std::string& id) {
        if (std::ranges::find(overlays, id) != overlays.end()) return;
        // The bar's own id counts as the main screen, or an event with that id would hide the bar
        // and open the other one.
        const bool home = id == ModuleIds::MainModule || id == ModuleIds::HomeUserInfoBarModule;
        view_->setVisible(home);
        ModuleManager& modules = ModuleManager::instance();
        home ? modules.close(ModuleIds::UserInfoOtherBarModule) : modules.open(ModuleIds::UserInfoOtherBarModule);
    }

    HomeUserInfoBarView* view_ = nullptr;
};

}  // namespace

// The control classes are local to this file, so the outside gets them only as IModule.
std::unique_ptr<IModule> makeHomeUserInfoBar() {
    return std::make_unique<HomeUserInfoBarControl>();
}
std::unique_ptr<IModule> makeUserInfoOtherBar() {
    return std::make_unique<UserInfoOtherBarControl>();
}

}  // namespace korvale
