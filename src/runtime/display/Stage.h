#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/display/Container.h"

#include <string>

namespace rt {

struct KeyEvent {
    int code = 0;  // a constant below, or a character
    bool control = false, shift = false;
    bool handled = false;  // set it to prevent the default action (the back key closes the program)
};

namespace key {
inline constexpr int Backspace = 8, Tab = 9, Enter = 13, Escape = 27, End = 35, Home = 36, Left = 37, Up = 38,
                     Right = 39, Down = 40, Delete = 46, Back = 0x1000016;
}

// The root of the display tree. Its units are screen pixels; the layers scale the design to them.
class Stage final : public Container, public Current<Stage> {
public:
    // Create it on the stack or as a member, not with make(): it has no parent.
    Stage(int width, int height);
    ~Stage() override;

    int stageWidth() const { return width_; }
    int stageHeight() const { return height_; }
    void resize(int width, int height);
    Signal<> resized;

    // Input from the window or the pilot, in stage pixels. Only the first finger counts.
    void pointerDown(Point at);
    void pointerMove(Point at);
    void pointerUp(Point at);
    void pointerCancel();  // the pointer left the window: no click follows
    Point pointer() const { return pointer_; }
    bool isIdle() const;  // no recent input; looping decorations pause then
    bool pointerIsDown() const { return down_; }
    // The press has become a drag: its release is no click.
    void cancelClick() { pressed_.clear(); }
    // Pointer capture: the first caller owns the drag until the next press. Returns false for all others.
    bool capturePointer(const void* owner) { return (pointerOwner_ = pointerOwner_ ? pointerOwner_ : owner) == owner; }
    const void* pointerOwner() const { return pointerOwner_; }
    // Pointer events on the 3D scene behind the display list, where no object received them.
    Signal<PointerEvent&> scenePressed, sceneMoved, sceneReleased, sceneDoubleClicked;

    // Moves an object with the pointer until stopDrag() or the release. Its position stays inside `within`.
    void startDrag(DisplayObject& object, std::optional<Rect> within = {});
    void stopDrag();

    Signal<KeyEvent&> keyDown, keyUp;
    // Text committed by the system's input method, and text that is still being composed.
    Signal<const std::string&> textInput, textComposing;
    // The object that receives the keys (a text field). Null removes the focus.
    void setFocus(DisplayObject* object);
    DisplayObject* focus() const { return focus_.lock().get(); }
    Signal<DisplayObject*> focusChanged;

    // Something visible has changed since the last frame.
    bool needsDraw() const { return needsDraw_; }
    // `requester`: a DisplayObject, or the Image of a gpu::Canvas.
    void requestDraw(const void* requester = nullptr) {
        if (!needsDraw_) drawRequester_ = requester;
        needsDraw_ = true;
    }
    // The first requester since the last frame, for diagnosis. Only compare the pointer: the object may no longer
    // exist.
    const void* drawRequester() const { return drawRequester_; }
    void render(Painter& painter);

private:
    // The object under the pointer and its ancestors below the stage. Empty if no object receives the pointer.
    using Chain = std::vector<std::shared_ptr<DisplayObject>>;
    Chain chainAt(Point at);
    void bubble(Signal<PointerEvent&> DisplayObject::*signal, const Chain& chain);
    void emitToScene(Signal<PointerEvent&>& signal);
    void hover(Chain chain);
    void click(const Chain& released);

    int width_, height_;
    Point pointer_{-1, -1};
    bool down_ = false;
    bool needsDraw_ = true;
    const void* drawRequester_ = nullptr;
    Chain pressed_;
    const void* pointerOwner_ = nullptr;
    std::vector<std::weak_ptr<DisplayObject>> hovered_;  // weak: the pointer may stay where a closed screen was
    std::weak_ptr<DisplayObject> focus_, dragged_;
    Point dragOffset_;
    std::optional<Rect> dragWithin_;
    Point lastClickAt_;
    Nanos lastClickTime_{-10'000'000'000};
    Nanos lastInput_{0};
};

inline Stage& stage() {
    return Stage::current();
}

}  // namespace rt
