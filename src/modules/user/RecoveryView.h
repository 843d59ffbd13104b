#pragma once

#include "ui/util/Countdown.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

// A reserve that the player spends on matches and gets back point by point: energy or stamina.
struct Reserve {
    const char* name;   // "体力"
    const char* parts;  // what the names of its texts begin with
    std::int32_t cap;
    std::int64_t pointTime;  // milliseconds
    rt::Colour colour;

    // When it will be full, if its next point has been on the way since then.
    std::int64_t fullAt(std::int32_t count, std::int64_t since) const { return since + pointTime * (cap - count); }
};

extern const Reserve energyReserve, staminaReserve;

// The lines that tell how much is left of a reserve, and in what time it will be full.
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
