/*
 * Declares the list of a battlefield's matches and the row for one of them. A ScrollList makes
 * UnionFightDetailItemView rows from UnionBattleInfo records, and the signals lookFight and
 * lockedClicked pass the user's choices on to the owner. The owner brackets the time on screen
 * with open() and close(), because the view holds a running Countdown.
 */
#pragma once

#include "data/club/UnionFightInfo.h"
#include "modules/clubfight/UnionFightTabs.h"
#include "ui/control/RecommendedButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/util/Countdown.h"

#include <memory>

namespace korvale {

// A match of the fight: its countdown, then a button to watch it, then its result.
class UnionFightDetailItemView final : public BaseView {
public:
    UnionFightDetailItemView();

    void show(const UnionBattleInfo& battle, int index);

    // The skin's parts can be looked up in member initialisers because the BaseView base is
    // constructed before the members.
    RecommendedButton mcLookFight{clip("mcLookFight")};

private:
    void showSide(const char* side, const UnionBattleInfo::Side& fighter, bool over, PictureSlot& head);

    PictureSlot left_{picture("headL")}, right_{picture("headR")};
};

// The matches of a battlefield, updated every second by the server's clock.
class UnionFightDetailView final : public BaseView {
public:
    explicit UnionFightDetailView(Skin skin);

    rt::Signal<const UnionBattleInfo&> lookFight;
    rt::Signal<> lockedClicked;

    void open(int index);
    // Stops the ticking, so that a closed page gets no more updates from tick_.
    void close() { tick_.stop(); }
    void refresh() override;

private:
    std::unique_ptr<UnionFightDetailItemView> newRow();
    void showOwn();
    void showClub(const char* side, const UnionFightResultInfo::Club& club, const UnionFightResultInfo::Score& score,
                  PictureSlot& badge);

    UnionFightTabs tabs_{clip("tab")};
    HButton mcLock3_{clip("mcLock3")};
    PictureSlot left_{picture("headL")}, right_{picture("headR")};
    ScrollList<UnionFightDetailItemView, UnionBattleInfo, &UnionBattleInfo::position> battles_;
    int selectedIndex_ = 0;
    bool ownIsShown_ = false;
    Countdown tick_;
};

}  // namespace korvale
