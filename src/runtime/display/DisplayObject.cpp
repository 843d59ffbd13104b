/*
 * Holds the placement, look and mask of an object, and draws and hit-tests it. Setters that change
 * a value call invalidate(), which asks the stage for a redraw if the change can be seen. matrix()
 * maps own coordinates to the parent's, and the size, bounds, hit and drawing code builds on it.
 * draw() changes the painter's look for this object, calls paint() and puts the look back, so that
 * siblings start from the same state.
 */
#include "runtime/display/DisplayObject.h"

#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace rt {
namespace {
// Local bounds, or the scroll rectangle if there is one.
Rect visibleBounds(const DisplayObject& object) {
    return object.scrollRect() ? *object.scrollRect() : object.localBounds();
}
}  // namespace

DisplayObject::DisplayObject() = default;

DisplayObject::~DisplayObject() {
    // maskUses_ counts the objects masked by this one. Above 0, the mask isn't drawn by itself and
    // takes no pointer.
    if (mask_) --mask_->maskUses_;
}

const std::string& DisplayObject::name() const {
    static int next = 0;
    // Named on the first call from a counter shared by the objects, such as instance1, and stored.
    if (name_.empty()) name_ = "instance" + std::to_string(++next);
    return name_;
}

void DisplayObject::invalidate() {
    if (!stage_) {
        // A mask affects the picture even if it isn't on the stage itself.
        if (maskUses_ > 0 && Stage::exists()) Stage::current().requestDraw(this);
        return;
    }
    if (stage_->needsDraw()) return;
    // A hidden ancestor makes the change invisible. The walk ends at a mask, because a mask is
    // painted even if it is hidden itself.
    for (const DisplayObject* o = this; o && o->maskUses_ == 0; o = o->parent_)
        if (!o->visible_) return;
    stage_->requestDraw(this);
}

void DisplayObject::setPosition(float x, float y) {
    if (x == x_ && y == y_) return;
    x_ = x, y_ = y;
    invalidate();
}

void DisplayObject::setScale(float x, float y) {
    if (x == scaleX_ && y == scaleY_) return;
    scaleX_ = x, scaleY_ = y;
    invalidate();
}

void DisplayObject::setRotation(float degrees) {
    if (std::exchange(rotation_, degrees) != degrees) invalidate();
}

void DisplayObject::setRotationY(float degrees) {
    if (std::exchange(turn_, degrees) != degrees) invalidate();
}

float DisplayObject::width() const {
    return matrix().bound(visibleBounds(*this)).width;
}
float DisplayObject::height() const {
    return matrix().bound(visibleBounds(*this)).height;
}

void DisplayObject::setWidth(float width) {
    // Works from the unscaled width: 50 set to 100 gives a scale of 2. Rotation isn't counted, and
    // an object without width stays as it is.
    if (const float own = visibleBounds(*this).width; own > 0) setScaleX(width / own);
}

void DisplayObject::setHeight(float height) {
    if (const float own = visibleBounds(*this).height; own > 0) setScaleY(height / own);
}

void DisplayObject::setVisible(bool visible) {
    if (visible_ == visible) return;
    visible_ = true;  // invalidate() ignores hidden objects
    invalidate();
    visible_ = visible;
}

void DisplayObject::setAlpha(float alpha) {
    // Alpha lives in colour_, so setColour() replaces it too.
    if (std::exchange(colour_.factor[3], alpha) != alpha) invalidate();
}

void DisplayObject::setColour(const ColourTransform& colour) {
    if (colour == colour_) return;
    colour_ = colour;
    invalidate();
}

void DisplayObject::setFilter(std::shared_ptr<const ColourMatrix> filter) {
    if (filter == filter_) return;
    filter_ = std::move(filter);
    invalidate();
}

void DisplayObject::setCoversStage(bool covers) {
    if (std::exchange(coversStage_, covers) != covers) invalidate();
}

void DisplayObject::setScrollRect(std::optional<Rect> area) {
    if (area == scrollRect_) return;
    scrollRect_ = area;
    invalidate();
}

void DisplayObject::setMask(std::shared_ptr<DisplayObject> mask) {
    if (mask == mask_) return;
    if (mask) ++mask->maskUses_;
    if (mask_) --mask_->maskUses_;
    mask_ = std::move(mask);
    invalidate();
}

void DisplayObject::removeFromParent() {
    if (parent_) parent_->remove(*this);
}

bool DisplayObject::isInside(const DisplayObject& ancestor) const {
    for (const DisplayObject* o = this; o; o = o->parent_)
        if (o == &ancestor) return true;
    return false;
}

