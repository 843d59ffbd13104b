/*
 * Shows a reserve as a number and a ring, and counts down to the time at which it is full. What
 * differs between energy and stamina lies in the two Reserve constants, down to the prefix of the
 * field names, so one class serves both.
 */
#include "modules/user/RecoveryView.h"

#include "data/ThemeColour.h"
#include "data/tables/SmallTables.h"
#include "data/tables/user/UserExpConfig.h"
#include "runtime/text/TextField.h"
#include "ui/image/Sector.h"
#include "ui/util/DateUtil.h"
#include "ui/util/TextUtil.h"

#include <fmt/format.h>

namespace korvale {

const Reserve energyReserve{
    "体力", "energy", UserExpConfig::ENERGY_MAXNUM, AutoMaxCountConfig::energyTime, {themeColour("energy")}};
const Reserve staminaReserve{
    "耐力", "stamina", UserExpConfig::STAMINA_MAXNUM, AutoMaxCountConfig::staminaTime, {themeColour("stamina")}};

namespace {

std::string spacedTime(double seconds) {  // "01: 05: 09"
    return TextUtil::replaceAll(DateUtil::formatSeconds(seconds), ":", ": ");
}

}  // namespace

RecoveryView::RecoveryView(BaseView& view, const Reserve& reserve)
    : reserve(reserve),
      ring_(view.shape(fmt::format("{}Ring", reserve.parts))),
      countTxt_(view.text(fmt::format("{}Txt", reserve.parts))),
      labelTxt_(view.text(fmt::format("{}LabelTxt", reserve.parts))),
      timeTxt_(view.text(fmt::format("{}CDTxt", reserve.parts))) {}

void RecoveryView::show(std::int32_t count, std::int64_t since) {
    constexpr float radius = 69;
    countTxt_.setText(fmt::format("{}/ {}", count, reserve.cap));
    ring_.clear();
    // With 30 points of 120, a quarter of the ring is drawn.
    drawSector(ring_, {}, radius, double(count) / reserve.cap, reserve.colour);
    // Stopped before the check for a full reserve, or an old countdown would go on writing into
    // the emptied time field.
    stop();
    if (count >= reserve.cap) {
        labelTxt_.setText(fmt::format("当前{}已恢复满", reserve.name));
        timeTxt_.setText("");
        return;
    }
    // If three points are missing and each takes six minutes, the reserve is full 18 minutes after
    // `since`.
    const std::int64_t left = DateUtil::remainingSeconds(reserve.fullAt(count, since));
    labelTxt_.setText(fmt::format("全部{}恢复时间:", reserve.name));
    timeTxt_.setText(spacedTime(double(left)));
    countdown_.start(double(left), [this](int seconds) { timeTxt_.setText(spacedTime(seconds)); });
}

}  // namespace korvale
