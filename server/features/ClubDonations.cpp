/*
 * Keeps two records of the same message type: one per club for the day's total and number of
 * givers, one per account for whether the member may still give and which chests he has opened. A
 * new day resets the account's record and, with the first account to get there, the records of the
 * clubs. A gift then changes both, and a chest compares the club's total with its threshold before
 * it marks the account.
 */
#include <algorithm>

#include "server/Clubs.h"
#include "server/Feature.h"

// Each member gives to the club once a day; what all have given opens chests for everybody.
namespace korvale::server {
namespace {

// The club's own is kept with the world, the member's with his account.
using Day = wire::ClubDayContributionInfoRspMsg;

Day& dayOf(Game& game, const wire::ClubMsg& club) {
    return game.part<Day>(game.accounts.world, club.club_id());
}

const Feature clubDonations([](Replies& on) {
    on.newDay([](Game& game, Account& account) {
        Day& own = game.part<Day>(account);
        // True means that the member may still give; the gift sets it to false.
        own.set_is_contribution(true);
        own.clear_take_award_num();
        // The first to come begins the day of all clubs. The computer's members have given by then.
        if (std::exchange(game.accounts.world.lastDay, game.today()) == game.today()) return;
        game.act(account, [](Visit& visit) {
            Clubs clubs(visit);
            for (const wire::ClubMsg& club : clubs.all()) {
                // Ids below kFirstOfPlayers give unless they are divisible by 3: a club with six
                // of them, 1 to 6, has four givers and so a contribution of 44.
                const auto givers = std::int32_t(std::ranges::count_if(clubs.members(club), [](const auto& member) {
                    return member.user_id() < kFirstOfPlayers && member.user_id() % 3 != 0;
                }));
                // Set, not added, so yesterday's figures end here.
                dayOf(visit.game, club).set_contribution_count(givers);
                dayOf(visit.game, club).set_contribution(givers * 11);
            }
        });
    });

    on.request([](Visit& visit, const wire::ClubDayContributionInfoReqMsg&, Day& answer) {
        const Day& day = dayOf(visit.game, Clubs(visit).own());
        // The copy brings the member's own fields; the club's figures then replace the two that
        // his record doesn't maintain.
        answer = visit.part<Day>();
        answer.set_contribution_count(day.contribution_count());
        answer.set_contribution(day.contribution());
    });

    on.request([](Visit& visit, const wire::ClubContributionReqMsg& request, wire::ClubContributionRspMsg&) {
        const ClubContributionVo* gift = ClubConfig::instance().getContribution(request.id());
        if (!gift || gift->consumer.empty()) throw Refusal{kNoSuchThing};
        Clubs clubs(visit);
        wire::ClubMsg& club = clubs.own();
        Day& own = visit.part<Day>();
        if (!own.is_contribution()) throw Refusal{kDonatedToday};
        Belongings bag(visit);
        bag.pay(gift->consumer);
        own.set_is_contribution(false);

        Day& day = dayOf(visit.game, club);
        day.set_contribution_count(day.contribution_count() + 1);
        // Two amounts differ here: obtainContribution feeds the day's total that opens chests,
        // while contribution goes to the club through contribute below.
        day.set_contribution(day.contribution() + gift->obtainContribution);
        wire::ClubContributionPushRspMsg news;
        news.set_contribution(gift->contribution);
        news.set_day_contribution(gift->obtainContribution);
        clubs.tell(club, news);
        const ConsumeVo& given = gift->consumer.front();
        clubs.log(club, given.id == goods::Diamonds ? kGaveDiamonds : kGaveEuro,
                  {clubs.self(club).user_name(), std::to_string(given.count)});
        clubs.contribute(club, visit.account, gift->contribution);
        bag.gain(gift->obtain, ObtainSource::CLUB_CONTRIBUTE);
    });

    on.request(
        [](Visit& visit, const wire::ClubTakeContributionAwardReqMsg& request, wire::ClubTakeContributionAwardRspMsg&) {
            constexpr auto kSteps = ClubConfig::getAwardThresholds();
            const auto step = std::ranges::find(kSteps, request.contribution());
            // The position in kSteps is the chest's number, so the third threshold looks up chest
            // 2. An amount that is no threshold gives no chest and is refused before step is
            // dereferenced.
            const ContributionAwardVo* chest =
                step == kSteps.end() ? nullptr
                                     : ClubConfig::instance().getContributionAward(std::int32_t(step - kSteps.begin()));
            if (!chest) throw Refusal{kNoSuchThing};
            if (dayOf(visit.game, Clubs(visit).own()).contribution() < *step) throw Refusal{kNotEarnedYet};
            Day& own = visit.part<Day>();
            if (std::ranges::count(own.take_award_num(), *step)) throw Refusal{kTakenAlready};
            own.add_take_award_num(*step);
            Belongings(visit).gain(chest->award, ObtainSource::CONTRIBUTE_BOX);
        });
});

}  // namespace
}  // namespace korvale::server
