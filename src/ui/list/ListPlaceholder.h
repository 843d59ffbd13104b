#pragma once

#include "runtime/display/Clip.h"
#include "runtime/display/Picture.h"
#include "ui/view/DelayCall.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// What is seen of a list without entries. Its skin may hold `empty` in the list's place, a free seat with words that
// say so. Such a list shows its furniture as long as the answer is on its way: the skin's `waiting`, or bare rows.
class ListPlaceholder {
public:
    using Places = std::function<std::vector<rt::Rect>()>;  // of the entries that the list has room for
    ListPlaceholder(rt::Container& entries, Places places) : entries_(entries), places_(std::move(places)) {}

    void layIn(rt::Container& place, rt::Point size);  // which then holds nothing else

    void setHeight(float height);

    enum class Sight { Entries, Nothing, Waiting };
    void show(Sight sight);
    void rest();  // until the list is on the stage again

private:
    void showSkeleton();
    void sweep(int times);
    void reveal();

    rt::Container& entries_;
    const Places places_;
    rt::Container* place_ = nullptr;
    rt::Point size_;
    std::shared_ptr<rt::Clip> empty_, skeleton_;
    std::shared_ptr<rt::Picture> stripe_;
    Sight sight_ = Sight::Entries;
    DelayCall skeletonDelay_;
    rt::Scope sweeping_, fading_;
};

}  // namespace korvale
