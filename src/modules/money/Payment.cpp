/*
 * Shows the outcome of a payment and holds back the display of gains until the message is
 * answered.
 */
#include "modules/money/Payment.h"

#include "data/bags/Gains.h"
#include "ui/msgbox/MsgBox.h"

#include <array>

namespace korvale {

void showPaymentResult(RechargeManager::Result result) {
    // Indexed by the result, so the order must match the enumeration; at() throws beyond the
    // third.
    constexpr std::array words{"支付成功 ", "支付失败", "支付取消"};
    MsgBox::showMsgBox({.message = words.at(std::size_t(result))})
        ->answered.connect([hold = Gains::instance().hold()](int) mutable { hold.reset(); });
}

}  // namespace korvale
