/*
 * Checks that readLength() parses expressions whose W and H get their values from the size given
 * to of(), and throws for malformed ones.
 */
#include "runtime/skin/Length.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace rt;

TEST(Length, ParsesExpressionsAndRejectsInvalidOnes) {
    // For 100x40, H/2+8 is 20 + 8 = 28.
    const std::pair<const char*, float> rows[] = {{"W-42", 58},  {"H/2+8", 28}, {"(W-16)*0.5", 42},
                                                  {"2*-H", -80}, {"W/4*0", 0},  {"0*W", 0}};
    for (const auto& [text, length] : rows) EXPECT_EQ(readLength(text).of({100, 40}), length) << text;
    for (const char* wrong : {"", "W*H", "1/W", "W/0", "(1", "1 2"})
        EXPECT_THROW(readLength(wrong), std::runtime_error) << wrong;
}
