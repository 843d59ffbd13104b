/*
 * Checks that CounterManager shows a badge as soon as its condition holds and hides it when the
 * condition ends. The models behind the badges belong to the Session, so a test changes them
 * through server messages or direct calls, and then looks at hasTip or at a display object bound
 * with bindBadge. A bound mark follows its badge while it is on the stage. Sums such as ACTIVITY
 * and FRIEND light up when a badge below them does. CounterManager outlives the session, so it has
 * to cope with a log-out and a new log-in.
 */
#include "data/ModelTest.h"
#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/badges/CounterManager.h"
#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/league/CopyData.h"
#include "data/session/Session.h"
#include "data/social/FriendData.h"
#include "data/tasks/TaskData.h"
#include "data/user/ServerClock.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"

#include "account.pb.h"
#include "club.pb.h"
#include "match.pb.h"
#include "team.pb.h"

#include <gmock/gmock.h>

#include <functional>
#include <optional>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BadgesTest : ModelTest {
    CounterManager badges;
    std::optional<Session> session;

    void SetUp() override {
        ModelTest::SetUp();
        load(&FetterConfig::loadOpenConditions, "items", "<c count='1' level='0'/>");
        load(&ChipConfig::parseList, "items", "<c id='500' playerId='1' compoundCount='60'/>");
        load(&PlayerConfig::parseList, "playerses", "<p id='1' quality='3' place='1'/>");
        load(&VipConfig::init, "vips", "<v vipLevel='0' robRedEnvelopesCount='1'/>");
        load(&GiftConfig::loadLevelGifts, "items", "<g level='1'/>");
        load(&LeagueConfig::init, "leagues", "<l leagueId='1'><clubs><c clubId='10' type='1'/></clubs></l>");
        // One award is within reach of the 3 stars that the tests give; the other two need 9.
        load(&LeagueStarAwardConfig::init, "leagueStarAwards",
             "<a id='1' starCount1='3' starCount2='9' starCount3='9'/>");
        // Manuals 1 and 6 have a finish0; steps below use the first to light Gahter and the sixth
        // to light Gahter_Next.
        load(&ManualConfig::init, "manuals",
             "<m id='1' finish0='1'/><m id='2'/><m id='3'/><m id='4'/><m id='5'/><m id='6' finish0='1'/>");
        // No scout is free, and the bench is full.
        const std::int64_t later = ServerClock::time() + 60'000;
        session.emplace(parseMessage<wire::EnterGameRspMsg>(fmt::format(
            "user {{ user_id: 1 }} players {{ id: 'a' srcid: 1 }} lineup {{ form_id: 442 substitution_players: 'a' }}"
            "scout_times {{ type_id: 0 next_time: {0} }} scout_times {{ type_id: 2 next_time: {0} }}",
            later)));
    }
    // Asks in the order of badgeRules(), so a list of expected badges must follow that order too.
    // Sums are rules as well and appear beside their parts.
    std::vector<Badge> lit() {
        std::vector<Badge> lit;
        for (const BadgeRule& rule : badgeRules())
            if (badges.hasTip(rule.badge)) lit.push_back(rule.badge);
        return lit;
    }
    // Names an end but no start, and the end is a minute away: a test that moves the clock further
    // needs a period of its own.
    std::string now(const std::string& rest) const {
        return fmt::format("end_time: {} {}", ServerClock::time() + 60'000, rest);
    }
};

