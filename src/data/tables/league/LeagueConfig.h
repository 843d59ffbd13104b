/*
 * Describes the career as leagues that own their clubs by value, and the star awards that belong
 * to a league through its id. Both configs are filled by their init and are read-only afterwards,
 * apart from another init, which replaces everything. The fields functions cover the plain columns
 * of a row; nested clubs and awards are added by init. Callers get references and pointers into
 * this data, so they must not hold them across a reload.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// One opponent of the career.
struct LeagueClubVo {
    std::int32_t clubId = 0;
    std::string clubName, icon;
    std::string consumeEnergy;
    std::int32_t level = 0;
    std::string formation;
    std::int32_t fightingCapacity = 0;
    std::vector<std::int32_t> playerList;
    std::string describe, title;
    std::string mession1, mession2, mession3;  // the conditions of the three stars
    std::int32_t type = 0;                     // 1: up to three stars, else one
    std::int32_t bossMark = 0;
    std::int32_t challengeCount = 0;  // per day
    // Neither award list is in fields below; init fills both from the "award" child of the club
    // row.
    std::vector<GoodsInfo> awards;
    std::vector<ConsumeVo> randomAward;

    std::int32_t maxStars() const { return type == 1 ? 3 : 1; }

    // Column names match the members except for "players", which fills playerList. A new plain
    // column needs an entry here to be read.
    static void fields(auto field) {
        field("clubId", &LeagueClubVo::clubId);
        field("clubName", &LeagueClubVo::clubName);
        field("icon", &LeagueClubVo::icon);
        field("consumeEnergy", &LeagueClubVo::consumeEnergy);
        field("level", &LeagueClubVo::level);
        field("formation", &LeagueClubVo::formation);
        field("fightingCapacity", &LeagueClubVo::fightingCapacity);
        field("players", &LeagueClubVo::playerList);
        field("describe", &LeagueClubVo::describe);
        field("title", &LeagueClubVo::title);
        field("mession1", &LeagueClubVo::mession1);
        field("mession2", &LeagueClubVo::mession2);
        field("mession3", &LeagueClubVo::mession3);
        field("type", &LeagueClubVo::type);
        field("bossMark", &LeagueClubVo::bossMark);
        field("challengeCount", &LeagueClubVo::challengeCount);
    }
};

// One chapter of the career.
struct LeagueVo {
    std::int32_t leagueId = 0;
    std::string leagueName, describe, icon;
    std::int32_t bottomStyle = 0;  // 1: listed only after the player has reached a chapter of this style
    // Filled by init from the nested rows, in file order; only the leagues themselves are sorted.
    std::vector<LeagueClubVo> clubs;

    std::int32_t starTotal() const;  // maximum number of stars
    std::string iconUrl() const { return "imgAssets/league/" + icon + ".png"; }

    static void fields(auto field) {
        field("leagueId", &LeagueVo::leagueId);
        field("leagueName", &LeagueVo::leagueName);
        field("describe", &LeagueVo::describe);
        field("icon", &LeagueVo::icon);
        field("bottomStyle", &LeagueVo::bottomStyle);
    }
};

// The career: its chapters in order of their ids.
class LeagueConfig : public TableManager<LeagueConfig> {
public:
    void init(const XmlElement& root);

    const std::vector<LeagueVo>& leagues() const { return leagues_; }
    const LeagueVo* getLeague(std::int32_t leagueId) const;
    // The position in leagues(), not an id. The first league has index 0 too, so use getLeague to
    // tell an unknown id apart.
    std::int32_t getLeagueIndex(std::int32_t leagueId) const;  // 0 for an unknown league
    // Scans the clubs of one league after another; if several leagues contain the club, the one
    // with the lowest id is returned.
    const LeagueVo* getLeagueOfClub(std::int32_t clubId) const;
    const LeagueClubVo* getClub(std::int32_t clubId) const;
    // Null if the league is unknown, and also if the club exists but belongs to another league.
    const LeagueClubVo* getLeagueClub(std::int32_t leagueId, std::int32_t clubId) const;

private:
    std::vector<LeagueVo> leagues_;  // by leagueId
};

// The awards for a chapter's stars, in three tiers.
struct LeagueStarAwardVo {
    struct Tier {
        std::int32_t starCount = 0;
        std::vector<GoodsInfo> awards;
    };

    std::int32_t id = 0;  // leagueId
    Tier tiers[3];

    // Tiers count from 1 here and from 0 in the array, so tier 3 reads tiers[2]. The index isn't
    // checked: the caller must keep to the range.
    std::int32_t getStarCount(std::int32_t tier) const { return tiers[tier - 1].starCount; }  // tiers 1 to 3
    const std::vector<GoodsInfo>& getAwards(std::int32_t tier) const { return tiers[tier - 1].awards; }
};

class LeagueStarAwardConfig : public TableManager<LeagueStarAwardConfig> {
public:
    void init(const XmlElement& root);

    const Table<std::int32_t, LeagueStarAwardVo>& awards() const { return awards_; }
    const LeagueStarAwardVo* getStarAward(std::int32_t leagueId) const { return awards_.find(leagueId); }

private:
    Table<std::int32_t, LeagueStarAwardVo> awards_;
};

}  // namespace korvale
