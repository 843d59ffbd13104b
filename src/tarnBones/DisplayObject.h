#pragma once

#include "runtime/base/Signal.h"
#include "tarnBones/BlurFilter.h"
#include "tarnBones/ColorFilter.h"
#include "tarnBones/NodeLook.h"
#include "tarnBones/TouchEvent.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace korvale::tarn {

class DisplayObjectContainer;
class Stage;

// A node of the tree. Its position is in its parent's pixels, with y downward. The pivot stays in place when the node
// is scaled, but not when it is rotated. Angles are in degrees; rotations of parents are added, without shearing.
class DisplayObject : public std::enable_shared_from_this<DisplayObject> {
public:
    DisplayObject();
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;
    DisplayObject& operator=(const DisplayObject&) = delete;

    static inline bool defaultTouchable = true;  // default for new nodes

    std::string name;                   // "instance7" by default
    bool touchable = defaultTouchable;  // whether it gets pointer events, if its parents do
    bool touchRect = false;             // the hit test uses only its bounds
    bool touchTarget = true;            // if false, the container is the target of events
    float passSpeed = 1;                // speed of the animations in it
    Blend blendMode = Blend::Normal;

    float x() const { return position_.x; }
    float y() const { return position_.y; }
    rt::Point scale() const { return scale_; }
    rt::Point skew() const { return skew_; }
    rt::Point pivot() const { return pivot_; }
    float alpha() const { return alpha_; }
    bool visible() const { return visible_; }
    // Positions and scales must not be NaN.
    void setPosition(float x, float y);
    void setX(float x) { setPosition(x, y()); }
    void setY(float y) { setPosition(x(), y); }
    virtual void setScale(float x, float y);
    void setScale(float both) { setScale(both, both); }
    void setSkew(float x, float y);
    void setRotation(float degrees) { setSkew(degrees, degrees); }
    float rotation() const { return rotation_; }  // if the skews differ, the last common value
    void setPivot(float x, float y);              // fractions of its width and height
    void setAlpha(float alpha);                   // 0 to 1
    void setVisible(bool visible);

    // The scaled size. Setting it changes the scale; ignored if the node has no size.
    float width() { return contentSize().x * scale_.x; }
    float height() { return contentSize().y * scale_.y; }
    void setWidth(float width);
    void setHeight(float height);

    // Resets all properties, disconnects all listeners, and leaves the container. Content and filters are kept.
    void reset();

    DisplayObjectContainer* parent() const { return parent_; }
    Stage* stage() const { return stage_; }
    void removeFromParent();
    rt::Signal<> addedToStage, removedFromStage;

    // In the last frame: the origin on the stage, and the bounds relative to it.
    rt::Point screen() const { return screen_; }
    virtual rt::Rect getBounds() { return bounds(); }
    virtual rt::Rect getMaxRect() { return getBounds(); }  // used to skip nodes outside the stage
    virtual rt::Rect seenArea();                           // visible part on the stage, with a margin for blurs
    rt::Point localToGlobal(rt::Point point) const;        // ignores rotation and scale
    rt::Point globalToLocal(rt::Point point) const;
    bool containsPoint(rt::Point point);  // relative to the origin; tests only the bounds
    rt::Point mouse() const;              // the pointer, relative to the origin; throws std::logic_error off the stage
    struct InheritedState {               // combined from all parents
        rt::Point at{}, scale{1, 1}, skew{}, scene{};
        float alpha = 1;
        friend bool operator==(const InheritedState&, const InheritedState&) = default;
    };
    const InheritedState& around() const { return around_; }

    // Only the first three filters are used.
    virtual void addColorFilter(std::shared_ptr<const ColorFilter> filter);
    virtual void clearColorFilter(const ColorFilter* filter = nullptr);  // null: all of them
    const std::vector<std::shared_ptr<const ColorFilter>>& colorFilters() const { return colours_; }
    // Ignored within a blurred container, whose blur applies to everything in it.
    virtual void setBlurFilter(std::shared_ptr<BlurFilter> filter);
    bool hasBlurFilter() const { return blur_ != nullptr; }

    // Clips the node to an area, relative to its origin; needs a stage. The area doesn't follow the node when it
    // moves.
    void setClipRect(const std::optional<rt::Rect>& area);
    const std::optional<rt::Rect>& clipRect() const { return clip_; }  // in stage coordinates

    rt::Signal<TouchEvent&>& on(TouchType type);
    // Emits the event on this node, then on its containers.
    virtual void dispatch(TouchEvent& event);
    rt::Point lastMouseMovePoint;  // position of the pointer while it is over the node
    bool isOver = false, isDown = false;

    // The steps of a frame, in this order. A frame lasts 40 ms.
    virtual void advanceFrame(float) {}
    InheritedState repaint(const InheritedState& around);  // returns the state for its children
    virtual void render(FrameBatches&) {}

    // `point` is relative to the origin on the stage.
    virtual bool hitTest(rt::Point point);
    // The corners of the quads for hit tests, y upward.
    virtual std::vector<rt::Point> triangles() const;
    const TransformBlock& transform() const { return block_; }

protected:
    friend class DisplayObjectContainer;
    friend class Animation;

    virtual void update() {}
    // Sets the bounds and corners of the content, unscaled.
    void setContent(const rt::Rect& bounds, const std::vector<rt::Point>* corners);
    void setSize(rt::Point size) { size_ = size; }
    virtual rt::Point contentSize() { return size_; }
    virtual void setStage(Stage* stage);
    virtual void setRenderContainer(std::shared_ptr<const RenderContainerData> container);
    virtual void clipTo(const std::optional<rt::Rect>& area) { clip_ = area; }
    InheritedState settle(const InheritedState& around);  // updates the transform if it has changed
    InheritedState settleNow();  // the same for all parents and the node, before the next frame
    void place();
    rt::Rect bounds() const;
    rt::Rect mapped(const rt::Rect& area) const;
    std::vector<rt::Point> mapped(const std::vector<rt::Point>& corners) const;  // y upward
    NodeLook look();                                                             // for its display data

    std::shared_ptr<BlurFilter> blur_;
    std::shared_ptr<const RenderContainerData> container_;

private:
    rt::Point position_, scale_{1, 1}, skew_, pivot_, size_;
    float alpha_ = 1, rotation_ = 0;
    bool visible_ = true, moved_ = true;
    InheritedState around_;
    rt::Point screen_;
    TransformBlock block_;
    rt::Rect content_;
    const std::vector<rt::Point>* corners_ = nullptr;  // owned by the display data
    std::vector<std::shared_ptr<const ColorFilter>> colours_;
    ByteStream colourBytes_, blurBytes_;
    std::optional<rt::Rect> clip_;
    DisplayObjectContainer* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<std::array<rt::Signal<TouchEvent&>, 6>> touches_;  // null without listeners, as for most nodes
};

}  // namespace korvale::tarn
