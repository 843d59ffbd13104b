/*
 * Keeps the stage's size and passes on only the first touch event of each type until
 * clearEventState() is called.
 */
#include "tarnBones/Stage.h"

namespace korvale::tarn {

void Stage::reSize(float width, float height) {
    if (size_ == rt::Point{width, height}) return;
    size_ = {width, height};
    resized.emit();
}

void Stage::dispatch(TouchEvent& event) {
    if (!std::exchange(emitted_[std::size_t(event.type)], true)) DisplayObjectContainer::dispatch(event);
}

}  // namespace korvale::tarn
