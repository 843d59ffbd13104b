#pragma once

#include "data/tables/AdCardConfig.h"
#include "data/tables/ChipConfig.h"
#include "data/tables/ClubConfig.h"
#include "data/tables/EquipConfig.h"
#include "data/tables/ErrorCodeConfig.h"
#include "data/tables/FetterConfig.h"
#include "data/tables/FormationConfig.h"
#include "data/tables/FormationLayout.h"
#include "data/tables/GiftConfig.h"
#include "data/tables/GuideMessageConfig.h"
#include "data/tables/ItemConfig.h"
#include "data/tables/LanguageConfig.h"
#include "data/tables/LeagueConfig.h"
#include "data/tables/LeagueRewardConfig.h"
#include "data/tables/ManualConfig.h"
#include "data/tables/MissionConfig.h"
#include "data/tables/ModuleOpenConfig.h"
#include "data/tables/OpponentConfig.h"
#include "data/tables/PlayerConfig.h"
#include "data/tables/RankAwardConfig.h"
#include "data/tables/RecycleConfig.h"
#include "data/tables/RollNoticeConfig.h"
#include "data/tables/ShopRmbConfig.h"
#include "data/tables/SmallTables.h"
#include "data/tables/SoundConfigData.h"
#include "data/tables/TacticsConfig.h"
#include "data/tables/UserExpConfig.h"
#include "data/tables/VipConfig.h"

#include "runtime/base/Current.h"

#include <span>
#include <string_view>

namespace korvale {

// All managers of game tables. Who puts this up makes them found by their instance().
struct GameTables : rt::Current<GameTables> {
    PlayerConfig players;
    NpcPlayerConfig npcPlayers;
    ItemConfig items;
    ChipConfig chips;
    AdCardConfig adCards;
    EquipConfig equips;
    EquipStrengthenConfig equipStrengthen;
    EquipExclusiveConfig equipExclusives;
    EquipRefineLevelConfig equipRefineLevels;
    FormationLayout formationLayout;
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
    RecycleConfig recycles;
    ManualConfig manuals;
    PlayerClothConfig playerCloths;
    ModuleOpenConfig moduleOpens;
    LanguageConfig language;
    ErrorCodeConfig errorCodes;
    RollNoticeConfig rollNotices;
    RankAwardConfig rankAwards;
    GuideMessageConfig guideMessages;
    SoundConfigData sounds;

    // Some records carry how far the player has come; nothing of it may reach the next account.
    void forgetProgress();
};

// A file of the tables and who reads it.
struct TableFile {
    std::string_view name;
    void (*read)(const XmlElement& root);
};
std::span<const TableFile> tableFiles();

}  // namespace korvale
