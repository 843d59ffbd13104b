/*
 * Turns the player's total VIP experience into a level, a missing amount and a progress bar on the
 * given panel. show() reads the user data and the range table, then hands the progress to
 * setExp(), which treats a goal of 0 or less as the highest level.
 */
#include "modules/money/VipProgress.h"

#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

namespace korvale {

VipProgress::VipProgress(BaseView& panel) : panel_(panel), bar_(panel.part("expBar")) {}

void VipProgress::show() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const std::int32_t level = user.vipLv(), exp = user.vipExp();
    const auto [low, high] = VipConfig::instance().vipExpTable().rangeOf(exp);
    const bool isTop = level >= VipConfig::instance().maxVipLevel();
    panel_.text("currentVipLvTxt").setMarkup(fmt::format("VIP <font size='40'>{}</font>", level));
    panel_.part("nextLvInfo").setVisible(!isTop);
    panel_.text("nextLvInfo/goal/nextVipLvTxt").setText(fmt::format("VIP {}", level + 1));
    rt::TextField& missing = panel_.text("nextLvInfo/goldTxt");
    missing.setText(std::to_string(high - exp));
    // The goal follows the number by its measured width, so the text must be set first.
    panel_.part("nextLvInfo/goal").setX(missing.x() + missing.textWidth() + 14);
    // With 250 experience in a range from 200 to 500, this passes 50 and 300.
    setExp(exp - low, isTop ? 0 : high - low);
}

void VipProgress::setExp(std::int32_t exp, std::int32_t goal) {
    panel_.text("expTxt").setText(goal <= 0 ? "最大" : fmt::format("{}/ {}", exp, goal));
    bar_.show(goal <= 0 ? 1 : double(exp) / goal);
}

}  // namespace korvale
