/*
 * Checks how readPrivileges() turns lines with font tags into rows of heading, text, number and
 * unit.
 */
#include "modules/money/Privileges.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(Privileges, AreSplitAtTheColouredNumber) {
    // A coloured start sets the heading for its own and later lines. Blank lines give no row, and
    // an unfinished tag stays text.
    const std::vector<Privilege> expected{{"体力", "每天可购买体力", "9", "次"},
                                          {"特权", "代言谈判可以扫荡", "", ""},
                                          {"特权", "每天另有", "3", "件"},
                                          {"特权", "没有颜色", "", ""},
                                          {"特权", "断了 <font", "", ""}};
    EXPECT_EQ(readPrivileges("每天可购买体力<font color='#FBE102'>9</font>次\n"
                             "<font color='#FBE102'>特权</font> 代言谈判可以扫荡\n\n"
                             "每天另有<font color='#FBE102'>3</font>件\n没有颜色\n断了 <font"),
              expected);
    EXPECT_TRUE(readPrivileges("").empty());
}
