/*
 * Lets the player choose one of four stars once enough has been paid in total. refresh() sets the
 * button, the progress and the mark from the gift data, and press() reads that data again at the
 * click. Below the goal the button leads to the recharge screen; from the goal on, it asks for
 * confirmation and then sends the chosen number.
 */
#include "data/activity/ActivityData.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "modules/activity/ActivityPanel.h"
#include "runtime/text/TextField.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/control/FillBar.h"
#include "ui/control/HButton.h"
#include "ui/control/RadioGroup.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {
namespace {

constexpr std::array<std::int32_t, 4> stars{5010, 5024, 5030, 5037};  // player ids by the server's choice number

// The star gift: after payments of 1000 yuan, the player gets one of four stars.
class Money1000Panel final : public ActivityPanelBase {
public:
    Money1000Panel() : ActivityPanelBase("assets.activity.Money1000Skin") {
        constexpr float scale = 0.72f;
        // The index links a star to its card and its tab clip, so the skin needs a tab for each
        // entry of `stars`.
        for (std::size_t i = 0; i < stars.size(); ++i) {
            PlayerAvatarCard& card = cards_[i];
            card.content().setScale(scale);
            card.showPower = card.showLevel = false;
            card.show(PlayerInfo(stars[i]), FormationData::instance().lineup());
            clip(fmt::format("tab{}/card", i)).add(card.content().shared_from_this());
        }
        choices_.setSelectIndex(0);
        button_.clicked.connect(scope_, [this] { press(); });
    }

private:
    void refresh() override {
        const RechargeGiftData* gift = ActivityData::instance().money1000Gift();
        // Without gift data, the button, the mark and the progress are all hidden.
        button_.setVisible(gift && !gift->taken);
        part("drawedMark").setVisible(gift && gift->taken);
        for (const char* name : {"progress", "progressTxt"}) part(name).setVisible(gift && !gift->taken);
        if (!gift) return;
        button_.setLabel(gift->reached() ? "领取奖励" : "立即签约");
        text("progressTxt").setText(fmt::format("累计充值 {}/{}", gift->totalMoney, gift->price));
        // 300 of 1000 gives 0.3. The lower limit of 1 prevents a division by a price of 0.
        bar_.show(double(gift->totalMoney) / std::max(1, gift->price));
    }

    void press() {
        const RechargeGiftData* gift = ActivityData::instance().money1000Gift();
        if (!gift || isBusy()) return;
        if (!gift->reached()) return ModuleManager::instance().open(ModuleIds::RechargeModule);
        // A negative index, meaning no selection, becomes the first star. The number is used for
        // the lookup and also sent to the server, so reordering `stars` would change what is
        // requested.
        const int choice = std::max(0, choices_.selectIndex());
        const std::string name = PlayerInfo(stars.at(std::size_t(choice))).config.name;
        MsgBox::showMsgBox(shown_, {.message = fmt::format("确定签约{}?", name), .buttonLabels = {"取 消", "确 定"}},
                           [this, choice, name, id = gift->id](int button) {
                               // Buttons count from 0 in the order of the labels, so 1 is the
                               // confirmation.
                               if (button != 1) return;
                               send([id, choice, name](const Done& done) {
                                   ActivityData::instance().takePayTotalAward(id, {choice, name}, done);
                               });
                           });
    }

    std::array<PlayerAvatarCard, stars.size()> cards_;
    RadioGroup choices_{skin()};
    HButton button_{clip("mcGet")};
    FillBar bar_{part("progress/bar")};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeStarGiftPanel() {
    return std::make_unique<Money1000Panel>();
}

}  // namespace korvale
