#pragma once

#include "runtime/Frames.h"

#include <memory>
#include <string>

namespace korvale {

// Reports a purchase to the game's payment server, and retries after a delay if that fails. The object keeps itself
// alive until the report has been answered or no attempts are left.
class DelayRequest : public std::enable_shared_from_this<DelayRequest> {
public:
    // `data`: the platform's report on the purchase, as JSON text.
    static void start(const std::string& data, rt::Millis delay = rt::Millis{15'000}, int count = 3);

private:
    DelayRequest(const std::string& data, rt::Millis delay, int count);
    void attempt();
    void onAnswer(bool failed, const std::string& answer);

    std::string address_, purchase_, login_;  // those of the purchase
    rt::Millis delay_;
    int count_;
    rt::Scope scope_;
};

}  // namespace korvale
