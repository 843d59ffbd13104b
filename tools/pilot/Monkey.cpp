/*
 * Taps, types and goes back at random to find out what the client can't bear. monkey() picks a
 * point in each round, either anywhere or on an object that listens to taps, and sends it to the
 * stage. With a home path, returnTo() first brings that screen back, and taps that would land
 * outside it are left out. The random numbers depend only on the seed.
 */
#include "runtime/display/Stage.h"
#include "tools/pilot/Pilot.h"
#include "tools/pilot/Tree.h"

#include <algorithm>
#include <array>
#include <random>
#include <stdexcept>

namespace korvale::pilot {
namespace {

// Collects the points of all objects that listen to taps, in drawing order.
void findTargets(const rt::Container& parent, std::vector<rt::Point>& found) {
    for (const auto& child : parent.children()) {
        // Skips all that is inside as well, since children of a hidden object aren't shown.
        if (!child->visible()) continue;
        if (child->clicked.hasListeners()) try {
                found.push_back(pointOn(rt::stage(), *child));
            } catch (const std::runtime_error&) {  // covered by another object
            }
        // Goes on inside even if the object itself is covered, as a child may stick out.
        if (const auto* inner = dynamic_cast<const rt::Container*>(child.get())) findTargets(*inner, found);
    }
}

bool reachable(const rt::DisplayObject& object) {
    try {
        // pointOn is called only to see whether it throws; the point is dropped.
        return pointOn(rt::stage(), object), true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

}  // namespace

rt::Container& Pilot::returnTo(const std::string& path) {
    const auto isThere = [&] {
        return std::ranges::any_of(findAll(rt::stage(), path), [](auto* o) { return isVisible(*o); });
    };
    // Gives the screen up to 30 frames to appear by itself before it is opened again.
    for (int i = 0; i < 30 && !isThere(); ++i) stepFrames(1);
    if (!isThere() && !opened_.empty()) {
        Arguments again(opened_);
        open(again);
    }
    return dynamic_cast<rt::Container&>(firstVisible(path));
}

// Monkey test: random input. Restarts a client that exits and reopens the screen given as PATH.
void Pilot::monkey(Arguments& words) {
    const int taps = int(words.number("N"));
    const std::string home = words.path();
    std::minstd_rand chance(unsigned(words.number("SEED", 1)));
    // From 0 to n - 1. A plain remainder gives the same numbers with every standard library, which
    // the standard's distributions don't promise.
    const auto upTo = [&](int n) { return int(chance() % unsigned(n)); };
    const auto wait = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // Any frame may end the client, so this is checked before each one and once more after
            // the last; callers go on with a running client.
            if (!application_) start();
            stepFrames(1);
        }
        if (!application_) start();
    };
    constexpr std::array typed{"a1", "<b>", "  ", "罗莎", "😀", "很长很长很长很长很长很长很长很长很长很长很长很长"};
    for (int i = 0; i < taps; ++i) {
        // About once in 150 rounds, and only without a home screen.
        if (home.empty() && upTo(150) == 0) {
            Arguments back("AC Back");
            key(back);
            wait(upTo(30));
        }
        // Includes panels above the screen.
        const rt::Container* ground = home.empty() ? nullptr : &returnTo(home);
        // If the screen is covered, the whole stage is fair game, so that a tap can close what is
        // above it.
        if (!ground || !reachable(*ground)) ground = &rt::stage();
        rt::Point at{float(upTo(device_.width)), float(upTo(device_.height))};
        std::vector<rt::Point> targets;
        if (upTo(2) == 0) findTargets(*ground, targets);
        if (!targets.empty()) at = targets[std::size_t(upTo(int(targets.size())))];
        const rt::DisplayObject* taker = rt::stage().hitTest(at);
        // A round left out here still counts towards N.
        if (ground != &rt::stage() && !(taker && taker->isInside(*ground))) continue;
        // One tap in five is doubled.
        for (int again = upTo(5) == 0 ? 2 : 1; again > 0; --again) {
            rt::stage().pointerMove(at);
            rt::stage().pointerDown(at);
            wait(upTo(3));
            // One time in eight, the pointer moves away before it lets go, which makes a drag of
            // the tap.
            if (upTo(8) == 0) rt::stage().pointerMove({float(upTo(device_.width)), float(upTo(device_.height))});
            rt::stage().pointerUp(rt::stage().pointer());
            wait(1);
        }
        if (rt::stage().focus() && upTo(3) == 0) rt::stage().textInput.emit(typed[upTo(int(typed.size()))]);
        wait(upTo(16));
    }
}

}  // namespace korvale::pilot
