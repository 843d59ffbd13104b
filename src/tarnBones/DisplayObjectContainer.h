#pragma once

#include "tarnBones/DisplayObject.h"

#include <functional>

namespace korvale::tarn {

// A node with children. They are drawn in order, the last one on top. Colour filters and a blur apply to everything
// in the container; the blur is drawn once for all of it.
class DisplayObjectContainer : public DisplayObject {
public:
    ~DisplayObjectContainer() override { removeChildren(); }

    const std::vector<std::shared_ptr<DisplayObject>>& children() const { return children_; }
    int numChildren() const { return int(children_.size()); }

    // Adds the child on top or at `index`, and removes it from its previous container. Throws std::invalid_argument
    // if the child contains this container.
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
    int getChildIndex(const DisplayObject& child) const;  // -1 if it isn't a child
    DisplayObject* getChildByName(std::string_view name) const;
    using Before = std::function<bool(const DisplayObject&, const DisplayObject&)>;
    void sortChildren(const Before& isBefore = isLower);  // by default from the bottom of the screen to the top

    void setTouchTarget(bool target);  // including all descendants

    rt::Rect getBounds() override;  // of all children, even hidden ones, and its own origin
    rt::Rect seenArea() override;
    bool hitTest(rt::Point point) override;

    void addColorFilter(std::shared_ptr<const ColorFilter> filter) override;
    void clearColorFilter(const ColorFilter* filter = nullptr) override;
    void setBlurFilter(std::shared_ptr<BlurFilter> filter) override;
    void dispatch(TouchEvent& event) override;

    // Called before and after the children are rendered.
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
    std::shared_ptr<RenderContainerData> picture_;  // only with a blur
};

}  // namespace korvale::tarn
