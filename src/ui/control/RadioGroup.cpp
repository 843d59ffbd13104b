/*
 * Keeps one choice of a skin selected: taps and callers both go through setSelectIndex(), which
 * restyles the choices at once and emits `changed` later.
 */
#include "ui/control/RadioGroup.h"

#include "ui/control/ClickSound.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr float faint = 0.8f;
}

RadioGroup::RadioGroup(Skin skin) : BaseView(std::move(skin)) {
    // Stops at the first gap: with tab0, tab1 and tab3, tab3 is no choice.
    while (rt::Clip* choice = find(fmt::format("tab{}", choices_.size()))) {
        choice->stop();
        UIUtil::ensureTouchSize(*choice);
        onTap(scope_, *choice, [this, index = int(choices_.size())] { setSelectIndex(index); });
        choices_.push_back(choice);
    }
}

void RadioGroup::setSelectIndex(int index) {
    // Selecting the current choice again emits nothing, and -1 can't clear the selection.
    if (index == selected_ || index < 0 || index >= int(choices_.size())) return;
    selected_ = index;
    for (int i = 0; i < int(choices_.size()); ++i) {
        rt::Clip& choice = *choices_[std::size_t(i)];
        choice.setAlpha(i == index ? 1 : faint);
        if (rt::DisplayObject* mark = choice.find("mcSelect")) mark->setVisible(i == index);
    }
    changedCall_.callLater([this] { changed.emit(selected_); });
}

}  // namespace korvale
