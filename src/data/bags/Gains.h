#pragma once

#include "data/Goods.h"
#include "data/Model.h"
#include "data/PausableQueue.h"
#include "data/bags/HeldGoods.h"

#include "account.pb.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// Goods granted by one message of the server, already in the bags.
struct Obtained {
    struct LevelUp {
        std::int32_t from, to;
        std::int32_t energy, stamina;  // the values before the refill that comes with the level
    };

    std::int32_t sourceId = 0;  // an ObtainSource, which also determines the screen that shows the goods
    bool isWin = false;
    std::vector<GoodsInfo> goods{};
    std::optional<LevelUp> levelUp{};
};

// Applies the goods that the server grants. A screen that first plays a scene (a match, a draw, a wheel) pauses this:
//
//     hold_ = Gains::instance().hold();  …  hold_.reset();
//
// The callback of a request captures the Hold, so that it is released with the callback.
class Gains : public Model<Gains> {
public:
    Gains();

    using Hold = std::shared_ptr<void>;
    [[nodiscard]] Hold hold() { return queue_.hold(); }
    static bool isHeld() { return exists() && instance().queue_.isHeld(); }

    // Applies an account snapshot. Goods that are held back are booked before, so that only their announcement waits.
    // Goods that the client didn't know of are reported as a gain.
    void applySnapshot(const std::function<void()>& apply);

private:
    friend void showHeldGoodsInPanel();
    struct Grant {
        wire::ObtainRspMsg message;
        std::optional<Obtained> booked = {};  // the goods, if they are already in the bags
    };
    static void handle(const Grant& grant);

    PausableQueue<Grant> queue_{handle};
    bool isInSnapshot_ = false;  // an account snapshot already contains the goods that arrive now
    rt::Scope lateAnswerScope_;
};

}  // namespace korvale
