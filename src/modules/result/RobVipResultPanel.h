#pragma once

#include "data/Goods.h"
#include "runtime/base/Current.h"

#include <memory>
#include <vector>

namespace korvale {

// The result of several fights that the server simulated at once.
class RobVipResultPanel : public rt::Current<RobVipResultPanel> {
public:
    struct Attempt {
        std::vector<GoodsInfo> obtains;  // experience, euro, then other rewards
    };

    RobVipResultPanel();
    ~RobVipResultPanel();
    static RobVipResultPanel& instance() { return current(); }

    void show(std::vector<Attempt> attempts);

private:
    class View;
    std::unique_ptr<View> view_;
};

}  // namespace korvale
