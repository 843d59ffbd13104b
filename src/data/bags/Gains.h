#pragma once

#include "data/Goods.h"
#include "data/HeldQueue.h"
#include "data/Model.h"

#include "account.pb.h"

#include <cstdint>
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
    std::vector<GoodsInfo> goods;
    std::optional<LevelUp> levelUp;
};

// Books goods as the server grants them. A screen that first plays a scene (a match, a draw, a wheel) holds them back:
//
//     hold_ = Gains::instance().hold();  …  hold_.reset();
//
// A request that gains something captures the hold, so that it ends with the call.
class Gains : public Model<Gains> {
public:
    Gains();

    using Hold = HeldQueue<wire::ObtainRspMsg>::Hold;
    [[nodiscard]] Hold hold() { return queue_.hold(); }
    bool isHeld() const { return queue_.isHeld(); }

private:
    static void book(const wire::ObtainRspMsg& message);

    HeldQueue<wire::ObtainRspMsg> queue_{book};
};

}  // namespace korvale
