#pragma once

#include "runtime/base/Signal.h"
#include "runtime/display/Colour.h"
#include "runtime/display/Geometry.h"
#include "runtime/display/Pointer.h"

#include <memory>
#include <optional>
#include <string>

namespace rt {

class Container;
class Painter;
class Stage;

// A node of the display tree. Create them with make<T>(…). Parents own their children; a view may keep a child that it
// has removed.
class DisplayObject : public std::enable_shared_from_this<DisplayObject> {
public:
    DisplayObject();
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;
    DisplayObject& operator=(const DisplayObject&) = delete;

    // Unnamed objects get a generated name, "instance" with a number.
    const std::string& name() const;
    void setName(std::string name) { name_ = std::move(name); }

    float x() const { return x_; }
    float y() const { return y_; }
    Point position() const { return {x_, y_}; }
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    float rotation() const { return rotation_; }  // degrees, clockwise
    float turn() const { return turn_; }  // degrees around the vertical axis through the origin, like a card that flips
    void setX(float x) { setPosition(x, y_); }
    void setY(float y) { setPosition(x_, y); }
    void setPosition(float x, float y);
    void setPosition(Point p) { setPosition(p.x, p.y); }
    void setScaleX(float s) { setScale(s, scaleY_); }
    void setScaleY(float s) { setScale(scaleX_, s); }
    void setScale(float x, float y);
    void setScale(float s) { setScale(s, s); }
    void setRotation(float degrees);
    void setRotationY(float degrees);

    // Size in the parent's units. Setting it scales the object, unless its size is 0. Text fields override this: their
    // box changes, not the size of their text.
    virtual float width() const;
    virtual float height() const;
    virtual void setWidth(float width);
    virtual void setHeight(float height);

    bool visible() const { return visible_; }
    void setVisible(bool visible);
    float alpha() const { return colour_.factor[3]; }
    void setAlpha(float alpha);
    const ColourTransform& colour() const { return colour_; }
    void setColour(const ColourTransform& colour);
    const std::shared_ptr<const ColourMatrix>& filter() const { return filter_; }
    void setFilter(std::shared_ptr<const ColourMatrix> filter);

    // Scales the object to cover the whole stage, centred. For backgrounds.
    void setCoversStage(bool covers);

    // Shows only this area, in local coordinates, and moves it to the origin.
    const std::optional<Rect>& scrollRect() const { return scrollRect_; }
    void setScrollRect(std::optional<Rect> area);
    // Shows the object only inside the shapes of `mask`, which may be anywhere in the tree and isn't drawn itself.
    DisplayObject* mask() const { return mask_.get(); }
    void setMask(std::shared_ptr<DisplayObject> mask);

    Container* parent() const { return parent_; }
    Stage* stage() const { return stage_; }
    bool onStage() const { return stage_ != nullptr; }
    void removeFromParent();
    bool isInside(const DisplayObject& ancestor) const;  // also true for the ancestor itself

    // Bounds of the content, in local coordinates or in those of `space`.
    virtual Rect localBounds() const = 0;
    Rect boundsIn(const DisplayObject& space) const;
    Matrix matrix() const;       // to the parent
    Matrix stageMatrix() const;  // to the stage, or to the root of a tree that isn't on one
    Point toStage(Point own) const { return stageMatrix() * own; }
    Point toLocal(Point stage) const { return stageMatrix().inverse() * stage; }

    // Tree events. added and removing are emitted for the object and all its ancestors; removing comes before the
    // object is removed. enteredStage and leavingStage are emitted only for the object itself.
    Signal<DisplayObject&> added, removing;
    Signal<> enteredStage, leavingStage;

    // Pointer events. They bubble from the object under the pointer up to the stage, until a listener stops them.
    Signal<PointerEvent&> pressed, released, moved, clicked, doubleClicked;
    // The pointer entered the object or its children, or left all of them.
    Signal<PointerEvent&> entered, left;

    // Objects that aren't interactive let the pointer through to what lies below them.
    bool isInteractive() const { return interactive_; }
    void setInteractive(bool interactive) { interactive_ = interactive; }
    // Enlarges the area that receives the pointer, in local coordinates.
    const std::optional<Rect>& hitArea() const { return hitArea_; }
    void setHitArea(std::optional<Rect> area) { hitArea_ = area; }
    // Returns the object that receives a pointer at this point of the parent's coordinates, or null.
    virtual DisplayObject* hitTest(Point parentPoint);

    // Draws the object and its children. `painter.look` is the parent's.
    void draw(Painter& painter);

protected:
    virtual void paint(Painter& painter) = 0;     // in local coordinates
    virtual bool containsLocal(Point own) const;  // by default whether the point is inside the bounds
    virtual void setStage(Stage* stage);
    void invalidate();                                       // requests a redraw if the object is visible
    std::optional<Point> hitPoint(Point parentPoint) const;  // in local coordinates, if hit

    friend class Container;
    friend class Stage;

private:
    Matrix coverTransform(const Matrix& toStage) const;

    mutable std::string name_;
    float x_ = 0, y_ = 0, scaleX_ = 1, scaleY_ = 1, rotation_ = 0, turn_ = 0;
    bool visible_ = true, interactive_ = true, coversStage_ = false;
    int maskUses_ = 0;  // number of objects that use it as a mask
    ColourTransform colour_;
    std::shared_ptr<const ColourMatrix> filter_;
    std::optional<Rect> scrollRect_, hitArea_;
    std::shared_ptr<DisplayObject> mask_;
    Container* parent_ = nullptr;
    Stage* stage_ = nullptr;
};

template <class T, class... Args>
std::shared_ptr<T> make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

}  // namespace rt
