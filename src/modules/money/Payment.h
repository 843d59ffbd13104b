#pragma once

#include "sdk/RechargeManager.h"

namespace korvale {

// Shows the result of a payment. Its gains are shown after the player has closed the message.
void showPaymentResult(RechargeManager::Result result);

}  // namespace korvale
