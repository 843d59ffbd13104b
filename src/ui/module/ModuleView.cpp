#include "ui/module/ModuleView.h"

#include "ui/util/UIUtil.h"

namespace korvale {

ModuleView::ModuleView(Skin skin) : BaseView(std::move(skin)) {
    if (rt::Clip* button = find("closeBtn")) UIUtil::enlargeButton(closeBtn_.emplace(*button), {1.5f, 1.5f});
}

}  // namespace korvale
