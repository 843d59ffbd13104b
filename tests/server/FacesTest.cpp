/*
 * Composes footballer portraits, goods icons and club crests from their picture paths and checks
 * the resulting SVG text by searching it, with no rendering. A picture path and a set of tables go
 * into compose, and the tests look in its elements text for part ids and fill colours. Tests on
 * made-up numbers pass small hand-written tables, while those that read the game's configuration
 * do so inside a callback given to Server().visit. Loops run over many numbers or whole tables, so
 * failure messages mostly carry the number or name concerned.
 */
#include "data/club/UnionInfo.h"
#include "data/club/UnionRules.h"
#include "data/squad/PlayerLook.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/squad/ManualConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "server/Server.h"
#include "server/pictures/Pictures.h"
#include "server/world/Kits.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace korvale;
using namespace korvale::server;

namespace {

// The tables hold just this one footballer, filed under the same number that the path names, so
// the result depends only on the arguments.
std::string drawn(int number, const Footballer& player = {}, const ClubKits& kits = {}) {
    const std::string name = std::to_string(number);
    return compose("imgAssets/player/" + name + ".png", {.footballers = {{name, player}}, .kits = kits}).elements;
}

// The closing quote is part of the search, so "hair.long" does not match a longer id that starts
// the same way. With a colour, fill must directly follow the reference: "kit.hoops" and "#E9D9A6"
// give '#kit.hoops' fill='#E9D9A6'.
bool uses(const std::string& drawing, const std::string& part, const std::string& colour = "") {
    return drawing.find("'#" + part + "'" + (colour.empty() ? "" : " fill='" + colour + "'")) != std::string::npos;
}

// The ids of all parts that a drawing uses.
std::vector<std::string> partsOf(const std::string& drawing) {
    std::vector<std::string> parts;
    // Parts are referred to in two forms, as href='#id' and as url(#id). The result lists all of
    // the first form before the second and keeps duplicates.
    for (const std::string_view before : {"href='#", "url(#"})
        for (std::size_t at = drawing.find(before); at != std::string::npos; at = drawing.find(before, at + 1)) {
            const std::size_t from = at + before.size();
            // The id ends at a quote or a bracket, whichever comes first, which serves both forms:
            // href='#ball' gives ball.
            parts.push_back(drawing.substr(from, drawing.find_first_of("')", from) - from));
        }
    return parts;
}

}  // namespace

TEST(Faces, UseOnlyExistingParts) {
    const pictures::SvgParts library(Server::Options{}.root / "art/library");
    std::set<std::string> missing;
    // 3000 is a multiple of 120, the least common multiple of 6, 5 and 40, so every combination of
    // remainders that can occur does so 25 times.
    for (int number = 0; number < 3000; ++number)
        for (const std::string& part : partsOf(drawn(number, {number % 6, number % 5, number % 40})))
            if (!library.has(part)) missing.insert(part);
    // Comparing with an empty set makes one failure print all missing ids at once.
    EXPECT_EQ(missing, std::set<std::string>());
}

TEST(Goods, IconsUseOnlyExistingParts) {
    const pictures::SvgParts library(Server::Options{}.root / "art/library");
    std::set<std::string> missing;
    // Generic because the tables hold different types; an entry needs only iconUrl().
    const auto check = [&](const auto& table) {
        for (const auto& goods : table)
            for (const std::string& part : partsOf(compose(goods.iconUrl(), {}).elements))
                if (!library.has(part)) missing.insert(part);
    };
    Server().visit([&](Game&) {  // the server loads the game tables
        check(ItemConfig::instance().items());
        check(EquipConfig::instance().equips());
        check(AdCardConfig::instance().getAdCards());
        check(AdCardConfig::instance().getAdChips());
        check(PlayerConfig::instance().players());  // also the experience cards
    });
    EXPECT_EQ(missing, std::set<std::string>());
}

TEST(Goods, DifferentItemsHaveDifferentPictures) {
    Server().visit([](Game&) {
        std::map<std::string, std::string> names;
        for (const ItemConfigInfo& item : ItemConfig::instance().items()) {
            // Icons are compared as text, so a longer one such as "20071" falls in this range too.
            const bool isCup = item.icon >= "2005" && item.icon < "2009";  // the countries share second to fourth cups
            if (isCup) continue;
            // The picture is the key. On a repeat, emplace keeps the first entry, so other->second
            // names the earlier item with the same picture.
            const auto [other, isNew] = names.emplace(compose(item.iconUrl(), {}).elements, item.name);
            EXPECT_TRUE(isNew) << item.name << " looks like " << other->second;
        }
    });
}

