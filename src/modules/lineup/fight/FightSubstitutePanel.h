#pragma once

#include "modules/lineup/fight/Substitutions.h"
#include "ui/control/NumberRoll.h"
#include "ui/control/TabPanel.h"
#include "ui/image/IconBitmap.h"
#include "ui/list/ScrollList.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// A player on the pitch of a running match.
class MatchPlayerCell final : public BaseView {
public:
    MatchPlayerCell() : BaseView("assets.player.FightPlayerSkin") {}

    void show(const PlayerPtr& player);
};

// A player on the bench of a running match.
class LineupFightItem final : public BaseView {
public:
    LineupFightItem();

    void show(const BenchInfo& man, bool chosen);

private:
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
};

// The substitutions page of a running match: the user selects a bench player, then the one he replaces.
class FightSubstitutePanel final : public IPanel {
public:
    explicit FightSubstitutePanel(Skin skin);

    rt::Signal<> changed;  // after a substitution

    void begin(Substitutions& men);
    void show() override;

private:
    void choose(const PlayerPtr& player);
    void send(std::size_t slot);
    void showMen();

    Substitutions* men_ = nullptr;
    PlayerPtr chosen_;
    FormationFieldView<MatchPlayerCell> pitch_;
    ScrollList<LineupFightItem, BenchInfo, &BenchInfo::player> bench_;
    struct Sum {
        NumberRoll roll;
        std::int32_t shown = 0;
    };
    std::array<Sum, 3> sums_;
};

}  // namespace korvale
