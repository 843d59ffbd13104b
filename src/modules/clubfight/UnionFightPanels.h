/*
 * Declares the pop-ups for the next fight, the ranking and the rules. Their constructors set up
 * the fixed parts, and onOpen() loads what may have changed since the last opening. The trailer
 * also owns a Countdown, which has to end with the pop-up.
 */
#pragma once

#include "data/club/UnionFightInfo.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include <string>

namespace korvale {

// The announcement of the next fight.
class UnionFightTrailerPanel final : public PopUpPanel {
public:
    UnionFightTrailerPanel();

private:
    void onOpen() override;
    // The countdown's callback writes into this panel's text, so it must not run on after closing.
    void onClose() override { tick_.stop(); }
    void showClub(const char* side, const UnionFightTrailerInfo::Club& club, PictureSlot& badge);

    HButton mcOk_{clip("mcOk")};
    PictureSlot left_{picture("headL")}, right_{picture("headR")};
    Countdown tick_;
};

// Serves both as a list row, with the default skin, and as the club's own row, wrapped around a
// clip that is already in the panel.
class UnionFightRankItemView final : public BaseView {
public:
    explicit UnionFightRankItemView(Skin skin = "assest.union.unionRankCoreItem") : BaseView(std::move(skin)) {}

    void show(const UnionFightRankInfo& club);
    void setTextColour(std::uint32_t colour);

private:
    PictureSlot badge_{picture("icon")};
};

// The ranking of the clubs by the points won in their fights.
class UnionFightRankView final : public PopUpPanel {
public:
    UnionFightRankView();

private:
    void onOpen() override;
    void refresh() override;

    ScrollList<UnionFightRankItemView, UnionFightRankInfo, &UnionFightRankInfo::clubId> clubs_;
    UnionFightRankItemView own_{clip("mcMyRank")};
};

// The rules of the club fight.
class UnionRulePanel final : public PopUpPanel {
public:
    UnionRulePanel();

private:
    ScrollList<BaseView, std::string> rules_;
};

}  // namespace korvale
