/*
 * Checks the conversion of UTF-8 to UTF-16 with unusual input.
 */
#include "runtime/base/Utf8.h"

#include <gtest/gtest.h>

using namespace std::string_view_literals;

TEST(Utf8, UnitsKeepNulAndUnpairedSurrogates) {
    // ED A0 81 encodes the lone surrogate D801, which is kept; FF is invalid and becomes FFFD.
    EXPECT_EQ(rt::utf8::units("a\0中😀\xED\xA0\x81\xFF"sv), u"a\0\u4E2D\xD83D\xDE00\xD801\uFFFD"sv);
}
