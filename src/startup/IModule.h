#pragma once

#include <any>
#include <memory>
#include <string>

namespace rt {
class Clip;
}

namespace korvale {

// A screen as the module manager sees it. Its entry class is found by name: define<IModule>("BagControl", …).
class IModule {
public:
    virtual ~IModule() = default;

    // In this order, before the first show. Data comes again with each later open.
    virtual void setSkin(std::shared_ptr<rt::Clip> skin) = 0;
    virtual void setData(const std::any& data) = 0;
    virtual void setReturnModule(const std::string& id) = 0;  // opened when the player closes this one

    virtual void show(bool returning = false) = 0;    // nothing when it is shown
    virtual void hide(bool clearReturn = false) = 0;  // nothing when it isn't
    virtual bool isShown() const = 0;
};

}  // namespace korvale
