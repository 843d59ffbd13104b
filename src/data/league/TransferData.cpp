/*
 * Keeps the slots of the transfer market and changes them as the server answers offers. The
 * handler in the constructor replaces all slots with a new answer, so requestInfo() needs no
 * handler of its own. When a refresh or an offer is refused, the slots are requested again.
 */
#include "data/league/TransferData.h"

#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"

#include <algorithm>

namespace korvale {

TransferData::TransferData() {
    net().on<wire::TransfeInfoRspMsg>(scope_, [this](const wire::TransfeInfoRspMsg& answer) {
        if (answer.err_code() != 0) return;
        info_ = answer;
        announce(TransferNotifier::e().onUpdateTransfe);
    });
}

// The pointer leads into info_ and holds only until the next answer replaces the slots, so look a
// slot up anew rather than keep it. Null if nothing is loaded or no slot has this number.
wire::TransfeShopMsg* TransferData::find(std::int32_t grid) {
    if (!info_) return nullptr;
    auto& slots = *info_->mutable_shop_info();
    const auto at = std::ranges::find(slots, grid, &wire::TransfeShopMsg::grid);
    return at == slots.end() ? nullptr : &*at;
}

void TransferData::requestInfo(Done done) {
    ask(
        wire::TransfeInfoReqMsg(), [](const wire::TransfeInfoRspMsg&) {}, std::move(done));
}

void TransferData::refresh(Done done) {
    if (!info_) return requestInfo(std::move(done));
    // Decided from the loaded count, without a request.
    if (info_->refresh_count() <= 0) return refuse("今日刷新次数到达上限", done);
    ask(
        wire::TransfeRefreshReqMsg(),
        [](const wire::TransfeRefreshRspMsg& answer) {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::TRANSFE_REF, "");
            BagData::instance().spend(goods::Diamonds, answer.gold());
        },
        reloadOnRefusal([this] { requestInfo(); }, std::move(done)));
}

void TransferData::offer(std::int32_t grid, std::int32_t gold, Done done) {
    wire::TransfeOfferReqMsg request;
    request.set_grid(grid);
    request.set_gold(gold);
    ask(
        request,
        [this](const wire::TransfeOfferRspMsg& answer) {
            // No waiting time means that the price was accepted: a cool_time of 0 gives Agreed,
            // 600 gives Refused. Gold is spent only in the first case.
            const bool isAgreed = answer.cool_time() <= 0;
            if (isAgreed) BagData::instance().spend(goods::TransferGold, answer.gold());
            // Looked up only now, since the slots may have been replaced or dropped while the
            // offer was under way.
            if (wire::TransfeShopMsg* slot = find(answer.grid())) {
                slot->set_min_price(answer.gold());
                slot->set_statu(isAgreed ? Agreed : Refused);
                slot->set_cool_time(answer.cool_time());
            }
            announce(TransferNotifier::e().onUpdateTransfeOffer, answer.grid(), isAgreed);
        },
        reloadOnRefusal([this] { requestInfo(); }, std::move(done)));
}

void TransferData::reopen(std::int32_t grid) {
    wire::TransfeShopMsg* slot = find(grid);
    // Slots that are open or already agreed stay as they are.
    if (!slot || slot->statu() != Refused) return;
    slot->set_statu(Open);
    slot->set_cool_time(0);
}

}  // namespace korvale
