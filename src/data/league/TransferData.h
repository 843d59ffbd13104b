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

    const wire::TransfeInfoRspMsg* info() const { return info_ ? &*info_ : nullptr; }  // null until it has come

    void requestInfo(Done done = {});
    void refresh(Done done = {});  // free as long as nothing has come
    // The price offered for a slot's player; onUpdateTransfeOffer tells how it ended.
    void offer(std::int32_t grid, std::int32_t gold, Done done = {});
    void reopen(std::int32_t grid);  // after a refusal, when its time has passed

private:
    wire::TransfeShopMsg* find(std::int32_t grid);

    std::optional<wire::TransfeInfoRspMsg> info_;
};

}  // namespace korvale
