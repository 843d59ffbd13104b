#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/display/Container.h"

#include <string>

namespace rt {

struct KeyEvent {
    int code = 0;  // one of the values below, or a character
    bool control = false, shift = false;
    bool handled = false;  // set to keep the system's own reaction (the back key leaves the program)
};

namespace key {
inline constexpr int Backspace = 8, Tab = 9, Enter = 13, Escape = 27, End = 35, Home = 36, Left = 37, Up = 38,
                     Right = 39, Down = 40, Delete = 46, Back = 0x1000016;
}

// The root of all that is seen. Its units are the pixels of the picture; layers carry the design's scale.
class Stage final : public Container, public Current<Stage> {
public:
    // Stands on its owner's stack or in its members; it is nobody's child.
    Stage(int width, int height);
    ~Stage() override;

    int stageWidth() const { return width_; }
    int stageHeight() const { return height_; }
    void resize(int width, int height);
    Signal<> resized;

    // From the window or the pilot, in pixels of the picture. One pointer: the first finger.
    void pointerDown(Point at);
    void pointerMove(Point at);
    void pointerUp(Point at);
    void pointerCancel();  // the window lost it: nothing is clicked
    Point pointer() const { return pointer_; }
    bool isIdle() const;  // nobody has touched it for a while: decorations may rest
    bool pointerIsDown() const { return down_; }
    // The press under way has become a drag: its release clicks nothing.
    void cancelClick() { pressed_.clear(); }
    // Of several things that would move with the finger, the first that asks has it until the next press.
    bool capturePointer(const void* follower) { return (follower_ = follower_ ? follower_ : follower) == follower; }
    const void* pointerOwner() const { return follower_; }
    // The same news for the scene under the display list, where no object took the pointer.
    Signal<PointerEvent&> scenePressed, sceneMoved, sceneReleased, sceneDoubleClicked;

    // Follows the pointer with an object until stopDrag or the release; its position stays inside `within`.
    void startDrag(DisplayObject& object, std::optional<Rect> within = {});
    void stopDrag();

    Signal<KeyEvent&> keyDown, keyUp;
    // Text that the system's input method has completed, and what it is still composing.
    Signal<const std::string&> textInput, textComposing;
    // The object that the keys are for (a text field); null takes the focus away.
    void setFocus(DisplayObject* object);
    DisplayObject* focus() const { return focus_.lock().get(); }
    Signal<DisplayObject*> focusChanged;

    // Something that can be seen has changed since the last drawing.
    bool needsDraw() const { return needsDraw_; }
    // `requester`: a DisplayObject, or the Image of a gpu::Canvas.
    void requestDraw(const void* requester = nullptr) {
        if (!needsDraw_) drawRequester_ = requester;
        needsDraw_ = true;
    }
    // The first requester since the last drawing, for diagnosis. Only compare it: the object may no longer exist.
    const void* drawRequester() const { return drawRequester_; }
    void render(Painter& painter);

private:
    // Objects from the one under the pointer up to the stage's child; empty where nothing takes it.
    using Chain = std::vector<std::shared_ptr<DisplayObject>>;
    Chain chainAt(Point at);
    void tell(Signal<PointerEvent&> DisplayObject::*news, const Chain& chain);
    void tellScene(Signal<PointerEvent&>& news);
    void hover(Chain chain);
    void click(const Chain& released);

    int width_, height_;
    Point pointer_{-1, -1};
    bool down_ = false;
    bool needsDraw_ = true;
    const void* drawRequester_ = nullptr;
    Chain pressed_;
    const void* follower_ = nullptr;
    std::vector<std::weak_ptr<DisplayObject>> hovered_;  // the pointer may rest where a screen has been
    std::weak_ptr<DisplayObject> focus_, dragged_;
    Point dragOffset_;
    std::optional<Rect> dragWithin_;
    Point lastClickAt_;
    Nanos lastClickTime_{-10'000'000'000};
    Nanos touched_{0};
};

inline Stage& stage() {
    return Stage::current();
}

}  // namespace rt
