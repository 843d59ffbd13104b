#pragma once

#include "modules/league/LeaguePanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <memory>

namespace korvale {

// A club in the ranking of the qualifiers, or the player's own one below it.
class SuperLeaguePreRankItem final : public BaseView {
public:
    explicit SuperLeaguePreRankItem(Skin skin = "assets.superleague.preRankListItem") : BaseView(std::move(skin)) {}
    void show(const wire::TeamRank& team, int place);

private:
    PictureSlot icon_{picture("icon")};
};

class SuperLeaguePreRankList final : public PopUpPanel {
public:
    SuperLeaguePreRankList();

private:
    void onOpen() override;

    SuperLeaguePreRankItem self_{clip("ikNode_1")};
    ScrollList<SuperLeaguePreRankItem, wire::TeamRank, &wire::TeamRank::user_id> list_;
};

// The page of the qualifiers, in which clubs that missed the sign-up play for a place in the next season.
class SuperLeaguePrePanel final : public LeaguePanel {
public:
    SuperLeaguePrePanel();
    void enter() override;

private:
    class Item final : public FaceRow {
    public:
        Item() : FaceRow("assets.superleague.PreItem") {}
        void show(const wire::TeamRank& team);
        HButton btnFight{clip("btnFight")};
    };
    std::unique_ptr<Item> makeItem();
    void challenge(const Item& item);

    std::int32_t chances_ = 0;  // challenges left today
    ScrollList<Item, wire::TeamRank, &wire::TeamRank::user_id> teams_;
};

}  // namespace korvale
