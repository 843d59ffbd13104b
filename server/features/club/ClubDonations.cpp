#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"

#include <algorithm>
#include <utility>
#include <vector>

// Each member gives to the club once a day; what all have given opens chests for everybody.
namespace korvale::server {
namespace {

// A day of donations: the club's is kept with the world, the member's with his account.
using Day = wire::ClubDayContributionInfoRspMsg;

Day& dayOf(Game& game, const wire::ClubMsg& club) {
    return game.part<Day>(game.accounts.world, club.club_id());
}

// Each of the computer's members has his own hour and his own generosity.
int hourOf(const wire::ClubMemberMsg& member) {
    return member.user_id() * 7 % 24;
}
const ClubContributionVo* giftOf(const wire::ClubMemberMsg& member) {
    return ClubConfig::instance().getContribution(member.user_id() % 7 == 0 ? 3 : member.user_id() % 3 == 0 ? 2 : 1);
}
int hourNow(const Game& game) {
    return int((game.now() - startOfDay(game.today())) / ServerClock::hour);
}

void add(Day& day, const ClubContributionVo& gift) {
    day.set_contribution_count(day.contribution_count() + 1);
    day.set_contribution(day.contribution() + gift.obtainContribution);
}

// A gift brings the club its points, and the giver his name in its log.
void give(RequestContext& visit, const ClubContributionVo& gift) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    add(dayOf(visit.game, club), gift);
    wire::ClubContributionPushRspMsg news;
    news.set_contribution(gift.contribution);
    news.set_day_contribution(gift.obtainContribution);
    clubs.broadcast(club, news);
    const ConsumeVo& given = gift.consumer.front();
    clubs.log(club, given.id == goods::Diamonds ? UnionLogInfo::GaveDiamonds : UnionLogInfo::GaveEuro,
              {clubs.self(club).user_name(), std::to_string(given.count)});
    clubs.contribute(club, visit.account, gift.contribution);
}

// Calls f(club, member, gift) for the computer's members of all clubs.
template <class F>
void forInhabitants(Clubs& clubs, F f) {
    for (const wire::ClubMsg& club : clubs.all())
        for (const wire::ClubMemberMsg& member : clubs.members(club))
            if (const ClubContributionVo* gift = giftOf(member); gift && member.user_id() < firstHumanId)
                f(club, member, *gift);
}

// A new world has had hours of this day too.
void catchUp(Game& game) {
    if (std::exchange(game.accounts.world.lastDay, game.today()) != 0) return;
    game.act(*game.accounts.byId(1), [&](RequestContext& visit) {
        Clubs clubs(visit);
        forInhabitants(clubs, [&](const auto& club, const auto& member, const auto& gift) {
            if (hourOf(member) <= hourNow(game)) add(dayOf(game, club), gift);
        });
    });
}

void giveOfTheHour(Game& game) {
    if (game.accounts.world.lastDay == 0) return catchUp(game);
    const int hour = hourNow(game);
    std::vector<std::pair<Account*, const ClubContributionVo*>> givers;
    game.act(*game.accounts.byId(1), [&](RequestContext& visit) {
        Clubs clubs(visit);
        if (hour == 0)
            for (const wire::ClubMsg& club : clubs.all()) dayOf(game, club).Clear();
        forInhabitants(clubs, [&](const auto&, const auto& member, const auto& gift) {
            if (hourOf(member) == hour) givers.emplace_back(game.accounts.byId(member.user_id()), &gift);
        });
    });
    for (const auto& [giver, gift] : givers) game.act(*giver, [&](RequestContext& visit) { give(visit, *gift); });
}

void beginDay(Game& game, Account& account) {
    Day& own = game.part<Day>(account);
    own.set_is_contribution(true);
    own.clear_take_award_num();
    catchUp(game);
}

void tellDay(RequestContext& visit, const wire::ClubDayContributionInfoReqMsg&, Day& answer) {
    const Day& day = dayOf(visit.game, Clubs(visit).own());
    answer = visit.part<Day>();
    answer.set_contribution_count(day.contribution_count());
    answer.set_contribution(day.contribution());
}

void donate(RequestContext& visit, const wire::ClubContributionReqMsg& request) {
    const ClubContributionVo* gift = ClubConfig::instance().getContribution(request.id());
    if (!gift || gift->consumer.empty()) throw Refusal{errors::NoSuchThing};
    Clubs(visit).own();
    Day& own = visit.part<Day>();
    if (!own.is_contribution()) throw Refusal{errors::DonatedToday};
    Inventory bag(visit);
    bag.pay(gift->consumer);
    own.set_is_contribution(false);
    give(visit, *gift);
    bag.gain(gift->obtain, ObtainSource::CLUB_CONTRIBUTE);
}

void openChest(RequestContext& visit, const wire::ClubTakeContributionAwardReqMsg& request) {
    constexpr auto steps = ClubConfig::getAwardThresholds();
    const auto step = std::ranges::find(steps, request.contribution());
    const auto* chest = ClubConfig::instance().getContributionAward(std::int32_t(step - steps.begin()));
    if (step == steps.end() || !chest) throw Refusal{errors::NoSuchThing};
    if (dayOf(visit.game, Clubs(visit).own()).contribution() < *step) throw Refusal{errors::NotEarnedYet};
    Day& own = visit.part<Day>();
    if (std::ranges::count(own.take_award_num(), *step)) throw Refusal{errors::TakenAlready};
    own.add_take_award_num(*step);
    Inventory(visit).gain(chest->award, ObtainSource::CONTRIBUTE_BOX);
}

const Feature clubDonations([](HandlerRegistry& on) {
    on.newDay(beginDay);
    on.every(Recurrence::eachMinutes(60), giveOfTheHour);
    on.request(tellDay);
    on.request(donate);
    on.request(openChest);
});

}  // namespace
}  // namespace korvale::server
