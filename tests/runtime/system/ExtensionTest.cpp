/*
 * Tests the way to an extension and back: a factory is offered under a name, open makes the
 * extension, call passes it values and returns its answer, and status brings its reports. Failures
 * differ: a bad call throws, while a failed open gives null.
 */
#include "runtime/system/Extension.h"

#include <gtest/gtest.h>

#include <thread>

namespace rt {
namespace {

// Writes the requested number of bytes to the buffer, and reports from another thread.
struct Filler final : Extension {
    ExtensionValue answer(std::string_view name, std::span<const ExtensionValue> arguments) override {
        if (name != "fill") throw std::runtime_error("no such call");
        Bytes& out = *arguments[0].bytes();
        for (int i = 0; i < int(*arguments[1].number()); ++i) out.writeU8(7);
        // The thread is joined before the call returns, so the report has surely been made when
        // the test finds status still empty. It's delivered by the next frame step.
        std::thread([this] { report("FILLED", "1"); }).join();
        return *arguments[2].text() + (*arguments[3].flag() ? "!" : "?");
    }
};

TEST(Extension, FillsBuffersAndReportsOnTheFrameThread) {
    ManualClock clock;
    Frames frames(clock);
    Extensions extensions;
    extensions.offer("filler", [] { return std::make_shared<Filler>(); });
    const auto filler = extensions.open("filler");
    ASSERT_TRUE(filler);

    std::string status;
    filler->status.connect([&](const std::string& code, const std::string& level) { status = code + level; });
    Bytes buffer;
    EXPECT_EQ(*filler->call("fill", {buffer, 3, "done", true}).text(), "done!");
    EXPECT_EQ(buffer.size(), 3u);
    EXPECT_EQ(status, "");
    frames.step();
    EXPECT_EQ(status, "FILLED1");
    EXPECT_THROW(filler->call("other"), std::runtime_error);
}

TEST(Extension, MissingAndBrokenExtensionsAreNull) {
    Extensions extensions;
    // The return type must be written out, since a body that only throws would give void.
    extensions.offer("broken", []() -> std::shared_ptr<Extension> { throw std::runtime_error("no licence"); });
    EXPECT_FALSE(extensions.open("broken"));
    EXPECT_FALSE(extensions.open("none"));
}

}  // namespace
}  // namespace rt
