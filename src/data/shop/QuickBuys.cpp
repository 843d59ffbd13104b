/*
 * Sells euro, energy and stamina in steps whose number is the count of today's purchases, and
 * finds out which bought goods the player hasn't been told about. The counts live in the user's
 * info, where buy() raises them and requestToday() replaces them with the server's numbers. Obtain
 * messages raise a second count, announced_, for energy and stamina. When the server's number is
 * ahead of it, the difference is announced as obtained goods.
 */
#include "data/shop/QuickBuys.h"

#include "data/AnalyticsEventId.h"
#include "data/ErrorCodes.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "protocol/ObtainSource.h"

#include "account.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// Adds the goods of today's purchases after the first `announced` ones.
void addBought(std::vector<GoodsInfo>& goods, const QuickBuy& kind, std::int32_t announced) {
    std::int32_t id = 0, count = 0;
    // With 2 announced and 4 bought, the steps 2 and 3 are looked up and their amounts go into one
    // entry. If a new day has set the count back to 0, the loop doesn't run and nothing is added.
    for (; announced < kind.boughtToday(); ++announced)
        if (const BuyAttributeVo* step = UserExpConfig::instance().getQuickBuy(kind.type, announced))
            id = step->obtainId(), count += step->itemCount();
    if (count > 0) goods.emplace_back(id, std::uint32_t(count));
}

void applyToday(const wire::EuroEnergyListRspMsg& today) {
    constexpr std::int32_t most = 1000;  // addBought() loops up to these numbers
    SelfUserInfo& user = UserData::instance().userInfo;
    user.energyBuyTimes = std::clamp(today.energy_count(), 0, most);
    user.euroBuyTimes = std::clamp(today.euro_count(), 0, most);
    user.staminaBuyTimes = std::clamp(today.stamina_count(), 0, most);
}

}  // namespace

const QuickBuy buysEuro{AnalyticsEventId::BUY_EURO, UserExpConfig::QUICK_BUY_EURO, &VipVo::buyEuroCount,
                        &SelfUserInfo::euroBuyTimes};
const QuickBuy buysEnergy{AnalyticsEventId::BUY_STRENGTH, UserExpConfig::QUICK_BUY_ENERGY, &VipVo::buyEnergyCount,
                          &SelfUserInfo::energyBuyTimes};
const QuickBuy buysStamina{AnalyticsEventId::BUY_STAMINA, UserExpConfig::QUICK_BUY_STAMINA, &VipVo::buyStaminaCount,
                           &SelfUserInfo::staminaBuyTimes};

std::int32_t QuickBuy::maxToday() const {
    const VipVo* vip = VipConfig::instance().getVip(UserData::instance().userInfo.vipLv());
    return vip ? vip->*limit : 0;
}

std::int32_t QuickBuy::boughtToday() const {
    return UserData::instance().userInfo.*bought;
}

const BuyAttributeVo* QuickBuy::next() const {
    return UserExpConfig::instance().getQuickBuy(type, boughtToday());
}

QuickBuys::QuickBuys() {
    net().on<wire::ObtainRspMsg>(scope_, [this](const wire::ObtainRspMsg& message) {
        // Before the first load there is nothing to compare with: that load takes all purchases so
        // far as announced.
        if (!announced_ || message.source_id() != ObtainSource::BUY_EURO_ENERGY) return;
        for (const wire::ItemMsg& item : message.items()) {
            if (item.src_id() == goods::Energy) ++announced_->energy;
            if (item.src_id() == goods::Stamina) ++announced_->stamina;
        }
    });
}

// If a purchase was lost with its goods, the higher number of purchases shows that it succeeded. The amounts of energy
// and stamina don't, because both also regenerate.
void QuickBuys::requestToday() {
    const auto apply = [this](const wire::EuroEnergyListRspMsg& today) {
        applyToday(today);
        Obtained unheard;
        if (announced_) {
            addBought(unheard.goods, buysEnergy, announced_->energy);
            addBought(unheard.goods, buysStamina, announced_->stamina);
        }
        // Follows the comparison, which needs the old counts. From here on everything bought is
        // treated as announced, so a second load doesn't report the same goods again.
        announced_ = {buysEnergy.boughtToday(), buysStamina.boughtToday()};
        if (!unheard.goods.empty()) announce(ObtainNotifier::e().onObtain, unheard);
        announce(counted);
    };
    ask(wire::EuroEnergyListReqMsg(), apply, {}, {.errorBox = false});
}

void QuickBuys::buy(const QuickBuy& goods, Done done) {
    const BuyAttributeVo* step = goods.next();
    if (!step) {
        if (done) done(Outcome::refusal());
        return;
    }
    wire::BuyEuroEnergyReqMsg request;
    request.set_id(step->id);
    request.set_type(goods.type);
    // The handler keeps a reference to `goods`, which has to outlive the request, as the three
    // global constants do. Currency and price are copied from the step that was sent, because
    // next() gives another step once the count has risen.
    ask(
        request,
        [&goods, currency = step->sellType, price = step->price](const wire::BuyEuroEnergyRspMsg&) {
            UsageNotifier::e().onEvent.emit(goods.event, "");
            ++(UserData::instance().userInfo.*goods.bought);
            BagData::instance().spend(currency, price);
        },
        [this, done = std::move(done)](Outcome outcome) {
            // The refusal means that the counts here may differ from the server's, so they are
            // loaded anew and the next attempt sends the right step.
            if (outcome.errCode() == errors::ShopHasMoved) requestToday();
            if (done) done(outcome);
        });
}

}  // namespace korvale
