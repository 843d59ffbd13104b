#pragma once

#include "modules/store/StoreGoodsPanel.h"

namespace korvale {

// The player market. Its goods cost contract funds, and a free refresh regenerates every two hours.
class ContractStorePanel final : public StoreGoodsPanel {
public:
    explicit ContractStorePanel(Skin skin);

    rt::Signal<> toRecovery;  // opens the screen that converts players into funds

private:
    void onOpen() override;
    void onGoods() override { showAllowance(); }
    void showContracts();
    void showAllowance();

    HButton btnGo_{clip("btnGo")};
};

}  // namespace korvale
