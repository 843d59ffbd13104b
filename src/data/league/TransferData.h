#pragma once

#include "data/Model.h"

#include "shop.pb.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The transfer market of the super league.
class TransferData : public Model<TransferData> {
public:
    enum Status : std::int32_t { Refused = -1, Open, Agreed };  // of a slot

    TransferData();

    const wire::TransfeInfoRspMsg* info() const { return info_ ? &*info_ : nullptr; }  // null until loaded

    void requestInfo(Done done = {});
    void refresh(Done done = {});  // only loads the slots, free of charge, if there are none yet
    // Offers a price for a slot's player; onUpdateTransfeOffer reports the result.
    void offer(std::int32_t grid, std::int32_t gold, Done done = {});
    void reopen(std::int32_t grid);  // once the waiting time after a refusal is over

private:
    wire::TransfeShopMsg* find(std::int32_t grid);

    std::optional<wire::TransfeInfoRspMsg> info_;
};

}  // namespace korvale
