#include "runtime/display/Stage.h"
#include "tools/pilot/Pilot.h"

#include <random>

namespace korvale::pilot {

// A child with the phone of its parents. A client that it has ended is started again.
void Pilot::monkey(Words& words) {
    const int taps = int(words.number("N"));
    std::minstd_rand chance(unsigned(words.number("SEED", 1)));
    const auto upTo = [&](int n) { return int(chance() % unsigned(n)); };
    const auto wait = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            if (!application_) start();
            pass(1);
        }
        if (!application_) start();
    };
    for (int i = 0; i < taps; ++i) {
        if (upTo(150) == 0) {
            Words back("AC Back");
            key(back);
            wait(upTo(30));
        }
        rt::stage().pointerMove({float(upTo(device_.width)), float(upTo(device_.height))});
        for (int again = upTo(5) == 0 ? 2 : 1; again > 0; --again) {
            rt::stage().pointerDown(rt::stage().pointer());
            wait(upTo(3));
            if (upTo(8) == 0) rt::stage().pointerMove({float(upTo(device_.width)), float(upTo(device_.height))});
            rt::stage().pointerUp(rt::stage().pointer());
            wait(1);
        }
        wait(upTo(16));
    }
}

}  // namespace korvale::pilot
