#pragma once

#include "runtime/Frames.h"
#include "ui/Screens.h"

#include <functional>
#include <string>
#include <utility>

namespace korvale {

// The reply of a player to an offer. Its button appears two seconds after the talks have begun.
class TransfeReportPanel final : public PopUpPanel {
public:
    TransfeReportPanel() : PopUpPanel("assest.transfeReportSkin") {
        text("txtDetail").setMiddle(true);
        btnOk_.clicked.connect(scope_, [this] { close(); });
    }

    void show(const std::string& reply, std::function<void()> closed) {
        text("txtDetail").setMarkup(reply);
        closed_ = std::move(closed);
        open();
    }

private:
    float dimming() const override { return 0.3f; }  // keeps the player visible
    void onOpen() override {
        constexpr rt::Millis reading{600};
        btnOk_.setVisible(false);
        rt::frames().after(openScope_, reading, [this] { btnOk_.setVisible(true); });
    }
    void onClose() override {
        if (closed_) std::exchange(closed_, {})();
    }

    std::function<void()> closed_;
    HButton btnOk_{clip("btnOk")};
};

}  // namespace korvale
