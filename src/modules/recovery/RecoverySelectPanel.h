/*
 * Declares the pop-up in which entries are picked for a recovery mode and handed to a callback.
 */
#pragma once

#include "modules/recovery/RecoveryMode.h"
#include "ui/Screens.h"
#include "ui/cells/RecoveryCheckCell.h"

#include <functional>
#include <vector>

namespace korvale {

// The panel that selects entries to recycle or reset.
class RecoverySelectPanel final : public PopUpPanel {
public:
    RecoverySelectPanel();

    using Chosen = std::function<void(std::vector<RecoveryEntry>)>;
    void choose(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen, Chosen done);

private:
    void tap(int index);
    void count();

    // Set by choose() and read by tap() for the limit, so it has to match the data in the list.
    RecoveryMode mode_{};
    Chosen done_;
    ScrollList<RecoveryCheckCell, RecoveryEntry, &RecoveryEntry::id> list_;
    HButton btnSelect_{clip("btnSelect")};
};

}  // namespace korvale
