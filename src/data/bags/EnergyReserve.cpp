/*
 * Holds at most one energy reservation: `reserve` takes the energy from the bag, and `settle`
 * closes the reservation and returns a part after a loss.
 */
#include "data/bags/EnergyReserve.h"

#include "data/bags/BagData.h"
#include "data/league/ChallengeRules.h"
#include "runtime/base/Log.h"

#include <utility>

namespace korvale {

// An account snapshot already contains the refund.
EnergyReserve::EnergyReserve() {
    ResyncNotifier::e().onStateReceived.connect(scope_, [this](const wire::EnterGameRspMsg&) {
        // Zero instead of nullopt keeps the reservation open, so that the later `settle` still
        // succeeds but computes the refund from 0.
        if (reserved_) reserved_ = 0;
    });
}

bool EnergyReserve::reserve(std::int32_t amount) {
    if (reserved_) return rt::logError("体力执行异常!!!"), false;
    reserved_ = amount;
    BagData::instance().spend(goods::Energy, amount);
    return true;
}

bool EnergyReserve::settle(bool won) {
    // Empties the reservation before anything else, so a second `settle` can't refund again.
    const auto amount = std::exchange(reserved_, std::nullopt);
    if (!amount) return rt::logError("体力回复异常!"), false;
    const std::int32_t back = energyBack(*amount);
    if (!won && back > 0) BagData::instance().gain(GoodsKind::Base, goods::Energy, back);
    return true;
}

}  // namespace korvale
