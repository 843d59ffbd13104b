#include "runtime/base/Signal.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>

using namespace rt;

// Each case says what listener "b" of a, b, c does while the signal is told, and who hears the first
// and the second telling.
TEST(Signal, ListenersMayChangeWhileItIsTold) {
    struct Case {
        const char* name;
        std::function<void(Signal<>&, std::map<char, std::weak_ptr<Cancellable>>&, std::string& heard)> act;
        const char *first, *second;
    };
    const Case cases[] = {
        {"removes itself", [](auto&, auto& links, auto&) { links['b'].lock()->cancel(); }, "abc", "ac"},
        {"removes one that was told",
         [](auto&, auto& links, auto&) {
             if (auto l = links['a'].lock()) l->cancel();
         },
         "abc", "bc"},
        {"removes one that waits",
         [](auto&, auto& links, auto&) {
             if (auto l = links['c'].lock()) l->cancel();
         },
         "ab", "ab"},
        {"adds another", [](auto& s, auto&, auto& heard) { s.connect([&heard] { heard += 'd'; }); }, "abc", "abcd"},
        {"removes all", [](auto& s, auto&, auto&) { s.disconnectAll(); }, "ab", ""},
        {"throws", [](auto&, auto&, auto&) { throw std::runtime_error("no"); }, "abc", "abc"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Signal<> signal;
        std::map<char, std::weak_ptr<Cancellable>> links;
        std::string heard;
        links['a'] = signal.connect([&] { heard += 'a'; });
        links['b'] = signal.connect([&] { heard += 'b', c.act(signal, links, heard); });
        links['c'] = signal.connect([&] { heard += 'c'; });
        signal.emit();
        EXPECT_EQ(heard, c.first);
        heard.clear();
        signal.emit();
        EXPECT_EQ(heard, c.second);
    }
}

TEST(Signal, MayBeDestroyedByItsListener) {
    auto signal = std::make_unique<Signal<>>();
    std::string heard;
    signal->connect([&] { heard += 'a', signal.reset(); });
    signal->connect([&] { heard += 'b'; });
    signal->emit();
    EXPECT_EQ(heard, "a");
}

TEST(Signal, ScopePriorityAndOnce) {
    Signal<int> signal;
    std::string heard;
    signal.connect([&](int) { heard += 'a'; });
    {
        Scope scope;
        signal.connect(
            scope, [&](int) { heard += 'b'; }, 5);
        signal.once(scope, [&](int n) { heard += std::to_string(n); });
        signal.emit(7);
        signal.emit(8);
        EXPECT_EQ(heard, "ba7ba");
    }
    signal.emit(9);
    EXPECT_EQ(heard, "ba7baa");
}
