/*
 * Shows the peak duel as a scrolling list in front of a mountain ridge. The list comes from the
 * shared base, and its layout changes drive the ridge's position, so badges and summits stay
 * aligned. Each refresh translates the clubs' stars and level limits into summit states for the
 * ridge. After a win that moves the ball, the list scrolls to keep it in view. Selecting a club
 * fills the details and turns the searchlight.
 */
#include "modules/copy/PveDifficultyPanel.h"

#include "data/ThemeColour.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyRules.h"

#include <fmt/format.h>

#include <vector>

namespace korvale {
namespace {

// A club in front of its summit: the badge, and the name below.
class PeakDuelItem final : public SharedCopyItem {
public:
    PeakDuelItem() : SharedCopyItem("assest.ExpPVEItem") {}

    void show(const KingClubVo& club, ListRowState place) override {
        const bool locked = isLocked(club);
        text("tfName").setText(club.name);
        text("tfDifficulty").setText(difficultyOf(club));
        text("tfDes").setText(
            locked ? fmt::format("开放等级：{}", club.levelLimit)
                   : fmt::format("通用挑战次数：{}", CopyData::instance().challengesLeft(CopyKind::Peak, club.id)));
        text("tfName").setTextColour(locked ? themeColour("text2") : themeColour("text"));
        text("tfDifficulty").setTextColour(locked ? themeColour("text3") : themeColour("hi"));
        text("tfDes").setTextColour(locked ? themeColour("text3") : themeColour("text2"));
        part("mcSelected").setVisible(place.selected);

        constexpr float listTop = 156, below = 62, lockedBelow = 70, lockBelow = 74, middle = 123, size = 80;
        // Converts the summit's y into the item's own coordinates: 330 - 156 = 174 for the first
        // club, whose badge then sits at 236.
        const float top = PeakRidge::topOf(place.index) - listTop, scale = locked ? 0.8f : 1;
        part("lock").setVisible(locked);
        part("lock").setY(top + lockBelow);
        // Half the scaled size is subtracted so that the badge stays centred on 123: x is 83 at
        // full size and 91 at scale 0.8.
        part("picture").setPosition(middle - size / 2 * scale, top + (locked ? lockedBelow : below));
        part("picture").setScale(scale);
        part("picture").setAlpha(locked ? 0.35f : 1);
        picture_.show(UserInfo::getIconUrl(club.icon));
    }
};

constexpr float nameGap = 18;
constexpr int visibleSummits = 5;                // visible summits
constexpr float largeText = 18, smallText = 16;  // text sizes for the description of a club

}  // namespace

PveDifficultyPanel::PveDifficultyPanel(Skin skin)
    : SharedCopyPanel(std::move(skin), CopyKind::Peak, "mcContents", "您还未达到副本开放等级，请努力升级吧！",
                      [] { return std::make_unique<PeakDuelItem>(); }),
      awards_(clip("awards/mcAwardsContents"),
              {.orientation = ListOptions::Orientation::Horizontal, .selectable = false, .showScrollBar = false},
              showAward) {
    clubs().layoutChanged.connect(scope_, [this] { ridge_.slideTo(clubs().position()); });
}

// A summit counts as beaten after the first victory.
void PveDifficultyPanel::refresh() {
    // The base goes first and may reach showClub(), and so ridge_.choose(), before the ridge has
    // its summits. That is fine, as choose() remembers the index and ridge_.show() paints with it.
    SharedCopyPanel::refresh();
    std::vector<PeakRidge::Summit> summits;
    for (const KingClubVo* club : clubs().data())
        summits.push_back({CopyData::instance().stars(CopyKind::Peak, club->id) > 0, SharedCopyItem::isLocked(*club)});
    // hasWon() reports a victory once only, so its result is kept for both uses below.
    const bool won = hasWon();
    const int ballWas = ridge_.ballAt();
    ridge_.show(summits, won);
    if (won && ridge_.ballAt() != ballWas) follow(ridge_.ballAt());
}

// Scrolls the list if the ball has left the visible part.
void PveDifficultyPanel::follow(int summit) {
    // The club's left edge relative to the visible part, at five clubs per width. With a width of
    // 1000 and position 0, summit 5 starts at 1000 and is outside; the list then scrolls to index
    // 1, which makes summit 5 the last visible one.
    const float left = clubs().width() / visibleSummits * float(summit) - clubs().position();
    if (left >= clubs().width()) clubs().scrollToIndex(summit + 1 - visibleSummits, true);
}

void PveDifficultyPanel::showClub(const KingClubVo& club) {
    rt::TextField& name = text("tfName");
    name.setText(club.name);
    // Needs the new name in place, because the stars follow its measured width.
    part("stars").setX(name.x() + name.textWidth() + nameGap);
    text("tfFight").setText(std::to_string(club.fightingCapacity));
    text("tfLineup").setText(formationText(club.formation));
    text("tfConsume").setText(std::to_string(club.consumeEnergy));
    rt::TextField& story = text("tfDes");
    // The field is reused, so the large size is restored before measuring. A text taller than 36,
    // about two lines, drops to size 16.
    story.setTextSize(largeText);
    story.setMarkup(club.describe);
    if (story.textHeight() > 2 * largeText) story.setTextSize(smallText);
    // Frame 1 shows no stars, hence the offset of one.
    clip("stars").gotoAndStop(CopyData::instance().stars(CopyKind::Peak, club.id) + 1);
    awards_.setData(club.awards);
    ridge_.choose(clubs().indexOf(&club));
}

}  // namespace korvale
