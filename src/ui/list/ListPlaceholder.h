#pragma once

#include "runtime/display/Clip.h"
#include "runtime/display/Picture.h"
#include "ui/view/DelayCall.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// The placeholder of a list: the skin's `empty` if there are no entries; while they are being loaded, a skeleton made
// of the skin's `waiting` or of blank rows.
class ListPlaceholder {
public:
    using Places = std::function<std::vector<rt::Rect>()>;  // of the entries that fit into the list
    ListPlaceholder(rt::Container& entries, Places places) : entries_(entries), places_(std::move(places)) {}

    void attachTo(rt::Container& place, rt::Point size);  // removes the other children of `place`

    void setHeight(float height);

    enum class State { Entries, Empty, Loading };
    void show(State state);
    void rest();  // hides the placeholder when the list leaves the stage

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
    State state_ = State::Entries;
    DelayCall skeletonDelay_;
    rt::Scope sweeping_, fading_;
};

}  // namespace korvale
