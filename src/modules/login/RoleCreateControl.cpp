#include "data/NewbieStep.h"
#include "data/Notifiers.h"
#include "data/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/login/RoleNames.h"
#include "protocol/Net.h"
#include "sdk/SdkHelper.h"
#include "startup/ModuleIds.h"
#include "startup/ModuleManager.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/HDisplayObjectList.h"
#include "ui/module/ModuleControl.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/util/TextUtil.h"

#include "account.pb.h"

namespace korvale {

namespace {

constexpr int iconCount = 10;  // portraits are numbered from 1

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

class RoleCreateView final : public ModuleView {
public:
    explicit RoleCreateView(Skin skin) : ModuleView(std::move(skin)) {
        icons_.look.showPageDots = false;
        icons_.show(iconCount, [](std::size_t i) { return cardOf(std::make_shared<RoleIcon>(i)); });
        icons_.clickItem.connect(scope_, [this](std::size_t i) { icons_.centerOnIndex(int(i)); });
        randomBtn.clicked.connect(scope_, [this] { name.setText(randomRoleName()); });
        name.setText(randomRoleName());
    }

    rt::TextInput& name = input("nameTxt");
    HButton okBtn{clip("okBtn")}, randomBtn{clip("randomBtn")};
    std::string selectedIcon() const { return iconId(std::size_t(icons_.centerIndex())); }

private:
    HDisplayObjectList icons_{clip("iconSelecter"), {704, 192}};
};

// The first thing that a new manager does: he names himself and picks a portrait.
class RoleCreateControl final : public ModuleControl {
public:
    RoleCreateControl() : ModuleControl(ModuleIds::RoleCreateModule) {}

    void setSkin(std::shared_ptr<rt::Clip> skin) override { view_ = &use<RoleCreateView>(std::move(skin)); }

private:
    void addEvents() override {
        view_->okBtn.clicked.connect(onStage_, [this] { create(); });
    }
    void doShow() override { PopLayerManager::instance().openPanel(*this); }
    void doHide() override { PopLayerManager::instance().closePanel(*this); }
    void onHide() override {
        ModuleControl::onHide();
        ModuleManager::instance().destroyModule(ModuleIds::RoleCreateModule);
    }

    void create() {
        const std::string name = view_->name.text();
        if (TextUtil::trim(name).empty()) {
            MsgBox::showMsgBox({.message = "名字不能为空"});
            return;
        }
        wire::RegisterUserReqMsg request;
        request.set_icon(view_->selectedIcon());
        request.set_name(name);
        net().call(onStage_, request, [this, request](const wire::RegisterUserRspMsg&) {
            SelfUserInfo& user = UserData::instance().userInfo;
            user.newbie = NewbieStepEnum::Done;
            user.name = request.name();
            user.icon = request.icon();
            UserNotifier::e().onUpdateName.emit(user.name);
            SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_CREATE_ROLE);
            hide();
        });
    }

    RoleCreateView* view_ = nullptr;
};

}  // namespace

std::unique_ptr<IModule> makeRoleCreate() {
    return std::make_unique<RoleCreateControl>();
}

}  // namespace korvale