TEST_F(BadgesTest, EachIsShownWhenItsConditionBecomesTrue) {
    using enum Badge;
    EXPECT_THAT(lit(), IsEmpty());

    struct Step {
        Badge badge;
        std::function<void()> happens;
    };
    BagData& bags = BagData::instance();
    // The order matters: a step starts from what the earlier ones left, and its badge must still
    // be dark at that point. UNION_TAKE_DONATE builds on the club from UNION_TASK, and
    // ACTIVITY_DIAL names the chips gained for BAG. BAG itself combines 10 chips of one player,
    // short of the 60 in the table, with 70 universal ones.
    const Step steps[] = {
        {TASK_DAILY, [&] { TaskData::instance().load(), serverSends<wire::MissionRspMsg>("day_mission {}"); }},
        {TASK_ACHIEVE,
         [&] { TaskData::instance().load(), serverSends<wire::MissionRspMsg>("achieve_mission {} day_mission {}"); }},
        {TASK_MAIN,
         [&] {
             serverSends<wire::MissionRspMsg>(""), TaskData::instance().load(),
                 serverSends<wire::MissionRspMsg>("achieve_mission {} day_mission {} main_mission {} club_mission {}");
         }},
        {BAG, [&] { bags.gain(GoodsKind::Item, goods::UniversalChip, 70), bags.gain(GoodsKind::PlayerChip, 500, 10); }},
        {SCOUT1, [&] { bags.gain(GoodsKind::Item, goods::NormalScoutCard); }},
        {SCOUT3, [&] { bags.gain(GoodsKind::Item, goods::SuperScoutCard); }},
        {SCOUT4, [&] { bags.gain(GoodsKind::Item, goods::RichScoutCard); }},
        {UNION_TASK,
         [&] { UnionData::instance().requestInfo(), serverSends<wire::ClubInfoRspMsg>("club_info { club_id: 9 }"); }},
        {UNION_TAKE_DONATE,
         [&] {
             // User 1 is the account itself, and job 2 makes it a deputy, who deals with
             // applications. The empty answer about applications keeps UNION_APPLY_JION dark until
             // the next step pushes one.
             UnionData::instance().requestDetail();
             serverSends<wire::ClubMemberListRspMsg>("club_members { user_id: 1 job: 2 }");
             serverSends<wire::ClubCheckApplyRspMsg>();
             serverSends<wire::ClubDayContributionInfoRspMsg>("contribution: 30");
         }},
        {UNION_APPLY_JION, [&] { serverSends<wire::ClubApplyMemberPushRspMsg>("club_members { user_id: 5 }"); }},
        {LADDER_MATCH, [&] { serverSends<wire::RankChallengeListRspMsg>("challenge_count: 1"); }},
        {FRIEND_APPLY, [&] { serverSends<wire::BuddyApplyPushMsg>("buddy_info { buddy_id: 5 }"); }},
        {FRIEND_ENERGY, [&] { serverSends<wire::BuddyPushRspMsg>("buddy_info { buddy_id: 6 is_accept: false }"); }},
        {DAILY_SIGN, [&] { SignData::instance().requestSignList(), serverSends<wire::SignListRspMsg>("dates: 1"); }},
        {SEVEN_DAY,
         [&] {
             ActivityData::instance().requestSevenDay(), serverSends<wire::NewSSignStatusRspMsg>("sign_mark: '1'");
         }},
        {COPY_SHENGYA,
         [&] {
             CopyData::instance().applyCareer(
                 parseMessage<wire::LeagueClubListRspMsg>("league_clubs { league_id: 1 club_id: 10 star: 3 }"));
         }},
        {Gahter, [&] { serverSends<wire::ManualInfoPushRspMsg>("manual { id: 1 player_id: 8 }"); }},
        {Gahter_Next, [&] { serverSends<wire::ManualInfoPushRspMsg>("manual { id: 6 player_id: 8 }"); }},
        {ACTIVITY_ROB_REDBAG,
         [&] {
             ActivityData::instance().requestActivityList();
             // This opens activities of later steps as well; their badges stay dark because their
             // own data hasn't arrived yet.
             serverSends<wire::ActivityIdListRspMsg>(
                 "activity_ids: 1 activity_ids: 2 activity_ids: 4 activity_ids: 5 "
                 "activity_ids: 6 activity_ids: 7 activity_ids: 8 activity_ids: 9 "
                 "activity_ids: 14 activity_ids: 15 activity_ids: 16 activity_ids: 17");
         }},
        {ACTIVITY_VIPLV_GIFT,
         [&] { ActivityData::instance().requestGifts(), serverSends<wire::VipLvGiftHistoryRspMsg>(); }},
        {ACTIVITY_USERLV_GIFT, [&] { serverSends<wire::LevelGiftHistoryRspMsg>(); }},
        {ACTIVITY_MONTH_CARD,
         [&] {
             // Without a take_time the card counts as not yet taken.
             serverSends<wire::NewBuffPushMsg>(
                 fmt::format("buff {{ buff_id: {} timeout: {} }}", goods::MonthCard, ServerClock::time() + 60'000));
         }},
        {ACTIVITY_RECHARGE_GIFT,
         [&] {
             // Award 1 needs no money, so a total of 1 makes it takeable. Award 2, the highest, is
             // kept apart from the list; it needs 9 and lights ACTIVITY_MONEY_1000 in the next
             // step, when the total is 9.
             serverSends<wire::PayTotalAwardConfigRspMsg>("award_configs { id: 1 } award_configs { id: 2 money: 9 }");
             serverSends<wire::TakePayTotalAwardHistoryRspMsg>("total_money: 1");
         }},
        {ACTIVITY_MONEY_1000,
         [&] {
             ActivityData::instance().requestPayTotalAwardHistory(),
                 serverSends<wire::TakePayTotalAwardHistoryRspMsg>("total_money: 9");
         }},
        {ACTIVITY_FIRST_RECHARGE,
         [&] {
             FirstPayData::instance().requestStatus(), serverSends<wire::ActivityFPStatusRspMsg>("take_status: 1");
         }},
        {ACTIVITY_LIMIT_TIME_SHOP, [&] { serverSends<wire::LimitTimeShopRspMsg>(now("items { max_num: 1 }")); }},
        {ACTIVITY_LIMIT_TIME_MASTER,
         [&] {
             serverSends<wire::LimitTimeMasterRspMsg>(now("")),
                 serverSends<wire::LimitTimeMasterCoreRankRspMsg>("ref_count: 1");
         }},
        {ACTIVITY_OPEN_SERIVEC_FUND, [&] { serverSends<wire::ActivityFundInfoRspMsg>("items { state: 0 }"); }},
        {ACTIVITY_ONE_YUAN, [&] { serverSends<wire::ActivityOneYuanInfoRspMsg>(now("")); }},
        {ACTIVITY_DIAL,
         [&] { serverSends<wire::ActivityDialInfoRspMsg>(now(fmt::format("consume_id: {}", goods::UniversalChip))); }},
    };
    rt::Stage stage(100, 100);
    for (const Step& step : steps) {
        SCOPED_TRACE(int(step.badge));
        // Each step gets its own mark, which is on the stage and hidden before the event. Nothing
        // asks for an update in between, so a visible mark shows that the change itself reached
        // CounterManager.
        auto& mark = stage.add(rt::make<rt::Shape>());
        badges.bindBadge(step.badge, mark);
        EXPECT_FALSE(mark.visible());
        step.happens();
        EXPECT_TRUE(mark.visible());
    }
    for (const Badge sum : {TASK, SCOUT, UNION, UNION_HALL, MORE, FRIEND, COPY, ACTIVITY})
        EXPECT_TRUE(badges.hasTip(sum));

    // After log-out all badges are hidden.
    session.reset();
    // hasTip has to work without a session too, when the models it would read are gone.
    EXPECT_THAT(lit(), IsEmpty());
    session.emplace(parseMessage<wire::EnterGameRspMsg>("user { user_id: 2 }"));
    // The second account has no scout times and no players, so two scouts are free and the bench
    // has room. SCOUT4 stays dark, as the first account's card is gone.
    EXPECT_THAT(lit(), ElementsAre(BENCH, SCOUT, SCOUT1, SCOUT3));
}

TEST_F(BadgesTest, MarksShowTheBadgeTheyAreBoundTo) {
    rt::Stage stage(100, 100);
    const auto mark = rt::make<rt::Shape>();
    badges.bindBadge(Badge::FRIEND_APPLY, *mark);
    EXPECT_TRUE(mark->visible());  // not updated until it is on the stage
    stage.add(mark);
    EXPECT_FALSE(mark->visible());
    serverSends<wire::BuddyApplyPushMsg>("buddy_info { buddy_id: 5 }");
    EXPECT_TRUE(mark->visible());

    // Binding again replaces the old badge. The mark is on the stage, so it takes the state of the
    // new one at once: no energy was offered, so it goes dark.
    badges.bindBadge(Badge::FRIEND_ENERGY, *mark);
    EXPECT_EQ(badges.getBadgeTag(*mark), Badge::FRIEND_ENERGY);
    EXPECT_FALSE(mark->visible());
    // MORE sums up the friend badges too, and FRIEND_APPLY is still lit.
    badges.bindBadge(Badge::MORE, *mark);
    EXPECT_TRUE(mark->visible());
    badges.unbindBadge(*mark);
    // A second unbind must do no harm, and rechecking the lit FRIEND must not bring the mark back.
    badges.unbindBadge(*mark);
    badges.recheckTag(Badge::FRIEND);
    EXPECT_FALSE(mark->visible());
}

TEST_F(BadgesTest, TakenStarAwardsHideTheBadge) {
    rt::Stage stage(100, 100);
    auto& mark = stage.add(rt::make<rt::Shape>());
    badges.bindBadge(Badge::COPY, mark);
    CopyData::instance().applyCareer(
        parseMessage<wire::LeagueClubListRspMsg>("league_clubs { league_id: 1 club_id: 10 star: 3 }"));
    EXPECT_TRUE(mark.visible());
    CopyData::instance().requestStarAwards();
    // The 3 stars reach the first award alone, which this answer marks as taken; the next one
    // needs 9, so nothing is left to show.
    serverSends<wire::LeagueStarAwardRspMsg>("league_star_awards { league_id: 1 now_star_awards: 3 }");
    EXPECT_FALSE(mark.visible());
}

TEST_F(BadgesTest, LevelUpsShowBadgesOfNewFunctions) {
    load(&UserExpConfig::init, "userExps", "<e level='1' exp='0'/><e level='2' exp='6'/>");
    load(&ModuleOpenConfig::loadTable, "items", "<i id='XT00505' level='2' weeks='[1,2,3,4,5,6,0]'/>");
    rt::Stage stage(100, 100);
    auto& mark = stage.add(rt::make<rt::Shape>());
    badges.bindBadge(Badge::LADDER_MATCH, mark);
    serverSends<wire::RankChallengeListRspMsg>("challenge_count: 1");
    // A challenge is left, but the function XT00505 opens at level 2 and the account has level 1.
    // Gaining 6 points reaches level 2.
    EXPECT_FALSE(mark.visible());
    BagData::instance().gain(GoodsKind::Base, goods::UserExp, 6);
    UserNotifier::e().onUserLvUpgrade.emit(2);
    EXPECT_TRUE(mark.visible());
}

TEST_F(BadgesTest, FreeDrawsShowTheirBadgesWithoutAnEvent) {
    rt::Stage stage(100, 100);
    ActivityData::instance().requestActivityList();
    serverSends<wire::ActivityIdListRspMsg>("activity_ids: 14");
    // The period is longer than that of now(), as the activity must still be running after the
    // leap of 61 seconds.
    serverSends<wire::LimitTimeMasterRspMsg>(fmt::format("end_time: {}", ServerClock::time() + 600'000));
    serverSends<wire::LimitTimeMasterCoreRankRspMsg>(
        fmt::format("ref_count: 0 ref_next_time: {}", ServerClock::time() + 60'000));
    auto &scout = stage.add(rt::make<rt::Shape>()), &master = stage.add(rt::make<rt::Shape>());
    badges.bindBadge(Badge::SCOUT, scout);
    badges.bindBadge(Badge::ACTIVITY_LIMIT_TIME_MASTER, master);
    EXPECT_FALSE(scout.visible() || master.visible());
    // Both free draws start after 60 seconds, the scout's from SetUp and the master's from above.
    // No message announces that, so the next frame has to notice the time.
    clock.leap += std::chrono::seconds(61);
    frames.step();
    EXPECT_TRUE(scout.visible() && master.visible());
}

TEST_F(BadgesTest, ViewedShopHasNoBadgeUntilTheNextDay) {
    ActivityData::instance().requestActivityList();
    serverSends<wire::ActivityIdListRspMsg>("activity_ids: 9");
    const auto isShownAfterReload = [this] {
        serverSends<wire::LimitTimeShopRspMsg>(now("items { max_num: 1 }"));
        return badges.hasTip(Badge::ACTIVITY_LIMIT_TIME_SHOP);
    };
    EXPECT_TRUE(isShownAfterReload());
    TimedActivities::instance().markViewed(ActivityType::LIMIT_TIME_SHOP);
    EXPECT_FALSE(isShownAfterReload());
    TimedActivities::instance().requestAll();  // a new day restocks the shop
    EXPECT_TRUE(isShownAfterReload());
}

TEST_F(BadgesTest, ApplicationsHideTheirBadgesWhenOthersHaveAcceptedThem) {
    rt::Stage stage(100, 100);
    auto &club = stage.add(rt::make<rt::Shape>()), &buddy = stage.add(rt::make<rt::Shape>());
    badges.bindBadge(Badge::UNION_APPLY_JION, club);
    badges.bindBadge(Badge::FRIEND_APPLY, buddy);
    UnionData::instance().requestInfo();
    serverSends<wire::ClubInfoRspMsg>("club_info { club_id: 9 }");
    UnionData::instance().requestDetail();
    serverSends<wire::ClubMemberListRspMsg>("club_members { user_id: 1 job: 3 }");
    serverSends<wire::ClubCheckApplyRspMsg>();

    // A new deputy's client requests the applications.
    serverSends<wire::ClubMemberActionPushRspMsg>("members { user_id: 1 job: 2 }");
    serverSends<wire::ClubCheckApplyRspMsg>("applys { user_id: 5 }");
    EXPECT_TRUE(club.visible());
    // User 5 has become a member, so the application is settled and the badge goes, although no
    // message withdraws it.
    serverSends<wire::ClubMemberActionPushRspMsg>("members { user_id: 5 job: 3 }");
    EXPECT_FALSE(club.visible());

    serverSends<wire::BuddyApplyPushMsg>("buddy_info { buddy_id: 5 }");
    EXPECT_TRUE(buddy.visible());
    // The same holds for friends: once buddy 5 arrives as a friend, the application from buddy 5
    // is dropped.
    serverSends<wire::BuddyPushRspMsg>("buddy_info { buddy_id: 5 }");
    EXPECT_FALSE(buddy.visible());
}

}  // namespace
}  // namespace korvale
