/*
 * Puts bubbles with texts of the language table on targets: show() hands out a new bubble for each
 * call, while showFixed() moves a single one that the manager keeps.
 */
#include "ui/guide/TipsLabelManager.h"

#include "data/tables/texts/GuideMessageConfig.h"
#include "data/tables/texts/LanguageConfig.h"
#include "engine/LayerManager.h"

namespace korvale {
namespace {

// Climbs to the ancestor directly below the stage, so that the bubble lies above everything in the
// target's layer. A target without a parent gets the top layer.
rt::Container& layerOf(const rt::DisplayObject& target) {
    rt::Container* layer = target.parent();
    while (layer && layer->parent() && layer->parent() != layer->stage()) layer = layer->parent();
    return layer ? *layer : LayerManager::instance().getLayerByName(layer::top);
}

}  // namespace

std::unique_ptr<GuideLabel> TipsLabelManager::show(rt::DisplayObject& target, std::int32_t textId,
                                                   GuideLabel::Side side, float ratio) {
    auto label = std::make_unique<GuideLabel>();
    label->pointAt(target, layerOf(target), LanguageConfig::instance().getHtmlText(textId), side, ratio);
    return label;
}

void TipsLabelManager::showFixed(const Target& target, std::int32_t textId, Place place) {
    if (const GuidePointerVo* entry = GuideMessageConfig::instance().getPointer(textId)) {
        // The entry replaces side, ratio and offset together, but not the layer.
        place.side = GuideLabel::sideOf(entry->type);
        place.ratio = float(entry->radio);
        place.offset = {float(entry->offX), float(entry->offY)};
    }
    if (!label_) label_ = std::make_unique<GuideLabel>();
    rt::Container& layer = LayerManager::instance().getLayerByName(place.layerName);
    // An object is measured just once here, so the bubble isn't hidden when the object leaves the
    // stage, unlike in show().
    const auto* object = std::get_if<rt::DisplayObject*>(&target);
    // This `ratio` is counted anticlockwise.
    label_->pointAt(object ? (*object)->boundsIn(layer) : std::get<rt::Rect>(target), layer,
                    LanguageConfig::instance().getHtmlText(textId), place.side, 1 - place.ratio, place.offset);
}

}  // namespace korvale
