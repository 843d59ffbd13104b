/*
 * Shows the results of a season as a pile of front pages on a celebration stage. The open methods
 * of the league and cup popups fill in the texts and add pages, and must do so before
 * PopUpPanel::open, because onOpen takes light and ribbon from the first page. removeTopPage lets
 * that page fly away and presents the next one. After the last page the popup closes, and onClose
 * passes control on through onRead.
 */
#include "modules/main/SeasonReports.h"

#include "data/Goods.h"
#include "data/league/PVPLeagueData.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"

#include "league.pb.h"

#include <algorithm>
#include <array>

namespace korvale {

using rt::Property;

namespace {

// Index 0 is empty, so that a rank can serve as the index directly.
constexpr std::array ranks{"",         "冠军",     "第二名",   "第三名",   "第四名",   "第五名",   "第六名",
                           "第七名",   "第八名",   "第九名",   "第十名",   "第十一名", "第十二名", "第十三名",
                           "第十四名", "第十五名", "第十六名", "第十七名", "第十八名", "第十九名", "第二十名"};

// Returns an empty string for unknown ranks.
std::string rankName(std::int32_t rank) {
    // The sign is tested before the cast, which would turn a negative rank into a huge index. Rank
    // 20 is the last with a name; 21 gives an empty string.
    return rank >= 0 && std::size_t(rank) < ranks.size() ? ranks[std::size_t(rank)] : "";
}

std::string jobName(std::int32_t job) {
    const std::string division = LeaguePlace::divisionName(job);
    // An unknown division gives an empty text instead of a lone "级".
    return division.empty() ? "" : division + "级";
}

constexpr float headlineWidth = 820;
constexpr CelebrationStage::Halves ribbonHalves{.apart = 560, .size = 112, .gap = 0};
constexpr rt::Point photo{640, 300};

// A page turns while it zooms in, and lands with a short shake.
constexpr float startRotation = -28, jolt = 6;
constexpr double joltTime = 0.1;
// A removed page flies beyond the edge of the widest screen.
constexpr double flightTime = 0.25;
constexpr float flightX = -1300, flightY = -400, flightRotation = -20;

// The first place gets the golden light unchanged. The others have neither rays nor confetti in
// their light, and fewer lamps the lower the place: 4 for the second, 3 for the third, 1 for the
// rest.
CelebrationLight lightOf(std::int32_t place) {
    constexpr std::uint32_t bronze = 0xE8935A, bronzeRibbon = 0x6E3312;
    if (place == 1) return CelebrationLight::quality(quality::golden);
    CelebrationLight light = CelebrationLight::quality(1);
    light.lamps = place == 2 ? 4 : place == 3 ? 3 : 1;
    light.rays = false;
    light.confetti = 0;
    if (place == 3) light.colour = bronze, light.deep = bronzeRibbon;
    return light;
}

}  // namespace

void FrontPages::addPage(const std::string& page, const CelebrationLight& light, const Ribbon& ribbon) {
    part(page).setVisible(true);
    // The page added first lies on top, and those after it show their back until they get there.
    // The order of adding is thus the order of reading.
    if (!pages_.empty()) part(page + "/back").setVisible(true);
    pages_.push_back({page, light, ribbon});
}

void FrontPages::addRankingPage(std::int32_t place, std::int32_t division, const std::string& headline) {
    const std::string page = place == 1 ? "camp" : "rank";
    rt::TextField& title = text(page + "/title");
    rt::TextStyle style = title.style();
    // Shrinks the title to fit, taking a character to be as wide as the font size: 10 characters
    // allow at most 82. The length counts characters and not bytes, and the lower limit of 1
    // avoids a division by zero for an empty headline.
    style.size = std::min(style.size, headlineWidth / float(std::max<std::size_t>(1, rt::utf8::length(headline))));
    title.setStyle(style);
    title.setText(headline);
    if (place == 1)
        clip("camp/mc").gotoAndStop(division == 0 ? 1 : 2);
    else
        clip("rank/medals").gotoAndStop(place == 2 ? 1 : place == 3 ? 2 : 3);
    // From the fourth place on the ribbon is empty, and showRibbonText clears the stage's text for
    // it.
    addPage(page, lightOf(place),
            place == 1   ? Ribbon{"冠", "军"}
            : place == 2 ? Ribbon{"亚", "军"}
            : place == 3 ? Ribbon{"季", "军"}
                         : Ribbon{});
}

void FrontPages::showRibbonText() {
    // Needs at least one page, since front() of an empty container is undefined.
    const Ribbon& ribbon = pages_.front().ribbon;
    ribbon.left.empty() ? stage_->clearRibbonText() : stage_->setRibbonText(ribbon.left, ribbon.right, ribbonHalves);
}

void FrontPages::onOpen() {
    showRibbonText();
    // Passed as a function because the answer changes later: it becomes true when the last page
    // has been read and another report is to follow.
    stage_->enter(openScope_, pages_.front().light, [this] { return read_ && onRead; });
    rt::DisplayObject& sheet = part(pages_.front().name);
    // The skin may have the sheet tilted, so its own angle is the target and the turn starts 28
    // before it.
    const float angle = sheet.rotation();
    sheet.setRotation(angle + startRotation);
    rt::tweens().to(openScope_, sheet, zoom::inTime, {{Property::Rotation, angle}});
}

void FrontPages::onOpened() {
    rt::Container& stage = stage_->content();
    // Brings the stage back to its place if the popup closes during the shake. The copy of stage_
    // keeps the stage alive for as long as the reference to its content is needed.
    openScope_.atEnd([&stage, kept = stage_] { stage.setY(0); });
    stage.setY(jolt);
    rt::tweens().to(openScope_, stage, joltTime, {{Property::Y, 0}});
    stage_->throwConfetti(photo);
}

void FrontPages::onClose() {
    // If the popup closes before its last page has been read, the next report doesn't follow.
    if (read_ && onRead) onRead();
}

void FrontPages::removeTopPage() {
    if (pages_.size() < 2) {
        // Must be set before close, because onClose decides by it whether to go on.
        read_ = true;
        return close();
    }
    // Refers to the sheet itself and not to the entry in pages_, so it remains valid after
    // pop_front while the sheet is still flying.
    rt::DisplayObject& sheet = part(pages_.front().name);
    rt::tweens().to(scope_, sheet, flightTime,
                    {{Property::X, sheet.x() + flightX},
                     {Property::Y, sheet.y() + flightY},
                     {Property::Rotation, sheet.rotation() + flightRotation}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [&sheet] { sheet.setVisible(false); }});
    pages_.pop_front();
    part(pages_.front().name + "/back").setVisible(false);
    showRibbonText();
    stage_->shine(pages_.front().light);
    stage_->throwConfetti(photo);
}

CupReportPopup::CupReportPopup() : FrontPages("assets.superleague.ReportSkin2") {}

void CupReportPopup::open(const wire::PVPLeagueMatchResult& result) {
    const std::string cup = SuperLeague::isCup(result.league_type()) ? "杯赛" : "冠军联赛";
    const bool won = result.ranking() == 1;
    // Any ranking but 1 is presented as second place, in the text as well as in the headline.
    if (!won) text("rank/content").setMarkup(getString(2083002, jobName(result.job()), cup, "亚军"));
    addRankingPage(won ? 1 : 2, result.job(), cup + (won ? "冠军" : "亚军"));
    PopUpPanel::open();
}

LeagueReportPopup::LeagueReportPopup() : FrontPages("assets.superleague.ReportSkin") {
    confirm_.clicked.connect(scope_, [this] { removeTopPage(); });
}

void LeagueReportPopup::open(const wire::PVPLeagueResultInfoRspMsg& season) {
    if (season.has_pvp_match_result()) {
        const wire::PVPLeagueMatchResult& place = season.pvp_match_result();
        const bool champion = place.ranking() == 1;
        // For a rank without a name the headline consists of the competition alone.
        const std::string league = LeaguePlace::competitionName(place.league_type()), rank = rankName(place.ranking());
        text(champion ? "camp/content" : "rank/content")
            .setMarkup(getString(champion ? 2083001 : 2083002, jobName(place.job()), league, rank));
        addRankingPage(place.ranking(), place.job(), league + rank);
    }
    if (season.has_pvp_match_shoot_rank()) addScorerPage("shoot", 2083003, season.pvp_match_shoot_rank(), {"金", "靴"});
    if (season.has_pvp_match_assist_rank())
        addScorerPage("assist", 2083004, season.pvp_match_assist_rank(), {"助", "攻"});
    PopUpPanel::open();
}

void LeagueReportPopup::addScorerPage(const std::string& page, std::int32_t words,
                                      const wire::PVPLeagueMatchPlayerRank& player, const Ribbon& ribbon) {
    const PlayerConfigInfo* known = PlayerConfig::instance().getPlayerConfig(player.pid());
    text(page + "/content")
        .setMarkup(getString(words, known ? known->name : "", jobName(player.job()),
                             LeaguePlace::competitionName(player.league_type())));
    // An unknown player still gets a page, with an empty name and no picture.
    if (known) (page == "shoot" ? scorer_ : helper_).show(known->iconUrl());
    // The awards for players use the light of a first place, whatever the club's ranking.
    addPage(page, lightOf(1), ribbon);
}

}  // namespace korvale
