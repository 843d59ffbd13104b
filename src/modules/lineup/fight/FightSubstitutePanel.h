#pragma once

#include "modules/lineup/fight/Substitutions.h"
#include "ui/control/NumberRoll.h"
#include "ui/control/TabPanel.h"
#include "ui/image/IconBitmap.h"
#include "ui/list/ScrollList.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// A man on the pitch of a running match.
class MatchManCell final : public BaseView {
public:
    MatchManCell() : BaseView("assets.player.FightPlayerSkin") {}

    void show(const PlayerPtr& player);
};

// A man on the bench of a running match.
class LineupFightItem final : public BaseView {
public:
    LineupFightItem();

    void show(const BenchInfo& man, bool chosen);

private:
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
};

// The page of the substitutions in a running match: a man of the bench is chosen, then whom he replaces.
class FightSubstitutePanel final : public IPanel {
public:
    explicit FightSubstitutePanel(Skin skin);

    rt::Signal<> changed;  // a man has come on

    void begin(Substitutions& men);
    void show() override;

private:
    void choose(const PlayerPtr& player);
    void send(std::size_t slot);
    void showMen();

    Substitutions* men_ = nullptr;
    PlayerPtr chosen_;
    FormationFieldView<MatchManCell> pitch_;
    ScrollList<LineupFightItem, BenchInfo, &BenchInfo::player> bench_;
    struct Sum {
        NumberRoll roll;
        std::int32_t shown = 0;
    };
    std::array<Sum, 3> sums_;
};

}  // namespace korvale
