/*
 * Gives rewards for two kinds of level, one earned by play and one by VIP status. Both handlers
 * take the same path: refuse a level that does not exist, refuse an account whose own level is
 * lower, pass the level to takeOnce together with the account's stored history, and hand out the
 * goods through Inventory. The level gift is free, while the VIP gift also costs diamonds.
 */
#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <algorithm>

// One-time gifts for manager levels and VIP levels.
namespace korvale::server {
namespace {

void takeLevelGift(RequestContext& context, const wire::TakeLevelGiftReqMsg& request) {
    const auto& gifts = GiftConfig::instance().levelGifts();
    const auto gift = std::ranges::find(gifts, request.level_id(), &LvGiftData::lv);
    if (gift == gifts.end()) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    if (own.level() < gift->lv) throw Refusal{errors::LevelTooLow};
    takeOnce(*context.part<wire::LevelGiftHistoryRspMsg>().mutable_level_ids(), gift->lv);
    own.gain(gift->rewards, ObtainSource::LEVEL_GIFT);
}

void buyVipGift(RequestContext& context, const wire::BuyVipLvGiftReqMsg& request) {
    const VipConfig& vips = VipConfig::instance();
    const std::int32_t level = request.vip_lv_id();
    // Both ends are included: an account at VIP level 0 can buy the gift of level 0.
    if (level < 0 || level > vips.maxVipLevel()) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    if (own.vipLevel() < level) throw Refusal{errors::VipTooLow};
    takeOnce(*context.part<wire::VipLvGiftHistoryRspMsg>().mutable_vip_lv_ids(), level);
    own.pay(goods::Diamonds, vips.getGiftPrice(level));
    own.gain(vips.getGiftGoods(level), ObtainSource::VIP_GIFT);
}

const Feature levelGifts([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::LevelGiftHistoryRspMsg&) {});
    on.request(takeLevelGift);
    on.start([](Game&, Account&, wire::VipLvGiftHistoryRspMsg&) {});
    on.request(buyVipGift);
});

}  // namespace
}  // namespace korvale::server
