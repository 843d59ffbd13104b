/*
 * Gives readable names to the text ids of functions, main menu groups and guides, so that a
 * mistyped name fails to compile, which a mistyped id would not. The ids are views of string
 * literals: they compare by content and stay valid for the whole run, so
 * GameDefine::taskFunction() can return them freely. Functions and groups share the XT form, while
 * guides start with GD.
 */
#pragma once

#include <string_view>

namespace korvale {

// Ids of the game's functions. moduleOpenConfig.xml has the name of each and the conditions under which it opens.
namespace functions {

using Id = std::string_view;

// Line-up and players.
inline constexpr Id bench = "XT00101";
inline constexpr Id tactics = "XT00103";
inline constexpr Id formationTraining = "XT00104";
inline constexpr Id playerLevels = "XT00105";
inline constexpr Id playerStars = "XT00106";
inline constexpr Id formations = "XT00110";
inline constexpr Id tacticsTraining = "XT00112";
// The buttons have ids of their own, apart from playerLevels and playerStars, so the two must not
// be used for each other.
inline constexpr Id levelButton = "XT00113";
inline constexpr Id starButton = "XT00114";
inline constexpr Id stageButton = "XT00115";
inline constexpr Id evolutionButton = "XT00116";
inline constexpr Id strengthening = "XT01801";  // of equipment
inline constexpr Id refining = "XT01802";
inline constexpr Id strengthenAll = "XT01803";

// Bag, stores, scouts.
inline constexpr Id playerPieces = "XT00205";
inline constexpr Id itemStore = "XT00302";
inline constexpr Id playerMarket = "XT00303";
// Ends in 00 like the groups below, as do recharge, superLeague and chat, so the ending doesn't
// tell a group from a function.
inline constexpr Id scouts = "XT00600";
inline constexpr Id scoutStore = "XT00601";
inline constexpr Id buyEuro = "XT01501";
inline constexpr Id buyEnergy = "XT01502";
inline constexpr Id buyStamina = "XT01503";
inline constexpr Id recharge = "XT00900";
inline constexpr Id vip = "XT00901";

// Matches.
inline constexpr Id career = "XT00401";
inline constexpr Id eliteCopies = "XT00402";
inline constexpr Id kingFeast = "XT00403";
inline constexpr Id peakDuel = "XT00404";
inline constexpr Id sponsorTalks = "XT00504";
inline constexpr Id ladder = "XT00505";
inline constexpr Id sponsors = "XT00506";
inline constexpr Id journey = "XT01901";  // through Asia
inline constexpr Id superLeague = "XT01600";
inline constexpr Id transfers = "XT01604";  // of the super league

// Others.
inline constexpr Id club = "XT00701";
inline constexpr Id chat = "XT01400";
inline constexpr Id mail = "XT00801";
inline constexpr Id settings = "XT00803";
inline constexpr Id friends = "XT00804";
inline constexpr Id dailySign = "XT00805";
inline constexpr Id dailyRank = "XT00806";
inline constexpr Id sevenDays = "XT00807";
inline constexpr Id ranks = "XT00990";
inline constexpr Id mainTasks = "XT01201";
inline constexpr Id dailyTasks = "XT01202";
inline constexpr Id achievements = "XT01203";
// One digit longer than the other ids: that of mainTasks with a 1 appended. Compare whole ids,
// since a test for the prefix XT01201 would match both.
inline constexpr Id takeAllMainTasks = "XT012011";
inline constexpr Id recycling = "XT01301";
inline constexpr Id collection = "XT01701";

// Entries of the main menu that combine several functions.
namespace groups {
inline constexpr Id lineup = "XT00100";
inline constexpr Id bag = "XT00200";
inline constexpr Id stores = "XT00300";
inline constexpr Id copies = "XT00400";
inline constexpr Id versus = "XT00500";
// Same name as functions::club but another id, XT00700 against XT00701. The name collection is
// doubled in the same way, so the qualifier groups:: decides which one is meant.
inline constexpr Id club = "XT00700";
inline constexpr Id activities = "XT01000";
inline constexpr Id tasks = "XT01200";
inline constexpr Id collection = "XT01700";
}  // namespace groups
}  // namespace functions

// Guides to features without a function id.
namespace guides {
inline constexpr std::string_view formations = "GD000201";
inline constexpr std::string_view tactics = "GD000301";
inline constexpr std::string_view league = "GD000401";
inline constexpr std::string_view journey = "GD000501";
}  // namespace guides
}  // namespace korvale
