#pragma once

#include "data/Goods.h"
#include "data/Model.h"
#include "data/PausableQueue.h"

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
    bool isLate = false;  // the player no longer waits for it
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
    bool isHeld() const { return queue_.isHeld(); }

    // Applies an account snapshot. Goods that the client didn't know of are reported as a gain: a lost answer has
    // brought them.
    void applySnapshot(const std::function<void()>& apply);

private:
    struct Grant {
        wire::ObtainRspMsg message;
        bool isLate;
    };
    static void apply(const Grant& grant);

    PausableQueue<Grant> queue_{apply};
    bool followsLateAnswer_ = false;  // goods that arrive now belong to a late answer
    bool isInSnapshot_ = false;       // goods that arrive now are already in a snapshot, or will be in the next
    rt::Scope lateAnswerScope_;
};

}  // namespace korvale
