#include "modules/copy/ClubSelectItem.h"

#include "data/user/UserInfo.h"

#include <fmt/format.h>

namespace korvale {

namespace {
constexpr float middle = 115, high = 128, low = 192;
constexpr float nextScale = 1.16f;
constexpr int oneStarWon = 5, oneStarOpen = 6;

std::string challengesLeft(const LeagueClubVo& club) {
    return fmt::format("剩余次数: <font color='{}'>{}</font>", club.bossMark ? "#FFCC00" : "#D4D4D4",
                       club.challengeCount - club.challengeTimes);
}
}  // namespace

void ClubSelectItem::show(const ClubItemData& data) {
    const LeagueClubVo& club = *data.club;
    const bool won = club.stars > 0, upper = data.index % 2 == 0;
    part("club").setPosition(middle, upper ? high : low);
    part("club/road").setScaleY(upper ? 1 : -1);
    part("club/road/wayIn").setVisible(data.index > 0 && !data.locked);
    part("club/road/wayInFar").setVisible(data.locked);
    part("club/road/wayOut").setVisible(won);
    part("club/road/wayOutFar").setVisible(!won);

    part("club/light").setVisible(data.next);
    part("club/ball").setVisible(data.next);
    part("club/ball").setY(upper ? 1.f : -41.f);
    part("club/disc").setScale(data.next ? nextScale : 1);
    part("club/disc/unlock").setVisible(won);
    part("club/disc/next").setVisible(data.next);
    part("club/disc/lock").setVisible(data.locked);
    part("club/disc/mcBossIcon").setVisible(club.bossMark != 0);
    clip("club/disc/stars").gotoAndStop(club.type == 1 ? club.stars + 1 : won ? oneStarWon : oneStarOpen);
    picture_.show(fmt::format("imgAssets/club/{}.png", club.icon));
    part("club/disc/picture").setAlpha(data.locked ? 0.3f : 1);

    part("club/info").setVisible(!data.next);
    part("club/info/plate").setVisible(!data.locked);
    part("club/infoNext").setVisible(data.next);
    showWords(data.next ? "club/infoNext/" : "club/info/", club, data.locked);
}

void ClubSelectItem::showWords(const std::string& words, const LeagueClubVo& club, bool locked) {
    text(words + "tfName").setText(club.clubName);
    text(words + "mcPower/tfPower").setText(std::to_string(club.fightingCapacity));
    text(words + "txtFightNum").setMarkup(challengesLeft(club));
    part(words + "mcPower").setVisible(!locked);
    part(words + "txtFightNum").setVisible(!locked);
}

}  // namespace korvale
