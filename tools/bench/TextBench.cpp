/*
 * Times how a text field takes new markup and renders it, in three cases that differ in how much
 * of the text is new to it. Each case hands frames() a function from frame number to markup, and
 * the painter merely counts pictures, so drawing costs next to nothing.
 */
#include "runtime/base/Utf8.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"
#include "tools/bench/Bench.h"

#include <fmt/format.h>

#include <stdexcept>

namespace korvale::bench {
namespace {

// A painter that does nothing, to measure only the time of our own code.
struct NoPainter final : rt::Painter {
    std::size_t pictures = 0;
    void picture(const rt::ImageRegion&, const rt::Rect&, rt::Colour) override { ++pictures; }
    void box(const rt::Box&) override {}
    void triangles(std::span<const rt::Point>, std::span<const std::uint8_t>, rt::Colour) override {}
    void beginMask() override {}
    void endMask() override {}
    void popMask() override {}
};

void frames(const std::string& what, const rt::TextStyle& style, const std::function<std::string(int)>& markup) {
    rt::Stage stage(1280, 720);
    NoPainter painter;
    rt::TextField& field = stage.add(rt::make<rt::TextField>(style, rt::Point{400, 300}));
    field.setWrap(true);
    // Counts on across the runs of time(), so that no two successive runs set the same number.
    int frame = 0;
    time(what, [&] {
        field.setMarkup(markup(++frame));
        stage.render(painter);
    });
    // A field that renders nothing would otherwise pass for a very fast one.
    if (painter.pictures == 0) throw std::logic_error("no glyph was drawn");
}

const Area text("text", [] {
    rt::TextStyle glowing;
    glowing.glow = rt::Glow{};
    frames("a number that changes on every frame", glowing, [](int n) { return fmt::format("战力 {}", n); });
    frames("200 letters in three colours that change on every frame", {}, [](int n) {
        std::string all;
        for (int i = 0; i < 10; ++i)
            all += fmt::format("恭喜<font color='#f9d906'>曙光竞技</font>队建队成功 {:06} 次", n + i);
        return all;
    });
    frames("ten letters that were never seen before", {}, [](int n) {
        std::string all;
        // Frame 1 takes the offsets 10 to 19 from U+4E00; the modulo starts the range of 20000
        // letters anew at frame 2000.
        for (int i = 0; i < 10; ++i) rt::utf8::append(all, char32_t(0x4E00 + (n * 10 + i) % 20000));
        return all;
    });
});

}  // namespace
}  // namespace korvale::bench
