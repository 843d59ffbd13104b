#pragma once

#include "data/league/ChallengeRules.h"
#include "server/world/Refusal.h"
#include "server/world/RequestContext.h"

#include <cstddef>
#include <cstdint>
#include <string>

// Checks of names and texts, and limits per day. See also Inventory::pay().
namespace korvale::server {

// Throws Refusal if the text is blank, not UTF-8, or longer than `maxLength` characters.
void requireText(const std::string& text, std::size_t maxLength);
void requireName(const std::string& name,
                 std::size_t maxLength);  // also refuses line breaks, and spaces at the ends

// Limits how often an account can do something per day: DailyLimit(context, "wheel").use(3).
class DailyLimit {
public:
    DailyLimit(const RequestContext& context, std::string what) : context_(context), what_(std::move(what)) {}

    std::int32_t used() const;
    void use(std::int32_t max, std::int32_t count = 1, errors::ErrorCode error = errors::BoughtAllToday);

private:
    const RequestContext& context_;
    std::string what_;
};

// Pays for another reset of challenges; throws Refusal if the VIP level doesn't allow one.
void payReset(RequestContext& context, const ResetTerms& terms, std::int32_t bought);

}  // namespace korvale::server
