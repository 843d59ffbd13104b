/*
 * Lets the player pick a portrait and a name, and registers both with the server. The portrait in
 * the centre of the list is the chosen one, so there is no separate selection to keep. create()
 * checks the name and sends the request; success, or a missing answer that turns out to have been
 * a success, updates the local user data, tells the listeners and the platform, and closes the
 * panel.
 */
#include "data/Notifiers.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/login/RoleNames.h"
#include "protocol/Net.h"
#include "sdk/SdkHelper.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/HDisplayObjectList.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/util/TextUtil.h"

#include "account.pb.h"

namespace korvale {
namespace {

constexpr int iconCount = 10;  // numbered from 1

// Turns a list index, which starts at 0, into an icon number: index 0 gives "1" and index 9 gives
// "10".
std::string iconId(std::size_t index) {
    return std::to_string(index + 1);
}

struct RoleIcon final : BaseView {
    explicit RoleIcon(std::size_t index) : BaseView("assets.roleIconSkin") {
        face_.show(UserInfo::getBigIconUrl(iconId(index)));
    }

private:
    PictureSlot face_{picture("icon")};
};

// The panel on which a new manager chooses his name and portrait.
class RoleCreateControl final : public PopUpModuleControl {
public:
    explicit RoleCreateControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        icons_.look.showPageDots = false;
        icons_.show(iconCount, [](std::size_t i) { return cardOf(std::make_shared<RoleIcon>(i)); });
        // Centring is what selects a portrait, because create() reads centerIndex().
        icons_.clickItem.connect(scope_, [this](std::size_t i) { icons_.centerOnIndex(int(i)); });
        randomBtn_.clicked.connect(scope_, [this] { name_.setText(randomRoleName()); });
        okBtn_.clicked.connect(scope_, [this] { create(); });
        name_.setText(randomRoleName());
    }

private:
    void onClose() override { ModuleManager::instance().destroyModule(ModuleIds::RoleCreateModule); }

    void create() {
        const std::string name = name_.text();
        // A name that consists only of spaces counts as empty too.
        if (TextUtil::trim(name).empty()) {
            MsgBox::showMsgBox({.message = "名字不能为空"});
            return;
        }
        wire::RegisterUserReqMsg request;
        request.set_icon(iconId(std::size_t(icons_.centerIndex())));
        request.set_name(name);
        // Holds a copy of the request, since it runs after create() has returned and must store
        // exactly what was sent.
        const auto founded = [this, request] {
            SelfUserInfo& user = UserData::instance().userInfo;
            user.newbie = NewbieStepEnum::Done;
            user.name = request.name();
            user.icon = request.icon();
            UserNotifier::e().onUpdateName.emit(user.name);
            SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_CREATE_ROLE);
            hide();
        };
        // Without an answer, the account snapshot shows whether the manager has been created.
        const auto failed = [founded, request](const CallFailure& failure) {
            // Other failures, and a missing answer without the new name in the user data, leave
            // the panel open for another try.
            const bool isNamed = UserData::instance().userInfo.name == request.name();
            if (failure.kind == CallFailure::Kind::NoAnswer && isNamed) founded();
        };
        net().call(openScope_, request, [founded](const wire::RegisterUserRspMsg&) { founded(); }, {.failed = failed});
    }

    rt::TextInput& name_ = input("nameTxt");
    HButton okBtn_{clip("okBtn")}, randomBtn_{clip("randomBtn")};
    HDisplayObjectList icons_{clip("iconSelecter"), {704, 192}};
};

// The class is local to this file; this object registers it under the name by which the module is
// known.
const ModuleClass<RoleCreateControl> roleCreate("RoleCreateControl");

}  // namespace
}  // namespace korvale
