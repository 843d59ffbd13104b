#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Geometry.h"
#include "runtime/skin/Children.h"

#include <memory>
#include <string_view>

namespace korvale {

// The skin of a view: a new object of a class of the art bundles, or a part of another skin.
class Skin {
public:
    Skin(const char* className) : Skin(std::string_view(className)) {}
    Skin(std::string_view className);
    Skin(rt::Clip& part);
    Skin(std::shared_ptr<rt::Clip> clip) : clip_(std::move(clip)) {}

    const std::shared_ptr<rt::Clip>& clip() const { return clip_; }

private:
    std::shared_ptr<rt::Clip> clip_;
};

// A view: it gives a skin its behaviour, and belongs to whoever made it, wherever its skin stands. Parts of the skin
// are members, found by their names:
//
//     class MailView : public BaseView {
//         rt::TextField& title_ = text("titleTxt");
//         HButton take_{clip("takeBtn")};
//
//     public:
//         MailView() : BaseView(skinName) {
//             take_.clicked.connect(scope_, [this] { … });
//         }
//     };
class BaseView {
public:
    explicit BaseView(Skin skin);
    virtual ~BaseView();  // takes the skin off the stage
    BaseView(const BaseView&) = delete;
    BaseView& operator=(const BaseView&) = delete;

    // Draws the view's data anew.
    virtual void refresh() {}

    rt::Clip& skin() const { return *skin_; }
    // What stands on the stage for the view.
    rt::Container& content() const { return *skin_; }

    float x() const { return content().x(); }
    float y() const { return content().y(); }
    void setPosition(float x, float y) { content().setPosition(x, y); }
    bool visible() const { return content().visible(); }
    void setVisible(bool visible) { content().setVisible(visible); }

    // Measured when the view was made; it doesn't follow the skin by itself.
    const rt::Rect& sizeRect() const { return sizeRect_; }
    float width() const { return sizeRect_.width; }
    float height() const { return sizeRect_.height; }
    void setSize(float width = -1, float height = -1);  // below 0: as the skin measures now

    void addChild(const BaseView& child);  // on top
    void removeChild(const BaseView& child) { content().remove(child.content()); }
    void placeIn(rt::Container& holder);  // at its origin, on top
    void removeFromParent() { content().removeFromParent(); }

    // Parts of the skin; clips rest on their frame.
    rt::TextField& text(std::string_view path) { return children_.text(path); }
    rt::TextInput& input(std::string_view path) { return children_.input(path); }
    rt::Clip& clip(std::string_view path);
    rt::Picture& picture(std::string_view path) { return children_.picture(path); }
    rt::Shape& shape(std::string_view path) { return children_.shape(path); }
    rt::DisplayObject& part(std::string_view path) { return children_.part(path); }
    // For parts that a skin may leave out.
    template <class T = rt::Clip>
    T* find(std::string_view path) const {
        return children_.find<T>(path);
    }

protected:
    rt::Scope scope_;  // the view's life

private:
    std::shared_ptr<rt::Clip> skin_;
    rt::Children children_;
    rt::Rect sizeRect_;
};

}  // namespace korvale
