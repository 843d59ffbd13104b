#pragma once

#include "runtime/display/Clip.h"
#include "ui/list/Drag.h"

#include <memory>
#include <vector>

namespace korvale {

// A wide part of a skin behind a viewport, which can be dragged sideways and snaps to the nearest page. Its children
// "pot0", "pot1", … are page dots, which stay below the viewport; the one of the current page shows its second frame.
class DragSnapList {
public:
    DragSnapList(rt::Clip& content, rt::Point viewport);
    ~DragSnapList();

    bool dragEnabled = true;

    int page() const { return page_; }
    void resetToFirst() { settle(0); }

    void setPotsY(float y);
    void showPots(int count);  // shows only the first `count`

private:
    float lastPosition() const;
    void follow();
    void release();
    void settle(int page);
    void showPage(int page);

    rt::Clip& content_;
    const rt::Point viewport_;
    const float width_;  // of all pages
    std::vector<rt::Clip*> pots_;
    std::shared_ptr<rt::Container> window_ = rt::make<rt::Container>();
    float dragOrigin_ = 0;        // distance scrolled before the press
    bool stoppedMotion_ = false;  // the press has stopped an animation
    int page_ = 0;
    Drag drag_{*window_, Drag::touchSlop, {1, 0}};
    rt::Scope scope_, settling_;
};

}  // namespace korvale
