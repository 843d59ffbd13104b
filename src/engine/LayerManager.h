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

// The four layers of the game, the last one on top.
namespace layer {
inline constexpr std::string_view ground = "groundLayer";
inline constexpr std::string_view modules = "moduleLayer";
inline constexpr std::string_view pop = "popLayer";
inline constexpr std::string_view top = "topLayer";
}  // namespace layer

struct LayerOptions {
    bool centre = false;
    bool modal = false;  // a dark mask under the child keeps the pointer from everything behind
    float maskAlpha = 0.5f;
};

// The named layers on which all of the game is drawn. They show the design as fitLayers() says, also when the stage
// gets another size.
class LayerManager : public rt::Current<LayerManager> {
public:
    explicit LayerManager(rt::Stage& stage);
    ~LayerManager();  // takes its layers off the stage
    static LayerManager& instance() { return current(); }

    // Layers above those that stand; a name given again then means the newer one.
    void init2d(std::initializer_list<std::string_view> names);

    void addToLayer(std::string_view name, const std::shared_ptr<rt::DisplayObject>& child, LayerOptions options = {});
    void removeToLayer(std::string_view name, rt::DisplayObject& child);
    rt::Container& getLayerByName(std::string_view name) const;  // throws when there is none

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
