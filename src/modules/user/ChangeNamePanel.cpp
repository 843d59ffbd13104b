/*
 * Slides the rename panel in from below and requests the new name once the local checks have
 * passed. show() resets the fields and places the panel just under the visible screen before it
 * moves up, and hide() takes it off its layer only when the slide down has ended. rename() checks
 * the text first and the diamonds last, then leaves the request to UserData.
 */
#include "modules/user/ChangeNamePanel.h"

#include "data/ErrorCodes.h"
#include "data/bags/BagData.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "modules/login/RoleNames.h"
#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextInput.h"
#include "ui/MaskUtil.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"

namespace korvale {
namespace {
constexpr double slideTime = 0.2;

// The bottom edge of the screen, which may be lower than in the design.
float lowerEdge() {
    const rt::Container& panels = LayerManager::instance().getLayerByName(layer::pop);
    // Converts the stage height into coordinates of the layer, since the panel's own position is
    // set in them.
    return panels.toLocal({0, float(rt::stage().stageHeight())}).y;
}
}  // namespace

const char* ChangeNamePanel::errorText(std::string_view name) {
    if (name.empty()) return "请输入新名字";
    return rt::utf8::length(name) > UserData::maxNameLength ? "名字过长" : nullptr;
}

ChangeNamePanel::ChangeNamePanel() : BaseView("assets.ChangeNamePanelSkin") {
    cancelBtn_.clicked.connect(scope_, [this] { hide(); });
    randomBtn_.clicked.connect(scope_, [this] { name_.setText(randomRoleName()); });
    okBtn_.clicked.connect(scope_, [this] { rename(); });
}

void ChangeNamePanel::show(const std::string& currentName) {
    showPrice();
    name_.setText("");
    text("oldNameTxt").setText("原来的名字:" + currentName);

    setPosition(0, lowerEdge());
    LayerManager::instance().addToLayer(layer::pop, content().shared_from_this());
    MaskUtil::instance().attach(content());
    slideTo(design::height - height());
}

void ChangeNamePanel::showPrice() {
    const bool free = UserData::renamesFree();
    free_.setVisible(free);
    price_.setVisible(!free);
}

void ChangeNamePanel::hide() {
    slideTo(lowerEdge(), [this] { removeFromParent(); });
}

void ChangeNamePanel::slideTo(float y, std::function<void()> done) {
    rt::tweens().to(sliding_, content(), slideTime, {{rt::Property::Y, y}}, {.onEnd = std::move(done)});
}

void ChangeNamePanel::rename() {
    // Trimmed before the checks, so a name of blanks alone is treated as empty.
    const std::string name = TextUtil::trim(name_.text());
    if (const char* fault = errorText(name)) return SimpleTips::showTips(fault);
    if (name == UserData::instance().userInfo.name) return SimpleTips::showTips("你现在就叫这个名字");
    // Reads the label that showPrice() has set, so the diamonds are checked against the price the
    // user sees.
    if (!free_.visible() && !BagData::instance().hasEnough(goods::Diamonds, UserData::renamePrice))
        return MsgBox::showErrorMsgBox(errors::NoDiamonds);

    // Bound to scope_ because the reply uses this panel. A refusal leaves it open for another try.
    UserData::instance().rename(name, rt::bound(scope_, [this](Outcome outcome) {
                                    showPrice();  // a request without an answer may have used up the free one
                                    if (!outcome.isRefusal()) hide();
                                }));
}

}  // namespace korvale
