#pragma once

#include "data/club/UnionInfo.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

namespace korvale {

class UnionRankItemView final : public BaseView {
public:
    explicit UnionRankItemView(Skin skin = "assest.union.unionRankItem") : BaseView(std::move(skin)) {}

    void show(const UnionInfo& club);

private:
    PictureSlot icon_{picture("icon")};
};

// The ranking of all clubs by activity points, with the player's own club below it.
class UnionRankView final : public BaseView {
public:
    explicit UnionRankView(Skin skin);

    void show();
    void hide();

private:
    ScrollList<UnionRankItemView, UnionInfo, &UnionInfo::id> clubs_{
        clip("listHolder"), {.padding = 4, .selectable = false}, [](UnionRankItemView& row, const UnionInfo& club) {
            row.show(club);
        }};
    UnionRankItemView own_{clip("own")};
    rt::Scope shown_;
};

}  // namespace korvale
