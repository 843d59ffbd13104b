#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The menu behind a desktop's right mouse button. Phones have none and keep the list only.
class RightMenu {
public:
    struct Entry {
        std::string title;
        std::function<void()> callBack = {};
    };

    void pushRightMenu(std::string title, std::function<void()> callBack) {
        entries_.push_back({std::move(title), std::move(callBack)});
    }
    void removeRightMenu(std::string_view title) {  // the first of this title
        if (const auto at = std::ranges::find(entries_, title, &Entry::title); at != entries_.end()) entries_.erase(at);
    }
    const std::vector<Entry>& entries() const { return entries_; }

    void select(std::string_view title) const {
        const auto at = std::ranges::find(entries_, title, &Entry::title);
        if (at == entries_.end() || !at->callBack) return;
        const auto call = at->callBack;  // it may take the entry away
        call();
    }

private:
    std::vector<Entry> entries_;
};

}  // namespace korvale
