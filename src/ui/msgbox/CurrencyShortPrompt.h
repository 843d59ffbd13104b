#pragma once

namespace korvale {

struct CurrencyShortPrompt {
    // Offers to buy the currency that an error code misses; false for codes that mean something else.
    static bool showShortPrompt(int errCode);
};

}  // namespace korvale