Matrix DisplayObject::matrix() const {
    Matrix m{scaleX_, 0, 0, scaleY_, x_, y_};
    if (turn_ != 0) {
        // A turn about the vertical axis is drawn flat, as a narrower picture: 60 degrees halve
        // the width, and 120 also mirror it.
        m.a *= std::cos(turn_ * std::numbers::pi_v<float> / 180);
    }
    if (rotation_ != 0) {
        const float r = rotation_ * std::numbers::pi_v<float> / 180;
        const float cos = std::cos(r), sin = std::sin(r);
        m = {cos * m.a, sin * m.a, -sin * m.d, cos * m.d, x_, y_};
    }
    // Puts the corner of the scroll rectangle at the object's position: if the rectangle starts at
    // x 20, own x 20 lands on x_.
    if (scrollRect_) m = m * Matrix::translation(-scrollRect_->x, -scrollRect_->y);
    return m;
}

Matrix DisplayObject::stageMatrix() const {
    Matrix m = matrix();
    for (const DisplayObject* o = parent_; o; o = o->parent_) m = o->matrix() * m;
    return m;
}

Rect DisplayObject::boundsIn(const DisplayObject& space) const {
    const Rect own = visibleBounds(*this);
    if (&space == this) return own;
    if (&space == parent_) return matrix().bound(own);
    // Goes through stage coordinates, so neither object needs to be an ancestor of the other.
    return (space.stageMatrix().inverse() * stageMatrix()).bound(own);
}

void DisplayObject::setStage(Stage* stage) {
    if (stage == stage_) return;
    // Emitted while stage_ is still the old one, so that listeners can use it.
    if (stage_) leavingStage.emit();
    stage_ = stage;
    if (stage_) enteredStage.emit();
}

std::optional<Point> DisplayObject::hitPoint(Point parentPoint) const {
    if (!visible_ || !interactive_ || maskUses_ > 0) return std::nullopt;
    const Point own = matrix().inverse() * parentPoint;
    if (scrollRect_ && !scrollRect_->contains(own)) return std::nullopt;
    // Converted through stage coordinates, because the mask may be elsewhere in the tree.
    if (mask_ && !mask_->containsLocal(mask_->toLocal(toStage(own)))) return std::nullopt;
    return own;
}

bool DisplayObject::containsLocal(Point own) const {
    return localBounds().contains(own);
}

DisplayObject* DisplayObject::hitTest(Point parentPoint) {
    const auto own = hitPoint(parentPoint);
    return own && ((hitArea_ && hitArea_->contains(*own)) || containsLocal(*own)) ? this : nullptr;
}

Matrix DisplayObject::coverTransform(const Matrix& toStage) const {
    const Rect own = localBounds();
    const Rect seen = toStage.inverse().bound({0, 0, float(stage_->stageWidth()), float(stage_->stageHeight())});
    if (own.empty()) return {};
    // The larger factor leaves no gap: 100 x 50 over 200 x 200 gives max(2, 4) = 4, so 400 x 200,
    // centred.
    const float by = std::max(seen.width / own.width, seen.height / own.height);
    const Point at = seen.middle() - own.middle() * by;
    return {by, 0, 0, by, at.x, at.y};
}

void DisplayObject::draw(Painter& painter) {
    // An alpha offset can hide the object too: 1 - 255 / 255 = 0.
    if (!visible_ || maskUses_ > 0 || colour_.factor[3] + colour_.offset[3] / 255 <= 0) return;
    const Painter::Look before = painter.look;
    Painter::Look& look = painter.look;
    if (mask_) {
        // Draws the mask at its own position in the tree, relative to this object.
        painter.beginMask();
        look.matrix = before.matrix * matrix() * (stageMatrix().inverse() * mask_->stageMatrix());
        look.colour = {};
        // Calls paint() and not draw(), which returns at once for a mask.
        mask_->paint(painter);
        painter.endMask();
        look = before;
    }
    look.matrix = before.matrix * matrix();
    if (coversStage_ && stage_) look.matrix = look.matrix * coverTransform(look.matrix);
    if (colour_ != ColourTransform{}) look.colour = before.colour * colour_;
    if (filter_) look.filter = filter_;
    if (scrollRect_) {
        // The clip is kept in the painter's coordinates, so that nested ones can be intersected.
        const Rect seen = look.matrix.bound(*scrollRect_);
        look.clip = look.clip ? look.clip->intersected(seen) : seen;
    }
    if (!look.clip || !look.clip->empty()) paint(painter);
    // Needed even if nothing was painted, because the mask has been begun.
    if (mask_) painter.popMask();
    look = before;
}

}  // namespace rt
