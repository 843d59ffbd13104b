#pragma once

#include "tarnBones/DisplayObjectContainer.h"

namespace korvale::tarn {

// The root of the tree. It hears each kind of touch once a frame, whichever node it comes from.
class Stage final : public DisplayObjectContainer {
public:
    Stage() { setStage(this); }
    ~Stage() override { removeChildren(); }  // who outlives it knows that there is none

    float stageWidth() const { return size_.x; }
    float stageHeight() const { return size_.y; }
    void reSize(float width, float height);
    rt::Signal<> resized;
    rt::Point pointer;  // where it was last

    void dispatch(TouchEvent& event) override;
    void clearEventState() { told_ = {}; }

private:
    rt::Point size_;
    std::array<bool, 6> told_{};
};

}  // namespace korvale::tarn
