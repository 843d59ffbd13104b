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

// The sides of a match: home attacks towards positive x.
namespace side {
inline constexpr int Home = -1, Away = 1;
}

namespace FormationConst {
inline constexpr std::string_view keeper = "GK";
// The position codes ("CFL") of a formation's eleven slots; null for an unknown one.
const std::array<std::string_view, teamSlots>* slots(std::int32_t formationId);
}  // namespace FormationConst

// A player as a match shows him.
struct MatchPlayerData {
    static constexpr std::array<std::uint32_t, 4> SKIN_COLOR{0x998675, 0xEDD5BC, 0x584C41, 0x998675};

    std::string name;
    int teamId = side::Home;
    std::int32_t playerId = 0;  // by the player table, or by that of the computer's clubs
    std::string position;       // "CFL"
    int color = 1;              // of his skin
    int hairStyle = 1;          // 0: none, 1: short, 2: full
    int hairColor = 1;          // 1 black, 2 brown, 3 blond, else red
    int teamPlayerNo = 0;       // on his shirt
    int credits = 0;            // his grade
    std::string icon;           // of his portrait

    bool isKeeper() const { return position == FormationConst::keeper; }
};

// One side of a match.
struct MatchTeamData {
    int teamId = side::Home;
    std::string teamName;
    std::int32_t formationId = 442;
    std::string logoKey;  // the path of its badge
    PlayerClothVo kit;
    std::vector<MatchPlayerData> players;  // eleven, in slot order

    std::uint32_t color() const { return color_; }  // of its counters and boots
    std::uint32_t textColor() const { return textColor_; }
    void setColor(std::uint32_t color);

    // The candidate, or its opposite where it can't be told from the reference.
    static std::uint32_t contrastColor(std::uint32_t reference, std::uint32_t candidate);

private:
    std::uint32_t color_ = 0xFFFFFF, textColor_ = 0;
};

// A footballer who plays, and whether he has been evolved.
struct MatchPlayerId {
    std::int32_t playerId = 0, evolve = 0;
};

// The maker of a match's teams, from the tables.
struct MatchTeamFactory {
    struct Options {
        bool fromPlayerConfig = true;  // else from the table of the computer's clubs
        std::int32_t clothId = -1;     // the club's own kit
    };
    // Throws BadEntry for an unknown formation or fewer than eleven players; one whom no table knows has no name.
    static MatchTeamData createTeam(int teamId, std::int32_t formationId, std::string name, std::string logoKey,
                                    std::span<const MatchPlayerId> players, Options options);
    // Gives a place in the team to another man: his name, his grade and his looks.
    static void introduce(MatchPlayerData& place, const MatchPlayerId& id, bool fromPlayerConfig = true);
};

// The colours of both kits, which must tell the teams apart.
struct KitColorManager {
    static constexpr std::uint32_t homeKeeperColor = 0x999999;  // of the goalkeepers' boots
    static void assignMatchColours(const MatchTeamData& home, MatchTeamData& away);
};

}  // namespace korvale
