/*
 * Checks that a signal copes with listeners that change or destroy it while it is emitting. Each
 * listener appends a letter to a string, so the string shows who was reached and in which order.
 * The later tests cover the end of a scope, priorities and single calls.
 */
#include "runtime/base/Signal.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>

using namespace rt;

// Each case: what listener "b" of a, b, c does when it is called, and which listeners the first and the second emission
// reach.
TEST(Signal, ListenersMayChangeDuringEmission) {
    struct Case {
        const char* name;
        std::function<void(Signal<>&, std::map<char, std::weak_ptr<Cancellable>>&, std::string& calls)> act;
        const char *first, *second;
    };
    // A listener removed during an emission is skipped if its turn hasn't come. One added
    // meanwhile is reached from the next emission on: the first gives "abc", the second "abcd",
    // although it adds yet another.
    const Case cases[] = {
        {"removes itself", [](auto&, auto& links, auto&) { links['b'].lock()->cancel(); }, "abc", "ac"},
        {"removes an earlier one",
         [](auto&, auto& links, auto&) {
             // In the second emission, a is already gone and the link may have expired, hence the
             // check.
             if (auto l = links['a'].lock()) l->cancel();
         },
         "abc", "bc"},
        {"removes a later one",
         [](auto&, auto& links, auto&) {
             if (auto l = links['c'].lock()) l->cancel();
         },
         "ab", "ab"},
        {"adds another", [](auto& s, auto&, auto& calls) { s.connect([&calls] { calls += 'd'; }); }, "abc", "abcd"},
        {"removes all", [](auto& s, auto&, auto&) { s.disconnectAll(); }, "ab", ""},
        {"throws", [](auto&, auto&, auto&) { throw std::runtime_error("no"); }, "abc", "abc"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Signal<> signal;
        std::map<char, std::weak_ptr<Cancellable>> links;
        std::string calls;
        links['a'] = signal.connect([&] { calls += 'a'; });
        links['b'] = signal.connect([&] { calls += 'b', c.act(signal, links, calls); });
        links['c'] = signal.connect([&] { calls += 'c'; });
        signal.emit();
        EXPECT_EQ(calls, c.first);
        calls.clear();
        signal.emit();
        EXPECT_EQ(calls, c.second);
    }
}

TEST(Signal, ListenersMayDestroyTheSignal) {
    auto signal = std::make_unique<Signal<>>();
    std::string calls;
    // Destroys the signal while emit() is still running, which must then stop without touching it
    // or calling b.
    signal->connect([&] { calls += 'a', signal.reset(); });
    signal->connect([&] { calls += 'b'; });
    signal->emit();
    EXPECT_EQ(calls, "a");
}

TEST(Signal, ListenersFollowScopePriorityAndOnce) {
    Signal<int> signal;
    std::string calls;
    signal.connect([&](int) { calls += 'a'; });
    {
        Scope scope;
        signal.connect(
            scope, [&](int) { calls += 'b'; }, 5);
        signal.once(scope, [&](int n) { calls += std::to_string(n); });
        signal.emit(7);
        signal.emit(8);
        // Priority 5 puts b first although a was connected earlier. The single call adds 7 in the
        // first emission only.
        EXPECT_EQ(calls, "ba7ba");
    }
    signal.emit(9);
    EXPECT_EQ(calls, "ba7baa");
}