TEST(Goods, KitsHaveTheColoursThatAreWorn) {
    Server().visit([](Game&) {
        for (const ItemConfigInfo& item : ItemConfig::instance().items()) {
            // For the items that remain, srcID is the key into the cloth table.
            if (!item.itemSonType()) continue;
            const PlayerClothVo& kit = PlayerClothConfig::instance().getCloth(item.srcID);
            const std::string picture = compose(item.iconUrl(), {}).elements;
            // The format pads to six capital digits: 0x0F7C8C becomes #0F7C8C, not #F7C8C. The
            // text search is case-sensitive, so this must match the drawing's spelling.
            EXPECT_TRUE(uses(picture, "kit.shirt.2", fmt::format("#{:06X}", kit.clothColor))) << item.name;
            // The stripe colour may sit on any part, so only its presence is checked.
            EXPECT_NE(picture.find(fmt::format("#{:06X}", kit.stripeColor)), std::string::npos) << item.name;
        }
    });
}

TEST(Faces, ShirtsHaveTheColoursOfTheClubCrest) {
    const ClubKits kits{{"9902", {"#0F7C8C", "#E9D9A6", 3}}, {"9905", {"#3A4048", "#E35B2C", 1}}};
    for (int club = 9901; club < 9920; ++club) {
        const std::string name = std::to_string(club);
        const std::string crest = compose("imgAssets/player/userIcon/" + name + ".png", {{}, kits}).elements;
        // Skips the six characters of fill=' to reach the ground's colour, which is seven
        // characters long, such as #0F7C8C.
        const std::size_t ground = crest.find("fill='", crest.find("#crest.ground")) + 6;
        const std::string first = crest.substr(ground, 7);
        const auto kit = kits.find(name);
        // Just 9902 and 9905 have a kit here. For the other clubs the crest's own ground colour is
        // what the shirts below must match.
        EXPECT_TRUE(kit == kits.end() || kit->second.shirt == first) << club << ' ' << first;
        for (const int player : {1001, 1002, 1003})
            EXPECT_TRUE(uses(drawn(player, {1, 1, club}, kits), "pose.level", first)) << club << ' ' << first;
    }
    EXPECT_TRUE(uses(drawn(1001, {1, 1, 9902}, kits), "kit.hoops", "#E9D9A6"));
    // Searching for the bare prefix rules out every kit part, whatever its pattern.
    EXPECT_EQ(drawn(1001, {1, 1, 9905}, kits).find("#kit."), std::string::npos);
}

TEST(Crests, HaveTheColoursOfTheKitsAndDifferWithinAScreen) {
    Server().visit([&](Game&) {  // the server loads the game tables
        const PictureTables tables = copyPictureTables();
        // The name field differs from type to type, so the caller passes it as a member pointer.
        const auto check = [&](const auto& clubs, auto name) {
            // A new set for each call: crests must differ within one table or one league, but may
            // recur in another.
            std::set<std::string> crests;
            for (const auto& club : clubs) {
                SCOPED_TRACE(club.*name);
                // The kit is found through the club's name but the crest through its icon, so this
                // ties the two together.
                const PlayerClothVo& kit = PlayerClothConfig::instance().getCloth(kitOfClub(club.*name));
                const std::string crest = compose(fmt::format("imgAssets/club/{}.png", club.icon), tables).elements;
                EXPECT_TRUE(uses(crest, "crest.ground", fmt::format("#{:06X}", kit.clothColor)));
                EXPECT_NE(crest.find(fmt::format("'#{:06X}'", kit.stripeColor)), std::string::npos);
                EXPECT_TRUE(crests.insert(crest).second);
            }
        };
        check(ManualConfig::instance().manuals(), &ManualVo::name);
        for (const LeagueVo& league : LeagueConfig::instance().leagues()) check(league.clubs, &LeagueClubVo::clubName);
        check(ExcellentConfig::instance().getExcellents(), &ExcellentClubVo::name);
        check(KingConfig::instance().getKingClubs(), &KingClubVo::name);
        check(TopBattleConfig::instance().topClubs(), &TopBattleClubVo::name);
        check(EquipmentMatchConfig::instance().getMatches(), &EquipmentMatchVo::name);
        check(AdCardMatchConfig::instance().getAdCardMatches(), &AdCardMatchVo::adCardName);
    });
}

TEST(Crests, EmblemsToChooseDiffer) {
    std::set<std::string> crests;
    for (int icon = 0; icon < UnionRules::emblems; ++icon)
        EXPECT_TRUE(crests.insert(compose(UnionInfo::getIconUrl(icon), {}).elements).second) << icon;
}

