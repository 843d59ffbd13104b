#include "modules/main/SeasonReports.h"

#include "data/league/PVPLeagueData.h"
#include "data/tables/squad/PlayerConfig.h"

#include "league.pb.h"

#include <array>
#include <vector>

namespace korvale {

namespace {

constexpr std::array ranks{"",         "冠军",     "第二名",   "第三名",   "第四名",   "第五名",   "第六名",
                           "第七名",   "第八名",   "第九名",   "第十名",   "第十一名", "第十二名", "第十三名",
                           "第十四名", "第十五名", "第十六名", "第十七名", "第十八名", "第十九名", "第二十名"};

// What this client doesn't know stays unnamed.
std::string rankName(std::int32_t rank) {
    return rank >= 0 && std::size_t(rank) < ranks.size() ? ranks[std::size_t(rank)] : "";
}

std::string jobName(std::int32_t job) {
    const std::string division = LeaguePlace::divisionName(job);
    return division.empty() ? "" : division + "级";
}

struct Trophy {
    std::int32_t league, job;
    int frame;
};
constexpr Trophy trophies[] = {{10, 0, 1}, {14, 0, 2}, {10, 1, 3}, {14, 1, 4}};

// The cards in the order in which they are confirmed.
constexpr std::array cards{"camp", "rank", "shoot", "assist"};

}  // namespace

CupReportPopup::CupReportPopup() : PopUpPanel("assets.superleague.ReportSkin2") {}

void CupReportPopup::open(const wire::PVPLeagueMatchResult& result) {
    for (const Trophy& trophy : trophies)
        if (trophy.league == result.league_type() && trophy.job == result.job()) trophy_.gotoAndStop(trophy.frame);
    PopUpPanel::open();
}

LeagueReportPopup::LeagueReportPopup() : PopUpPanel("assets.superleague.ReportSkin") {
    confirm_.clicked.connect(scope_, [this] { confirm(); });
}

void LeagueReportPopup::open(const wire::PVPLeagueResultInfoRspMsg& season) {
    for (const char* card : cards) part(card).setVisible(false);
    const auto honour = [this](const std::string& card, int words, const wire::PVPLeagueMatchPlayerRank& player) {
        const PlayerConfigInfo* known = PlayerConfig::instance().getPlayerConfig(player.pid());
        text(card + "/content")
            .setMarkup(getString(words, known ? known->name : "", jobName(player.job()),
                                 LeaguePlace::competitionName(player.league_type())));
        part(card).setVisible(true);
    };
    if (season.has_pvp_match_shoot_rank()) honour("shoot", 2083003, season.pvp_match_shoot_rank());
    if (season.has_pvp_match_assist_rank()) honour("assist", 2083004, season.pvp_match_assist_rank());
    if (season.has_pvp_match_result()) {
        const wire::PVPLeagueMatchResult& place = season.pvp_match_result();
        const bool champion = place.ranking() == 1;
        const std::string card = champion ? "camp" : "rank";
        const std::string league = LeaguePlace::competitionName(place.league_type()), rank = rankName(place.ranking());
        text(card + "/title").setMarkup(league + rank);
        text(card + "/content").setMarkup(getString(champion ? 2083001 : 2083002, jobName(place.job()), league, rank));
        part(card).setVisible(true);
    }
    PopUpPanel::open();
}

void LeagueReportPopup::confirm() {
    std::vector<rt::DisplayObject*> left;
    for (const char* card : cards)
        if (part(card).visible()) left.push_back(&part(card));
    if (left.size() > 1) return left.front()->setVisible(false);
    close();
}

}  // namespace korvale
