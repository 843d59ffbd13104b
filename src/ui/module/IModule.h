#pragma once

#include <any>
#include <memory>
#include <string>

namespace rt {
class Clip;
}

namespace korvale {

// The parts from which the module manager makes a screen.
struct ModuleSetup {
    std::string id;
    std::shared_ptr<rt::Clip> skin;
};

// A screen as the module manager sees it.
class IModule {
public:
    virtual ~IModule() = default;

    // Before each show; without a value when it is opened as it is.
    virtual void setData(const std::any& data) = 0;
    virtual void setReturnModule(const std::string& id) = 0;  // opened when the player closes this one

    virtual void show(bool returning = false) = 0;    // one that is shown takes its new data
    virtual void hide(bool clearReturn = false) = 0;  // nothing when it isn't
    virtual bool isShown() const = 0;
};

}  // namespace korvale
