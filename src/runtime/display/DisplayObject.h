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

// An object that can stand on the stage. Objects are shared: the tree holds its children, and a view may hold on to a
// child that it takes out. Make them with make<T>(…).
class DisplayObject : public std::enable_shared_from_this<DisplayObject> {
public:
    DisplayObject();
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;
    DisplayObject& operator=(const DisplayObject&) = delete;

    // Unnamed objects are called "instance" and a number.
    const std::string& name() const;
    void setName(std::string name) { name_ = std::move(name); }

    float x() const { return x_; }
    float y() const { return y_; }
    Point position() const { return {x_, y_}; }
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    float rotation() const { return rotation_; }  // degrees, clockwise
    float turn() const { return turn_; }  // degrees about the vertical axis through the origin: a card that flips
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

    // Measured in the parent's units. Writing scales the object; one that measures nothing keeps its scale.
    // Text fields write otherwise: their box changes, not their letters.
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

    // For backgrounds: drawn as large as it must be to reach all edges of the stage, from the middle.
    void setCoversStage(bool covers);

    // Shows only this part of its own coordinates, moved to its origin.
    const std::optional<Rect>& scrollRect() const { return scrollRect_; }
    void setScrollRect(std::optional<Rect> area);
    // Shows only what lies under the shapes of `mask`, wherever that stands; the mask itself isn't seen.
    DisplayObject* mask() const { return mask_.get(); }
    void setMask(std::shared_ptr<DisplayObject> mask);

    Container* parent() const { return parent_; }
    Stage* stage() const { return stage_; }
    bool onStage() const { return stage_ != nullptr; }
    void removeFromParent();
    bool isInside(const DisplayObject& ancestor) const;  // also true for the ancestor itself

    // The bounds of all that it can show, in own coordinates, or in those of another object.
    virtual Rect localBounds() const = 0;
    Rect boundsIn(const DisplayObject& space) const;
    Matrix matrix() const;       // to the parent
    Matrix stageMatrix() const;  // to the stage, or to the top of a tree that isn't on one
    Point toStage(Point own) const { return stageMatrix() * own; }
    Point toLocal(Point stage) const { return stageMatrix().inverse() * stage; }

    // Tree news. added and removing go up to all ancestors with the object that they are about; removing comes
    // before the removal takes effect. The stage pair comes to each object whose place on the stage changes.
    Signal<DisplayObject&> added, removing;
    Signal<> enteredStage, leavingStage;

    // Pointer news. They go up from the object under the pointer to the stage, until one stops them.
    Signal<PointerEvent&> pressed, released, moved, clicked, doubleClicked;
    // The pointer came to this object or its children, or left them all.
    Signal<PointerEvent&> entered, left;

    // An object that takes no pointer lets it through to what lies below.
    bool isInteractive() const { return takesPointer_; }
    void setInteractive(bool takes) { takesPointer_ = takes; }
    // Enlarges what can be hit, in own coordinates, without changing what is seen.
    const std::optional<Rect>& hitArea() const { return hitArea_; }
    void setHitArea(std::optional<Rect> area) { hitArea_ = area; }
    // The object that takes a pointer at this point of the parent's coordinates, or null.
    virtual DisplayObject* hitTest(Point parentPoint);

    // Draws itself and what it holds; the painter's look is the parent's.
    void draw(Painter& painter);

protected:
    virtual void paint(Painter& painter) = 0;     // in own coordinates
    virtual bool containsLocal(Point own) const;  // the bounds, unless a kind knows better
    virtual void setStage(Stage* stage);
    void invalidate();                                       // something that is seen, if the object is
    std::optional<Point> ownPoint(Point parentPoint) const;  // nothing where it can't be hit

    friend class Container;
    friend class Stage;

private:
    Matrix covering(const Matrix& toStage) const;

    mutable std::string name_;
    float x_ = 0, y_ = 0, scaleX_ = 1, scaleY_ = 1, rotation_ = 0, turn_ = 0;
    bool visible_ = true, takesPointer_ = true, coversStage_ = false;
    int masks_ = 0;  // how many objects it is the mask of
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
