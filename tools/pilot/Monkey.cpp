#include "runtime/display/Stage.h"
#include "tools/pilot/Pilot.h"
#include "tools/pilot/Tree.h"

#include <array>
#include <random>
#include <stdexcept>

namespace korvale::pilot {

namespace {

// Where something hears taps, in drawing order.
void findTargets(const rt::Container& parent, std::vector<rt::Point>& found) {
    for (const auto& child : parent.children()) {
        if (!child->visible()) continue;
        if (child->clicked.hasListeners()) try {
                found.push_back(pointOn(rt::stage(), *child));
            } catch (const std::runtime_error&) {  // something lies over it
            }
        if (const auto* inner = dynamic_cast<const rt::Container*>(child.get())) findTargets(*inner, found);
    }
}

}  // namespace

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
    constexpr std::array typed{"a1", "<b>", "  ", "罗莎", "😀", "很长很长很长很长很长很长很长很长很长很长很长很长"};
    for (int i = 0; i < taps; ++i) {
        if (upTo(150) == 0) {
            Words back("AC Back");
            key(back);
            wait(upTo(30));
        }
        rt::Point at{float(upTo(device_.width)), float(upTo(device_.height))};
        std::vector<rt::Point> targets;
        if (upTo(2) == 0) findTargets(rt::stage(), targets);
        if (!targets.empty()) at = targets[std::size_t(upTo(int(targets.size())))];
        rt::stage().pointerMove(at);
        for (int again = upTo(5) == 0 ? 2 : 1; again > 0; --again) {
            rt::stage().pointerDown(rt::stage().pointer());
            wait(upTo(3));
            if (upTo(8) == 0) rt::stage().pointerMove({float(upTo(device_.width)), float(upTo(device_.height))});
            rt::stage().pointerUp(rt::stage().pointer());
            wait(1);
        }
        if (rt::stage().focus() && upTo(3) == 0) rt::stage().textInput.emit(typed[upTo(int(typed.size()))]);
        wait(upTo(16));
    }
}

}  // namespace korvale::pilot
