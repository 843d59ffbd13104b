#pragma once

#include "sdk/RechargeManager.h"

namespace korvale {

// Tells the player how his payment has ended. What it has brought is shown when he has read so.
void showPaymentResult(RechargeManager::Result result);

}  // namespace korvale
