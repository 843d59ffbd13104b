#pragma once

#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"

#include <vector>

namespace korvale {

// Radio buttons "tab0", "tab1", … of a skin. The selected one is opaque and shows its child "mcSelect".
class RadioGroup : public BaseView {
public:
    explicit RadioGroup(Skin skin);

    rt::Signal<int> changed;  // emitted in the next frame

    int selectIndex() const { return selected_; }  // -1: none yet
    void setSelectIndex(int index);

private:
    std::vector<rt::Clip*> choices_;
    int selected_ = -1;
    CallLater changedCall_;
};

}  // namespace korvale
