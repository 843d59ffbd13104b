#pragma once

#include "data/club/UnionFightInfo.h"
#include "ui/image/UserPortrait.h"
#include "ui/view/BaseView.h"

namespace korvale {

// A position on a battlefield and the member who has it.
class UnionFormationItem final : public BaseView {
public:
    explicit UnionFormationItem(Skin skin = "assest.union.unionFormationItemSkin") : BaseView(std::move(skin)) {}

    void show(const UnionFightMemberInfo& slot, bool selected = false);

private:
    PictureSlot head_{picture("head")};
    UserPortrait portrait_{picture("large/face"), picture("large/badge")};
};

}  // namespace korvale
