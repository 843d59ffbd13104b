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

// A node of the tree. It lies in its parent's pixels, downward. Its pivot stays in place when it is scaled, not when it
// is turned. Angles are in degrees; turned parents add up to theirs, they don't shear what is in them.
class DisplayObject : public std::enable_shared_from_this<DisplayObject> {
public:
    DisplayObject();
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;
    DisplayObject& operator=(const DisplayObject&) = delete;

    static inline bool defaultTouchable = true;  // of those that are made from now on

    std::string name;                   // "instance7", unless somebody gives it another one
    bool touchable = defaultTouchable;  // for the pointer, if all around it are
    bool touchRect = false;             // anywhere within its bounds
    bool touchTarget = true;            // else events tell of the container around it
    float passSpeed = 1;                // of the animations in it
    Blend blendMode = Blend::Normal;

    float x() const { return position_.x; }
    float y() const { return position_.y; }
    rt::Point scale() const { return scale_; }
    rt::Point skew() const { return skew_; }
    rt::Point pivot() const { return pivot_; }
    float alpha() const { return alpha_; }
    bool visible() const { return visible_; }
    // Places and scales must be numbers.
    void setPosition(float x, float y);
    void setX(float x) { setPosition(x, y()); }
    void setY(float y) { setPosition(x(), y); }
    virtual void setScale(float x, float y);
    void setScale(float both) { setScale(both, both); }
    void setSkew(float x, float y);
    void setRotation(float degrees) { setSkew(degrees, degrees); }
    float rotation() const { return rotation_; }  // the last one, where its skews differ
    void setPivot(float x, float y);              // shares of its width and height
    void setAlpha(float alpha);                   // 0 to 1
    void setVisible(bool visible);

    // Scaled. Setting one scales it; what has no size yet takes none.
    float width() { return contentSize().x * scale_.x; }
    float height() { return contentSize().y * scale_.y; }
    void setWidth(float width);
    void setHeight(float height);

    // As a new one, out of its container and without listeners. What it shows and its filters stay.
    void reset();

    DisplayObjectContainer* parent() const { return parent_; }
    Stage* stage() const { return stage_; }
    void removeFromParent();
    rt::Signal<> addedToStage, removedFromStage;

    // As drawn last: its origin on the stage, and its bounds from there.
    rt::Point screen() const { return screen_; }
    virtual rt::Rect getBounds() { return bounds(); }
    virtual rt::Rect getMaxRect() { return getBounds(); }  // by which it is left out of the picture
    virtual rt::Rect seenArea();                           // of the stage, with what a blur brings in from outside
    rt::Point localToGlobal(rt::Point point) const;        // without turns and scales
    rt::Point globalToLocal(rt::Point point) const;
    bool containsPoint(rt::Point point);  // within its bounds, from its origin
    rt::Point mouse() const;              // from its origin; throws std::logic_error off the stage
    struct InheritedState {               // what the parents make of a node
        rt::Point at{}, scale{1, 1}, skew{}, scene{};
        float alpha = 1;
        friend bool operator==(const InheritedState&, const InheritedState&) = default;
    };
    const InheritedState& around() const { return around_; }

    // The first three count.
    virtual void addColorFilter(std::shared_ptr<const ColorFilter> filter);
    virtual void clearColorFilter(const ColorFilter* filter = nullptr);  // null: all of them
    const std::vector<std::shared_ptr<const ColorFilter>>& colorFilters() const { return colours_; }
    // Not within a blurred container, whose blur holds for all.
    virtual void setBlurFilter(std::shared_ptr<BlurFilter> filter);
    bool hasBlurFilter() const { return blur_ != nullptr; }

    // Cuts what is drawn to an area, from its origin; needs a stage. It stays where it was put when the node moves.
    void setClipRect(const std::optional<rt::Rect>& area);
    const std::optional<rt::Rect>& clipRect() const { return clip_; }  // on the stage

    rt::Signal<TouchEvent&>& on(TouchType type);
    // Tells its listeners, then the containers around it.
    virtual void dispatch(TouchEvent& event);
    rt::Point lastMouseMovePoint;  // of the pointer that is over it
    bool isOver = false, isDown = false;

    // The steps of a frame, in this order. Frames last 40 ms.
    virtual void advanceFrame(float) {}
    InheritedState repaint(const InheritedState& around);  // gives what holds for its children
    virtual void render(FrameBatches&) {}

    // Whether a point lies on it, from its origin on the stage.
    virtual bool hitTest(rt::Point point);
    // The quads that it is tested on: their corners, upward.
    virtual std::vector<rt::Point> triangles() const;
    const TransformBlock& transform() const { return block_; }

protected:
    friend class DisplayObjectContainer;
    friend class Animation;

    virtual void update() {}
    // Size, bounds and corners of what it shows, unscaled.
    void setContent(const rt::Rect& bounds, const std::vector<rt::Point>* corners);
    void setSize(rt::Point size) { size_ = size; }
    virtual rt::Point contentSize() { return size_; }
    virtual void setStage(Stage* stage);
    virtual void setRenderContainer(std::shared_ptr<const RenderContainerData> container);
    virtual void clipTo(const std::optional<rt::Rect>& area) { clip_ = area; }
    InheritedState settle(const InheritedState& around);  // to its place, if that has changed
    InheritedState settleNow();                           // with all around it, before the next frame
    void place();
    rt::Rect bounds() const;
    rt::Rect mapped(const rt::Rect& area) const;
    std::vector<rt::Point> mapped(const std::vector<rt::Point>& corners) const;  // upward
    NodeLook look();                                                             // for its data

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
    const std::vector<rt::Point>* corners_ = nullptr;  // of its data
    std::vector<std::shared_ptr<const ColorFilter>> colours_;
    ByteStream colourBytes_, blurBytes_;
    std::optional<rt::Rect> clip_;
    DisplayObjectContainer* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<std::array<rt::Signal<TouchEvent&>, 6>> touches_;  // most nodes have no listeners
};

}  // namespace korvale::tarn
