/*
 * Keeps the waiting notices and how often each text has still to run. The user alternates play(),
 * which picks the front notice, and endPass(), which counts the pass; add() may come in between.
 * As playing_ is an index, insertions and removals have to keep it on the same notice.
 */
#include "ui/tips/NoticeQueue.h"

#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {

void NoticeQueue::add(const std::string& markup, int times, int priority) {
    // A text that is added again gets the new count in place of its remaining one; 0 or less
    // counts as 1.
    passes_[markup] = std::max(times, 1);
    int at = int(notices_.size()) - 1;
    while (at >= 0 && notices_[std::size_t(at)].priority < priority) --at;
    if (at < 0) at = std::min(1, int(notices_.size()));
    notices_.insert(notices_.begin() + at, {markup, priority, ++added_});
    if (at <= playing_) ++playing_;
    if (notices_.size() > maxNotices) dropOldest();
}

void NoticeQueue::dropOldest() {
    auto oldest = notices_.end();
    for (auto at = notices_.begin(); at != notices_.end(); ++at)
        if (at - notices_.begin() != playing_ && (oldest == notices_.end() || at->number < oldest->number)) oldest = at;
    const std::string markup = oldest->markup;
    if (oldest - notices_.begin() < playing_) --playing_;
    notices_.erase(oldest);
    if (!rt::contains(notices_, markup, &Notice::markup)) passes_.erase(markup);
}

// The pointer leads into notices_, so use it only until the next add() or endPass().
const std::string* NoticeQueue::play() {
    playing_ = notices_.empty() ? -1 : 0;
    return notices_.empty() ? nullptr : &notices_.front().markup;
}

void NoticeQueue::endPass() {
    if (playing_ < 0) return;
    const auto played = notices_.begin() + playing_;
    // Even with passes left, a notice goes if another one now stands before it.
    if (--passes_[played->markup] <= 0 || playing_ > 0) {
        // Done first, because erasing the notice invalidates `played`.
        passes_.erase(played->markup);
        notices_.erase(played);
    }
    playing_ = -1;
}

std::vector<std::string> NoticeQueue::texts() const {
    std::vector<std::string> texts;
    for (const Notice& notice : notices_) texts.push_back(notice.markup);
    return texts;
}

}  // namespace korvale
