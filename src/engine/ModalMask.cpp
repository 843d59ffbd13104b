/*
 * Keeps the attached objects in order of attachment and one plate for all of them. Each
 * attachment, and each object leaving the stage, ends in settle(), which chooses the plate's place
 * anew.
 */
#include "engine/ModalMask.h"

#include "engine/Design.h"
#include "runtime/display/Container.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <utility>

namespace korvale {
namespace {

// Returns the index of the layer that contains the object.
int layerOf(const rt::DisplayObject& object) {
    // Climbs until the parent is the root, which has no parent itself. This needs an object on the
    // stage, as attach() ensures.
    const rt::DisplayObject* layer = &object;
    while (layer->parent()->parent()) layer = layer->parent();
    return layer->parent()->indexOf(*layer);
}

}  // namespace

void ModalMask::setMaskAlpha(float alpha) {
    // `alpha_` starts at -1, so the constructor's call does draw the plate.
    if (std::exchange(alpha_, alpha) == alpha) return;
    plate_->clear();
    plate_->rect(design::fullBleed, rt::Colour{0x000000, alpha});
}

void ModalMask::attach(rt::DisplayObject& object) {
    if (!object.onStage()) throw std::logic_error("不在场景中显示的对象无法使用遮罩行为");
    const auto at = std::find(objects_.begin(), objects_.end(), &object);
    if (at == objects_.end()) {
        objects_.push_back(&object);
        object.leavingStage.once(scope_, [this, &object] { leave(object); });
    } else {
        // Moves the object to the end: attaching B again turns A, B, C into A, C, B. Its
        // `leavingStage` connection still exists.
        std::rotate(at, at + 1, objects_.end());
    }
    settle();
}

void ModalMask::leave(const rt::DisplayObject& object) {
    std::erase(objects_, &object);
    settle();
}

void ModalMask::settle() {
    // The plate must be out before the index is read. With the plate at 2 and the object at 3,
    // removal moves the object to 2, and inserting there puts the plate right below it.
    plate_->removeFromParent();
    if (objects_.empty()) return;
    // max_element() returns the first of equal elements, so the reversed order favours the object
    // attached last.
    const auto lastFirst = objects_ | std::views::reverse;
    rt::DisplayObject& top = **std::ranges::max_element(lastFirst, {}, [](auto* object) { return layerOf(*object); });
    top.parent()->insert(plate_, std::size_t(top.parent()->indexOf(top)));
}

}  // namespace korvale
