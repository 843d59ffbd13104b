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

// The goods that one message of the server has brought, all of them booked.
struct Obtained {
    struct LevelUp {
        std::int32_t from, to;
        std::int32_t energy, stamina;  // what there was before the refill that comes with it
    };

    std::int32_t sourceId = 0;  // ObtainSource, which also tells who shows the goods
    bool isWin = false;
    bool isLate = false;  // nobody waits for it any more
    std::vector<GoodsInfo> goods{};
    std::optional<LevelUp> levelUp{};
};

// ModelSyncTest goods as the server grants them. A screen that first plays a scene (a match, a draw, a wheel) holds
// them back:
//
//     hold_ = Gains::instance().hold();  …  hold_.reset();
//
// A request that gains something captures the hold, so that it ends with the call.
class Gains : public Model<Gains> {
public:
    Gains();

    using Hold = std::shared_ptr<void>;
    [[nodiscard]] Hold hold() { return queue_.hold(); }
    bool isHeld() const { return queue_.isHeld(); }

    // ModelSyncTest a new state of the account. What it has more than was known is told as a gain: a lost answer has
    // brought it.
    void renew(const std::function<void()>& apply);

private:
    struct Grant {
        wire::ObtainRspMsg message;
        bool isLate;
    };
    static void apply(const Grant& grant);

    PausableQueue<Grant> queue_{apply};
    bool comesLate_ = false;  // what arrives belongs to a late answer
    bool isKnown_ = false;    // the state had it already, and comes anew
    rt::Scope behindTheAnswer_;
};

}  // namespace korvale
