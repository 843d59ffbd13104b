/*
 * Creates named containers on the stage and gives them all the same scale and offset, so that
 * children can be placed in design coordinates. Adding, removing and clearing look the layer up by
 * name and do nothing if it is unknown, while getLayerByName() throws. Modal children of all
 * layers share a single mask.
 */
#include "engine/LayerManager.h"

#include "engine/Design.h"
#include "engine/ErrorManager.h"
#include "engine/LogManager.h"

namespace korvale {

LayerManager::LayerManager(rt::Stage& stage) : stage_(stage) {
    stage.resized.connect(scope_, [this] { fit(); });
}

LayerManager::~LayerManager() {
    for (auto& [name, container] : layers_) container->removeFromParent();
}

void LayerManager::init2d(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) {
        auto container = rt::make<rt::Container>();
        container->setName(std::string(name));
        stage_.add(container);
        layers_.insert_or_assign(std::string(name), container);
    }
    // Scales the new layers at once, because the `resized` signal may not come for a long time.
    fit();
    LogManager::instance().writeLog(LogManager::Level::Info, "LayerManager",
                                    fmt::format("初始化2d层，共创建{}层！", names.size()));
}

void LayerManager::fit() {
    const auto [scale, offset] = fitLayers(stage_.stageWidth(), stage_.stageHeight());
    for (auto& [name, container] : layers_) {
        container->setScale(scale.x, scale.y);
        container->setPosition(offset);
    }
}

rt::Container* LayerManager::find(std::string_view name) const {
    const auto at = layers_.find(name);
    return at == layers_.end() ? nullptr : at->second.get();
}

void LayerManager::addToLayer(std::string_view name, const std::shared_ptr<rt::DisplayObject>& child,
                              LayerOptions options) {
    rt::Container* container = find(name);
    if (!container || !child) return;
    // Uses the design size and not the window's, since the layer's own transform maps one to the
    // other. In a design 1000 wide, a child 200 wide gets x = 400.
    if (options.centre)
        child->setPosition((design::width - child->width()) / 2, (design::height - child->height()) / 2);
    // Must come before attach(), which throws for an object that is not on the stage.
    container->add(child);
    if (!options.modal) return;
    // The alpha belongs to the shared mask, so it also applies to modal children that are already
    // open.
    modalMask_.setMaskAlpha(options.maskAlpha);
    modalMask_.attach(*child);
}

void LayerManager::removeToLayer(std::string_view name, rt::DisplayObject& child) {
    if (rt::Container* container = find(name)) container->remove(child);
}

rt::Container& LayerManager::getLayerByName(std::string_view name) const {
    if (rt::Container* container = find(name)) return *container;
    ErrorManager::throwErrorMsg(fmt::format("没有这个层[[{}]]", name));
}

void LayerManager::clearLayerChild(std::string_view name) {
    if (rt::Container* container = find(name)) container->removeAll();
}

void LayerManager::clearAllLayerChild() {
    for (auto& [name, container] : layers_) container->removeAll();
}

}  // namespace korvale