TEST(Crests, GoldenKitsNeverHaveAGoldenSign) {
    // Only the club number changes between rounds; the kit stays the same, with #F0C34A as its
    // second colour.
    for (int club = 101; club < 180; ++club) {
        const std::string name = std::to_string(club);
        const std::string crest =
            compose("imgAssets/club/" + name + ".png", {{}, {{name, {"#8E1B2E", "#F0C34A", 4}}}}).elements;
        EXPECT_TRUE(uses(crest, "ball") && !uses(crest, "crest.stripes")) << club;
    }
}

TEST(Faces, SignedPlayerLaughsInTheUsersShirt) {
    const PictureTables tables{{{"1001", {1, 1, 9901}}, {"1002", {1, 1, 9905}}}, {{"9901", {"#1F4FB2", "#F2F4F8", 2}}}};
    const std::string usual = compose("imgAssets/player/big/1001.png", tables).elements;
    const std::string signed_ = compose("imgAssets/player/mood/laugh.7/1001.png", tables).elements;
    // This green is in neither table entry, so the shirt cannot have come from the player's own
    // club, whose colour is #1F4FB2.
    EXPECT_TRUE(uses(signed_, "pose.level", "#0E6E46"));
    EXPECT_TRUE(uses(signed_, "eye.shut"));
    // Six characters of prefix plus two of the id, enough to tell whether both pictures have the
    // same head.
    const auto headOf = [](const std::string& face) { return face.substr(face.find("#head."), 8); };
    EXPECT_EQ(headOf(signed_), headOf(usual));

    // Players of other clubs get the same shirt.
    const auto shirtOf = [](const std::string& face) {
        std::vector<std::string> parts = partsOf(face);
        // Keeps the order and repeats of the remaining parts, so the comparison covers these too,
        // but not colours.
        std::erase_if(
            parts, [](const std::string& part) { return !part.starts_with("kit.") && !part.starts_with("collar."); });
        return parts;
    };
    EXPECT_EQ(shirtOf(signed_), shirtOf(compose("imgAssets/player/mood/laugh.7/1002.png", tables).elements));
}

TEST(Faces, HairColourCutAndBeardMatch) {
    const std::string grey = "#6E747B", palest = "#F0DDA6";
    for (int number = 0; number < 3000; ++number) {
        const std::string face = drawn(number);
        const bool bearded = uses(face, "beard.full") || uses(face, "beard.goatee") || uses(face, "beard.long");
        const bool isLong = uses(face, "hair.long") || uses(face, "hair.locks");
        // The colour is sought anywhere in the face, not just on the hair.
        const bool isPalest = face.find(palest) != std::string::npos;
        EXPECT_FALSE(isLong && !bearded) << number;
        EXPECT_FALSE(isPalest && bearded) << number;
        // Cuts missing from this list may be grey.
        for (const char* cut : {"quiff", "afro", "long", "bun", "hawk", "fringe", "locks"})
            EXPECT_FALSE(uses(face, std::string("hair.") + cut, grey)) << number;
    }
}

TEST(Faces, PortraitsMatchTheFoundingScene) {
    // Keyed by the player's id in the configuration, not by portrait number. An empty beard means
    // that the face has none.
    const struct {
        int star;
        const char *skin, *hair, *colour, *beard;
    } founding[] = {{993002, "#A96E48", "hair.crop", "#17110F", ""},
                    {993003, "#D39A6C", "hair.curls", "#17110F", ""},
                    {993004, "#F6CFAE", "hair.quiff", "#E0B050", ""},
                    {993005, "#EBB78F", "hair.long", "#5E3A22", "beard.full"},
                    {993006, "#D39A6C", "hair.side", "#17110F", "beard.full"}};
    Server().visit([&](Game&) {  // the server loads the game tables
        for (const auto& player : founding) {
            // The icon must be numeric, as drawn builds the path from a number.
            const std::string face = drawn(std::stoi(PlayerConfig::instance().getPlayerConfig(player.star)->icon));
            EXPECT_TRUE(uses(face, player.hair, player.colour)) << player.star;
            EXPECT_NE(face.find(player.skin), std::string::npos) << player.star;
            // With an empty beard the right side is false, so no beard part of any kind may
            // appear.
            EXPECT_EQ(face.find("#beard.") != std::string::npos, *player.beard && uses(face, player.beard))
                << player.star;
        }
    });
}

TEST(Faces, BaldPortraitsMatchThePitchModel) {
    // Holds in both directions: style 0 must be drawn bald, and no other style may be. Both sides
    // start from the same number.
    for (int number = 0; number < 300; ++number)
        EXPECT_EQ(uses(drawn(number), "hair.bald"), PlayerLook::of(std::to_string(number)).hairStyle == 0) << number;
}
