#pragma once

#include "ui/util/Countdown.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

// Energy or stamina: spent on matches, and restored point by point.
struct Reserve {
    const char* name;   // "体力"
    const char* parts;  // prefix of its text fields
    std::int32_t cap;
    std::int64_t pointTime;  // milliseconds
    rt::Colour colour;

    // The time at which the reserve is full, if the next point has been recovering since `since`.
    std::int64_t fullAt(std::int32_t count, std::int64_t since) const { return since + pointTime * (cap - count); }
};

extern const Reserve energyReserve, staminaReserve;

// Shows the current amount of a reserve, and the time until it is full.
class RecoveryView {
public:
    RecoveryView(BaseView& view, const Reserve& reserve);

    void show(std::int32_t count, std::int64_t since);
    void stop() { countdown_.stop(); }

    const Reserve& reserve;

private:
    rt::Shape& ring_;
    rt::TextField &countTxt_, &labelTxt_, &timeTxt_;
    Countdown countdown_;
};

}  // namespace korvale
