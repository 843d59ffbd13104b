/*
 * Overwrites the scale, the vertical position or the whole position of the four standard layers,
 * found through the current LayerManager.
 */
#include "engine/LayerPlacement.h"

#include "engine/LayerManager.h"

namespace korvale {
namespace {

template <class F>
void forEachLayer(F change) {
    // The lookup throws for a layer that does not exist, so init2d() must have created all four
    // before.
    for (const std::string_view name : {layer::ground, layer::modules, layer::pop, layer::top})
        change(LayerManager::instance().getLayerByName(name));
}

}  // namespace

void update2d(rt::Point scale) {
    forEachLayer([scale](rt::Container& layer) { layer.setScale(scale.x, scale.y); });
}

void setLayerOffsetY(float y) {
    forEachLayer([y](rt::Container& layer) { layer.setY(y); });
}

void setLayerPoint(rt::Point position) {
    forEachLayer([position](rt::Container& layer) { layer.setPosition(position); });
}

}  // namespace korvale
