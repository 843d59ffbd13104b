/*
 * Asks whether to pay for a missed day and, once confirmed, sends the sign-in; a date without a
 * table entry does nothing.
 */
#include "modules/signin/RepairSign.h"

#include "data/ErrorCodes.h"
#include "data/activity/SignData.h"
#include "data/bags/BagData.h"
#include "data/tables/SmallTables.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

namespace korvale {

void repairSign(rt::Scope& scope, std::int32_t date) {
    const SignVo* day = SignConfig::instance().getSignDay(date);
    if (!day) return;
    const auto answered = [date, price = day->repairPrice](int button) {
        // Buttons count from 0 in the order of the labels, so 1 is the confirming one. The
        // diamonds are checked at this point because they may have changed while the question was
        // open.
        if (button != 1) return;
        if (!BagData::instance().hasEnough(goods::Diamonds, price)) return MsgBox::showErrorMsgBox(errors::NoDiamonds);
        SignData::instance().sign(date);
    };
    MsgBox::showMsgBox(
        scope, {.message = fmt::format("是否花费 {} 钻石补签", day->repairPrice), .buttonLabels = {"取 消", "确 定"}},
        answered);
}

}  // namespace korvale
