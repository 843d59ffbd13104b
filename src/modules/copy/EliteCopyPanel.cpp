/*
 * Shows the elite clubs in a horizontal row and opens the match panel of the one clicked. The row
 * gets its clubs once, and later refreshes only redraw the items from CopyData. Whether a club is
 * open is decided by the same two limits in EliteCopyItem::show() and in click(), so a change to
 * one must be made in the other.
 */
#include "modules/copy/EliteCopyPanel.h"

#include "data/tables/squad/PlayerConfig.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {

EliteCopyItem::EliteCopyItem() : BaseView("com.app.match.elitepveItem") {
    face_.placeIn(clip("face"));
}

void EliteCopyItem::show(const ExcellentClubVo& club, int index) {
    const CopyData& copies = CopyData::instance();
    // Both limits must hold. With a frontier of 3 and a furthest chapter index of 3, clubs 0 to 2
    // are open, and club 3 waits for the next chapter.
    const bool open = index <= copies.frontier(CopyKind::Elite) && index < copies.furthestLeagueIndex();
    text("tfName").setText(club.name);
    text("mcFightNum/tfPower").setText(std::to_string(club.fightingCapacity));
    text("mc/tfLeft").setText(std::to_string(copies.challengesLeft(CopyKind::Elite, club.id)));
    text("txtDesc").setMarkup(club.openCondition);
    for (const char* part : {"mc", "unlock", "mcFightNum"}) this->part(part).setVisible(open);
    for (const char* part : {"lock", "txtDesc"}) this->part(part).setVisible(!open);
    // Frame 1 stands for no stars, so 2 stars give frame 3.
    clip("stars").gotoAndStop(copies.stars(CopyKind::Elite, club.id) + 1);
    if (const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(club.playerId))
        face_.show(playerLook(*player));
}

EliteCopyPanel::EliteCopyPanel(Skin skin, rt::Clip& row)
    : BaseView(std::move(skin)),
      clubs_(
          row,
          {.orientation = ListOptions::Orientation::Horizontal,
           .padding = 8,
           .selectable = false,
           .showScrollBar = false},
          [](EliteCopyItem& item, const ExcellentClubVo* club, ListRowState place) { item.show(*club, place.index); }) {
    clubs_.clicked.connect(scope_, [this](int index) { click(index); });
    clubs_.layoutChanged.connect(scope_, [this] {
        // The guide points at the first item, which may not exist before the row has been laid
        // out.
        if (const EliteCopyItem* first = clubs_.rowAt(0)) triggerGuide(GuideTrigger::EliteCopies, first->content());
    });
}

void EliteCopyPanel::show() {
    if (clubs_.count() == 0) {
        std::vector<const ExcellentClubVo*> clubs;
        // The row stores pointers into the configuration, not copies, which click() later turns
        // into a CopyClub.
        for (const ExcellentClubVo& club : ExcellentConfig::instance().getExcellents()) clubs.push_back(&club);
        clubs_.setData(std::move(clubs));
    }
    clubs_.refresh();
    setVisible(true);
    clubs_.setVisible(true);
}

void EliteCopyPanel::hide() {
    // The row is a clip of its own outside this view's skin, so both have to be hidden, and shown,
    // together.
    setVisible(false);
    clubs_.setVisible(false);
}

void EliteCopyPanel::click(int index) {
    const CopyData& copies = CopyData::instance();
    // The chapter is checked first, so a player who misses both conditions is told about the
    // chapter.
    if (index >= copies.furthestLeagueIndex()) return SimpleTips::showTips("请先通过对应的普通副本！");
    if (index > copies.frontier(CopyKind::Elite)) return SimpleTips::showTips("请先挑战完成上一个关卡！");
    // Created on the first click and then reused for every club.
    if (!ticket_) ticket_ = std::make_unique<MatchChallengePanel>();
    ticket_->show(CopyClub::of(*clubs_[index]));
}

}  // namespace korvale
