/*
 * Shows the red packets left for today on two rails of hooks and lets the user rob one. The answer
 * to a robbery opens a packet with an animation, during which the gains stay held back, and then
 * the list of records is requested again. refresh() derives the number of packets from the VIP
 * level and the robberies so far, while open_ protects the packet being opened from being hidden
 * by it. closePacket() ends the animation from whatever point it has reached.
 */
#include "data/AnalyticsEventId.h"
#include "data/Markup.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/bags/Gains.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "modules/activity/ActivityPanel.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// The red packets, each with a random number of diamonds, and a list of the largest ones among all players.
class RedPacketsPanel final : public ActivityPanelBase {
public:
    RedPacketsPanel() : ActivityPanelBase("assets.activity.RedPacketsPanel") {
        rob_.clicked.connect(scope_, [this] { rob(); });
    }

private:
    void onEnter() override { loadRecords(); }
    void onLeave() override { closePacket(); }

    void loadRecords() {
        ActivityData::instance().requestRedEnvelopesHistory(rt::bound(shown_, [this](Outcome outcome) {
            // Only a failure is handled here, to end the list's loading state. After a success the
            // records reach the list through refresh().
            if (!outcome.succeeded()) records_.endLoading();
        }));
    }

    void refresh() override {
        const std::int32_t vip = UserData::instance().userInfo.vipLv();
        const VipVo* own = VipConfig::instance().getVip(vip);
        const std::int32_t most = own ? own->robRedEnvelopesCount : 0;
        // Empty as long as the count is unknown. Then all packets hang, the text shows "-" instead
        // of a number, and the list isn't updated, so it doesn't pass for an empty one.
        const std::optional<std::int32_t> robbed = ActivityData::instance().robCount();
        std::string tips = fmt::format("注：目前为 {} 每天可以抢 {} 红包", highlight(fmt::format("VIP{}", vip)),
                                       highlight(fmt::format("{}次", most)));
        if (const VipVo* next = VipConfig::instance().findNextRaise(vip, &VipVo::robRedEnvelopesCount))
            tips +=
                fmt::format("，提升为 {} 可以增加 {} 抢红包的机会。", highlight(fmt::format("VIP{}", next->vipLevel)),
                            highlight(fmt::format("{}次", next->robRedEnvelopesCount - most)));
        text("tipsTxt").setMarkup(tips);
        // Never negative, even if more robberies are counted than the level allows: 6 allowed and
        // 2 robbed leave 4, 6 allowed and 7 robbed leave 0.
        left_ = std::max(0, most - robbed.value_or(0));
        text("timesTxt").setText(fmt::format("本日抢红包次数: {}/{}", robbed ? std::to_string(left_) : "-", most));
        showPackets(most);
        if (robbed) records_.update(ActivityData::instance().redEnvelopeRecords());
    }

    // Hangs the remaining packets on the first hooks. Up to five need only one rail.
    void showPackets(int most) {
        part("rails").setY(most > hooks ? 0 : 72);
        part("rails/rail1").setVisible(most > hooks);
        for (int i = 0; i < 2 * hooks; ++i) {
            // Shifts a rail's hooks by half of its free places, which centres them. With 7 packets
            // the second rail has 3 free hooks, so its two hooks are at 84 * 2 = 168 and 84 * 3 =
            // 252, around the middle of 210. On the full first rail the difference is negative and
            // becomes 0.
            const int free = std::max(0, hooks - (most - i / hooks * hooks));  // free hooks on its rail
            part(hook(i)).setX(hookStep * (0.5f + float(i % hooks) + float(free) / 2));
            part(hook(i)).setVisible(i < most);
            // Hooks stay for the whole daily number, packets only for the remaining ones. The open
            // packet stays visible although it no longer counts.
            packet(i).setVisible(i < left_ || i == open_);
        }
    }
    static std::string hook(int i) { return fmt::format("rails/rail{}/hook{}", i / hooks, i % hooks); }
    rt::Clip& packet(int i) { return clip(hook(i) + "/packet"); }

    // Enlarges and opens the last packet, then releases the held gains, which shows its content.
    void open(const Gains::Hold& gains) {
        // Index left_ is the place just after the remaining packets: with 4 left, 0 to 3 hang and
        // 4 opens. The limit keeps the index on the last of the ten hooks.
        open_ = std::min(left_, 2 * hooks - 1);
        rt::Clip& opens = packet(open_);
        // refresh() may have hidden this packet already.
        opens.setVisible(true);
        // Copies of the hold pass from the end of the tween to the delay, so the gains stay back
        // until the open packet has been visible for a moment.
        const auto near = [this, &opens, gains] {
            opens.gotoAndStop("open");
            rt::frames().after(opening_, rt::Millis(350), [this, gains] {
                loadRecords();
                closePacket();
            });
        };
        rt::tweens().to(opening_, opens, 0.25, {{rt::Property::Scale, 1.3}},
                        {.ease = rt::Ease::QuadOut, .onEnd = near});
    }
    void closePacket() {
        // Ends the tween and the delay first, so that neither touches the packet after it has been
        // reset. Further calls find open_ at -1 and change nothing.
        opening_.end();
        if (open_ < 0) return;
        rt::Clip& opened = packet(std::exchange(open_, -1));
        opened.gotoAndStop("shut");
        opened.setScale(1);
        opened.setVisible(false);
    }

    void rob() {
        if (isBusy()) return;
        if (!ActivityData::instance().canRob()) return explainLimit();
        // A previous packet may still be opening, and open_ can only track one.
        closePacket();
        send([this](const Done& done) {
            // Only `seen`, which animates, is bound to shown_. `done` and the usage event are
            // called outside of it, so they don't depend on the panel being shown.
            const auto seen = rt::bound(shown_, [this, gains = Gains::instance().hold()](Outcome outcome) {
                if (outcome.succeeded()) open(gains);
            });
            ActivityData::instance().robRedEnvelopes([done, seen](Outcome outcome) {
                seen(outcome);
                done(outcome);
                if (outcome.succeeded()) UsageNotifier::e().onEvent.emit(AnalyticsEventId::RED, "");
            });
        });
    }

    void explainLimit() {
        // At the highest level an upgrade can't help, so the message comes without the button that
        // leads to it.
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

    static constexpr int hooks = 5;  // per rail; there are two
    static constexpr float hookStep = 84;
    int left_ = 0, open_ = -1;  // number of remaining packets, and index of the open one or -1
    // Holds the tween and the delay of the opening packet, apart from shown_, so that
    // closePacket() can end them while the panel stays.
    rt::Scope opening_;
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
