#include "modules/settings/ExchangeCodePanel.h"

#include "protocol/Net.h"
#include "runtime/text/TextInput.h"
#include "ui/tips/SimpleTips.h"

#include "shop.pb.h"

namespace korvale {

ExchangeCodePanel::ExchangeCodePanel() : PopUpPanel("assets.ExchangePanelView") {
    code_.clicked.connect(scope_, [this](rt::PointerEvent&) { code_.selectAll(); });
    okBtn_.clicked.connect(scope_, [this] { exchange(); });
    code_.submitted.connect(scope_, [this] { exchange(); });
    cancelBtn_.clicked.connect(scope_, [this] { close(); });
}

void ExchangeCodePanel::exchange() {
    if (!isOpen()) return;  // Enter was pressed twice
    const std::string code = code_.text();
    if (code.empty()) return SimpleTips::showTips(code_.prompt());
    wire::ExchangeReqMsg request;
    request.set_key(code);
    // A refused code stays in the field, so that the player can correct it.
    net().call(scope_, request, [this, code](const wire::ExchangeRspMsg&) {
        if (code_.text() == code) code_.setText("");
    });
    close();
}

}  // namespace korvale
