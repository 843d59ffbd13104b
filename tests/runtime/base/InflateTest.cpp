/*
 * Compresses data with zlib and checks that it is restored, unless it is cut off or larger than
 * allowed.
 */
#include "runtime/base/Inflate.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <stdexcept>

using namespace rt;

TEST(Inflate, ThrowsAboveTheSizeLimitOrIfDamaged) {
    const std::vector<std::uint8_t> plain(3000, 'x');
    uLongf size = compressBound(plain.size());
    std::vector<std::uint8_t> compressed(size);
    ASSERT_EQ(compress(compressed.data(), &size, plain.data(), plain.size()), Z_OK);
    compressed.resize(size);
    EXPECT_EQ(inflated(compressed), plain);
    // The limit is inclusive: 3000 bytes pass with 3000 and fail with 2999.
    EXPECT_EQ(inflated(compressed, plain.size()), plain);
    EXPECT_THROW(inflated(compressed, plain.size() - 1), std::runtime_error);
    compressed.resize(size / 2);
    EXPECT_THROW(inflated(compressed), std::runtime_error);
}
