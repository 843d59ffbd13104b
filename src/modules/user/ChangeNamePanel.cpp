#include "modules/user/ChangeNamePanel.h"

#include "data/GuideFlags.h"
#include "data/Notifiers.h"
#include "data/UserData.h"
#include "data/bags/BagData.h"
#include "data/tables/ErrorCodeConfig.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "modules/login/RoleNames.h"
#include "protocol/Net.h"
#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextInput.h"
#include "ui/MaskUtil.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/util/TextUtil.h"

#include "account.pb.h"

namespace korvale {

namespace {
constexpr const char* freeRenameUsed = "ST00200";  // a flag of the account
constexpr std::size_t longestName = 14;
constexpr double slideTime = 0.2;
}  // namespace

const char* ChangeNamePanel::faultOf(std::string_view name) {
    if (name.empty()) return "请输入新名字";
    return rt::utf8::length(name) > longestName ? "名字过长" : nullptr;
}

ChangeNamePanel::ChangeNamePanel() : BaseView("assets.ChangeNamePanelSkin") {
    cancelBtn_.clicked.connect(scope_, [this] { hide(); });
    randomBtn_.clicked.connect(scope_, [this] { name_.setText(randomRoleName()); });
    okBtn_.clicked.connect(scope_, [this] { rename(); });
}

void ChangeNamePanel::show(const std::string& currentName) {
    const bool free = !GuideFlags::instance().isFlagSet(freeRenameUsed);
    free_.setVisible(free);
    price_.setVisible(!free);
    name_.setText("");
    text("oldNameTxt").setText("原来的名字:" + currentName);

    setPosition(0, design::height);
    LayerManager::instance().addToLayer(layer::pop, content().shared_from_this());
    MaskUtil::instance().attach(content());
    slideTo(design::height - height());
}

void ChangeNamePanel::hide() {
    slideTo(design::height, [this] { removeFromParent(); });
}

void ChangeNamePanel::slideTo(float y, std::function<void()> done) {
    rt::tweens().to(sliding_, content(), slideTime, {{rt::Property::Y, y}}, {.onEnd = std::move(done)});
}

void ChangeNamePanel::rename() {
    const std::string name = TextUtil::trim(name_.text());
    if (const char* fault = faultOf(name)) return MsgBox::showTips(fault);
    if (!free_.visible() && !BagData::instance().hasEnough(goods::Diamonds, price))
        return MsgBox::showErrorMsgBox(ErrorCodeConfig::ErrCode_Gold_Not_Enough);

    wire::UpdateUserNameReqMsg request;
    request.set_name(name);
    net().call(scope_, request, [this, name](const wire::UpdateUserNameRspMsg& answer) {
        UserData::instance().userInfo.name = name;
        // A paid one uses up the free one too, whose answer may have been lost.
        if (!GuideFlags::instance().isFlagSet(freeRenameUsed)) GuideFlags::instance().setFlag(freeRenameUsed);
        if (!answer.is_first()) BagData::instance().spend(goods::Diamonds, price);
        UserNotifier::e().onUpdateName.emit(name);
        hide();
    });
}

}  // namespace korvale
