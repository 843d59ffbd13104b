#pragma once

#include "engine/ModalMask.h"
#include "runtime/base/Current.h"
#include "runtime/display/Stage.h"

#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// The four layers of the game, from bottom to top.
namespace layer {
inline constexpr std::string_view ground = "groundLayer";
inline constexpr std::string_view modules = "moduleLayer";
inline constexpr std::string_view pop = "popLayer";
inline constexpr std::string_view top = "topLayer";
}  // namespace layer

struct LayerOptions {
    bool centre = false;
    bool modal = false;  // a dark mask below the child blocks the pointer for everything behind it
    float maskAlpha = 0.5f;
};

// The named layers that hold everything the game draws. fitLayers() scales them, again whenever the stage is resized.
class LayerManager : public rt::Current<LayerManager> {
public:
    explicit LayerManager(rt::Stage& stage);
    ~LayerManager();  // removes its layers from the stage
    static LayerManager& instance() { return current(); }

    // Adds layers above the existing ones. If a name is repeated, it refers to the newer layer.
    void init2d(std::initializer_list<std::string_view> names);

    void addToLayer(std::string_view name, const std::shared_ptr<rt::DisplayObject>& child, LayerOptions options = {});
    void removeToLayer(std::string_view name, rt::DisplayObject& child);
    rt::Container& getLayerByName(std::string_view name) const;  // throws if there is none

    void clearLayerChild(std::string_view name);
    void clearLayerChild(std::string_view name, rt::DisplayObject& child) { removeToLayer(name, child); }
    void clearAllLayerChild();

private:
    rt::Container* find(std::string_view name) const;
    void fit();

    rt::Stage& stage_;
    std::map<std::string, std::shared_ptr<rt::Container>, std::less<>> layers_;
    ModalMask modalMask_{0.5f};
    rt::Scope scope_;
};

}  // namespace korvale
