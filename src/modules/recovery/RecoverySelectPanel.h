#pragma once

#include "modules/recovery/RecoveryWork.h"
#include "ui/Screens.h"
#include "ui/cells/RecoveryCheckCell.h"

#include <functional>
#include <vector>

namespace korvale {

// What can be given away or begin anew, to be ticked.
class RecoverySelectPanel final : public PopUpPanel {
public:
    RecoverySelectPanel();

    using Chosen = std::function<void(std::vector<RecoveryEntry>)>;
    void choose(RecoveryWork work, const std::vector<RecoveryEntry>& chosen, Chosen told);

private:
    void tap(int index);
    void count();

    RecoveryWork work_{};
    Chosen told_;
    ScrollList<RecoveryCheckCell, RecoveryEntry, &RecoveryEntry::id> list_;
    HButton btnSelect_{clip("btnSelect")};
};

}  // namespace korvale
