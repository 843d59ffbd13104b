/*
 * Checks the lowest opening level of a set of functions, and the level tips.
 */
#include "data/tables/Load.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(ModuleOpenConfig, ReadsTheLevelsOfFunctions) {
    ModuleOpenConfig config;
    load(&ModuleOpenConfig::loadTable, "items", "<i id='XT00600' level='10'/><i id='XT00505' level='4'/>");
    load(&ModuleOpenConfig::loadLevelTips, "items", "<i level='10' moduleId0='XT00505' moduleId1='XT00600'/>");
    EXPECT_EQ(config.getMinOpenLevel({}), -1);
    // The lowest level of the set wins. An unknown id counts as level 0, and an empty set gives
    // -1.
    EXPECT_EQ(config.getMinOpenLevel({"XT00600", "XT00505"}), 4);
    EXPECT_EQ(config.getMinOpenLevel({"XT00600", "XT99999"}), 0);
    EXPECT_THROW(config.getLevelTipIds(11), std::out_of_range);
}

}  // namespace
}  // namespace korvale
