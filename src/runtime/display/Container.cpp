/*
 * Keeps the children in drawing order, and their parent_ and stage_ in step with the list.
 * insert() and remove() emit their signals upwards and pass the stage down through setStage().
 * Listeners may move or remove objects during these calls, so the code holds shared pointers and
 * checks parent_ again after emitting. Hit tests go from the last child to the first, painting the
 * other way.
 */
#include "runtime/display/Container.h"

#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <stdexcept>

namespace rt {
namespace {
// Emits a signal of the object and all its ancestors. Listeners may change the tree meanwhile.
void emitUpwards(Signal<DisplayObject&> DisplayObject::*signal, DisplayObject& about) {
    struct Receiver {
        DisplayObject* object;
        std::shared_ptr<DisplayObject> keep;  // null for the stage, which isn't shared
    };
    // Collected before the first call, so a change of the tree by a listener doesn't change who is
    // told.
    std::vector<Receiver> chain;
    for (DisplayObject* o = &about; o; o = o->parent())
        if ((o->*signal).hasListeners()) chain.push_back({o, o->weak_from_this().lock()});
    for (const Receiver& receiver : chain) (receiver.object->*signal).emit(about);
}
}  // namespace

Container::~Container() {
    // Children may live on elsewhere and must not point to a destroyed parent.
    for (auto& child : children_) child->parent_ = nullptr;
}

void Container::insert(std::shared_ptr<DisplayObject> child, std::size_t index) {
    if (!child) throw std::invalid_argument("no object to add");
    if (isInside(*child)) throw std::invalid_argument("an object can't hold itself: " + child->name());
    // An own child just moves, without signals or a change of stage.
    if (child->parent_ == this) return setIndex(*child, index);
    if (child->parent_) child->parent_->remove(*child);
    index = std::min(index, children_.size());
    children_.insert(children_.begin() + static_cast<std::ptrdiff_t>(index), child);
    child->parent_ = this;
    invalidate();
    emitUpwards(&DisplayObject::added, *child);
    if (stage() && child->parent_ == this) child->setStage(stage());
}

void Container::remove(DisplayObject& child) {
    if (child.parent_ != this) return;
    const std::shared_ptr<DisplayObject> keep = child.shared_from_this();
    // Emitted while the child still has its parent and stage, so listeners can use both.
    emitUpwards(&DisplayObject::removing, child);
    if (child.parent_ != this) return;  // a listener has moved it
    if (child.stage_) child.setStage(nullptr);
    // Looked up this late because listeners may have shifted the children.
    const int at = indexOf(child);
    if (at < 0) return;
    children_.erase(children_.begin() + at);
    child.parent_ = nullptr;
    invalidate();
}

void Container::removeAll() {
    while (!children_.empty()) remove(*children_.back());
}

int Container::indexOf(const DisplayObject& child) const {
    const auto at = std::find_if(children_.begin(), children_.end(), [&](auto& c) { return c.get() == &child; });
    return at == children_.end() ? -1 : static_cast<int>(at - children_.begin());
}

void Container::setIndex(DisplayObject& child, std::size_t index) {
    const int from = indexOf(child);
    if (from < 0) return;
    const auto first = children_.begin();
    const auto to = static_cast<std::ptrdiff_t>(std::min(index, children_.size() - 1));
    // With A B C D, moving A to index 2 gives B C A D, and moving D to 1 gives A D B C.
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else if (to < from)
        std::rotate(first + to, first + from, first + from + 1);
    else
        return;
    invalidate();
}

DisplayObject* Container::find(std::string_view name) const {
    // name() gives unnamed children a name on the way. Of equal names, the first child wins.
    for (auto& child : children_)
        if (child->name() == name) return child.get();
    return nullptr;
}

DisplayObject* Container::findPath(std::string_view path) const {
    const auto slash = path.find('/');
    DisplayObject* child = find(path.substr(0, slash));
    if (!child || slash == std::string_view::npos) return child;
    const auto* inner = dynamic_cast<const Container*>(child);
    return inner ? inner->findPath(path.substr(slash + 1)) : nullptr;
}

Rect Container::localBounds() const {
    Rect all;
    for (auto& child : children_) all = all.united(child->boundsIn(*this));
    return all;
}

DisplayObject* Container::hitTest(Point parentPoint) {
    // Null here also rules out the children, for example if the container is hidden or the point
    // is outside its mask.
    const auto own = hitPoint(parentPoint);
    if (!own) return nullptr;
    for (std::size_t i = children_.size(); i-- > 0;)
        if (DisplayObject* under = children_[i]->hitTest(*own)) return childrenTakePointer_ ? under : this;
    return (hitArea() && hitArea()->contains(*own)) || containsLocal(*own) ? this : nullptr;
}

void Container::paint(Painter& painter) {
    for (auto& child : children_) child->draw(painter);
}

void Container::setStage(Stage* stage) {
    DisplayObject::setStage(stage);
    // A copy, because listeners of the stage signals may change the children or move this
    // container.
    const std::vector<std::shared_ptr<DisplayObject>> children = children_;
    for (auto& child : children)
        if (child->parent_ == this && this->stage() == stage) child->setStage(stage);
}

}  // namespace rt
