/*
 * Turns pointer input into signals on the display tree. Each input finds the chain of objects
 * under the pointer, updates what is hovered, and then emits from the innermost object outwards to
 * the stage; an empty chain also goes to the scene signals. A press keeps its chain, and the
 * release compares it with its own to find what was clicked. Chains own their objects, so handlers
 * may remove objects during an event.
 */
#include "runtime/display/Stage.h"

#include "runtime/Frames.h"
#include "runtime/display/Painter.h"

#include <algorithm>
#include <utility>

namespace rt {

using namespace std::chrono_literals;

namespace {
constexpr Nanos doubleClickTime = 400ms;
constexpr float doubleClickDistance = 24;
constexpr Nanos idleDelay = 20s;

// Without Frames the time stands still at 0, and the stage never becomes idle.
Nanos now() {
    return Frames::exists() ? frames().clock().now() : Nanos{0};
}

bool contains(const std::vector<std::shared_ptr<DisplayObject>>& chain, const std::shared_ptr<DisplayObject>& object) {
    return std::find(chain.begin(), chain.end(), object) != chain.end();
}
}  // namespace

Stage::Stage(int width, int height) : width_(width), height_(height) {
    stage_ = this;
    setName("stage");
}

Stage::~Stage() {
    // Removes the children while the stage's own members still exist; the base class destructor
    // runs after they are gone.
    removeAll();
    stage_ = nullptr;
}

void Stage::resize(int width, int height) {
    if (width == width_ && height == height_) return;
    width_ = width, height_ = height;
    requestDraw();
    resized.emit();
}

// Innermost object first. The stage itself is left out: it isn't owned by a shared pointer, and
// bubble() adds it at the end.
Stage::Chain Stage::chainAt(Point at) {
    Chain chain;
    for (DisplayObject* o = hitTest(at); o && o != this; o = o->parent()) chain.push_back(o->shared_from_this());
    return chain;
}

void Stage::bubble(Signal<PointerEvent&> DisplayObject::*signal, const Chain& chain) {
    PointerEvent event{chain.empty() ? this : chain.front().get(), pointer_};
    for (auto& object : chain) {
        // A handler further in may have removed this object from the stage.
        if (!object->onStage()) continue;
        ((*object).*signal).emit(event);
        if (event.stopped) return;
    }
    (this->*signal).emit(event);
}

// Uses a new event, so stop() in a handler of the stage doesn't hold it back.
void Stage::emitToScene(Signal<PointerEvent&>& signal) {
    PointerEvent event{this, pointer_};
    signal.emit(event);
}

void Stage::hover(Chain chain) {
    Chain before;
    for (const auto& each : hovered_)
        if (auto object = each.lock()) before.push_back(std::move(object));
    // Stored before the signals, so that a handler that causes another hover() starts from the new
    // state. When the pointer goes from A > B to A > C, only B is left and only C is entered.
    hovered_.assign(chain.begin(), chain.end());
    PointerEvent event{chain.empty() ? this : chain.front().get(), pointer_};
    for (auto& object : before)
        if (!contains(chain, object)) object->left.emit(event);
    for (auto object = chain.rbegin(); object != chain.rend(); ++object)
        if (!contains(before, *object)) (*object)->entered.emit(event);
}

bool Stage::isIdle() const {
    return !down_ && now() - lastInput_ > idleDelay;
}

void Stage::pointerDown(Point at) {
    pointer_ = at;
    lastInput_ = now();
    down_ = true;
    pointerOwner_ = nullptr;
    pressed_ = chainAt(at);
    hover(pressed_);
    // Comes before the `pressed` signals, so that a handler can set a new focus which then stays.
    if (const auto focused = focus_.lock(); focused && !contains(pressed_, focused)) setFocus(nullptr);
    // A copy, because a handler may call cancelClick(), which clears pressed_ during the loop.
    const Chain chain = pressed_;
    bubble(&DisplayObject::pressed, chain);
    if (chain.empty()) emitToScene(scenePressed);
}

void Stage::pointerMove(Point at) {
    if (at == pointer_) return;
    pointer_ = at;
    lastInput_ = now();
    // Moves the object before the hit test, so that the chain below fits its new position. The
    // limits apply to the position only, not to the object's extent.
    if (const auto object = dragged_.lock(); object && object->parent()) {
        Point to = object->parent()->toLocal(at) + dragOffset_;
        if (dragWithin_) {
            to.x = std::clamp(to.x, dragWithin_->x, dragWithin_->right());
            to.y = std::clamp(to.y, dragWithin_->y, dragWithin_->bottom());
        }
        object->setPosition(to);
    }
    const Chain chain = chainAt(at);
    hover(chain);
    bubble(&DisplayObject::moved, chain);
    if (chain.empty()) emitToScene(sceneMoved);
}

void Stage::pointerUp(Point at) {
    // Brings the dragged object and the hover state to the point of the release first.
    pointerMove(at);
    lastInput_ = now();
    // A release without a press, for example after pointerCancel(), ends here.
    if (!std::exchange(down_, false)) return;
    stopDrag();
    const Chain chain = chainAt(at);
    bubble(&DisplayObject::released, chain);
    if (chain.empty()) emitToScene(sceneReleased);
    click(chain);
}

// Only objects under both the press and the release are clicked.
void Stage::click(const Chain& released) {
    Chain both = std::exchange(pressed_, {});
    // Must be read before the next line, which can also empty `both` when press and release hit
    // different objects.
    const bool onScene = both.empty() && released.empty();
    std::erase_if(both, [&](auto& object) { return !contains(released, object); });
    const Nanos time = now();
    const bool isDouble =
        time - lastClickTime_ < doubleClickTime && distance(pointer_, lastClickAt_) < doubleClickDistance;
    // After a double click the time is set far back, so a third quick click starts anew: of clicks
    // at 0, 300 and 600 ms, only the second is double.
    lastClickTime_ = isDouble ? Nanos{-10'000'000'000} : time;
    lastClickAt_ = pointer_;
    bubble(&DisplayObject::clicked, both);
    if (!isDouble) return;
    bubble(&DisplayObject::doubleClicked, both);
    if (onScene) emitToScene(sceneDoubleClicked);
}

void Stage::pointerCancel() {
    stopDrag();
    if (std::exchange(down_, false)) {
        pressed_.clear();
        bubble(&DisplayObject::released, {});
    }
    hover({});
}

void Stage::startDrag(DisplayObject& object, std::optional<Rect> within) {
    if (!object.parent()) return;
    dragged_ = object.weak_from_this();
    // Keeps the grabbed point under the pointer: with the object at x = 100 and the pointer at
    // 130, the offset is -30, and a move to 150 puts the object at 120.
    dragOffset_ = object.position() - object.parent()->toLocal(pointer_);
    dragWithin_ = within;
}

void Stage::stopDrag() {
    dragged_.reset();
}

void Stage::setFocus(DisplayObject* object) {
    // A focused object that no longer exists counts as null here, so removing the focus then emits
    // nothing.
    if (object == focus()) return;
    focus_ = object ? object->weak_from_this() : std::weak_ptr<DisplayObject>();
    focusChanged.emit(object);
}

void Stage::render(Painter& painter) {
    // Cleared before drawing, so that a request made while drawing leads to another frame.
    needsDraw_ = false;
    painter.look = {};
    draw(painter);
}

}  // namespace rt
