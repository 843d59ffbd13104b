/*
 * Builds the eleven players of a team from a formation and a list of ids, and picks the colours
 * that tell two teams apart. Position codes, shirt numbers and the given players are matched by
 * slot index alone, so the caller must list the players in the formation's order. createTeam gives
 * both sides the same pale colour, so assignMatchColours has to run once both teams exist.
 */
#include "data/match/MatchTeam.h"

#include "data/Entries.h"
#include "data/squad/PlayerLook.h"
#include "data/tables/squad/PlayerConfig.h"

#include <cmath>
#include <cstdlib>
#include <map>
#include <utility>

namespace korvale {
namespace {

constexpr std::array<int, teamSlots> shirtNumbers{1, 5, 12, 14, 15, 10, 8, 13, 2, 22, 11};
constexpr int minColourDifference = 100;  // colours are similar if every channel differs by less

using Codes = std::array<std::string_view, teamSlots>;

// Slot order matters: one index picks the code, the shirt number and the player. The keeper is
// last except in 361, where he is first, so find him by his code and not by index.
const std::map<std::int32_t, Codes> slotsOf{
    {343, {"LWB", "CFC", "RWB", "LM", "DML", "DMR", "RM", "LBB", "CBC", "RBB", "GK"}},
    {352, {"CFL", "CFR", "LM", "DML", "AMC", "DMR", "RM", "LBB", "CBC", "RBB", "GK"}},
    {361, {"GK", "LBB", "CBC", "RBB", "DML", "DMR", "LM", "RM", "AML", "AMR", "CFC"}},
    {433, {"LWB", "CFC", "RWB", "CML", "AMC", "CMR", "LBF", "CBL", "CBR", "RBF", "GK"}},
    {442, {"CFL", "CFR", "LM", "CML", "CMR", "RM", "LBF", "CBL", "CBR", "RBF", "GK"}},
    {451, {"CFC", "LM", "DML", "AMC", "DMR", "RM", "LBB", "CBL", "CBR", "RBB", "GK"}},
    {532, {"CFL", "CFR", "LM", "CMC", "RM", "LBF", "CBL", "CBC", "CBR", "RBF", "GK"}},
    {541, {"CFC", "LM", "CML", "CMR", "RM", "LBF", "CBL", "CBC", "CBR", "RBF", "GK"}}};

std::array<int, 3> channels(std::uint32_t colour) {
    return {int(colour >> 16 & 255), int(colour >> 8 & 255), int(colour & 255)};
}

// One channel is enough to tell two colours apart: 0xFF0000 and 0x9C0000 are alike (255 - 156 =
// 99), 0xFF0000 and 0x9B0000 are not (100).
bool alike(std::uint32_t one, std::uint32_t other) {
    const auto a = channels(one), b = channels(other);
    for (std::size_t i = 0; i < 3; ++i)
        if (std::abs(a[i] - b[i]) >= minColourDifference) return false;
    return true;
}

}  // namespace

const Codes* FormationConst::slots(std::int32_t formationId) {
    const auto at = slotsOf.find(formationId);
    return at == slotsOf.end() ? nullptr : &at->second;
}

void MatchTeamData::setColor(std::uint32_t color) {
    color_ = color;
    const auto [red, green, blue] = channels(color);
    // Weighted brightness decides the text: 0xE8E8E8 gives about 232, so black; 0xFF0000 gives 53,
    // so white.
    textColor_ = int(0.21 * red + 0.72 * green + 0.07 * blue) > 128 ? 0x000000 : 0xFFFFFF;
}

std::uint32_t MatchTeamData::contrastColor(std::uint32_t reference, std::uint32_t candidate) {
    if (!alike(reference, candidate)) return candidate;
    std::uint32_t other = 0;
    // The mask keeps a channel of 0 at 0; unmasked, 256 would spill into the channel to its left.
    // 0xE8E8E8 becomes 0x181818, as 256 - 232 = 24.
    for (const int channel : channels(candidate)) other = other << 8 | std::uint32_t((256 - channel) & 255);
    return other;
}

MatchTeamData MatchTeamFactory::createTeam(int teamId, std::int32_t formationId, std::string name, std::string logoKey,
                                           std::span<const MatchPlayerId> players, Options options) {
    const Codes* codes = FormationConst::slots(formationId);
    // Checked before the loop indexes the players. Players beyond the eleventh are ignored.
    if (!codes || players.size() < codes->size()) throw BadEntry("unknown formation or incomplete team");
    MatchTeamData team;
    team.teamId = teamId;
    team.formationId = formationId;
    team.teamName = std::move(name);
    team.logoKey = std::move(logoKey);
    team.setColor(0xE8E8E8);
    team.kit = PlayerClothConfig::instance().getCloth(options.clothId, teamId == side::Home);
    for (std::size_t i = 0; i < codes->size(); ++i) {
        MatchPlayerData player;
        player.teamId = teamId;
        player.position = (*codes)[i];
        player.teamPlayerNo = shirtNumbers[i];
        introduce(player, players[i], options.fromPlayerConfig);
        team.players.push_back(std::move(player));
    }
    return team;
}

// An id that PlayerConfig lacks returns early, and the place keeps its former name, grade and
// looks. For an unknown NPC the looks are still derived, from the icon that the place already
// holds.
void MatchTeamFactory::introduce(MatchPlayerData& player, const MatchPlayerId& id, bool fromPlayerConfig) {
    player.playerId = id.playerId;
    if (fromPlayerConfig) {
        const PlayerConfigInfo* row = PlayerConfig::instance().getPlayerConfig(id.playerId);
        if (!row) return;
        player.name = row->name;
        player.icon = row->icon;
        player.credits = quality::shown(row->quality, id.evolve);
    } else if (const NpcPlayerVo* row = NpcPlayerConfig::instance().getNpcPlayer(id.playerId)) {
        player.name = row->name;
        player.icon = row->icon;
        player.credits = row->quality;
    }
    const PlayerLook look = PlayerLook::of(player.icon);
    player.color = look.skin;
    player.hairStyle = look.hairStyle;
    player.hairColor = look.hairColour;
}

// Only the away side changes. With both at 0xE8E8E8, it turns 0x181818 with white text.
void KitColorManager::assignMatchColours(const MatchTeamData& home, MatchTeamData& away) {
    away.setColor(MatchTeamData::contrastColor(home.color(), away.color()));
}

}  // namespace korvale
