#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"

#include <cstdint>
#include <memory>

namespace korvale {

// Shouts of the crowd in a given minute of the first match, which scroll across the screen.
class BarrageTextShow {
public:
    ~BarrageTextShow() { clear(); }

    void show(std::int32_t minute);
    void clear();

private:
    std::shared_ptr<rt::Container> ground_ = rt::make<rt::Container>();
    rt::Scope scope_;
};

}  // namespace korvale
