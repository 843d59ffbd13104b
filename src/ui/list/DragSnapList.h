#pragma once

#include "runtime/display/Clip.h"
#include "ui/list/Drag.h"

#include <memory>
#include <vector>

namespace korvale {

// A wide part of a skin behind a window, which a finger drags sideways. Let go, it comes to rest on the nearest page.
// Its children "pot0", "pot1" and so on tell the page by their second frame; they stay under the window.
class DragSnapList {
public:
    DragSnapList(rt::Clip& content, rt::Point viewport);
    ~DragSnapList();

    bool dragEnabled = true;

    int page() const { return page_; }
    void resetToFirst() { settle(0); }

    void setPotsY(float y);
    void showPots(int count);  // the first ones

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
    float dragOrigin_ = 0;        // how far it had gone when the finger came
    bool stoppedMotion_ = false;  // it was still settling then
    int page_ = 0;
    Drag drag_{*window_, Drag::touchSlop, {1, 0}};
    rt::Scope scope_, settling_;
};

}  // namespace korvale
