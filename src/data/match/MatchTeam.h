#pragma once

#include "data/match/Measures.h"
#include "data/tables/squad/ManualConfig.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The sides of a match. The home side attacks towards positive x.
namespace side {
inline constexpr int Home = -1, Away = 1;
}

namespace FormationConst {
inline constexpr std::string_view keeper = "GK";
// The position codes ("CFL") of a formation's eleven slots; null if the formation is unknown.
const std::array<std::string_view, teamSlots>* slots(std::int32_t formationId);
}  // namespace FormationConst

// A player as shown in a match.
struct MatchPlayerData {
    static constexpr std::array<std::uint32_t, 4> SKIN_COLOR{0x998675, 0xEDD5BC, 0x584C41, 0x998675};

    std::string name;
    int teamId = side::Home;
    std::int32_t playerId = 0;  // see PlayerConfig or, for bot clubs, NpcPlayerConfig
    std::string position;       // position code, e.g. "CFL"
    int color = 1;              // skin colour
    int hairStyle = 1;          // 0: none, 1: short, 2: full
    int hairColor = 1;          // 1: black, 2: brown, 3: blond, else red
    int teamPlayerNo = 0;       // shirt number
    int credits = 0;            // grade
    std::string icon;           // portrait

    bool isKeeper() const { return position == FormationConst::keeper; }
};

// One team in a match.
struct MatchTeamData {
    int teamId = side::Home;
    std::string teamName;
    std::int32_t formationId = 442;
    std::string logoKey;  // path of the club badge
    PlayerClothVo kit;
    std::vector<MatchPlayerData> players;  // eleven, in slot order

    std::uint32_t color() const { return color_; }  // of its markers and boots
    std::uint32_t textColor() const { return textColor_; }
    void setColor(std::uint32_t color);

    // Returns the candidate, or its inverse if it is too similar to the reference.
    static std::uint32_t contrastColor(std::uint32_t reference, std::uint32_t candidate);

private:
    std::uint32_t color_ = 0xFFFFFF, textColor_ = 0;
};

// A player's id and how far he has evolved.
struct MatchPlayerId {
    std::int32_t playerId = 0, evolve = 0;
};

// Creates the teams of a match from the configuration tables.
struct MatchTeamFactory {
    struct Options {
        bool fromPlayerConfig = true;  // otherwise from NpcPlayerConfig, the players of bot clubs
        std::int32_t clothId = -1;     // -1: the club's own kit
    };
    // Throws BadEntry for an unknown formation or fewer than eleven players. Players with an unknown id have no name.
    static MatchTeamData createTeam(int teamId, std::int32_t formationId, std::string name, std::string logoKey,
                                    std::span<const MatchPlayerId> players, Options options);
    // Fills a slot with a player: name, grade and looks.
    static void introduce(MatchPlayerData& place, const MatchPlayerId& id, bool fromPlayerConfig = true);
};

// Chooses colours that distinguish the two teams.
struct KitColorManager {
    static constexpr std::uint32_t homeKeeperColor = 0x999999;  // of the goalkeepers' boots
    static void assignMatchColours(const MatchTeamData& home, MatchTeamData& away);
};

}  // namespace korvale
