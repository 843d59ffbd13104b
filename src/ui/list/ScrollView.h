#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Shape.h"
#include "ui/list/Drag.h"

#include <memory>
#include <optional>

namespace korvale {

// A window onto something larger, which a finger drags, throws and pulls past its ends. For a text or a part of a skin
// that is too long for its place:
//
//     ScrollView agreement_{part("mcAgreement/Agreement"), {742, 297}};
//     agreement_.scrollTo({0, 0});
class ScrollView {
public:
    enum class Orientation { Vertical, Horizontal, Both };

    // Stands where `content` stood, which moves inside.
    ScrollView(rt::DisplayObject& content, rt::Point viewport, Orientation way = Orientation::Vertical);
    // For what is added to content() later.
    explicit ScrollView(rt::Point viewport, Orientation way = Orientation::Vertical);
    virtual ~ScrollView();

    rt::Container& view() const { return *view_; }
    rt::Container& content() const { return *content_; }

    Orientation orientation() const {
        return ways_.x == 0 ? Orientation::Vertical : ways_.y == 0 ? Orientation::Horizontal : Orientation::Both;
    }
    rt::Point viewport() const { return viewport_; }
    void setViewport(rt::Point size);
    // As large as the content measures, unless it was set.
    rt::Point contentSize() const;
    void setContentSize(std::optional<rt::Point> size) { contentSize_ = size; }

    // What of the content lies in the upper left corner.
    rt::Point position() const { return position_; }
    void scrollTo(rt::Point position, bool animated = true);
    bool isMoving() const;

    bool scrollEnabled = true;
    bool showsScrollIndicator = true;  // for the way down only
    bool bounces = true;

    // With paging a flick brings the next page, and anything else the same one again. Pages lie side by side.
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
    rt::Point viewport_, ways_;  // ways: 1 for an axis that scrolls, else 0
    std::optional<rt::Point> contentSize_;
    rt::Point position_, speed_;  // units a second
    rt::Point followed_;          // how far the finger had moved when it was last followed
    int page_ = 0;
    Drag drag_{*view_, 20, ways_};  // what lies inside is clicked even by a finger that isn't quite at rest
    rt::Scope gliding_;
};

}  // namespace korvale
