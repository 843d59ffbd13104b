/*
 * Moves queued notices through a clipped window, one pass at a time. init() binds the text and its
 * window, then showNotice() queues a notice and calls play() unless the queue is playing. From
 * there the end of a pass starts the next one through play(), until the queue returns nothing and
 * clear() hides the holder.
 */
#include "ui/tips/RollNotice.h"

#include "runtime/motion/Tweens.h"
#include "runtime/skin/Children.h"

namespace korvale {
namespace {
constexpr float speed = 90;  // units per second
}

void RollNotice::init(rt::Container& holder) {
    const bool framed = holder.find("window");  // init() was already called for this object
    rt::TextField& text = rt::Children(holder).text(framed ? "window/txt" : "txt");
    holder_ = std::static_pointer_cast<rt::Container>(holder.shared_from_this());
    text_ = std::static_pointer_cast<rt::TextField>(text.shared_from_this());
    // Skipped when init() runs again for the same holder, since the text then lies in the window
    // already.
    if (text.parent() == &holder) {
        const auto window = rt::make<rt::Container>();
        window->setName("window");
        window->setPosition(text.position());
        window->setScrollRect(rt::Rect{0, 0, text.width(), text.height()});
        holder.insert(window, std::size_t(holder.indexOf(text)));
        window->add(text_);
        text.setInteractive(false);
        text.setAutoSize(rt::AutoSize::Left);
    }
    width_ = text.parent() ? text.parent()->scrollRect()->width : 0;
    clear();
}

void RollNotice::showNotice(const std::string& markup, int times, int priority) {
    if (!holder_) return;
    queue_.add(markup, times, priority);
    if (!queue_.isPlaying()) play();
}

void RollNotice::play() {
    const std::string* markup = queue_.play();
    if (!markup) return clear();
    holder_->setVisible(true);
    text_->setMarkup(*markup);
    text_->setX(width_);
    // The text starts at the right edge and stops when its end has left on the left: with a window
    // of 360 and a text of 180 it covers 540 units in 6 seconds and ends at -180.
    const float way = width_ + text_->textWidth();
    rt::tweens().to(passing_, *text_, way / speed, {{rt::Property::X, width_ - way}},
                    {.ease = rt::Ease::Linear, .onEnd = [this] {
                         queue_.endPass();
                         play();
                     }});
}

void RollNotice::clear() {
    passing_.end();
    queue_ = {};
    if (holder_) holder_->setVisible(false);
}

}  // namespace korvale
