#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Log.h"
#include "ui/module/IModule.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleView.h"
#include "ui/module/PopLayerManager.h"
#include "ui/util/SystemOpenUtil.h"

#include <any>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace korvale {

// Base class of screens. Each screen is one class for its skin, with the skin's parts as members. It derives from one
// of the classes below.
class ModuleControl : public ModuleView, public IModule {
public:
    explicit ModuleControl(ModuleSetup setup) : ModuleView(std::move(setup.skin)), moduleId_(std::move(setup.id)) {}

    void setData(const std::any& data) override { renewed_ = data.has_value(); }
    void setReturnModule(const std::string&) override {}
    void show(bool returning = false) override;
    void hide(bool clearReturn = false) override;
    bool isShown() const override { return shown_; }

protected:
    virtual std::string_view layerName() const { return layer::modules; }
    void onCloseClick() override { hide(); }

    bool returning() const { return returning_; }  // the user has come back from a screen that was opened by leaveFor()
    // Opens another screen, whose close button leads back here.
    void leaveFor(std::string_view id) { leave(id, {}); }
    template <class Data>
    void leaveFor(const ModuleId<Data>& id, std::type_identity_t<Data> data) {
        leave(id, std::any(std::move(data)));
    }

    // Add the view to its layer, and remove it.
    virtual void enter();
    virtual void exit() { finishClosing(); }
    // Called after the opening and closing animations; they notify other modules.
    void finishOpening();
    void finishClosing();

private:
    void leave(std::string_view id, const std::any& data);

    std::string moduleId_;
    bool shown_ = false, returning_ = false, renewed_ = false;
};

// A screen that is opened with data: open(ModuleIds::OtherUserInfoModule, userId). From onOpen() on, data() returns the
// data of the last open, also when the user comes back.
//
//     class BagControl final : public OpenedWith<BagTab, FullScreenModuleControl> {
//     public:
//         using OpenedWith::OpenedWith;
//
// For screens that are opened as a game function (functions::ladder), Data is SystemOpenData or can be constructed from
// it.
template <class Data, std::derived_from<ModuleControl> Base>
class OpenedWith : public Base {
public:
    using Base::Base;

    void setData(const std::any& given) final {
        Base::setData(given);
        next_.reset();
        if (const auto* data = std::any_cast<Data>(&given)) {
            next_ = *data;
        } else if (const auto* function = std::any_cast<SystemOpenData>(&given)) {
            if constexpr (std::constructible_from<Data, const SystemOpenData&>) next_.emplace(*function);
        } else if (given.has_value()) {
            rt::logError("{} can't be opened with {}", this->content().name(), given.type().name());
        }
    }
    void show(bool returning) final {
        if (next_ || !(returning || this->isShown())) data_ = std::exchange(next_, std::nullopt);
        Base::show(returning);
    }

protected:
    const std::optional<Data>& data() const { return data_; }

private:
    std::optional<Data> data_, next_;
};

}  // namespace korvale
