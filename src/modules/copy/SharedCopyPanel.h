#pragma once

#include "data/tables/league/OpponentConfig.h"
#include "modules/copy/VipBuyTimePanel.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

#include <string>

namespace korvale {

// A club of a copy whose clubs share one number of challenges.
class SharedCopyItem : public BaseView {
public:
    using BaseView::BaseView;
    virtual void show(const KingClubVo& club, ListRowState place) = 0;
    static bool isLocked(const KingClubVo& club);
    static std::string difficultyOf(const KingClubVo& club);

protected:
    PictureSlot picture_{picture("picture")};
};

// Base of the pages of the king's feast and the peak duel: a list of clubs by difficulty, with one number of challenges
// for all.
class SharedCopyPanel : public BaseView {
public:
    SharedCopyPanel(Skin skin, CopyKind kind, const char* holder, const char* tooLow,
                    std::function<std::unique_ptr<SharedCopyItem>()> makeRow);
    virtual void show();
    void refresh() override;

protected:
    using Clubs = ScrollList<SharedCopyItem, const KingClubVo*>;
    virtual void showClub(const KingClubVo& club) = 0;
    Clubs& clubs() { return clubs_; }

    bool hasWon();  // whether a match started here has been won since the last call

private:
    void click(int index);
    void showChosen();
    void start(bool sweep);
    int challengesLeft() const;

    const CopyKind kind_;
    const char* tooLow_;
    Clubs clubs_;
    const KingClubVo* chosen_ = nullptr;
    int leftAtStart_ = 0;  // remaining challenges when the last match began
    HButton btnFight_{clip("btnFight")}, btnSweep_{clip("btnSweep")};
    VipBuyTimePanel reset_;
};

// The page of the king's feast, whose matches earn euro.
class KingFeastPanel final : public SharedCopyPanel {
public:
    explicit KingFeastPanel(Skin skin);
    void show() override;
    void refresh() override;

private:
    void showClub(const KingClubVo& club) override;
    void flyCoins();

    std::int32_t seenAt_ = 0;  // manager level at the last visit; 0: none
};

}  // namespace korvale
