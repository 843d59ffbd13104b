#pragma once

#include "data/club/UnionInfo.h"
#include "ui/control/RecommendedButton.h"
#include "ui/control/TabPanel.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

#include <memory>
#include <vector>

namespace korvale {

// A club in the list, with buttons to apply and to withdraw.
class UnionListItemView final : public BaseView {
public:
    UnionListItemView();

    void show(const UnionInfo& club);

    RecommendedButton apply{clip("applyBtn")};
    HButton cancel{clip("cancelBtn")};

private:
    PictureSlot icon_{picture("icon")};
};

// The page that lists all clubs, or those found by name.
class UnionListPanel final : public IPanel {
public:
    explicit UnionListPanel(Skin skin);

    void show() override;

private:
    std::unique_ptr<UnionListItemView> makeRow();
    void search();
    void clear();
    void apply(const UnionInfo& club);

    std::vector<UnionInfo> all_;
    ScrollList<UnionListItemView, UnionInfo, &UnionInfo::id> clubs_;
    rt::TextInput& name_ = input("searchTxt");
    HButton searchBtn_{clip("searchBtn")}, clearBtn_{clip("clearBtn")};
    rt::Scope loading_, searching_;
};

}  // namespace korvale
