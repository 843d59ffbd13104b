/*
 * Gathers the managers of the game tables in one object and describes the files that fill them.
 * Creating a GameTables provides empty managers; their data comes later, when ConfigLoader runs
 * the read function of each TableFile. Files and managers don't match one to one: some managers
 * are filled from several files, and some files fill several managers.
 */
#pragma once

#include "data/tables/SmallTables.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tables/goods/RecycleConfig.h"
#include "data/tables/league/ClubConfig.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/LeagueRewardConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/league/RankAwardConfig.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/ManualConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/squad/TacticsConfig.h"
#include "data/tables/texts/ErrorCodeConfig.h"
#include "data/tables/texts/GuideMessageConfig.h"
#include "data/tables/texts/LanguageConfig.h"
#include "data/tables/texts/RollNoticeConfig.h"
#include "data/tables/texts/SoundConfigData.h"
#include "data/tables/user/GiftConfig.h"
#include "data/tables/user/MissionConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/tables/user/ShopRmbConfig.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"

#include <span>
#include <string_view>

namespace korvale {

// All managers of game tables. While a GameTables exists, their instance() functions return its members.
struct GameTables {
    // Filled from ten files, among them "player.xml", "playerexp.xml" and "playerstar.xml", so it
    // is complete only after all of them have been read.
    PlayerConfig players;
    NpcPlayerConfig npcPlayers;
    ItemConfig items;
    ChipConfig chips;
    AdCardConfig adCards;
    EquipConfig equips;
    // Gets its data from both "playerequip.xml" and "adCard.xml".
    EquipStrengthenConfig equipStrengthen;
    EquipExclusiveConfig equipExclusives;
    EquipRefineLevelConfig equipRefineLevels;
    FormationConfig formations;
    TacticsConfig tactics;
    FetterConfig fetters;
    LeagueConfig leagues;
    LeagueStarAwardConfig leagueStarAwards;
    LeagueRewardConfig leagueRewards;
    LeagueAllRewardConfig leagueAllRewards;
    ExcellentConfig excellents;
    KingConfig kings;
    TopBattleConfig topBattles;
    // Read from "excellent.xml", together with `excellents`.
    EquipmentMatchConfig equipmentMatches;
    AdCardMatchConfig adCardMatches;
    UserExpConfig userExp;
    VipConfig vips;
    GiftConfig gifts;
    ShopRmbConfig recharges;
    SignConfig signs;
    MissionConfig missions;
    AwardTipsConfig awardTips;
    BagCapacityConfig bagCapacities;
    AutoMaxCountConfig autoMaxCounts;
    MedalConfig medals;
    ProvinceConfig provinces;
    PlayerSignConfig playerSigns;
    PlayerWayConfig playerWays;
    ClubConfig clubs;
    // Filled from "recycle.xml" and three files whose names begin with "reborn".
    RecycleConfig recycles;
    ManualConfig manuals;
    // Shares "manuals.xml" with `manuals`.
    PlayerClothConfig playerCloths;
    ModuleOpenConfig moduleOpens;
    LanguageConfig language;
    ErrorCodeConfig errorCodes;
    RollNoticeConfig rollNotices;
    RankAwardConfig rankAwards;
    GuideMessageConfig guideMessages;
    SoundConfigData sounds;
};

// A table file and the function that reads it.
struct TableFile {
    // Serves as the key for lookups and is appended to the folder or address, so it must match the
    // file's name exactly.
    std::string_view name;
    void (*read)(const XmlElement& root);
    // Takes effect only if ConfigLoader was given a built-in source; otherwise the table is
    // requested like the others.
    bool isPackaged = false;  // always loaded from the program's package, since table servers don't have it
};
std::span<const TableFile> tableFiles();

}  // namespace korvale
