/*
 * Offers to buy a reset of a copy's challenges, or explains that the limit is reached. show()
 * decides between the two states and remembers the choice in full_. The confirm button then
 * follows that flag, either buying the reset or opening the recharge module.
 */
#include "modules/copy/VipBuyTimePanel.h"

#include "data/Markup.h"
#include "ui/module/ModuleManager.h"

#include <fmt/format.h>

namespace korvale {
namespace {

// Elite, king and peak are reset as a whole, so the question names the copy; otherwise it names
// the single club.
std::string question(const CopyClub& club) {
    switch (club.kind) {
        case CopyKind::Elite:
            return "重置精英副本?";
        case CopyKind::King:
            return "重置王者盛宴?";
        case CopyKind::Peak:
            return "重置巅峰对决?";
        default:
            return "重置" + club.name;
    }
}

std::string limitText(const CopyData::Reset& reset) {
    // A next level of 0 means that no higher VIP level raises the limit.
    if (reset.nextVipLevel == 0) return "VIP已达到最大购买次数!";
    return fmt::format("VIP达到{}级,副本重置次数为{}次!", highlight(reset.nextVipLevel), highlight(reset.nextLimit));
}

}  // namespace

VipBuyTimePanel::VipBuyTimePanel() : PopUpPanel("assest.vip.vipBuyTimeSkin") {
    btnCanel_.clicked.connect(scope_, [this] { close(); });
    btnOk_.clicked.connect(scope_, [this] { confirm(); });
}

void VipBuyTimePanel::show(const CopyClub& club) {
    club_ = club;
    const CopyData::Reset reset = CopyData::instance().resetOf(club);
    // With 2 of 3 resets used, one remains and is offered; with 3 of 3 the panel switches to the
    // recharge state.
    full_ = reset.used >= reset.limit;
    part("mcFull").setVisible(full_);
    part("mcReset").setVisible(!full_);
    btnCanel_.setLabel(full_ ? "再想想" : "取 消");
    btnOk_.setLabel(full_ ? "去充值" : "确 认");
    text("mcFull/txtCount").setMarkup(limitText(reset));
    text("mcReset/txtLbl").setText(question(club));
    text("mcReset/txtMoney").setText(std::to_string(reset.price));
    text("mcReset/txtCount").setMarkup(fmt::format("今日可重置次数{}次", highlight(reset.limit - reset.used)));
    open();
}

// At midnight, the challenges are renewed for free.
void VipBuyTimePanel::onOpen() {
    ResyncNotifier::e().onResynced.connect(openScope_, [this] { close(); });
}

void VipBuyTimePanel::confirm() {
    if (full_) {
        close();
        return ModuleManager::instance().open(ModuleIds::RechargeModule);
    }
    CopyData::instance().buyReset(club_, rt::bound(openScope_, [this](Outcome outcome) {
                                      // A refused purchase leaves the panel open; any other
                                      // outcome closes it.
                                      if (!outcome.isRefusal()) close();
                                  }));
}

}  // namespace korvale
