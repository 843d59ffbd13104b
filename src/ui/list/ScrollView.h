#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Shape.h"
#include "ui/list/Drag.h"

#include <memory>
#include <optional>

namespace korvale {

// A viewport for larger content, with drags, flicks and bouncing at the ends. Usually for a text or part of a skin that
// is too long:
//
//     ScrollView agreement_{part("mcAgreement/Agreement"), {742, 297}};
//     agreement_.scrollTo({0, 0});
class ScrollView {
public:
    enum class Orientation { Vertical, Horizontal, Both };

    // Takes the position of `content` in its parent, and contains it.
    ScrollView(rt::DisplayObject& content, rt::Point viewport, Orientation way = Orientation::Vertical);
    // For content that is added to content() later.
    explicit ScrollView(rt::Point viewport, Orientation way = Orientation::Vertical);
    virtual ~ScrollView();

    rt::Container& view() const { return *view_; }
    rt::Container& content() const { return *content_; }

    Orientation orientation() const {
        return ways_.x == 0 ? Orientation::Vertical : ways_.y == 0 ? Orientation::Horizontal : Orientation::Both;
    }
    rt::Point viewport() const { return viewport_; }
    void setViewport(rt::Point size);
    // The size set, or else the size of the content.
    rt::Point contentSize() const;
    void setContentSize(std::optional<rt::Point> size) { contentSize_ = size; }

    // The part of the content in the upper left corner of the viewport.
    rt::Point position() const { return position_; }
    void scrollTo(rt::Point position, bool animated = true);
    bool isMoving() const;

    bool scrollEnabled = true;
    bool showsScrollIndicator = true;  // vertical only
    bool bounces = true;

    // With paging, a flick scrolls to the next page, and a slow drag back to the current one. Pages are side by side.
    bool pagingEnabled = false;
    int pageCount() const;
    int currentPage() const { return page_; }
    void scrollToPage(int page, bool animated = true);
    rt::Signal<int> pageChanged;  // by a flick

protected:
    virtual void positionChanged() {}
    rt::Scope scope_;

private:
    void place(rt::Point position);
    rt::Point clamped(rt::Point position) const;
    void follow();
    void release();
    void glide(double seconds);
    void glideTo(rt::Point target);
    void stop();
    void showIndicator();

    std::shared_ptr<rt::Container> view_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Container> content_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Shape> indicator_ = rt::make<rt::Shape>();
    rt::Point viewport_, ways_;  // ways_: 1 for an axis that scrolls, otherwise 0
    std::optional<rt::Point> contentSize_;
    rt::Point position_, speed_;  // speed_: in units per second
    rt::Point appliedOffset_;     // the drag's offset at the last call of follow()
    int page_ = 0;
    Drag drag_{*view_, 20, ways_};  // large touch slop, so that parts of the content are easy to click
    rt::Scope gliding_;
};

}  // namespace korvale
