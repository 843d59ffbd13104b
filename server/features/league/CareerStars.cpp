/*
 * Pays the star awards of a chapter, each tier once, when the chapter's clubs together have enough
 * stars. The stars are summed afresh from the career list at each request, while the tiers already
 * taken are kept by chapter in the LeagueStarAwardRspMsg part.
 */
#include "server/features/Feature.h"

#include "match.pb.h"

#include <algorithm>

// The awards for the stars of each chapter of the career.
namespace korvale::server {
namespace {

int starsOfChapter(RequestContext& context, std::int32_t leagueId) {
    int stars = 0;
    for (const auto& club : context.part<wire::LeagueClubListRspMsg>().league_clubs())
        if (club.league_id() == leagueId) stars += club.star();
    return stars;
}

// Returns a reference into the account's part, adding the chapter's entry when it is first needed,
// so what the caller adds to it is kept.
wire::LeagueStarAwardMsg& takenOf(RequestContext& context, std::int32_t leagueId) {
    auto& taken = *context.part<wire::LeagueStarAwardRspMsg>().mutable_league_star_awards();
    const auto entry = std::ranges::find(taken, leagueId, &wire::LeagueStarAwardMsg::league_id);
    if (entry != taken.end()) return *entry;
    wire::LeagueStarAwardMsg& first = *taken.Add();
    first.set_league_id(leagueId);
    return first;
}

void takeStarAward(RequestContext& context, const wire::LeagueStarTakeAwardReqMsg& request) {
    const LeagueStarAwardVo* awards = LeagueStarAwardConfig::instance().getStarAward(request.league_id());
    if (!awards) throw Refusal{errors::NoSuchThing};
    const auto tier = std::ranges::find(awards->tiers, request.star_count(), &LeagueStarAwardVo::Tier::starCount);
    if (tier == std::end(awards->tiers)) throw Refusal{errors::NoSuchThing};
    if (starsOfChapter(context, request.league_id()) < tier->starCount) throw Refusal{errors::NotEarnedYet};
    auto& taken = *takenOf(context, request.league_id()).mutable_now_star_awards();
    // A tier is marked as taken by its star count, so star counts must differ within a chapter.
    if (std::ranges::count(taken, tier->starCount)) throw Refusal{errors::TakenAlready};
    taken.Add(tier->starCount);
    Inventory(context).gain(tier->awards, ObtainSource::OTHER);
}

const Feature careerStars([](HandlerRegistry& on) {
    // Nothing to fill in at the start, as takenOf adds entries on demand.
    on.start([](Game&, Account&, wire::LeagueStarAwardRspMsg&) {});
    on.request(takeStarAward);
});

}  // namespace
}  // namespace korvale::server
