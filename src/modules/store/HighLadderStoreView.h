/*
 * Declares a popup that owns its three shop panels as members and reaches them through an array of
 * pointers, so that one handler can serve every tab.
 */
#pragma once

#include "modules/store/ExchangeGoodsPanel.h"
#include "ui/control/LevelLockButton.h"
#include "ui/control/TabBar.h"
#include "ui/module/PopUpPanel.h"

#include <array>

namespace korvale {

// The three shops for ladder points. Two of them need a higher level.
class HighLadderStoreView final : public PopUpPanel {
public:
    HighLadderStoreView();

private:
    void onOpen() override;
    void showScore();

    TabBar tabs_{clip("tabBtns")};
    LadderExchangeGoodsPanel low_{clip("lowStore"), ShopType::HIGH_LADDER_LOW},
        medium_{clip("mediumStore"), ShopType::HIGH_LADDER_MEDIUM},
        high_{clip("highStore"), ShopType::HIGH_LADDER_HIGH};
    // The order must match the tabs, because the tab number is used as the index.
    const std::array<LadderExchangeGoodsPanel*, 3> stores_{&low_, &medium_, &high_};
    LevelLockButton lockMedium_{clip("lockMarkMedium"), 25, {0, 20}}, lockHigh_{clip("lockMarkHigh"), 40, {0, 20}};
};

}  // namespace korvale
