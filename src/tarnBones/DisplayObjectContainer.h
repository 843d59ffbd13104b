#pragma once

#include "tarnBones/DisplayObject.h"

#include <functional>

namespace korvale::tarn {

// A node with children. The first is drawn first, the others lie over it. Colour filters and a blur hold for all that
// is in it; a blur is drawn once, of the whole.
class DisplayObjectContainer : public DisplayObject {
public:
    ~DisplayObjectContainer() override { removeChildren(); }

    const std::vector<std::shared_ptr<DisplayObject>>& children() const { return children_; }
    int numChildren() const { return int(children_.size()); }

    // On top, or at a place in the list; from another container it moves over. What holds the container can't go into
    // it: throws std::invalid_argument.
    void addChild(std::shared_ptr<DisplayObject> child, int index = -1);
    template <class Node, class... Args>
    Node& make(Args&&... args) {
        auto node = std::make_shared<Node>(std::forward<Args>(args)...);
        addChild(node);
        return *node;
    }
    void removeChild(DisplayObject& child);
    void removeChildren();
    void setChildIndex(DisplayObject& child, int index);
    int getChildIndex(const DisplayObject& child) const;  // -1: it is none
    DisplayObject* getChildByName(std::string_view name) const;
    using Before = std::function<bool(const DisplayObject&, const DisplayObject&)>;
    void sortChildren(const Before& isBefore = isLower);  // those further up on the screen are drawn later

    void setTouchTarget(bool target);  // its own and that of all in it

    rt::Rect getBounds() override;  // of all in it, seen or not, and its own origin
    rt::Rect seenArea() override;
    bool hitTest(rt::Point point) override;

    void addColorFilter(std::shared_ptr<const ColorFilter> filter) override;
    void clearColorFilter(const ColorFilter* filter = nullptr) override;
    void setBlurFilter(std::shared_ptr<BlurFilter> filter) override;
    void dispatch(TouchEvent& event) override;

    // Around its children in a frame.
    void render(FrameBatches& frame) override;
    void renderAfter(FrameBatches& frame);

protected:
    rt::Point contentSize() override;
    void clipTo(const std::optional<rt::Rect>& area) override;
    void setStage(Stage* stage) override;
    void setRenderContainer(std::shared_ptr<const RenderContainerData> container) override;

private:
    static bool isLower(const DisplayObject& one, const DisplayObject& other) { return one.y() > other.y(); }
    static void release(DisplayObject& child);

    std::vector<std::shared_ptr<DisplayObject>> children_;
    std::shared_ptr<RenderContainerData> picture_;  // of a blurred one
};

}  // namespace korvale::tarn
