/*
 * Loads a few records of functions and looks up the screen that contains each one and the screen
 * that shows it alone.
 */
#include "data/tables/Load.h"
#include "ui/util/SystemOpenUtil.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(SystemOpenUtil, FindsTheScreenOfAFunction) {
    GameTables tables;
    load(&ModuleOpenConfig::loadTable, "items",
         "<i id='XT00105' moduleId='XT00100' tabId='2'/><i id='XT00601' moduleId='XT00600'/>"
         "<i id='XT01301' moduleId='XT01300'/><i id='XT01802' moduleId='XT01800'/>");
    // The two lookups are independent: a function may have both screens, one of them or neither. A
    // missing record does not prevent an answer, and XT01802 shows that a record does not
    // guarantee one.
    const struct {
        const char *function, *screen, *alone;
    } cases[] = {{"XT00105", "LineupModule", ""},
                 {"XT00601", "ScoutModule", "ScoutStoreModule"},
                 {"XT01301", "RecoveryModule", "RecoveryModule"},
                 {"XT00200", "BagModule", "BagModule"},  // without a record
                 {"XT00104", "", "LineupUpgradeModule"},
                 {"XT01802", "", ""}};
    for (const auto& c : cases) {
        EXPECT_EQ(SystemOpenUtil::moduleIdOf(c.function), c.screen) << c.function;
        EXPECT_EQ(SystemOpenUtil::childModuleId(c.function), c.alone) << c.function;
    }
}
