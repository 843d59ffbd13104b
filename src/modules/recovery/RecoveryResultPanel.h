#pragma once

#include "modules/recovery/RecoveryMode.h"
#include "ui/Screens.h"

#include <functional>
#include <vector>

namespace korvale {

// Asks for confirmation before a recycling, and lists the goods that will be received.
class RecoveryResultPanel final : public PopUpPanel {
public:
    RecoveryResultPanel();

    void ask(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen, std::function<void()> confirmed);

private:
    void onClose() override;
    void placeGoods();

    bool isConfirmed_ = false;
    std::function<void()> confirmed_;
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::id> goods_;
    const rt::Point home_ = part("mcContent").position();
    HButton btnOk_{clip("btnOk")}, btnCancel_{clip("btnCanel")};
};

}  // namespace korvale
