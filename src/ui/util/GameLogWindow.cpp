/*
 * Keeps the latest log lines and writes them into one text field. Each line from the log's signal
 * goes through add(), which limits the number kept, and refresh() then trims the list to what fits
 * the field. While the window is locked, lines are still collected but the text stands still.
 */
#include "ui/util/GameLogWindow.h"

#include "data/device/GameLog.h"
#include "runtime/display/Stage.h"

namespace korvale {
namespace {
constexpr std::size_t maxLines = 100;
}

GameLogWindow::GameLogWindow(Skin skin) : BaseView(std::move(skin)) {
    GameLog::written().connect(scope_, [this](const std::string& line) { add(line); });
    lock_.clicked.connect(scope_, [this] { toggleLock(); });
    clear_.clicked.connect(scope_, [this] { clear(); });
    dragArea_.pressed.connect(scope_, [this](rt::PointerEvent&) { rt::stage().startDrag(content()); });
    clear();
    GameLog::Category{"output", true}("initLogger...");
}

void GameLogWindow::add(const std::string& line) {
    lines_.push_back(line);
    if (lines_.size() > maxLines) lines_.pop_front();
    if (!locked_) refresh();
}

void GameLogWindow::clear() {
    lines_.clear();
    refresh();
}

void GameLogWindow::toggleLock() {
    locked_ = !locked_;
    lock_.setLabel(locked_ ? "继续" : "锁定");
    if (!locked_) refresh();
}

void GameLogWindow::refresh() {
    // Lines may be wrapped, so the oldest are removed until the others fit.
    for (;; lines_.pop_front()) {
        std::string all;
        for (const std::string& line : lines_) all += line + '\n';
        content_.setText(all);
        // Lines that don't fit are removed for good, the oldest first. The test for an empty list
        // ends the loop even if the last line alone is too high.
        if (lines_.empty() || content_.textHeight() <= content_.height()) return;
    }
}

}  // namespace korvale
