#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The context menu of the right mouse button. Phones never show it.
class RightMenu {
public:
    struct Entry {
        std::string title;
        std::function<void()> callBack = {};
    };

    void pushRightMenu(std::string title, std::function<void()> callBack) {
        entries_.push_back({std::move(title), std::move(callBack)});
    }
    void removeRightMenu(std::string_view title) {  // only the first with this title
        if (const auto at = std::ranges::find(entries_, title, &Entry::title); at != entries_.end()) entries_.erase(at);
    }
    const std::vector<Entry>& entries() const { return entries_; }

    void select(std::string_view title) const {
        const auto at = std::ranges::find(entries_, title, &Entry::title);
        if (at == entries_.end() || !at->callBack) return;
        const auto call = at->callBack;  // a copy, because the call may remove the entry
        call();
    }

private:
    std::vector<Entry> entries_;
};

}  // namespace korvale
