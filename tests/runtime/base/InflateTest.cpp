#include "runtime/base/Inflate.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <stdexcept>

using namespace rt;

TEST(Inflate, unpacksAsMuchAsItMay) {
    const std::vector<std::uint8_t> plain(3000, 'x');
    uLongf size = compressBound(plain.size());
    std::vector<std::uint8_t> packed(size);
    ASSERT_EQ(compress(packed.data(), &size, plain.data(), plain.size()), Z_OK);
    packed.resize(size);
    EXPECT_EQ(inflated(packed), plain);
    EXPECT_EQ(inflated(packed, plain.size()), plain);
    EXPECT_THROW(inflated(packed, plain.size() - 1), std::runtime_error);
    packed.resize(size / 2);
    EXPECT_THROW(inflated(packed), std::runtime_error);
}
