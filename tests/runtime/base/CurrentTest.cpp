/*
 * Checks which of several living instances of a service counts as the current one.
 */
#include "runtime/base/Current.h"

#include <gtest/gtest.h>

#include <memory>

namespace rt {
namespace {

struct Service : Current<Service> {};

TEST(Current, DestroyingAnOlderInstanceKeepsTheNewestCurrent) {
    auto service = std::make_unique<Service>();
    // The new instance is built before the old one is destroyed, so the old destructor must not
    // clear the newer entry.
    service = std::make_unique<Service>();
    ASSERT_TRUE(Service::exists());
    EXPECT_EQ(&Service::current(), service.get());
    {
        Service inner;
        EXPECT_EQ(&Service::current(), &inner);
        service.reset();
        EXPECT_EQ(&Service::current(), &inner);
    }
    EXPECT_FALSE(Service::exists());
    EXPECT_THROW(Service::current(), std::logic_error);
}

}  // namespace
}  // namespace rt
