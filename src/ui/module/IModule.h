#pragma once

#include <any>
#include <memory>
#include <string>

namespace rt {
class Clip;
}

namespace korvale {

// The arguments with which the module manager creates a screen.
struct ModuleSetup {
    std::string id;
    std::shared_ptr<rt::Clip> skin;
};

// The module manager's interface to a screen.
class IModule {
public:
    virtual ~IModule() = default;

    // Called before each show(); empty if the screen is opened without data.
    virtual void setData(const std::any& data) = 0;
    virtual void setReturnModule(const std::string& id) = 0;  // the module to open when the user closes this one

    virtual void show(bool returning = false) = 0;    // if already shown, applies new data
    virtual void hide(bool clearReturn = false) = 0;  // does nothing if not shown
    virtual bool isShown() const = 0;
};

}  // namespace korvale
