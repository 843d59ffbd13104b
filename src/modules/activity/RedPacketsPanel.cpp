#include "data/AnalyticsEventId.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "modules/activity/ActivityPanel.h"
#include "runtime/text/TextField.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

namespace korvale {

namespace {

std::int32_t robsAt(std::int32_t vipLevel) {
    const VipVo* vip = VipConfig::instance().getVip(vipLevel);
    return vip ? vip->robRedEnvelopesCount : 0;
}

// The panel of the red packets, each with an unknown number of diamonds; the luckiest of all players are listed.
class RedPacketsPanel final : public ActivityPanelBase {
public:
    RedPacketsPanel()
        : ActivityPanelBase("assets.activity.RedPacketsPanel",
                            {ActivityNotifier::e().onGetRobRedBagHistory, ActivityNotifier::e().onRobRedBag}) {
        rob_.clicked.connect(scope_, [this] { rob(); });
    }

private:
    void onEnter() override {
        ActivityData::instance().requestRedEnvelopesHistory([](std::int32_t) {});
    }

    void refresh() override {
        const std::int32_t vip = UserData::instance().userInfo.vipLv(), most = robsAt(vip);
        std::string tips = fmt::format("注：目前为 {} 每天可以抢 {} 红包", highlight(fmt::format("VIP{}", vip)),
                                       highlight(fmt::format("{}次", most)));
        if (vip < VipConfig::instance().maxVipLevel())
            tips += fmt::format("，提升为 {} 可以增加 {} 抢红包的机会。", highlight(fmt::format("VIP{}", vip + 1)),
                                highlight(fmt::format("{}次", robsAt(vip + 1) - most)));
        text("tipsTxt").setMarkup(tips);
        const ActivityData& activities = ActivityData::instance();
        text("timesTxt").setText(fmt::format("本日抢红包次数: {}/{}", std::max(0, most - activities.robCount()), most));
        records_.update(activities.redEnvelopeRecords());
    }

    void rob() {
        if (isBusy()) return;
        if (!ActivityData::instance().canRob()) return explainLimit();
        send([](const Done& done) {
            ActivityData::instance().robRedEnvelopes([done](std::int32_t errCode) {
                done(errCode);
                if (errCode != 0) return;
                UsageNotifier::e().onEvent.emit(AnalyticsEventId::RED, "");
                ActivityData::instance().requestRedEnvelopesHistory([](std::int32_t) {});
            });
        });
    }

    void explainLimit() {
        if (UserData::instance().userInfo.vipLv() >= VipConfig::instance().maxVipLevel()) {
            MsgBox::showMsgBox({.message = "今日抢红包次数已用尽，请明天再来"});
            return;
        }
        MsgBox::showMsgBox(
            shown_,
            {.message = "今日抢红包次数已用尽，提升VIP等级能获得更多的次数", .buttonLabels = {"取 消", "提升VIP等级"}},
            [](int button) {
                if (button == 1) ModuleManager::instance().open(ModuleIds::RechargeModule);
            });
    }

    HButton rob_{clip("drawBtn")};
    ScrollList<BaseView, RedPacketRecord, &RedPacketRecord::timestamp> records_{
        clip("listHolder"),
        {.padding = 4, .selectable = false},
        "assets.activity.RedPacketsListItemSkin",
        [](BaseView& row, const RedPacketRecord& record) { row.text("txt").setMarkup(record.text()); }};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeRedPacketsPanel() {
    return std::make_unique<RedPacketsPanel>();
}

}  // namespace korvale
