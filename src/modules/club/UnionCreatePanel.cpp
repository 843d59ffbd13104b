/*
 * Collects a name, a manifesto and an emblem and asks UnionData to found the club. The emblem has
 * no field of its own: whichever icon is in the centre of the list is the choice. create() checks
 * the inputs and the price first, and reports the first problem it meets instead of sending
 * anything.
 */
#include "modules/club/UnionCreatePanel.h"

#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/tables/texts/ErrorCodeConfig.h"
#include "runtime/text/TextInput.h"
#include "ui/image/PictureSlot.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"

namespace korvale {
namespace {

constexpr int firstIcon = 2;

// One emblem as a display object, so that the list can scroll and scale it.
struct UnionIcon final : BaseView {
    explicit UnionIcon(int icon) : BaseView("assets.union.UnionIconSkin") {
        picture_.show(UnionInfo::getIconUrl(icon));
    }

private:
    PictureSlot picture_{picture("icon")};
};

}  // namespace

UnionCreatePanel::UnionCreatePanel(Skin skin) : IPanel(std::move(skin)) {
    icons_.look = {.padding = 80, .minScale = 0.5f, .minBrightness = 0.2f, .showPageDots = false};
    // A click merely centres the icon, and that is what selects it.
    icons_.clickItem.connect(scope_, [this](int index) { icons_.centerOnIndex(index); });
    icons_.show(UnionRules::emblems, [](int icon) { return cardOf(std::make_shared<UnionIcon>(icon)); });
    name_.setMaxLength(UnionRules::maxNameLength);
    desc_.setMaxLength(UnionRules::maxManifestoLength);
    // Submitting the name moves on to the manifesto rather than founding the club.
    name_.submitted.connect(scope_, [this] { desc_.focus(); });
    createBtn_.clicked.connect(scope_, [this] { create(); });
    text("costValueTxt").setText(std::to_string(UnionRules::foundingPrice));
}

void UnionCreatePanel::show() {
    icons_.centerOnIndex(firstIcon);
}

void UnionCreatePanel::create() {
    if (name_.text().empty() || desc_.text().empty()) return SimpleTips::showTips("需要输入要创建的名字和宣言");
    if (!BagData::instance().hasEnough(goods::Diamonds, UnionRules::foundingPrice))
        return MsgBox::showErrorMsgBox(ErrorCodeConfig::errorCodeOfCurrency(goods::Diamonds));
    // The first check sees the raw text, so a name of three spaces passes it. Trimming leaves an
    // empty string, which the checks below catch.
    const std::string name = TextUtil::trim(name_.text()), desc = TextUtil::trim(desc_.text());
    if (name.empty()) return SimpleTips::showTips("工会名称长度不合法");
    if (desc.empty()) return SimpleTips::showTips("工会宣言长度不合法");
    // The emblem is sent as its position in the list.
    UnionData::instance().found(name, desc, icons_.centerIndex());
}

}  // namespace korvale
