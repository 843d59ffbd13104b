#pragma once

#include "runtime/Frames.h"

#include <memory>
#include <string>

namespace korvale {

// Tells the game's own payment address of one purchase, at once and after each failure again. It keeps itself alive
// until the address has taken it or the attempts run out.
class DelayRequest : public std::enable_shared_from_this<DelayRequest> {
public:
    // `data`: what the platform said of the purchase, as JSON text.
    static void start(const std::string& data, rt::Millis delay = rt::Millis{15'000}, int count = 3);

private:
    DelayRequest(const std::string& data, rt::Millis delay, int count);
    void attempt();
    void take(bool failed, const std::string& answer);

    std::string address_, purchase_, login_;  // of the zone and the account that paid
    rt::Millis delay_;
    int count_;
    rt::Scope scope_;
};

}  // namespace korvale
