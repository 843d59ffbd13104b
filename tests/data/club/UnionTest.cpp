/*
 * Runs the club model on server messages written as protobuf text and checks the state, signals
 * and tips that result. The fixture gives the player id 1 and a small level table. Its helpers
 * build on each other: enter() brings in a club, and loadMembers() then asks for the details and
 * plays the three replies that complete them. The tests go on with pushes, errors and replies, and
 * read back the club, the member order, the requests or the notifiers.
 */
#include "data/Markup.h"
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include "club.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ClubTimes, AreShownAsTimeAgo) {
    rt::ManualClock clock;
    TimerManager timers(clock);
    constexpr std::int64_t day = 86'400;
    // The rows sit on the edges between units: 59 s still counts in seconds and 60 s is a minute,
    // 86,399 s is 23 hours and 86,400 s is already the word for yesterday. The first row lies one
    // second in the future and must read as 0 seconds, not as a negative number.
    constexpr std::pair<std::int64_t, const char*> rows[] = {{-1, "0秒前"},
                                                             {59, "59秒前"},
                                                             {60, "1分钟前"},
                                                             {3599, "59分钟前"},
                                                             {day - 1, "23小时前"},
                                                             {day, "昨天"},
                                                             {7 * day - 1, "六天前"},
                                                             {7 * day, "一周前"},
                                                             {30 * day - 1, "一周前"},
                                                             {90 * day - 1, "两个月前"},
                                                             {90 * day, "三个月前"}};
    // The server clock counts milliseconds, hence the factor 1000 on the seconds of the row.
    for (const auto& [seconds, text] : rows) EXPECT_EQ(timeAgoText(ServerClock::time() - seconds * 1000), text);
}

TEST(ClubLog, EscapesNames) {
    const auto text = [](const char* entry) { return UnionLogInfo(parseMessage<wire::ClubLogMsg>(entry)).text; };
    // The first name looks like a placeholder itself. Text that has been filled in must not be
    // searched again, or '<b>' would land inside that name. Angle brackets in names are escaped so
    // that they can't act as markup.
    EXPECT_EQ(text("template_id: 4 content: '{1}' content: '<b>'"),
              "非常遗憾 " + highlight("{1}") + " 被 " + highlight("&lt;b&gt;") + " 踢出了联盟");
    // With a single content the second placeholder has nothing to fill it and stays in the text.
    EXPECT_EQ(text("template_id: 8 content: 'A'"), highlight("A") + "把盟主转让给 {1}");
    EXPECT_EQ(text("template_id: 99"), "");
}

struct UnionDataTest : ModelTest {
    BagData bags;
    UserData user;
    UnionData club;

    void SetUp() override {
        ModelTest::SetUp();
        // Level 2 starts at 6000, exactly the active_count that enter() sends, so the level check
        // sits on the threshold.
        load(&ClubConfig::loadTable, "clubExps", "<c level='1' exp='0'/><c level='2' exp='6000'/>");
        // Member 1 in the messages below is therefore the player, which decides what self()
        // returns and what an is_out push for user 1 means.
        user.userInfo.id = 1;
    }
    void enter() {
        club.requestInfo();
        serverSends<wire::ClubInfoRspMsg>("club_info { club_id: 9 active_count: 6000 manifesto: 'M' }");
    }
    // Needs a club from enter(). The callback writes to a local variable, so it has to run before
    // this method returns; the check at the end proves that it did.
    void loadMembers() {
        bool complete = false;
        club.requestDetail([&](Outcome) { complete = true; });
        answerDetail();
        EXPECT_TRUE(complete);
    }
    // Plays the replies that the details consist of. It is separate from loadMembers() because an
    // accepted application loads the details without a call to requestDetail() in the test.
    void answerDetail() {
        serverSends<wire::ClubDayContributionInfoRspMsg>("contribution: 60 take_award_num: 30");
        // The members come unsorted, so that the order seen in members() is the work of the model.
        serverSends<wire::ClubMemberListRspMsg>(R"(
            club_members { user_id: 4 job: 3 contribution: 5 } club_members { user_id: 1 job: 1 }
            club_members { user_id: 3 job: 2 contribution: 7 } club_members { user_id: 2 job: 3 contribution: 9 })");
        // An error in this last reply still lets the details complete.
        serverSends<wire::ClubCheckApplyRspMsg>("err_code: 1");
    }
    // Returns the ids in the order of the model. A club must be present, since info() is null
    // without one.
    std::vector<std::int32_t> members() {
        std::vector<std::int32_t> ids;
        for (const UnionMemberInfo& member : club.info()->members()) ids.push_back(member.id);
        return ids;
    }
};

