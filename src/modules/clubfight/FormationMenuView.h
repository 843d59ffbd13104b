#pragma once

#include "data/club/UnionFightInfo.h"
#include "modules/clubfight/UnionFormationItem.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <memory>
#include <vector>

namespace korvale {

// Moves a member to another position among the stars; an occupied position is swapped.
class UnionFormationChangeView final : public PopUpPanel {
public:
    UnionFormationChangeView();

    void show(const UnionFightMemberInfo& member);

private:
    ScrollList<UnionFormationItem, UnionFightMemberInfo, &UnionFightMemberInfo::position> stars_;
    std::int32_t userId_ = 0;
};

// The menu of positions to which a member can be appointed.
class FormationMenuView final : public PopUpPanel {
public:
    FormationMenuView();

    void show(const UnionFightMemberInfo& member, bool mayAppoint);

private:
    void appoint(std::size_t entry);

    std::vector<std::unique_ptr<HButton>> buttons_;
    PictureSlot head_{picture("head")};
    UnionFightMemberInfo member_;
    UnionFormationChangeView stars_;
};

}  // namespace korvale
