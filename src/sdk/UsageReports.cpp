/*
 * Passes usage events of the game on to the platform's statistics. Most are forwarded unchanged
 * through UsageNotifier. Changes of goods are worked out instead: the last known amount of each
 * item is kept in reportedAmounts_, and a bag notification reports the difference from it.
 */
#include "sdk/UsageReports.h"

#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "sdk/GameSDK.h"

namespace korvale {
namespace {
const char* currencyName(std::int32_t id) {
    return id == goods::Euro ? "欧元" : id == goods::Diamonds ? "钻石" : nullptr;
}

// Expects two different amounts. The smaller is subtracted from the larger because they are
// unsigned: from 5 to 3 gives 2, while 3 - 5 would wrap to 4294967294.
void report(std::int32_t id, std::uint32_t before, std::uint32_t now) {
    GameSDK& sdk = GameSDK::instance();
    const bool gained = now > before;
    const double change = gained ? now - before : before - now;
    if (const char* currency = currencyName(id)) {
        sdk.setCoinNum(now, currency);
        gained ? sdk.coinGain(currency, change, now) : sdk.coinLost(currency, change, now);
        return;
    }
    const std::string number = std::to_string(id);
    gained ? sdk.itemGet(PropConfigUtil::getName(id), number, change) : sdk.itemConsume(number, number, change);
}
}  // namespace

UsageReports::UsageReports() {
    GameSDK& sdk = GameSDK::instance();
    UsageNotifier& usage = UsageNotifier::e();
    usage.onEvent.connect(scope_, [&sdk](const auto& id, const auto& about) { sdk.customEvents(id, about); });
    usage.onTaskBegin.connect(scope_, [&sdk](const auto& name, const auto& kind) { sdk.taskBegin(name, kind); });
    usage.onTaskComplete.connect(scope_, [&sdk](const auto& name) { sdk.taskComplete(name); });
    usage.onLevelBegin.connect(scope_, [&sdk](const auto& name) { sdk.pointBegin(name); });
    usage.onLevelEnd.connect(
        scope_, [&sdk](const auto& name, bool won) { won ? sdk.pointComplete(name) : sdk.pointFail(name); });
    usage.onError.connect(scope_, [&sdk](const auto& title, const auto& text) { sdk.reportError(title, text); });
    // Checked only here, so analytics that become active later don't start the tracking of goods.
    if (sdk.isAnalyticsActive()) trackGoods();
}

void UsageReports::trackGoods() {
    const BagData& bags = BagData::instance();
    const std::initializer_list<const GoodsBag*> counted{&bags.propBag,   &bags.itemBag,  &bags.playerChipBag,
                                                         &bags.adChipBag, &bags.medalBag, &bags.awardCupBag};
    // The starting amounts. Without them the first update of an item would report the whole stock
    // as a gain.
    for (const GoodsBag* bag : counted)
        for (const GoodsInfo& item : bag->items()) reportedAmounts_[item.srcID] = item.num;

    // Outlives this function, so it keeps its own vector of the bag pointers; the array behind the
    // initializer list ends with the function.
    const auto changed = [this, all = std::vector(counted)](std::int32_t id) {
        std::uint32_t now = 0;
        for (const GoodsBag* bag : all) now += bag->getItemNum(id);
        // An unknown id starts at 0, so 3 pieces of a new item are reported as a gain of 3. The
        // new amount is stored at once, and a second notification of the same change finds no
        // difference.
        const std::uint32_t before = std::exchange(reportedAmounts_[id], now);
        if (now != before) report(id, before, now);
    };
    BagNotifier& notifier = BagNotifier::e();
    notifier.onUpdatePropBag.connect(scope_, changed);
    notifier.onUpdateItemBg.connect(scope_, changed);
    notifier.onUpdatePlayerChipBag.connect(scope_, changed);
    UserNotifier::e().onUserLvUpgrade.connect(scope_, [](std::int32_t lv) { GameSDK::instance().upLevel(lv); });
}

}  // namespace korvale
