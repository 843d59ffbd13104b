#pragma once

#include "ui/view/BaseView.h"
#include "ui/view/CallLater.h"

#include <vector>

namespace korvale {

// Choices "tab0", "tab1", … of a skin: the chosen one is fully seen, with its child "mcSelect".
class RadioGroup : public BaseView {
public:
    explicit RadioGroup(Skin skin);

    rt::Signal<int> changed;  // on the next frame

    int selectIndex() const { return selected_; }  // -1 until the first choice
    void setSelectIndex(int index);

private:
    std::vector<rt::Clip*> choices_;
    int selected_ = -1;
    CallLater telling_;
};

}  // namespace korvale