TEST_F(UnionDataTest, TracksMembersAndContributions) {
    EXPECT_EQ(club.maxMemberNum(), 35);
    enter();
    EXPECT_EQ(club.info()->lv(), 2);
    loadMembers();
    // Jobs come first, in rising order: 1 has job 1 and 3 has job 2. The two with job 3 follow by
    // falling contribution, 9 for member 2 before 5 for member 4.
    EXPECT_THAT(members(), ElementsAre(1, 3, 2, 4));
    EXPECT_TRUE(club.hasAward());  // for 60 points

    serverSends<wire::ClubMemberActionPushRspMsg>("members { user_id: 5 job: 3 }");
    // Members 1 and 3 get new jobs, which must sort the list again. User 77 is not in the club,
    // and a change of job must not add him.
    serverSends<wire::ClubMemberActionPushRspMsg>(
        "members { user_id: 1 job: 3 } members { user_id: 3 job: 1 } members { user_id: 77 }");
    serverSends<wire::ClubMemberActionPushRspMsg>("is_out: true members { user_id: 2 }");
    // The removal of someone who is not in the list has no effect.
    serverSends<wire::ClubMemberActionPushRspMsg>("is_out: true members { user_id: 88 }");
    EXPECT_THAT(members(), ElementsAre(3, 4, 1, 5));
    EXPECT_EQ(club.self()->job, UnionMemberInfo::JOB_Member);
    // The points are added to what is there: 5 + 10 = 15 for the member and 6000 + 10 = 6010 for
    // the club.
    serverSends<wire::ClubOtherChannelContributionPushRspMsg>("user_id: 4 contribution: 10");
    EXPECT_EQ(club.getMember(4)->contribution, 15);
    EXPECT_EQ(club.info()->exp, 6010);

    club.act(4, UnionRules::RoleAction::Dismiss);
    // A reply without err_code counts as success, and the dismissed member leaves the list.
    serverSends<wire::ClubRoleActionRspMsg>();
    EXPECT_THAT(members(), ElementsAre(3, 1, 5));
}

// Goes through three ways to lose the club: a push that removes the player, error 141, and a reply
// without club_info. A new enter() precedes the second and third, as there must be a club to lose.
TEST_F(UnionDataTest, RemovalResetsTheClub) {
    int left = 0;
    std::vector<std::string> tips;
    UnionNotifier::e().onSelfExitUnionSuccess.connect(scope, [&] { ++left; });
    TipNotifier::e().onTip.connect(scope, [&](const std::string& tip) { tips.push_back(tip); });
    // There is no club yet, so this push has nothing to change and must not fail.
    serverSends<wire::ClubManifestoPushRspMsg>("manifesto: 'for nobody'");
    enter();
    loadMembers();
    serverSends<wire::ClubMemberActionPushRspMsg>("is_out: true members { user_id: 1 }");
    EXPECT_EQ(club.info(), nullptr);
    EXPECT_FALSE(club.hasAward());
    enter();
    club.requestInfo();
    serverSends<wire::ClubInfoRspMsg>("err_code: 7");
    EXPECT_NE(club.info(), nullptr);  // other errors don't mean that the club is gone
    club.requestInfo();
    serverSends<wire::ClubInfoRspMsg>("err_code: 141");  // this error does
    EXPECT_EQ(club.info(), nullptr);
    enter();
    club.requestInfo();
    serverSends<wire::ClubInfoRspMsg>();
    EXPECT_EQ(club.info(), nullptr);
    // One signal and one tip belong to each of the three losses. Error 7 adds neither.
    EXPECT_EQ(left, 3);
    EXPECT_THAT(tips, testing::Each(testing::StartsWith("你已不在")));
    EXPECT_EQ(tips.size(), 3);
}

TEST_F(UnionDataTest, AcceptedApplicationLoadsTheClub) {
    bool agreed = false;
    UnionNotifier::e().onSelfApplyBeAgree.connect(scope, [&] { agreed = true; });
    serverSends<wire::ClubApplyPassPushRspMsg>("club_id: 9");
    serverSends<wire::ClubInfoRspMsg>("club_info { club_id: 9 }");
    // The signal has to wait for the details, so that its listeners find a club with members.
    EXPECT_FALSE(agreed);
    answerDetail();
    // The mark outlasts the signal and stays until markSeen().
    EXPECT_TRUE(agreed && club.agreedUnseen());
    club.markSeen();
    EXPECT_FALSE(club.agreedUnseen());
}

TEST_F(UnionDataTest, DonationCostsThePriceInTheTableOnceADay) {
    load(&ClubConfig::loadContributions, "clubContributions",
         R"(<c id="1" consumer='[{"id":9000002,"count":10000}]'/>)");
    // Enough for one donation at 10000, with 500 to spare. The balance of 500 further down thus
    // also shows that the refused first try cost nothing.
    bags.gain(GoodsKind::Base, goods::Euro, 10500);
    club.donate(1);
    EXPECT_EQ(request(), "ClubContributionReqMsg id: 1");
    serverSends<wire::ClubContributionRspMsg>("err_code: 120");
    EXPECT_THAT(request(),
                testing::StartsWith("ClubDayContributionInfoReqMsg"));  // the client's data of the day was outdated
    // Drops earlier boxes, so that the comparison below sees just the box of the last call.
    host.boxes.clear();
    club.donate(1);
    serverSends<wire::ClubContributionRspMsg>();
    EXPECT_EQ(bags.propBag.euro(), 500);
    // The last donation must be turned down by the client itself: a box appears and the number of
    // requests stays the same.
    const auto sent = asked.size();
    club.donate(1);
    EXPECT_EQ(host.boxes, std::vector<std::string>{"139"});
    EXPECT_EQ(asked.size(), sent);
}

}  // namespace
}  // namespace korvale
