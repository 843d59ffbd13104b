#pragma once

#include "ui/Screens.h"

#include <functional>
#include <string>
#include <utility>

namespace korvale {

// The message of a player who has signed.
class TransfeReportPanel final : public PopUpPanel {
public:
    TransfeReportPanel() : PopUpPanel("assest.transfeReportSkin") {
        text("txtDetail").setMiddle(true);
        btnOk_.clicked.connect(scope_, [this] { close(); });
    }

    void show(const std::string& thanks, std::function<void()> closed) {
        text("txtDetail").setMarkup(thanks);
        closed_ = std::move(closed);
        open();
    }

private:
    float dimming() const override { return 0.3f; }  // keeps the player visible
    void onClose() override {
        if (closed_) std::exchange(closed_, {})();
    }

    std::function<void()> closed_;
    HButton btnOk_{clip("btnOk")};
};

}  // namespace korvale
