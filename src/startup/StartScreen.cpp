/*
 * Draws the progress of the startup with plain shapes and texts and offers another attempt after a
 * failure. The constructor builds the screen and connects it to the sequence: `begun` leads to
 * show(), `failed` to fail(), and a click on the button back to go(), which repeats the failed
 * step. The screen therefore has to exist before the sequence starts, or it misses the first step.
 * The destructor takes it off its layer.
 */
#include "startup/StartScreen.h"

#include "data/ThemeColour.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/base/Utf8.h"
#include "runtime/skin/Library.h"

namespace korvale {
namespace {
// The bar lies 4 inside the track on each side: 110 + 4 = 114, 1060 - 8 = 1052 and 24 - 8 = 16.
constexpr rt::Rect track{110, 640, 1060, 24}, fullBar{114, 644, 1052, 16};
// Copies of the theme's gradients, because the theme's bundle isn't loaded yet.
const rt::Fill screenFill{{0x0F2233}, {themeColour("night")}}, buttonFill{{0x52EBA2}, {0x17B870}},
    barFill{{0x08563A}, {0x0B7A4A}, rt::Fill::Direction::Right};
constexpr rt::Point textPlace{110, 572}, reasonPlace{110, 672}, retryPlace{946, 528}, retrySize{224, 72};

std::shared_ptr<rt::Shape> box(const rt::Box& box) {
    auto shape = rt::make<rt::Shape>();
    shape->box(box);
    return shape;
}

// Error texts that begin in Chinese are written for players. All others are technical, may contain paths, and are only
// logged.
bool isForPlayers(std::string_view text) {
    // Decoded first, because a Chinese character takes several bytes in UTF-8. Only the first
    // character decides: "服务器列表已损坏" is for players, "no login screen" isn't. An empty text counts
    // as technical.
    const std::u32string letters = rt::utf8::decode(text);
    return !letters.empty() && letters[0] >= 0x4E00 && letters[0] <= 0x9FFF;
}
}  // namespace

StartScreen::StartScreen(StartupSequence& startup)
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
    // 4 lower than the box behind it, which shows as an edge along the bottom.
    retry_->add(box({{0, 0, retrySize.x, retrySize.y - 4}, buttonFill, {14, 14, 14, 14}}));
    const rt::TextStyle labelStyle{.size = 28, .colour = {themeColour("turf.ink"), 1}, .align = rt::Align::Centre};
    rt::TextField& label = retry_->add(rt::make<rt::TextField>(labelStyle, retrySize));
    label.setMiddle(true);
    label.setText("重 试");
    retry_->setVisible(false);
    screen_->add(retry_);
    LayerManager::instance().addToLayer(layer::top, screen_);

    startup.begun.connect(scope_, [this](auto& step, double progress) { show(step, progress); });
    startup.failed.connect(scope_, [this](auto& step, auto& error) { fail(step, error); });
    retry_->clicked.connect(scope_, [&startup](rt::PointerEvent&) { startup.go(); });
}

StartScreen::~StartScreen() {
    screen_->removeFromParent();
}

void StartScreen::showBackground() {
    const auto background = rt::library().skin("assets.LoadPanel");
    // Hides the parts of the loading panel that would compete with this screen's own text and bar.
    // A name that the skin lacks is skipped.
    for (const char* own : {"txtDes", "txtProgress", "progress", "mc1"})
        if (rt::DisplayObject* part = background->find(own)) part->setVisible(false);
    // Index 1 is above the fill of the whole screen and below the track, the bar and the texts.
    screen_->insert(background, 1);
}

void StartScreen::show(const StartupStep& step, double progress) {
    retry_->setVisible(false);
    text_->setText(step.text);
    reason_->setText("");
    rt::Rect done = fullBar;
    // With two of eight steps done, the progress is 0.25 and the bar 1052 * 0.25 = 263 wide.
    done.width *= float(progress);
    bar_->clear();
    if (progress > 0) bar_->box({done, barFill, {4, 4, 4, 4}});
}

void StartScreen::fail(const StartupStep& step, const std::string& error) {
    // Another attempt can't repair a file of the package.
    const bool isDamaged = !isForPlayers(error), again = isDamaged && damaged_ == &step;
    damaged_ = isDamaged ? &step : nullptr;
    text_->setText(step.failure + (again ? "，请重新安装游戏" : "，请重试"));
    reason_->setText(isDamaged ? "文件缺失或已损坏" : error);
    retry_->setVisible(true);
}

}  // namespace korvale
