/*
 * Keeps the children in drawing order and hands down to them what applies to the whole subtree,
 * such as the stage, the clip area, colour filters and the picture that a blurred container is
 * drawn into. These setters handle the node itself first and then call the same method on each
 * child, so nested containers pass it on. Bounds and hit tests go the other way: they are built
 * from the children, using the distances between origins on the stage.
 */
#include "tarnBones/DisplayObjectContainer.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace korvale::tarn {

void DisplayObjectContainer::addChild(std::shared_ptr<DisplayObject> child, int index) {
    if (!child) return;
    // The walk starts at this container, so adding it to itself throws too. A cycle would make
    // every recursive call endless.
    for (const DisplayObject* around = this; around; around = around->parent())
        if (around == child.get()) throw std::invalid_argument("a container can't be added to its own descendant");
    if (child->parent() == this) return setChildIndex(*child, index);
    child->removeFromParent();
    if (!touchTarget) child->touchTarget = false;
    // Takes filters from the last to the first until the child has three, since no more are used.
    for (auto filter = colorFilters().rbegin(); filter != colorFilters().rend() && child->colorFilters().size() < 3;
         ++filter)
        child->addColorFilter(*filter);
    child->setRenderContainer(picture_ ? picture_ : container_);
    const auto at = index < 0 || index > numChildren() ? children_.end() : children_.begin() + index;
    children_.insert(at, child);
    // The parent is set before the stage, so whatever setStage triggers finds the child already in
    // place.
    child->parent_ = this;
    child->setStage(stage());
}

void DisplayObjectContainer::removeChild(DisplayObject& child) {
    const auto at = std::ranges::find(children_, &child, &std::shared_ptr<DisplayObject>::get);
    if (at == children_.end()) return;
    // The list may hold the last reference, so this copy keeps the child alive until release is
    // done.
    const std::shared_ptr<DisplayObject> kept = *at;
    children_.erase(at);
    release(*kept);
}

void DisplayObjectContainer::removeChildren() {
    // Checks the list again on each pass, so it still ends correctly if release changes the
    // children.
    while (!children_.empty()) {
        const std::shared_ptr<DisplayObject> last = std::move(children_.back());
        children_.pop_back();
        release(*last);
    }
}

void DisplayObjectContainer::release(DisplayObject& child) {
    child.parent_ = nullptr;
    child.setRenderContainer(nullptr);
    child.setStage(nullptr);
}

void DisplayObjectContainer::setChildIndex(DisplayObject& child, int index) {
    const int old = getChildIndex(child);
    if (old < 0) return;
    const std::shared_ptr<DisplayObject> kept = children_[std::size_t(old)];
    children_.erase(children_.begin() + old);
    // The index counts after the removal: with A, B, C, moving A to 1 gives B, A, C, and 2 or more
    // puts it last.
    children_.insert(index < 0 || index > numChildren() ? children_.end() : children_.begin() + index, kept);
}

int DisplayObjectContainer::getChildIndex(const DisplayObject& child) const {
    const auto at = std::ranges::find(children_, &child, &std::shared_ptr<DisplayObject>::get);
    return at == children_.end() ? -1 : int(at - children_.begin());
}

DisplayObject* DisplayObjectContainer::getChildByName(std::string_view wanted) const {
    const auto at =
        std::ranges::find(children_, wanted, [](const auto& child) -> const std::string& { return child->name; });
    return at == children_.end() ? nullptr : at->get();
}

void DisplayObjectContainer::sortChildren(const Before& isBefore) {
    // Stable, so children that compare equal keep their drawing order and don't flicker between
    // sorts.
    std::ranges::stable_sort(children_, [&](const auto& one, const auto& other) { return isBefore(*one, *other); });
}

void DisplayObjectContainer::setTouchTarget(bool target) {
    touchTarget = target;
    for (const auto& child : children_) {
        if (auto* inner = dynamic_cast<DisplayObjectContainer*>(child.get()))
            inner->setTouchTarget(target);
        else
            child->touchTarget = target;
    }
}

// Bounds.

