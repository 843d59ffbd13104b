/*
 * Lays one fully transparent shape over the top layer, shares it among all handles and removes it
 * when the last handle is gone.
 */
#include "engine/GuideMaskShape.h"

#include "engine/Director.h"

namespace korvale {
namespace {
struct Blocker {
    std::shared_ptr<rt::Shape> shape = rt::make<rt::Shape>();

    Blocker() {
        shape->setName("guideShape");
        shape->rect(design::fullBleed, rt::Colour{0, 0});
    }
    ~Blocker() { shape->removeFromParent(); }
};
}  // namespace

std::shared_ptr<void> GuideMaskShape::hold() {
    // Being weak, this does not keep the blocker alive itself; a later call then builds a new one.
    static std::weak_ptr<Blocker> held;
    auto blocker = held.lock();
    if (!blocker) held = blocker = std::make_shared<Blocker>();
    Director::instance().addToLayer(layer::top, blocker->shape);
    return blocker;
}

}  // namespace korvale
