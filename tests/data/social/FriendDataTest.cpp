/*
 * Checks that the friend model follows the server's messages. Tests feed protobuf text to
 * serverSends and then read the lists kept for friends, applicants and energy. A request is made
 * before its answer is fed in, and the shared done callback appends the outcomes to ended, so one
 * late assertion can check several requests in order.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/social/FriendData.h"

#include <gmock/gmock.h>

#include <numeric>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct FriendDataTest : ModelTest {
    FriendData friends;
    std::vector<Outcome> ended;
    Done done = [this](Outcome outcome) { ended.push_back(outcome); };

    std::vector<std::int32_t> applicants() const {
        std::vector<std::int32_t> ids;
        for (const wire::BuddyInfo& buddy : friends.applys()) ids.push_back(buddy.buddy_id());
        return ids;
    }
};

TEST_F(FriendDataTest, AppliesPushes) {
    friends.requestFriendList(done);
    serverSends<wire::BuddyListRspMsg>(
        "buddy_info { buddy_id: 1 is_accept: true } buddy_info { buddy_id: 2 is_accept: true }");
    EXPECT_THAT(ended, ElementsAre(Outcome::success()));

    std::vector<std::int32_t> online;
    FriendNotifier::e().onFriendOnlinePush.connect(scope, [&](std::int32_t id) { online.push_back(id); });
    serverSends<wire::BuddySendEnergyPushMsg>("send_user_id: 2");
    // Id 99 isn't in the friend list, so neither its energy nor its online state may show up
    // below.
    serverSends<wire::BuddySendEnergyPushMsg>("send_user_id: 99");
    serverSends<wire::BuddyOnlieStatusRspMsg>("target_id: 99 is_online: true");
    serverSends<wire::BuddyOnlieStatusRspMsg>("target_id: 1 is_online: true");
    EXPECT_THAT(friends.energyToTakeIds(), ElementsAre(2));
    EXPECT_THAT(online, ElementsAre(1));

    serverSends<wire::BuddyPushRspMsg>("buddy_info { buddy_id: 1 level: 30 }");  // an existing friend isn't added twice
    serverSends<wire::BuddyRemovePushMsg>("target_id: 99");
    serverSends<wire::BuddyRemovePushMsg>("target_id: 2");
    ASSERT_EQ(friends.friends().size(), 1u);
    EXPECT_EQ(friends.friends().front().level(), 30);
}

TEST_F(FriendDataTest, AnsweredApplicationsAreRemoved) {
    // New applicants go to the front, and a repeated one moves there instead of being listed
    // twice: 1, then 2 1, then 3 2 1, then 2 3 1.
    for (const char* id : {"1", "2", "3", "2"})
        serverSends<wire::BuddyApplyPushMsg>(std::string("buddy_info { buddy_id: ") + id + " }");
    EXPECT_THAT(applicants(), ElementsAre(2, 3, 1));

    friends.handleApply(3, true, done);
    EXPECT_EQ(request(), "BuddyAffirmHandleReqMsg target_id: 3 handle_type: 1");
    serverSends<wire::BuddyAffirmHandleRspMsg>("err_code: 156");
    EXPECT_THAT(applicants(), ElementsAre(2, 3, 1));
    friends.handleApply(3, true, done);
    serverSends<wire::BuddyAffirmHandleRspMsg>(
        "err_code: 151");  // the friend list is full, but the application is answered
    EXPECT_THAT(applicants(), ElementsAre(2, 1));

    // The request names the applicants known when it is made, here 2 and 1. Applicant 7 arrives
    // before the answer and must survive it, so the answer may not simply clear the list.
    friends.handleApply(FriendData::everybody, false, done);
    EXPECT_EQ(asked.size(), 2u);
    serverSends<wire::BuddyApplyPushMsg>("buddy_info { buddy_id: 7 }");
    EXPECT_EQ(asked.back(), "BuddyAffirmHandleReqMsg target_id: 2 target_id: 1 handle_type: 2");
    serverSends<wire::BuddyAffirmHandleRspMsg>();
    EXPECT_THAT(applicants(), ElementsAre(7));  // arrived after the request
    EXPECT_THAT(ended, ElementsAre(Outcome::refusal(156), Outcome::refusal(151), Outcome::success()));
}

TEST_F(FriendDataTest, TakesEnergyOfFifteenFriendsPerRequest) {
    std::string list;
    std::vector<std::int32_t> ids(20);
    std::iota(ids.begin(), ids.end(), 1);
    for (const std::int32_t id : ids) list += fmt::format("buddy_info {{ buddy_id: {} }} ", id);
    friends.requestFriendList();
    serverSends<wire::BuddyListRspMsg>(list);

    // All 20 ids are passed, but one answer only settles the first 15, so 16 to 20 can still be
    // taken.
    friends.acceptEnergy(ids);
    serverSends<wire::BuddyAcceptEnergyRspMsg>();
    EXPECT_THAT(friends.energyToTakeIds(), ElementsAre(16, 17, 18, 19, 20));
    // 99 is no friend and is ignored. Of the 20 friends only 3 is used up, which leaves 19.
    friends.sendEnergy({3, 99});
    serverSends<wire::BuddySendEnergyRspMsg>();
    EXPECT_EQ(friends.energyToSendIds().size(), 19u);
}

}  // namespace
}  // namespace korvale
