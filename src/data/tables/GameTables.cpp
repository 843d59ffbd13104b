/*
 * Maps each game table file to the manager methods that read it. A row of `files` names the
 * methods as template arguments, into() turns them into one plain function, and fill() passes each
 * method with the document's root to the load() of its class. ConfigLoader walks the list through
 * tableFiles() to know what to request, and calls a row's function when the text has arrived.
 * Supporting another file takes one more row here, besides the method that reads it.
 */
#include "data/tables/GameTables.h"

namespace korvale {
namespace {

// T is deduced from the member pointer, so a row needn't name the class twice: &VipConfig::init
// gives T = VipConfig. The method must be declared in that class itself, since a pointer to an
// inherited one would deduce the base class.
template <class T>
void fill(void (T::*reader)(const XmlElement&), const XmlElement& root) {
    T::load(reader, root);
}

// Each set of readers makes a separate function without captured state, which is why its address
// fits the plain pointer in TableFile. The fold over the comma operator runs the readers from left
// to right, and if one throws, those after it don't run.
template <auto... Readers>
void into(const XmlElement& root) {
    (fill(Readers, root), ...);
}

// Names must be unique, because ConfigLoader looks a row up by name and takes the first match; the
// comparison is case-sensitive. Files can arrive in any order, so a reader can't count on another
// row having been read before it. Within a row the order is fixed: "playerequip.xml" goes through
// five readers, beginning with parseEquips. A row without a third value isn't packaged; only
// "rankdayaward.xml" sets it.
constexpr TableFile files[] = {
    {"npcplayer.xml", into<&NpcPlayerConfig::init>},
    {"player.xml", into<&PlayerConfig::parseList>},
    {"playerexp.xml", into<&PlayerConfig::loadExpTable>},
    {"playerattribute.xml", into<&PlayerConfig::loadAttributeRatios>},
    {"playerstagelevel.xml", into<&PlayerConfig::loadStageLevels>},
    {"playerstar.xml", into<&PlayerConfig::loadStarCosts>},
    {"league.xml", into<&LeagueConfig::init>},
    {"item.xml", into<&ItemConfig::parseList>},
    {"playerequip.xml",
     into<&EquipConfig::parseEquips, &EquipStrengthenConfig::loadTable, &EquipExclusiveConfig::loadExclusivePlaces,
          &EquipExclusiveConfig::loadExclusivePlayers, &EquipExclusiveConfig::loadExclusiveClubs>},
    {"chip.xml", into<&ChipConfig::parseList>},
    {"newsgift.xml", into<&GiftConfig::init>},
    {"sign.xml", into<&SignConfig::init>},
    {"excellent.xml", into<&ExcellentConfig::init, &EquipmentMatchConfig::loadEquipmentMatches>},
    {"king.xml", into<&KingConfig::init>},
    {"topbattle.xml", into<&TopBattleConfig::init>},
    {"userexp.xml", into<&UserExpConfig::init>},
    {"buyattribute.xml", into<&UserExpConfig::loadQuickBuys>},
    {"vip.xml", into<&VipConfig::init>},
    {"vipgift.xml", into<&VipConfig::loadVipGifts>},
    {"viptext.xml", into<&VipConfig::loadPrivilegeTexts>},
    {"errcode.xml", into<&ErrorCodeConfig::init>},
    {"playernamesound.xml", into<&SoundConfigData::loadPlayerNameSounds>},
    {"othersound.xml", into<&SoundConfigData::loadOtherSounds>},
    {"fetterinfo.xml", into<&FetterConfig::loadFetters>},
    {"fetteropencondition.xml", into<&FetterConfig::loadOpenConditions>},
    {"leaguestaraward.xml", into<&LeagueStarAwardConfig::init>},
    {"levelgift.xml", into<&GiftConfig::loadLevelGifts>},
    {"levelupaward.xml", into<&UserExpConfig::loadLevelUpAwards>},
    {"playerstarupattr.xml", into<&PlayerConfig::loadStarAttributes>},
    {"rollnotice.xml", into<&RollNoticeConfig::loadNotices>},
    {"firstpay.xml", into<&GiftConfig::loadFirstPay>},
    {"formationAddition.xml", into<&FormationConfig::loadAdditions>},
    {"formationRestrain.xml", into<&FormationConfig::loadRestrains>},
    {"formationUpConsume.xml", into<&FormationConfig::loadUpConsumes>},
    {"tacticsUnLock.xml", into<&TacticsConfig::loadUnlocks>},
    {"tacticsFormation.xml", into<&TacticsConfig::loadAdditionPlaces>},
    {"tacticsUp.xml", into<&TacticsConfig::loadUps>},
    {"adCard.xml", into<&AdCardConfig::parseAdCards, &EquipStrengthenConfig::loadAdCardTable>},
    {"adChip.xml", into<&AdCardConfig::parseAdChips>},
    {"clubexp.xml", into<&ClubConfig::loadTable>},
    {"formationconfig.xml", into<&TacticsConfig::loadFormationConfig>},
    {"guideMessage.xml", into<&GuideMessageConfig::loadTable>},
    {"language.xml", into<&LanguageConfig::loadTable>},
    {"bagCapacity.xml", into<&BagCapacityConfig::loadTable>},
    {"mission.xml", into<&MissionConfig::loadTable>},
    {"daymissionexchange.xml", into<&MissionConfig::loadDayExchanges>},
    {"clubcontributionaward.xml", into<&ClubConfig::loadContributionAwards>},
    {"moduleOpenConfig.xml", into<&ModuleOpenConfig::loadTable>},
    {"playerUpLevel.xml", into<&ModuleOpenConfig::loadLevelTips>},
    {"recycle.xml", into<&RecycleConfig::loadTable>},
    {"rebornStar.xml", into<&RecycleConfig::loadRebornStars>},
    {"rebornStage.xml", into<&RecycleConfig::loadRebornStages>},
    {"automaxcount.xml", into<&AutoMaxCountConfig::loadTable>},
    {"clubcontribution.xml", into<&ClubConfig::loadContributions>},
    {"timebuy.xml", into<&VipConfig::loadTimeBuys>},
    {"leagueReward.xml", into<&LeagueRewardConfig::loadRewards>},
    {"medal.xml", into<&MedalConfig::loadMedals>},
    {"leagueAllReward.xml", into<&LeagueAllRewardConfig::loadAllRewards>},
    {"adcardmatch.xml", into<&AdCardMatchConfig::loadAdCardMatches>},
    {"rebornEquipAdCardStage.xml", into<&RecycleConfig::loadRebornEquips>},
    {"playerevolveupattr.xml", into<&PlayerConfig::loadEvolveAttributes>},
    {"playersurmountattr.xml", into<&PlayerConfig::loadSurmountAttributes>},
    {"playerevolve.xml", into<&PlayerConfig::loadEvolveCosts>},
    {"playersurmountlevel.xml", into<&PlayerConfig::loadSurmountCosts>},
    {"awardTips.xml", into<&AwardTipsConfig::init>},
    {"manuals.xml", into<&ManualConfig::init, &PlayerClothConfig::loadTable>},
    {"provinces.xml", into<&ProvinceConfig::init>},
    {"playersign.xml", into<&PlayerSignConfig::init>},
    {"playerway.xml", into<&PlayerWayConfig::init>},
    {"shoprmb.xml", into<&ShopRmbConfig::loadTable>},
    {"equiprefinelevel.xml", into<&EquipRefineLevelConfig::loadTable>},
    {"rankdayaward.xml", into<&RankAwardConfig::loadTable>, true},
};

}  // namespace

// The span refers to a static array and stays valid for the whole run.
std::span<const TableFile> tableFiles() {
    return files;
}

}  // namespace korvale
