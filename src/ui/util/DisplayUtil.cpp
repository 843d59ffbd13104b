/*
 * Measures objects by their bounds on the stage, where parents with different scales can be
 * compared. The placing functions work out a shift there, and moved() converts it into a position
 * for the object's own parent. centreInDesign() is the exception and works directly with the
 * design's size.
 */
#include "ui/util/DisplayUtil.h"

#include "engine/Design.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace korvale {
namespace {

rt::Rect onStage(const rt::DisplayObject& object) {
    return object.stageMatrix().bound(object.localBounds());
}

// Returns the position at which the object is moved by `shift` on the stage.
rt::Point moved(const rt::DisplayObject& object, rt::Point shift) {
    if (!object.parent()) return object.position() + shift;
    // The shift goes through the parent's transformation: in a parent scaled by 2, 10 units on the
    // stage become 5.
    return object.parent()->toLocal(object.parent()->toStage(object.position()) + shift);
}

}  // namespace

void DisplayUtil::keepOnStage(rt::DisplayObject& object) {
    const rt::Rect at = onStage(object);
    const float width = float(rt::stage().stageWidth()), height = float(rt::stage().stageHeight());
    // The last limit wins for objects larger than the stage. One that is too wide keeps its right
    // edge in view (500 on a stage of 400 goes to x -100), one that is too high its top.
    const rt::Point to{std::min(std::max(at.x, 0.f), width - at.width),
                       std::max(std::min(at.y, height - at.height), 0.f)};
    object.setPosition(moved(object, to - rt::Point{at.x, at.y}));
}

rt::Point DisplayUtil::placeBeside(const rt::DisplayObject& object, const rt::DisplayObject& anchor) {
    const rt::Rect at = onStage(object), beside = onStage(anchor);
    rt::Point to{beside.right(), beside.y};
    if (to.x + at.width > float(rt::stage().stageWidth())) to.x = beside.x - at.width;
    // Level with the top of the anchor, but raised if the object would reach below the stage.
    to.y = std::min(to.y, float(rt::stage().stageHeight()) - at.height);
    return moved(object, to - rt::Point{at.x, at.y});
}

void DisplayUtil::centreInDesign(rt::DisplayObject& object) {
    object.setPosition(std::trunc((design::width - object.width()) / 2),
                       std::trunc((design::height - object.height()) / 2));
}

bool DisplayUtil::isShown(const rt::DisplayObject& object) {
    for (const rt::DisplayObject* each = &object; each; each = each->parent())
        if (!each->visible()) return false;
    return object.onStage();
}

bool DisplayUtil::isPointerOver(const rt::DisplayObject& object) {
    if (!object.onStage()) throw std::logic_error("未在stage上的对象不能检测");
    // Tests the bounding rectangle, not the drawn shape, and only the object's own visibility, not
    // that of its parents.
    return object.visible() && object.isInteractive() && onStage(object).contains(rt::stage().pointer());
}

}  // namespace korvale
