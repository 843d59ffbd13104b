/*
 * Checks Base64 in both directions, with each padding length, and that malformed text gives no
 * result.
 */
#include "runtime/base/Base64.h"

#include <gtest/gtest.h>

using namespace rt;

TEST(Base64, EncodesAndDecodes) {
    // The last row states its length because the bytes begin with NUL.
    const std::pair<std::string, std::string> rows[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"球", "55CD"}, {std::string("\0\xFF", 2), "AP8="}};
    for (const auto& [bytes, text] : rows) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    for (const char* invalid : {"Zg", "Zg=", "Z!==", "Zm9v\n"}) EXPECT_FALSE(fromBase64(invalid)) << invalid;
}
