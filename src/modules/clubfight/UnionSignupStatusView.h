#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/util/Countdown.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

// The club's rank and score, and the time until the next sign-up and fight, shown beside all pages.
class UnionSignupStatusView final : public BaseView {
public:
    static constexpr std::int32_t levelTooLowText = 2091015;

    explicit UnionSignupStatusView(Skin skin) : BaseView(std::move(skin)) {}

    void open();
    void close();

private:
    void request();
    void repeatRequest();
    void refresh() override;

    PictureSlot badge_{picture("icon")};
    Countdown tick_;
    std::int64_t nextRequest_ = 0;
    rt::Scope shown_;
};

}  // namespace korvale
