/*
 * Puts the icon behind the row's skin and switches optional marks for the derived rows.
 */
#include "ui/cells/PlayerIconItemBase.h"

namespace korvale {

PlayerIconItemBase::PlayerIconItemBase(Skin skin) : BaseView(std::move(skin)) {
    content().insert(icon_, 0);
    icon_->setPlated(true);
}

void PlayerIconItemBase::showMark(rt::Clip* mark, std::int32_t frame) {
    // Skins may lack a mark.
    if (!mark) return;
    mark->setVisible(frame > 0);
    if (frame > 0) mark->gotoAndStop(frame);
}

}  // namespace korvale
