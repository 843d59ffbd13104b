#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"

#include <cstdint>
#include <memory>

namespace korvale {

// Calls of the crowd in a minute of the first match, which fly across the screen.
class BarrageTextShow {
public:
    ~BarrageTextShow() { ground_->removeFromParent(); }

    void show(std::int32_t minute);

private:
    std::shared_ptr<rt::Container> ground_ = rt::make<rt::Container>();
    rt::Scope scope_;
};

}  // namespace korvale
