/*
 * Checks when a user may change the name for free, depending on the guide flags and on how the
 * last attempt ended.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/user/GuideFlags.h"
#include "data/user/UserData.h"

#include "account.pb.h"

#include <optional>

namespace korvale {
namespace {

using namespace std::chrono_literals;

struct RenameTest : ModelTest {
    BagData bags;
    UserData user;
    GuideFlags flags;
    std::optional<Outcome> end;

    void SetUp() override {
        ModelTest::SetUp();
        bags.gain(GoodsKind::Base, goods::Diamonds, 700);
    }
    // The flags come in two answers, the word and the string; both are sent here to complete the
    // loading.
    void flagsCome() {
        flags.request();
        serverSends<wire::OneTimeRspMsg>("msg: 2");
        serverSends<wire::UserGuideRspMsg>("guide_str: '0'");
    }
    void rename(const std::string& name) {
        end.reset();
        user.rename(name, [this](Outcome outcome) { end = outcome; });
    }
};

TEST_F(RenameTest, IsFreeOnlyIfTheFlagIsLoadedAndUnset) {
    EXPECT_FALSE(UserData::renamesFree()) << "the flags aren't loaded";
    flagsCome();
    EXPECT_TRUE(UserData::renamesFree());
    // A refusal proves that the name wasn't changed, so the free attempt remains. With no answer
    // within 10 seconds the result is unknown, and the attempt counts as used.
    rename("refused");
    serverSends<wire::UpdateUserNameRspMsg>("err_code: 9");
    EXPECT_EQ(end, Outcome::refusal(9));
    EXPECT_TRUE(UserData::renamesFree());

    rename("lost");
    pass(10s);
    EXPECT_TRUE(until([&] { return end.has_value(); }));
    EXPECT_EQ(end, Outcome::noAnswer());
    EXPECT_FALSE(UserData::renamesFree()) << "the server may have accepted the name";
}

}  // namespace
}  // namespace korvale
