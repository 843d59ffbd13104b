#pragma once

#include "data/league/ChallengeRules.h"
#include "server/world/Refusal.h"
#include "server/world/RequestContext.h"

#include <cstddef>
#include <cstdint>
#include <string>

// What features ask of what is dear or rare, or written by players. See also Belongings::pay().
namespace korvale::server {

// Throws Refusal for a name or text that is blank or has more letters.
void requireText(const std::string& text, std::size_t longest);
void requireName(const std::string& name, std::size_t longest);  // the same, in one line and without blanks at its ends

// A limit to what an account may do in a day: DailyLimit(visit, "wheel").use(3). Counts begin anew with the day.
class DailyLimit {
public:
    DailyLimit(const RequestContext& visit, std::string what) : visit_(visit), what_(std::move(what)) {}

    std::int32_t used() const;
    void use(std::int32_t most, std::int32_t count = 1, errors::ErrorCode otherwise = errors::BoughtAllToday);

private:
    const RequestContext& visit_;
    std::string what_;
};

// Pays for one more reset of challenges; throws Refusal when the VIP level allows no more.
void payReset(RequestContext& visit, const ResetTerms& terms, std::int32_t bought);

}  // namespace korvale::server
