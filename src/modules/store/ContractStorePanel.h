#pragma once

#include "modules/store/StoreGoodsPanel.h"

namespace korvale {

// The page of the player market: its goods are paid with contract funds, and new ones can be had for nothing every two
// hours.
class ContractStorePanel final : public StoreGoodsPanel {
public:
    explicit ContractStorePanel(Skin skin);

    rt::Signal<> toRecovery;  // where players become funds again

private:
    void onOpen() override;
    void onGoods() override { showAllowance(); }
    void showContracts();
    void showAllowance();

    HButton btnGo_{clip("btnGo")};
};

}  // namespace korvale
