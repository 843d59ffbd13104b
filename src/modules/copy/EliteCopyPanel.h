#pragma once

#include "data/tables/league/OpponentConfig.h"
#include "modules/copy/MatchChallengePanel.h"
#include "ui/list/PageArrows.h"

#include <memory>

namespace korvale {

// A club of the elite copy, with its best player.
class EliteCopyItem : public BaseView {
public:
    EliteCopyItem();
    void show(const ExcellentClubVo& club, int index);

private:
    ItemCell face_;
};

// The page of the elite copy: a row of clubs. Each is unlocked by a career chapter and a victory over the previous
// club.
class EliteCopyPanel : public BaseView {
public:
    EliteCopyPanel(Skin skin, rt::Clip& row);
    void show();
    void hide();
    void refresh() override { clubs_.refresh(); }

private:
    void click(int index);

    ScrollList<EliteCopyItem, const ExcellentClubVo*> clubs_;
    PageArrows arrows_{clubs_, clip("btnLeft"), clip("btnRight")};
    std::unique_ptr<MatchChallengePanel> ticket_;
};

}  // namespace korvale
