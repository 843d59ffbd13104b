#pragma once

namespace korvale {

struct CurrencyShortPrompt {
    // If the error code means that a currency is missing, offers to buy it. Otherwise returns false.
    static bool showShortPrompt(int errCode);
};

}  // namespace korvale
