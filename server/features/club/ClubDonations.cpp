/*
 * Keeps two daily records of the same type: a club's holds the number and total of its donations,
 * an account's holds whether it may still donate and which chests it took. Players come through
 * donate and bots through the hourly job, and both reach give, which adds to the club's record,
 * informs the members and credits the giver. openChest compares the club's total with the chest's
 * threshold. Club records are cleared by the hourly run in hour 0, account records when the
 * account's day begins.
 */
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"

#include <algorithm>
#include <utility>
#include <vector>

// Daily donations of club members. Their total unlocks chests for all members.
namespace korvale::server {
namespace {

// Donations of a day: a club's are stored with the world, a member's with the account.
using Day = wire::ClubDayContributionInfoRspMsg;

Day& donationsOf(Game& game, const wire::ClubMsg& club) {
    return game.part<Day>(game.accounts.world, club.club_id());
}

// Each bot donates at its own hour and its own amount.
int hourOf(const wire::ClubMemberMsg& member) {
    // 7 and 24 have no common factor, so 24 ids in a row cover each hour once. Id 5 gives 35 % 24,
    // which is hour 11.
    return member.user_id() * 7 % 24;
}
const ClubContributionVo* giftOf(const wire::ClubMemberMsg& member) {
    // Divisibility by 3 is tested first: id 6 gives donation 3, id 4 gives 2 and id 5 gives 1.
    // Among six ids in a row, each donation comes up twice.
    return ClubConfig::instance().getContribution(member.user_id() % 3 == 0 ? 3 : member.user_id() % 2 == 0 ? 2 : 1);
}
int hourNow(const Game& game) {
    return int((game.now() - startOfDay(game.today())) / ServerClock::hour);
}

void add(Day& day, const ClubContributionVo& gift) {
    day.set_contribution_count(day.contribution_count() + 1);
    // Chests depend on obtainContribution. The gift's contribution is a separate amount, which
    // give passes on to the club.
    day.set_contribution(day.contribution() + gift.obtainContribution);
}

// Adds a donation to the club's points and to its log.
void give(RequestContext& context, const ClubContributionVo& gift) {
    Clubs clubs(context);
    wire::ClubMsg& club = clubs.own();
    add(donationsOf(context.game, club), gift);
    wire::ClubContributionPushRspMsg push;
    push.set_contribution(gift.contribution);
    push.set_day_contribution(gift.obtainContribution);
    clubs.broadcast(club, push);
    // The log names the first cost only, so consumer must not be empty; donate checks that
    // beforehand.
    const ConsumeVo& given = gift.consumer.front();
    clubs.log(club, given.id == goods::Diamonds ? UnionLogInfo::GaveDiamonds : UnionLogInfo::GaveEuro,
              {clubs.self(club).user_name(), std::to_string(given.count)});
    clubs.contribute(club, context.account, gift.contribution);
}

// Calls f(club, member, gift) for the bots of all clubs.
template <class F>
void forEachBot(Clubs& clubs, F f) {
    for (const wire::ClubMsg& club : clubs.all())
        for (const wire::ClubMemberMsg& member : clubs.members(club))
            if (const ClubContributionVo* gift = giftOf(member); gift && member.user_id() < firstHumanId)
                f(club, member, *gift);
}

// In a new world, adds the donations of the day's past hours.
void catchUp(Game& game) {
    // Stores today and tests the old value in one step. Since lastDay is 0 only until the first
    // call, the rest runs once per world.
    if (std::exchange(game.accounts.world.lastDay, game.today()) != 0) return;
    game.act(*game.accounts.byId(1), [&](RequestContext& context) {
        Clubs clubs(context);
        forEachBot(clubs, [&](const auto& club, const auto& member, const auto& gift) {
            // Adds to the daily totals only, without log, push or points. At 15:40 the hours 0 to
            // 15 are counted. The current hour is included because donateHourly returns right
            // after catching up.
            if (hourOf(member) <= hourNow(game)) add(donationsOf(game, club), gift);
        });
    });
}

void donateHourly(Game& game) {
    if (game.accounts.world.lastDay == 0) return catchUp(game);
    const int hour = hourNow(game);
    // Givers are collected first and act one by one later, because give credits context.account
    // and so needs an act of each bot. The gift pointers outlive the loop, as they point into
    // ClubConfig.
    std::vector<std::pair<Account*, const ClubContributionVo*>> givers;
    game.act(*game.accounts.byId(1), [&](RequestContext& context) {
        Clubs clubs(context);
        if (hour == 0)
            for (const wire::ClubMsg& club : clubs.all()) donationsOf(game, club).Clear();
        forEachBot(clubs, [&](const auto&, const auto& member, const auto& gift) {
            if (hourOf(member) == hour) givers.emplace_back(game.accounts.byId(member.user_id()), &gift);
        });
    });
    for (const auto& [giver, gift] : givers) game.act(*giver, [&](RequestContext& context) { give(context, *gift); });
}

void beginDay(Game& game, Account& account) {
    Day& own = game.part<Day>(account);
    // True means that the account may still donate today; donate sets it to false.
    own.set_is_contribution(true);
    own.clear_take_award_num();
    catchUp(game);
}

void sendDay(RequestContext& context, const wire::ClubDayContributionInfoReqMsg&, Day& answer) {
    const Day& day = donationsOf(context.game, Clubs(context).own());
    // Copies the whole record, so the club's totals have to be set after it.
    answer = context.part<Day>();
    answer.set_contribution_count(day.contribution_count());
    answer.set_contribution(day.contribution());
}

void donate(RequestContext& context, const wire::ClubContributionReqMsg& request) {
    const ClubContributionVo* gift = ClubConfig::instance().getContribution(request.id());
    if (!gift || gift->consumer.empty()) throw Refusal{errors::NoSuchThing};
    // The result isn't needed. If own() refuses, it does so before anything is paid.
    Clubs(context).own();
    Day& own = context.part<Day>();
    if (!own.is_contribution()) throw Refusal{errors::DonatedToday};
    Inventory bag(context);
    bag.pay(gift->consumer);
    // Set after the payment, so if pay throws, the day's donation isn't used up.
    own.set_is_contribution(false);
    give(context, *gift);
    bag.gain(gift->obtain, ObtainSource::CLUB_CONTRIBUTE);
}

void openChest(RequestContext& context, const wire::ClubTakeContributionAwardReqMsg& request) {
    constexpr auto steps = ClubConfig::getAwardThresholds();
    // A chest is requested by its threshold, and the position of that threshold picks the award.
    // An unknown one gives the end of steps, so *step may be read only after the check below.
    const auto step = std::ranges::find(steps, request.contribution());
    const auto* chest = ClubConfig::instance().getContributionAward(std::int32_t(step - steps.begin()));
    if (step == steps.end() || !chest) throw Refusal{errors::NoSuchThing};
    if (donationsOf(context.game, Clubs(context).own()).contribution() < *step) throw Refusal{errors::NotEarnedYet};
    Day& own = context.part<Day>();
    if (std::ranges::count(own.take_award_num(), *step)) throw Refusal{errors::TakenAlready};
    own.add_take_award_num(*step);
    Inventory(context).gain(chest->award, ObtainSource::CONTRIBUTE_BOX);
}

const Feature clubDonations([](HandlerRegistry& on) {
    on.newDay(beginDay);
    on.every(Recurrence::eachMinutes(60), donateHourly);
    on.request(sendDay);
    on.request(donate);
    on.request(openChest);
});

}  // namespace
}  // namespace korvale::server
