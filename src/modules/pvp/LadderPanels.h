#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include "match.pb.h"

namespace korvale {

struct RankAward;

// A club in the ladder's ranking, or the player's own one above the list.
class RankListItem : public BaseView {
public:
    explicit RankListItem(Skin skin = "com.app.pvp.rankListItem") : BaseView(std::move(skin)) {}

    void show(const wire::RankUserMsg& club, int index);

private:
    PictureSlot icon_{picture("icon")};
};

// The first 50 clubs of the ladder.
class RankListView final : public PopUpPanel {
public:
    RankListView();

private:
    void onOpen() override;
    void refreshSelfRow();

    RankListItem self_{clip("ikNode_1")};
    ScrollList<RankListItem, wire::RankUserMsg, &wire::RankUserMsg::rank> list_;
};

// A match between the player's club and another one, with the challenger on the left.
struct MatchLine {
    std::string leftName, leftIcon, rightName, rightIcon, score, info;
    bool won = false;
};

class RankLogItem : public BaseView {
public:
    RankLogItem() : BaseView("com.app.pvp.rankLogItem") {}

    void show(const MatchLine& match);

private:
    PictureSlot left_{picture("icon1")}, right_{picture("icon2")};
};

// The player's ladder matches, the latest first.
class RankLogView final : public PopUpPanel {
public:
    RankLogView();

private:
    void onOpen() override;

    ScrollList<RankLogItem, MatchLine> list_;
};

// The daily rewards of the ladder, with the player's range of ranks highlighted.
class RankRulePanel final : public PopUpPanel {
public:
    RankRulePanel();

private:
    void onOpen() override;

    PictureSlot badge_{picture("badge")};
    ScrollList<BaseView, const RankAward*> list_;
};

}  // namespace korvale
