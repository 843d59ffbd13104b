#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Geometry.h"
#include "runtime/skin/Children.h"

#include <memory>
#include <string_view>

namespace korvale {

// The skin of a view: a new instance of a class of the art bundles, or a part of another skin.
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

// Adds behaviour to a skin. A view belongs to its creator, wherever its skin is in the display tree. Parts of the skin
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
    virtual ~BaseView();  // removes the skin from its parent
    BaseView(const BaseView&) = delete;
    BaseView& operator=(const BaseView&) = delete;

    // Updates what the view shows.
    virtual void refresh() {}

    rt::Clip& skin() const { return *skin_; }
    // The view's object in the display tree.
    rt::Container& content() const { return *skin_; }

    float x() const { return content().x(); }
    float y() const { return content().y(); }
    void setPosition(float x, float y) { content().setPosition(x, y); }
    bool visible() const { return content().visible(); }
    void setVisible(bool visible) { content().setVisible(visible); }

    // Measured when the view is created; doesn't follow changes of the skin.
    const rt::Rect& sizeRect() const { return sizeRect_; }
    float width() const { return sizeRect_.width; }
    float height() const { return sizeRect_.height; }
    void setSize(float width = -1, float height = -1);  // negative: the current size of the skin

    void addChild(const BaseView& child);  // on top
    void removeChild(const BaseView& child) { content().remove(child.content()); }
    void placeIn(rt::Container& holder);  // at position 0, 0, on top
    void removeFromParent() { content().removeFromParent(); }

    // Parts of the skin; clips are stopped.
    rt::TextField& text(std::string_view path) { return children_.text(path); }
    rt::TextInput& input(std::string_view path) { return children_.input(path); }
    rt::Clip& clip(std::string_view path);
    rt::Picture& picture(std::string_view path) { return children_.picture(path); }
    rt::Shape& shape(std::string_view path) { return children_.shape(path); }
    rt::DisplayObject& part(std::string_view path) { return children_.part(path); }
    // For optional parts.
    template <class T = rt::Clip>
    T* find(std::string_view path) const {
        return children_.find<T>(path);
    }

protected:
    rt::Scope scope_;  // the view's lifetime

private:
    std::shared_ptr<rt::Clip> skin_;
    rt::Children children_;
    rt::Rect sizeRect_;
};

}  // namespace korvale