rt::Rect DisplayObjectContainer::getBounds() {
    // Brings the parents and this node up to date first, because each child is then settled
    // against that state and its origin is read below.
    const InheritedState inner = settleNow();
    // Starting from zero includes the origin: a single child from 10 to 50 gives a width of 50,
    // not 40.
    float left = 0, top = 0, right = 0, bottom = 0;
    for (const auto& child : children_) {
        child->settle(inner);
        const rt::Point at = child->screen() - screen();
        const rt::Rect area = child->getBounds().moved(at.x, at.y);
        left = std::min(left, area.x);
        top = std::min(top, area.y);
        right = std::max(right, area.right());
        bottom = std::max(bottom, area.bottom());
    }
    return {left, top, right - left, bottom - top};
}

rt::Rect DisplayObjectContainer::seenArea() {
    rt::Rect all;
    for (const auto& child : children_)
        if (child->visible()) all = all.united(child->seenArea());
    return all;
}

rt::Point DisplayObjectContainer::contentSize() {
    const rt::Rect all = getBounds();
    // The bounds include the scales of the parents and of this node, so both are divided out;
    // width() multiplies its own back in. Mirrored nodes have negative scales, hence the absolute
    // values, and a zero scale gives size 0.
    const rt::Point by{std::abs(around().scale.x * scale().x), std::abs(around().scale.y * scale().y)};
    return {by.x > 0 ? all.width / by.x : 0, by.y > 0 ? all.height / by.y : 0};
}

bool DisplayObjectContainer::hitTest(rt::Point point) {
    return std::ranges::any_of(children_, [&](const auto& child) {
        return child->visible() && child->hitTest(point - (child->screen() - screen()));
    });
}

// Properties that apply to all children.

void DisplayObjectContainer::setStage(Stage* stage) {
    DisplayObject::setStage(stage);
    // Loops over a copy, which stays valid and keeps the children alive if a child's setStage
    // changes the list.
    for (const auto& child : std::vector(children_)) child->setStage(stage);
}

void DisplayObjectContainer::addColorFilter(std::shared_ptr<const ColorFilter> filter) {
    DisplayObject::addColorFilter(filter);
    for (const auto& child : children_) child->addColorFilter(filter);
}

void DisplayObjectContainer::clearColorFilter(const ColorFilter* filter) {
    DisplayObject::clearColorFilter(filter);
    for (const auto& child : children_) child->clearColorFilter(filter);
}

void DisplayObjectContainer::setBlurFilter(std::shared_ptr<BlurFilter> filter) {
    // Already inside a blurred container, whose blur covers this node.
    if (container_) return;
    DisplayObject::setBlurFilter(std::move(filter));
    picture_ = blur_ ? std::make_shared<RenderContainerData>() : nullptr;
    for (const auto& child : children_) child->setRenderContainer(picture_);
}

void DisplayObjectContainer::setRenderContainer(std::shared_ptr<const RenderContainerData> container) {
    DisplayObject::setRenderContainer(container);
    // An outer blurred container takes over, so this one gives up its own picture and its children
    // draw into the outer one.
    if (container) picture_ = nullptr;
    for (const auto& child : children_) child->setRenderContainer(picture_ ? picture_ : container);
}

void DisplayObjectContainer::clipTo(const std::optional<rt::Rect>& area) {
    DisplayObject::clipTo(area);
    for (const auto& child : children_) child->clipTo(area);
}

// Drops `Over` events while the pointer is already over the container.
void DisplayObjectContainer::dispatch(TouchEvent& event) {
    // The flag is touched only for `Over` events. Returning here also keeps the repeated event
    // from the outer containers.
    if (event.type == TouchType::Over && std::exchange(isOver, true)) return;
    if (event.type == TouchType::Out) isOver = false;
    DisplayObject::dispatch(event);
}

// Drawing.

void DisplayObjectContainer::render(FrameBatches& frame) {
    if (blur_ && picture_ && !children_.empty()) picture_->begin(frame, transform(), blendMode, *blur_, seenArea());
}

void DisplayObjectContainer::renderAfter(FrameBatches& frame) {
    // Must test the same conditions as render, so that each begin gets its end.
    if (blur_ && picture_ && !children_.empty()) picture_->end(frame, clipRect());
}

}  // namespace korvale::tarn
