#include "ui/module/ModuleView.h"

#include "ui/util/UIUtil.h"

namespace korvale {

ModuleView::ModuleView(Skin skin) : BaseView(std::move(skin)) {
    content().leavingStage.connect(scope_, [this] { openScope_.end(); });
    rt::Clip* button = find("closeBtn");
    if (!button) return;
    // Not downwards, because the screen's own parts are there.
    UIUtil::enlargeButton(closeBtn_.emplace(*button), {1.5f, 1.5f}, Anchor::BottomCentre);
    closeBtn_->clicked.connect(scope_, [this] { onCloseClick(); });
}

}  // namespace korvale
