#pragma once

#include "tarnBones/DisplayObjectContainer.h"

namespace korvale::tarn {

// The root of the tree. It emits each type of touch event at most once per frame, however many nodes are touched.
class Stage final : public DisplayObjectContainer {
public:
    Stage() { setStage(this); }
    ~Stage() override { removeChildren(); }  // children that outlive the stage must not refer to it

    float stageWidth() const { return size_.x; }
    float stageHeight() const { return size_.y; }
    void reSize(float width, float height);
    rt::Signal<> resized;
    rt::Point pointer;  // its last position

    void dispatch(TouchEvent& event) override;
    void clearEventState() { emitted_ = {}; }

private:
    rt::Point size_;
    std::array<bool, 6> emitted_{};
};

}  // namespace korvale::tarn
