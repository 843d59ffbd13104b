#pragma once

#include <memory>

namespace korvale {

// For requests whose goods a screen shows. Gains implements both functions; without it, they do nothing.

// Holds all gains back until the returned handle is released.
[[nodiscard]] std::shared_ptr<void> holdGoods();
// Shows the goods held back in a reward panel, since their screen has got no answer.
void showHeldGoodsInPanel();

}  // namespace korvale
