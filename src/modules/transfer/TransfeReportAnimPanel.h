#pragma once

#include "ui/Screens.h"

#include <functional>
#include <utility>

namespace korvale {

// The scene of the answer: paper on the table, and he signs, or he doesn't.
class TransfeReportAnimPanel final : public PopUpPanel {
public:
    TransfeReportAnimPanel() : PopUpPanel("assest.transfeReportSkinAnim") {
        btnOk_.clicked.connect(scope_, [this] { close(); });
        paper_.setAction(judged, [this] { part(isAgreed_ ? "agreeSucceed" : "agreeFail").setVisible(true); });
    }

    void show(bool isAgreed, std::function<void()> closed) {
        isAgreed_ = isAgreed;
        closed_ = std::move(closed);
        for (const char* later : {"agreeSucceed", "agreeFail"}) part(later).setVisible(false);
        btnOk_.setVisible(false);
        open();
        paper_.playOnce([this] { btnOk_.setVisible(true); });
    }

private:
    void onClose() override {
        if (closed_) std::exchange(closed_, {})();
    }

    bool isAgreed_ = false;
    std::function<void()> closed_;
    static constexpr int judged = 50;  // the frame on which the player makes up his mind
    rt::Clip& paper_ = clip("paper");
    HButton btnOk_{clip("btnOk")};
};

}  // namespace korvale
