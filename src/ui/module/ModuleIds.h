/*
 * Names the game's screens as compile-time constants and ties some of them to the type of data
 * they are opened with. An id holds just a string view and converts to it, so the untyped methods
 * of ModuleManager take it as a plain name. The typed overloads of open() and switchTo() deduce
 * Data from the id, convert the argument to it and pass it on as a std::any. Ids with the default
 * void don't match these overloads, because a parameter can't have the type void.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace korvale {

struct PlayerInfo;
// The fixed underlying type makes the enum usable here without its enumerators. It must match the
// one in the full definition, or the code doesn't compile.
enum class ActivityType : std::int32_t;

// The id of a screen: its name, and the type of the data that it can be opened with.
template <class Data = void>
struct ModuleId {
    // Doesn't own its characters. The constants below point to string literals, which live as long
    // as the program; a temporary string would leave the view dangling.
    std::string_view name;
    constexpr operator std::string_view() const { return name; }
    // As a friend that isn't a template of its own, it lets the left side convert, so a
    // std::string can be compared directly with an id.
    friend constexpr bool operator==(std::string_view a, const ModuleId& b) { return a == b.name; }
};

// Opens the details of a footballer of the player table.
struct PlayerDetails {
    // Not explicit, so a bare number is enough: open(ModuleIds::PlayerDetailModule, 1203) passes
    // id 1203 with keys unset.
    PlayerDetails(std::int32_t id, std::optional<std::vector<std::int32_t>> keys = {})
        : id(id), keys(std::move(keys)) {}

    std::int32_t id;
    std::optional<std::vector<std::int32_t>> keys;  // players that count as owned in the bonds; default: the user's
};

// The ids of all screens: ModuleManager::instance().open(ModuleIds::BagModule). gameconfig.xml defines their classes,
// skins and bundles.
struct ModuleIds {
    using Id = ModuleId<>;

    // Each string must be an id that GameConfigManager::module() finds; otherwise open() ends in a
    // message to the user.
    static constexpr Id LoginModule{"LoginModule"};
    static constexpr Id MainModule{"MainModule"};
    static constexpr Id HomeUserInfoBarModule{"HomeUserInfoBarModule"};
    static constexpr Id UserInfoOtherBarModule{"UserInfoOtherBarModule"};
    static constexpr Id LineupModule{"LineupModule"};
    static constexpr Id LineupFightModule{"LineupFightModule"};
    static constexpr Id LineupUpgradeModule{"LineupUpgradeModule"};
    static constexpr Id LineupTactics{"LineupTactics"};
    static constexpr Id CopyModule{"CopyModule"};
    static constexpr Id RoleCreateModule{"RoleCreateModule"};
    static constexpr Id PlayerListModule{"PlayerListModule"};
    static constexpr Id BenchPlayerModule{"BenchPlayerModule"};
    static constexpr Id BagModule{"BagModule"};
    static constexpr ModuleId<ActivityType> ActivityModule{"ActivityModule"};
    static constexpr Id ScoutModule{"ScoutModule"};
    static constexpr Id ScoutStoreModule{"ScoutStoreModule"};
    static constexpr Id StoreModule{"StoreModule"};
    static constexpr Id PVPModule{"PVPModule"};
    static constexpr Id PVPRobModule{"PVPRobModule"};
    static constexpr Id PVPRobViewLogModule{"PVPRobViewLogModule"};
    static constexpr Id DailySignModule{"DailySignModule"};
    static constexpr Id SevenDayModule{"SevenDayModule"};
    static constexpr Id FriendModule{"FriendModule"};
    static constexpr Id MailModule{"MailModule"};
    static constexpr Id MessageModule{"MessageModule"};
    static constexpr Id SettingModule{"SettingModule"};
    static constexpr Id DailyRankModule{"DailyRankModule"};
    static constexpr Id SelfUserInfoModule{"SelfUserInfoModule"};
    static constexpr ModuleId<std::int32_t> OtherUserInfoModule{"OtherUserInfoModule"};
    // The pointer travels inside the std::any, so the player's data stays alive while the screen's
    // bundle is loading.
    static constexpr ModuleId<std::shared_ptr<PlayerInfo>> OtherPlayerInfoModule{"OtherPlayerInfoModule"};
    static constexpr Id QuickBuyEuroModule{"QuickBuyEuroModule"};
    static constexpr Id QuickBuyStaminaModule{"QuickBuyStaminaModule"};
    static constexpr Id QuickBuyEnergyModule{"QuickBuyEnergyModule"};
    static constexpr Id RechargeModule{"RechargeModule"};
    static constexpr Id VIPModule{"VIPModule"};
    static constexpr Id TaskModule{"TaskModule"};
    static constexpr Id UnionModule{"UnionModule"};
    static constexpr Id UnionFightModule{"UnionFightModule"};
    static constexpr Id UnionDonateModule{"UnionDonateModule"};
    static constexpr Id UnionStoreModule{"UnionStoreModule"};
    static constexpr Id UnionTaskModule{"UnionTaskModule"};
    static constexpr Id PokedexModule{"PokedexModule"};
    static constexpr Id GetherModule{"GetherModule"};
    static constexpr Id RecoveryModule{"RecoveryModule"};
    // The string, not the constant's name, is the key in the configuration. The two differ here
    // and in some of the constants below, e.g. SuperRankModule is "SuperRank".
    static constexpr Id SuperLeagueModule{"SuperLeague"};
    static constexpr ModuleId<bool> SuperRankModule{"SuperRank"};  // true: national league
    static constexpr Id SuperLeagueHonorModule{"SuperLeagueHonor"};
    static constexpr Id SuperLeagueAdjustModule{"SuperLeagueAdjustModule"};
    static constexpr Id SuperLeagueCompareModule{"SuperLeagueCompare"};
    static constexpr Id SuperLeagueCourseModule{"SuperLeagueCourse"};
    static constexpr Id SuperLeagueOutCourseModule{"SuperLeagueOutCourse"};
    // A string literal converts to bool, so open(LimitTimeMasterModule, "MainModule") passes true
    // as data. A return module must be the third argument.
    static constexpr ModuleId<bool> LimitTimeMasterModule{"LimitTimeMasterModule"};
    static constexpr Id SuperLeagueTransfeModule{"SuperLeagueTransfeModule"};
    // The id of a player in the catalogue.
    static constexpr ModuleId<PlayerDetails> PlayerDetailModule{"PlayerDetailModule"};
    static constexpr Id AFCModule{"AFCModule"};

    // These have no screens: MoreModule is a menu of the main screen, the others are reserved.
    static constexpr Id MoreModule{"MoreModule"};
    static constexpr Id PlayerModule{"PlayerModule"};
    static constexpr Id ResultModule{"ResultModule"};
};

}  // namespace korvale
