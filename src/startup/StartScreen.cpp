#include "startup/StartScreen.h"

#include "data/ThemeColour.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/base/Utf8.h"
#include "runtime/skin/Library.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr rt::Rect track{110, 640, 1060, 24}, fullBar{114, 644, 1052, 16};
// Three gradients of the theme, whose bundle isn't there yet.
const rt::Fill screenFill{{0x0F2233}, {themeColour("night")}}, buttonFill{{0x52EBA2}, {0x17B870}},
    barFill{{0x08563A}, {0x0B7A4A}, rt::Fill::Direction::Right};
constexpr rt::Point textPlace{110, 592}, reasonPlace{110, 672}, retryPlace{946, 544}, retrySize{224, 72};

std::shared_ptr<rt::Shape> box(const rt::Box& box) {
    auto shape = rt::make<rt::Shape>();
    shape->box(box);
    return shape;
}

// Whether a text is for the player: what a fault says about itself is for the log.
bool isChinese(std::string_view text) {
    return std::ranges::any_of(rt::utf8::decode(text), [](char32_t c) { return c >= 0x4E00 && c <= 0x9FFF; });
}
}  // namespace

StartScreen::StartScreen(StartupSequence& road)
    : text_(rt::make<rt::TextField>(rt::TextStyle{.size = 24, .colour = {themeColour("text"), 1}}, rt::Point{800, 36})),
      reason_(rt::make<rt::TextField>(rt::TextStyle{.size = 16, .colour = {themeColour("text3"), 1}},
                                      rt::Point{1060, 24})) {
    screen_->setName("StartScreen");
    screen_->add(box({{0, 0, design::width, design::height}, screenFill})).setCoversStage(true);
    screen_->add(box({track, rt::Colour{themeColour("night"), 0.8f}, {8, 8, 8, 8}, {themeColour("chalk"), 0.2f}, 2}));
    screen_->add(bar_);
    screen_->add(text_).setName("txtDes");
    text_->setPosition(textPlace);
    screen_->add(reason_).setName("txtReason");
    reason_->setPosition(reasonPlace);
    reason_->setEllipsis(true);

    retry_->setName("btnRetry");
    retry_->setPosition(retryPlace);
    retry_->add(box({{0, 0, retrySize.x, retrySize.y}, rt::Colour{themeColour("turf.deep"), 1}, {14, 14, 14, 14}}));
    retry_->add(box({{0, 0, retrySize.x, retrySize.y - 4}, buttonFill, {14, 14, 14, 14}}));
    const rt::TextStyle letters{.size = 28, .colour = {themeColour("turf.ink"), 1}, .align = rt::Align::Centre};
    rt::TextField& label = retry_->add(rt::make<rt::TextField>(letters, retrySize));
    label.setMiddle(true);
    label.setText("重 试");
    retry_->setVisible(false);
    screen_->add(retry_);
    LayerManager::instance().addToLayer(layer::top, screen_);

    road.begun.connect(scope_, [this](auto& step, double share) { show(step, share); });
    road.failed.connect(scope_, [this](auto& step, auto& why) { fail(step, why); });
    retry_->clicked.connect(scope_, [&road](rt::PointerEvent&) { road.go(); });
}

StartScreen::~StartScreen() {
    screen_->removeFromParent();
}

void StartScreen::dress() {
    const auto picture = rt::library().skin("assets.LoadPanel");
    for (const char* own : {"txtDes", "txtProgress", "progress", "mc1"})
        if (rt::DisplayObject* part = picture->find(own)) part->setVisible(false);
    screen_->insert(picture, 1);
}

void StartScreen::show(const StartupStep& step, double share) {
    retry_->setVisible(false);
    text_->setText(step.text);
    reason_->setText("");
    rt::Rect done = fullBar;
    done.width *= float(share);
    bar_->clear();
    if (share > 0) bar_->box({done, barFill, {4, 4, 4, 4}});
}

void StartScreen::fail(const StartupStep& step, const std::string& why) {
    text_->setText(step.failure + "，请重试");
    reason_->setText(isChinese(why) ? why : "文件缺失或已损坏");
    retry_->setVisible(true);
}

}  // namespace korvale
