#pragma once

#include "data/Model.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The daily sign-in calendar.
struct DailySignInfo {
    std::int32_t signDay = 0;  // number of days signed in
    bool isSigned = false;     // for today
};

class SignData : public Model<SignData> {
public:
    const DailySignInfo* info() const { return info_ ? &*info_ : nullptr; }  // null until loaded
    bool canSign() const { return info_ && !info_->isSigned; }

    void requestSignList(Done done = {});
    void sign(std::int32_t date, Done done = {});

private:
    std::optional<DailySignInfo> info_;
};

// The gift for the first payment.
class FirstPayData : public Model<FirstPayData> {
public:
    enum Status : std::int32_t { STATUS_NONE, STATUS_CAN_TAKE, STATUS_TAKED };

    FirstPayData();

    std::int32_t status() const { return status_; }

    void requestStatus(Done done = {});
    void takeGift(Done done = {});

private:
    void setStatus(std::int32_t status);

    std::int32_t status_ = STATUS_TAKED;  // offers nothing until loaded
};

}  // namespace korvale
