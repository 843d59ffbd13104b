/*
 * Guards what an account may do: text checks, daily counters and the price of paid resets.
 * Counters are kept per account under a key, and the new-day handler clears them all. Each guard
 * fails by throwing Refusal.
 */
#include "server/rules/Limits.h"

#include "runtime/base/Utf8.h"
#include "server/rules/Inventory.h"
#include "server/world/HandlerRegistry.h"

#include "kept/world.pb.h"

#include <algorithm>

namespace korvale::server {
namespace {

const Feature limits([](HandlerRegistry& on) {
    on.newDay([](Game& game, Account& account) { game.part<kept::DailyCounts>(account).Clear(); });
});

}  // namespace

void requireText(const std::string& text, std::size_t maxLength) {
    // Validity is tested before length, so length() meets only valid UTF-8.
    if (text.find_first_not_of(' ') == std::string::npos || !rt::utf8::valid(text) ||
        rt::utf8::length(text) > maxLength)
        throw Refusal{errors::NameUnfit};
}

void requireName(const std::string& name, std::size_t maxLength) {
    requireText(name, maxLength);
    // Where char is signed, bytes of multi-byte characters would compare as negative and count as
    // breaks; unsigned char prevents that.
    const bool hasBreaks = std::ranges::any_of(name, [](unsigned char c) { return c < ' '; });
    // front() and back() need a non-empty string, which requireText has ensured.
    if (name.front() == ' ' || name.back() == ' ' || hasBreaks) throw Refusal{errors::NameUnfit};
}

std::int32_t DailyLimit::used() const {
    const auto& counts = context_.part<kept::DailyCounts>().counts();
    const auto count = std::ranges::find(counts, what_, &kept::DailyCount::what);
    return count == counts.end() ? 0 : count->used();
}

void DailyLimit::use(std::int32_t max, std::int32_t count, errors::ErrorCode error) {
    // With max 5 and 3 used, a count of 2 passes and 3 throws before anything is written.
    if (count < 1 || count > max - used()) throw Refusal{error};
    auto& counts = *context_.part<kept::DailyCounts>().mutable_counts();
    const auto at = std::ranges::find(counts, what_, &kept::DailyCount::what);
    kept::DailyCount& entry = at == counts.end() ? *counts.Add() : *at;
    entry.set_what(what_);
    entry.set_used(entry.used() + count);
}

void payReset(RequestContext& context, const ResetTerms& terms, std::int32_t bought) {
    Inventory own(context);
    // bought counts earlier purchases, so 2 looks up the third price. The new purchase is not
    // recorded here; that is left to the caller.
    const TimeBuyVo* price = VipConfig::instance().getTimeBuy(terms.prices, bought + 1);
    if (!price || bought >= VipConfig::instance().getVip(own.vipLevel())->*terms.limit)
        throw Refusal{errors::BoughtAllToday};
    own.pay(price->sellType, price->price);
}

}  // namespace korvale::server
