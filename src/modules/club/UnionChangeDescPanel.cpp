/*
 * Shows the current manifesto next to an empty input and sends the new text, from either the
 * button or the input's submit signal, to UnionData.
 */
#include "modules/club/UnionChangeDescPanel.h"

#include "data/Notifiers.h"
#include "data/club/UnionData.h"
#include "runtime/text/TextInput.h"
#include "ui/util/TextUtil.h"

namespace korvale {

UnionChangeDescPanel::UnionChangeDescPanel() : PopUpPanel("assets.union.ChangeDescPanelSkin") {
    desc_.setMaxLength(UnionRules::maxManifestoLength);
    okBtn_.clicked.connect(scope_, [this] { change(); });
    cancelBtn_.clicked.connect(scope_, [this] { close(); });
    desc_.submitted.connect(scope_, [this] { change(); });
}

void UnionChangeDescPanel::onOpen() {
    UnionNotifier::e().onSelfExitUnionSuccess.connect(openScope_, [this] { close(); });
    const UnionDetailInfo* club = UnionData::instance().info();
    // Without club data just the label is shown.
    text("txtOld").setText("原来的宣言: " + (club ? club->desc : ""));
    desc_.setText("");
}

void UnionChangeDescPanel::change() {
    if (desc_.text().empty()) return close();  // unchanged
    desc_.setText(TextUtil::trim(desc_.text()));
    // A refusal leaves the panel open with the text, so that the player can correct it. The
    // callback is bound to openScope_, as it acts on the open panel.
    UnionData::instance().changeDesc(desc_.text(), rt::bound(openScope_, [this](Outcome outcome) {
                                         if (!outcome.isRefusal()) close();
                                     }));
}

}  // namespace korvale
