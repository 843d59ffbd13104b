/*
 * Answers what clients ask about the super league and its qualifiers, and moves the season on at
 * set times of day. A request handler makes a Season over the visit's game, looks up the asker's
 * entrant, and copies fixtures and standings into the reply. The same fixture is stored once for
 * two clubs, so matchesOf and Own turn it to the asker's side before goals or opponents are read.
 * The qualifiers stand apart from the season: their scores live in one list kept with the world
 * account, which qualifiers() completes and sorts before handing it out. A challenge request
 * serves both, going to playOwn for a season match and to the qualifier handler otherwise.
 */
#include "data/tables/league/LeagueRewardConfig.h"
#include "server/features/Feature.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Managers.h"
#include "server/rivals/Season.h"
#include "server/rules/Limits.h"

#include "league.pb.h"
#include "team.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>

// What clients ask about the season of the super league, and the qualifiers for those who came too late.
namespace korvale::server {
namespace {

// Competition numbers below leagues are the group leagues of a division, with groupCount tables
// apiece, which makes 2 * 5 * 2 = 20 tables in a season. The value none is sent as division and
// league type to an asker without a club.
constexpr std::int32_t none = -1, divisions = 2, leagues = 5, groupCount = 2;
constexpr int groupRoom = 20, qualifierMatchCount = 5, rowsShown = 8, points = 3, formShown = 5;
constexpr std::int64_t rest = 180'000;  // between two challenges
// The values of type in a challenge request. Qualifier leaves the season alone, and playOwn
// compares the rest with Cup alone, so a type that is neither Qualifier nor Cup is treated as
// League.
enum Challenge { Qualifier = -1, League, Cup };

// Null: it doesn't play, or nobody does yet.
kept::Entrant* findClub(Season& season, const Account& account) {
    // Matches begin on day 2, so until then even a club that has signed up gets null here.
    // Handlers that must know of a sign-up before that day call season.find instead.
    return season.state().day() < 2 ? nullptr : season.find(account.id);
}
// For handlers that can't answer without a club: the refusal ends the request, so the caller may
// use the reference without a check.
kept::Entrant& clubOf(Season& season, const Account& account) {
    kept::Entrant* club = findClub(season, account);
    if (!club) throw Refusal{errors::Fault};
    return *club;
}

// From the club's own side.
struct Own {
    // References, not copies, so an Own may be used only while the fixture and the other entrant
    // stay where they are.
    const kept::Fixture& match;
    bool home;
    const kept::Entrant& other;

    // A match still to be played gives -1, which keeps it apart from a real 0 and goes to the
    // client as it is. For a played 1:3, the away club sees goals() 3 and against() 1.
    int goals() const { return !match.played() ? -1 : home ? match.home_goals() : match.away_goals(); }
    int against() const { return !match.played() ? -1 : home ? match.away_goals() : match.home_goals(); }
};

// Both bounds count as inside, so passing the same number twice picks a single competition. The
// order is that of fixturesOf, which callers rely on for the next match and the latest form. The
// opponent must be an entrant of the season, since the result of find is dereferenced at once.
std::vector<Own> matchesOf(const Season& season, std::int32_t club, std::int32_t first, std::int32_t last) {
    std::vector<Own> own;
    for (const kept::Fixture* match : season.fixturesOf(club)) {
        const bool home = match->home() == club;
        if (match->competition() >= first && match->competition() <= last)
            own.push_back({*match, home, *season.find(home ? match->away() : match->home())});
    }
    return own;
}

// Appends 1, 0 or -1 for a win, draw or loss, at most formShown of them, with the latest last. It
// is a template because replies hold these numbers in fields of different list types, and it
// doesn't clear the list first.
template <class List>
void addForm(const Season& season, std::int32_t club, List* form) {
    std::vector<int> results;
    // Subtracting the two comparisons gives the sign of the result: 3:1 is 1 - 0 = 1, 2:2 is 0 and
    // 0:2 is -1.
    for (const Own& own : matchesOf(season, club, 0, 14))
        if (own.match.played()) results.push_back((own.goals() > own.against()) - (own.goals() < own.against()));
    // The sizes are unsigned, so the subtraction may be done only after the comparison; with 3
    // results, 3 - 5 would wrap round to a huge index. Seven results start at index 2, three at
    // index 0.
    for (std::size_t i = results.size() > formShown ? results.size() - formShown : 0; i < results.size(); ++i)
        form->Add(results[i]);
}

// The left side is the asking club even when it plays away, and is_home tells the ground. Both
// goals are -1 until the match is played.
wire::TeamCup cupMatch(const kept::Entrant& club, const Own& own) {
    wire::TeamCup match;
    match.set_left_icon(club.team().icon());
    match.set_left_fight(club.team().fight());
    match.set_left_name(club.team().name());
    match.set_right_icon(own.other.team().icon());
    match.set_right_fight(own.other.team().fight());
    match.set_right_name(own.other.team().name());
    match.set_right_id(own.other.team().user_id());
    match.set_is_home(own.home);
    match.set_left_goal(own.goals());
    match.set_right_goal(own.against());
    match.set_time(own.match.time());
    return match;
}

// Compares addresses, not ids, so club must be the very entrant that the table's rows point to,
// not a copy. The result points into the table, which the caller has to keep alive while reading
// it.
const Standing* standingOf(const std::vector<Standing>& table, const kept::Entrant& club) {
    const auto at = std::ranges::find(table, &club, &Standing::club);
    return at == table.end() ? nullptr : &*at;
}

// Who has won most, first.
google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game) {
    // The list belongs to the world account, so all askers share it, and a score written through
    // the returned reference lasts.
    auto& teams = *game.part<wire::PVPLeaguePreRankListInfoRspMsg>(game.accounts.world).mutable_teams();
    for (const auto& [id, account] : game.accounts.all()) {
        // Accounts without an entry get one here, so after this loop a search for a known account
        // succeeds, and callers use the result without comparing it to the end. New entries are
        // looked for on each call, which costs a search of the list per account.
        auto entry = std::ranges::find(teams, id, &wire::TeamRank::user_id);
        if (entry == teams.end()) {
            // Players start from 0, computer accounts from a score that falls as the id rises, so
            // that there is somebody to overtake. An id 10 below computers gets 10 / 3 * 3 = 9,
            // since the division drops the rest, and so do those 9 and 11 below it.
            teams.Add()->set_score(account->computer() ? (computers - id) / 3 * points : 0);
            // The old iterator was the end and may no longer be valid once Add has grown the list.
            entry = std::prev(teams.end());
        }
        Managers(game).describe(*account).describeIn(*entry);
    }
    // Sorts the pointers, so no message is copied. Being stable, it leaves teams with equal scores
    // in the order they had before, and ranks don't jump from one call to the next.
    std::stable_sort(teams.pointer_begin(), teams.pointer_end(),
                     [](const wire::TeamRank* a, const wire::TeamRank* b) { return a->score() > b->score(); });
    // Ranks are stored from 0. The ranking request adds 1 in its own copy, while the info request
    // sends them as they are.
    for (int i = 0; i < teams.size(); ++i) teams[i].set_rank(i);
    return teams;
}

// A player plays one of his matches of the day himself.
void playOwn(Visit& visit, const wire::PVPLeaguePreChallengeReqMsg& request,
             wire::PVPLeaguePreChallengeRspMsg& answer) {
    Season season(visit.game);
    kept::Entrant& club = clubOf(season, visit.account);
    // The field rested holds the moment from which the club may play again, not the moment of its
    // last match. At exactly that moment the challenge is allowed.
    if (club.rested() > visit.game.now()) throw Refusal{errors::NoChallengeLeft};
    const bool cup = request.type() == Cup;
    for (kept::Fixture& match : *season.state().mutable_fixtures()) {
        // The asker may stand on either side of the stored fixture, so both ways round are tried.
        const bool own = (match.home() == visit.account.id && match.away() == request.t_id()) ||
                         (match.away() == visit.account.id && match.home() == request.t_id());
        // A fixture fits if it is unplayed, due today and before the knock-out rounds, and if its
        // kind is the one asked for. With Cup the competition must be from ChampionsGroups up to
        // just below Champions16, otherwise below ChampionsGroups.
        if (!own || match.played() || match.day() != season.state().day() || match.competition() >= Champions16 ||
            (match.competition() >= ChampionsGroups) != cup)
            continue;
        // The challenger is put on the home side whatever the fixture said, and this has to happen
        // before play. The code below then reads home goals as his own, and so does everyone who
        // later looks at the stored fixture.
        match.set_home(visit.account.id);
        match.set_away(request.t_id());
        season.play(match);
        // Set only after a match was played, so a refused challenge costs no waiting time.
        club.set_rested(visit.game.now() + rest);
        tire(visit.game, visit.account);
        const int goals = match.home_goals(), against = match.away_goals();
        answer.set_left_score(goals);
        answer.set_right_score(against);
        // One star per goal of difference, up to three: 5:1 gives 3, 2:1 gives 1, and a draw or a
        // defeat gives 0.
        answer.set_star_count(std::clamp(goals - against, 0, 3));
        answer.set_battle_id(match.battle_id());
        // League matches share the award entry of competition 0, while cup matches are looked up
        // by their own number. The last argument is 1, 0 or -1 for a win, draw or defeat. Null
        // means there is nothing to gain, which isn't an error.
        const auto* award = LeagueAllRewardConfig::instance().getAllReward(
            club.division(), cup ? match.competition() : 0, 1, (goals > against) - (goals < against));
        if (award) Belongings(visit).gain(award->awards, ObtainSource::SUPER_LEAGUE);
        return;
    }
    // Reached when no fixture passed the test above, for instance because today's match against
    // this opponent has already been played.
    throw Refusal{errors::NoSuchThing};
}

const Feature leagueSeason([](Replies& on) {
    on.every(Times::daily(0), [](Game& game) { Season(game).goOn(); });
    on.every(Times::daily(12), [](Game& game) { Season(game).playDue(); });
    on.every(Times::daily(20), [](Game& game) { Season(game).playDue(); });

    on.request([](Visit& visit, const wire::CurrentLeagueInfoReqMsg&, wire::CurrentLeagueInfoRspMsg& answer) {
        const Season season(visit.game);
        // The search goes past findClub so that a club learns its division and group as soon as it
        // has signed up. Without a club the phase is still sent, with -1, -1 and group 0.
        const kept::Entrant* club = season.find(visit.account.id);
        answer.set_type(season.phase());
        answer.set_job(club ? club->division() : none);
        answer.set_league_type(club ? season.competitionOf(*club) : none);
        answer.set_team_id(club ? season.groupOf(*club) : 0);
    });
    on.request([](Visit& visit, const wire::PVPLeagueSignInfoReqMsg&, wire::PVPLeagueSignInfoRspMsg& answer) {
        const Season season(visit.game);
        // Lays the tables out so that the index is (division * leagues + league) * groupCount +
        // half, which the loop over the entrants uses to find them again. Index 13 is division 13
        // / 10 = 1, league 6 % 5 = 1 and half 1, and back again (1 * 5 + 1) * 2 + 1 = 13.
        for (std::int32_t i = 0; i < divisions * leagues * groupCount; ++i) {
            wire::LeagueInfoMsg& group = *answer.add_leagues();
            group.set_type(i / (leagues * groupCount));
            group.set_league_type(i / groupCount % leagues);
            group.set_team_type(i % groupCount);
        }
        // When a season has ended, its winners are told, and the next one hasn't begun.
        const bool over = season.phase() == Between;
        // Between seasons the tables are sent empty, because the entrants still belong to the
        // season that has ended. Otherwise each club lands in its table by the index formula,
        // which holds only for divisions, leagues and halves within the ranges checked at sign-up.
        for (const kept::Entrant& club : season.state().entrants())
            if (!over)
                *answer.mutable_leagues((club.division() * leagues + club.league()) * groupCount + club.half())
                     ->add_teams() = club.team();
        // The times are those of this season's sign-up, or once it is over those of the next one,
        // which lie seasonDays later.
        answer.set_start_time(season.timeOf(over ? seasonDays : 0));
        answer.set_end_time(season.timeOf(signUpDays + (over ? seasonDays : 0)));
        // The champions named are those of division 0. While a season runs, these two names and
        // that of the qualifiers' leader are empty.
        answer.set_job_compition_name(over ? season.championOf(0, Champions16) : "");
        answer.set_job_cup_name(over ? season.championOf(0, Cup16) : "");
        answer.set_qualifiers_name(over ? qualifiers(visit.game).begin()->name() : "");
    });
    on.request([](Visit& visit, const wire::PVPLeagueSignReqMsg& request, wire::PVPLeagueSignRspMsg&) {
        Season season(visit.game);
        // All checks come before enter, so a refused sign-up changes nothing. A club that is
        // already in hears so even after sign-up has closed.
        if (season.find(visit.account.id)) throw Refusal{errors::SignedUp};
        if (season.phase() != SignUp) throw Refusal{errors::SignUpOver};
        // These three numbers come from the client and later serve to compute a place in the list
        // of tables, so values out of range have to stop here.
        if (request.type() < 0 || request.type() >= divisions || request.league_type() < 0 ||
            request.league_type() >= leagues || request.team_type() < 0 || request.team_type() >= groupCount)
            throw Refusal{errors::NoSuchThing};
        // The club is not in the table yet: at 19 it becomes the twentieth, at 20 it is refused.
        if (season.table(request.type(), request.league_type(), request.team_type()).size() >= groupRoom)
            throw Refusal{errors::GroupFull};
        season.enter(visit.account, request.type(), request.league_type(), request.team_type());
    });
});

const Feature leagueMatches([](Replies& on) {
    on.request([](Visit& visit, const wire::PVPLeagueCurrentMatchReqMsg&, wire::PVPLeagueCurrentMatchRspMsg& answer) {
        Season season(visit.game);
        const kept::Entrant& club = clubOf(season, visit.account);
        const std::vector<Own> matches = matchesOf(season, visit.account.id, 0, 14);
        if (matches.empty()) throw Refusal{errors::Fault};
        // Picks the first match not played yet. Once all are played the last one stays on show
        // with its result; before that both scores are -1.
        const auto next = std::ranges::find_if(matches, [](const Own& own) { return !own.match.played(); });
        const Own& own = next == matches.end() ? matches.back() : *next;
        answer.set_self_score(own.goals());
        answer.set_target_score(own.against());
        answer.set_self_fight(club.team().fight());
        answer.set_target_fight(own.other.team().fight());
        answer.set_self_name(club.team().name());
        answer.set_target_name(own.other.team().name());
        answer.set_self_icon(club.team().icon());
        answer.set_target_icon(own.other.team().icon());
        addForm(season, visit.account.id, answer.mutable_s_recent());
        // The opponent's form comes from his own fixtures and is seen from his side, not the
        // asker's.
        addForm(season, own.other.team().user_id(), answer.mutable_t_recent());
        answer.set_type(own.home);
        answer.set_match_id(own.match.battle_id());
        answer.set_jobs(club.division());
        answer.set_league_type(season.competitionOf(club));
        answer.set_team_id(season.groupOf(club));
    });
    // The latest results of the own table.
    on.request([](Visit& visit, const wire::PVPLeagueObtainNewsReqMsg&, wire::PVPLeagueObtainNewsRspMsg& answer) {
        constexpr int shown = 10;
        const Season season(visit.game);
        const kept::Entrant* club = season.find(visit.account.id);
        const auto& matches = season.state().fixtures();
        // Runs from the end of the fixtures to the front and stops after ten news. The test for
        // club stands in the condition, so the body may use it freely, and an asker without a club
        // gets no news.
        for (int i = matches.size() - 1; club && i >= 0 && answer.msgs_size() < shown; --i) {
            const kept::Fixture& match = matches[i];
            // Compared with the competition and group the club is in now, so the news follow it
            // when it moves from its league to a cup.
            if (!match.played() || match.division() != club->division() ||
                match.competition() != season.competitionOf(*club) || match.group() != season.groupOf(*club))
                continue;
            const auto& home = season.find(match.home())->team().name();
            const auto& away = season.find(match.away())->team().name();
            wire::NewMsg& news = *answer.add_msgs();
            // The news has no number of its own: the fixture's index is sent, comes back in the
            // request to like it, and is part of the limit's name.
            news.set_id(i);
            // The verb is chosen from the home side, which is named first: 2:1 says that home beat
            // away, 1:2 that home lost to away, and 1:1 that they drew.
            news.set_content(fmt::format("{} {}:{} {}{}", home, match.home_goals(), match.away_goals(),
                                         match.home_goals() > match.away_goals()   ? "力克"
                                         : match.home_goals() < match.away_goals() ? "不敌"
                                                                                   : "战平",
                                         away));
            news.set_goods(DailyLimit(visit, fmt::format("like {}", i)).used());
        }
        // The preview is for a table whose fixtures are set but in which nothing has been played.
        // With no fixtures at all it is left out, since its id 0 would then be refused by the
        // request to like it.
        if (!club || !answer.msgs().empty() || matches.empty()) return;
        const auto table = season.table(club->division(), season.competitionOf(*club), season.groupOf(*club));
        // If several clubs are equally strong, the first of them in the table is named. An empty
        // table gives the end, which must not be dereferenced.
        const auto favourite =
            std::ranges::max_element(table, {}, [](const Standing& place) { return place.club->team().fight(); });
        if (favourite == table.end()) return;
        wire::NewMsg& preview = *answer.add_msgs();
        preview.set_id(0);
        preview.set_content(fmt::format("{}支球队整装待发，{}最被看好", table.size(), favourite->club->team().name()));
        preview.set_goods(DailyLimit(visit, "like 0").used());
    });
    on.request([](Visit& visit, const wire::PVPLeagueAgreeNewsReqMsg& request, wire::PVPLeagueAgreeNewsRspMsg& answer) {
        const auto& matches = Season(visit.game).state().fixtures();
        if (request.id() < 0 || request.id() >= matches.size()) throw Refusal{errors::NoSuchThing};
        // The name must be built exactly as in the news handler, or the likes counted here
        // wouldn't show up there.
        DailyLimit likes(visit, fmt::format("like {}", request.id()));
        likes.use(1, 1, errors::TakenAlready);
        answer.set_goods(likes.used());
    });

    on.request([](Visit& visit, const wire::PVPLeagueFiveInfoReqMsg&, wire::PVPLeagueFiveInfoRspMsg& answer) {
        Season season(visit.game);
        const kept::Entrant& club = clubOf(season, visit.account);
        // This view stays with the league table, by league() and half(), even when the club has
        // gone on to a cup.
        const auto table = season.table(club.division(), club.league(), club.half());
        const Standing& place = *standingOf(table, club);
        answer.set_rank(place.rank);
        answer.set_win(place.won);
        answer.set_draw(place.drawn);
        answer.set_loss(place.lost);
        answer.set_jobs(club.division());
        answer.set_league_type(club.league());
        answer.set_team_id(club.half());
        answer.set_self_date(club.rested());
        // Day 2 of the season is the first match day, so days are sent one lower: day 2 becomes 1
        // and day 4 becomes 3. Earlier and later days are held within 1 to 3.
        answer.set_cur_day(std::clamp(season.state().day() - 1, 1, 3));
        addForm(season, visit.account.id, answer.mutable_recent());
        int left = 0;
        for (const Own& own : matchesOf(season, visit.account.id, 0, leagues - 1)) {
            wire::FiveInfo& match = *answer.add_teams();
            match.set_self_icon(club.team().icon());
            match.set_self_fight(club.team().fight());
            match.set_self_name(club.team().name());
            match.set_target_icon(own.other.team().icon());
            match.set_target_fight(own.other.team().fight());
            match.set_target_name(own.other.team().name());
            match.set_target_id(own.other.team().user_id());
            match.set_day(own.match.day() - 1);
            // Tells the client -1 for played, 0 for due today and 1 for any other unplayed match.
            // The zeros are counted below as the matches the player can still play today.
            match.set_statu(own.match.played() ? -1 : own.match.day() == season.state().day() ? 0 : 1);
            match.set_self_goal(own.goals());
            match.set_target_goal(own.against());
            match.set_cooldown(own.match.time());
            left += match.statu() == 0;
        }
        answer.set_chance(left);
    });
    on.request([](Visit& visit, const wire::PVPLeagueRecordReqMsg&, wire::PVPLeagueRecordRspMsg& answer) {
        const Season season(visit.game);
        const kept::Entrant* club = season.find(visit.account.id);
        // Unlike the handlers that use clubOf, this one answers with an empty list when the asker
        // has no club.
        if (!club) return;
        for (const Own& own : matchesOf(season, visit.account.id, 0, 14)) {
            if (!own.match.played()) continue;
            wire::LeagueRecord& record = *answer.add_records();
            record.set_self_id(visit.account.id);
            record.set_target_id(own.other.team().user_id());
            record.set_self_icon(club->team().icon());
            record.set_target_icon(own.other.team().icon());
            record.set_self_name(club->team().name());
            record.set_target_name(own.other.team().name());
            record.set_self_goal(own.goals());
            record.set_right_goal(own.against());
            record.set_is_home(own.home);
            record.set_battle_id(own.match.battle_id());
        }
    });
});

const Feature leagueCups([](Replies& on) {
    on.request([](Visit& visit, const wire::PVPLeagueDrawResultReqMsg&, wire::PVPLeagueDrawResultRspMsg& answer) {
        const Season season(visit.game);
        const std::int64_t start = season.timeOf(5), end = season.timeOf(6);
        answer.set_job_draw_start_time(start);
        answer.set_job_draw_end_time(end);
        answer.set_half_job_draw_start_time(start);
        answer.set_half_job_draw_end_time(end);
        for (const kept::Entrant& club : season.state().entrants()) {
            // A stage of 0 means that the club has no place in a cup, so it is neither listed here
            // nor allowed to draw.
            if (club.stage() == 0) continue;
            wire::TeamDraw& team = *answer.add_teams();
            team.set_id(club.team().user_id());
            team.set_icon(club.team().icon());
            team.set_name(club.team().name());
            team.set_group(club.group());
            team.set_jobs(club.division());
            team.set_league_type(club.stage());
        }
    });
    on.request([](Visit& visit, const wire::PVPLeagueDrawReqMsg&, wire::PVPLeagueDrawRspMsg& answer) {
        Season season(visit.game);
        kept::Entrant& club = clubOf(season, visit.account);
        if (season.phase() != Draw || club.stage() == 0) throw Refusal{errors::NotOpenYet};
        answer.set_id(visit.account.id);
        answer.set_group(season.draw(club));
    });
    on.request([](Visit& visit, const wire::PVPLeagueCupTeamReqMsg&, wire::PVPLeagueCupTeamRspMsg& answer) {
        Season season(visit.game);
        const kept::Entrant& club = clubOf(season, visit.account);
        if (club.stage() == 0) throw Refusal{errors::NotOpenYet};
        const std::int32_t competition = season.competitionOf(club);
        // In a cup the table is found by the drawn group(), not by half(), which belongs to the
        // league.
        const auto table = season.table(club.division(), competition, club.group());
        // A club that isn't found in the table leaves rank and counts at their defaults; the
        // matches below are sent all the same.
        if (const Standing* place = standingOf(table, club)) {
            answer.set_rank(place->rank);
            answer.set_win(place->won);
            answer.set_draw(place->drawn);
            answer.set_loss(place->lost);
        }
        int left = 0;
        // The range takes in the group stages of both cups, so one handler serves clubs of either.
        for (const Own& own : matchesOf(season, visit.account.id, ChampionsGroups, CupGroups)) {
            *answer.add_home() = cupMatch(club, own);
            left += !own.match.played() && own.match.day() == season.state().day();
        }
        answer.set_chance(left);
        answer.set_self_date(club.rested());
        addForm(season, visit.account.id, answer.mutable_recent());
    });
    on.request([](Visit& visit, const wire::PVPLeagueCupReqMsg&, wire::PVPLeagueCupRspMsg& answer) {
        Season season(visit.game);
        const kept::Entrant& club = clubOf(season, visit.account);
        if (club.stage() < Champions16) throw Refusal{errors::NotOpenYet};
        // Takes the matches of the club's current round alone; earlier rounds are left to the
        // record request.
        const auto matches = matchesOf(season, visit.account.id, club.stage(), club.stage());
        for (const Own& own : matches) *answer.add_home() = cupMatch(club, own);
        // Both cups have four knock-out rounds in a row, and the remainder makes them count alike:
        // the first round gives 2 and the final 2 + 3 = 5.
        answer.set_round(2 + (club.stage() - Champions16) % 4);
        addForm(season, visit.account.id, answer.mutable_recent_self());
        // All legs of a round are against the same club, so the first one names the opponent.
        // Until the fixtures are set there is nobody whose form could be shown.
        if (!matches.empty()) addForm(season, matches.front().other.team().user_id(), answer.mutable_recent_target());
    });
    // One record for each tie, with the goals of both legs.
    on.request([](Visit& visit, const wire::PVPLeagueCupRecordReqMsg&, wire::PVPLeagueCupRecordRspMsg& answer) {
        const Season season(visit.game);
        // Finds the record of a tie by division, competition and group. The records belong to the
        // answer, and their addresses stay valid while more are added.
        std::map<std::array<std::int32_t, 3>, wire::LeagueCupRecord*> ties;
        for (const kept::Fixture& match : season.state().fixtures()) {
            if (match.competition() < Champions16) continue;
            // A new key starts with a null pointer, which marks the first leg found. Being a
            // reference, tie also stores the new record in the map.
            wire::LeagueCupRecord*& tie = ties[{match.division(), match.competition(), match.group()}];
            const bool first = !tie;
            if (first) {
                // The home club of the first leg becomes the record's own side for the whole tie.
                const wire::TeamBase &home = season.find(match.home())->team(),
                                     &away = season.find(match.away())->team();
                tie = answer.add_records();
                tie->set_self_id(home.user_id());
                tie->set_target_id(away.user_id());
                tie->set_self_icon(home.icon());
                tie->set_target_icon(away.icon());
                tie->set_self_name(home.name());
                tie->set_target_name(away.name());
                tie->set_match_id(match.group());
                tie->set_jobs(match.division());
                tie->set_league_type(match.competition());
                tie->set_team_id(match.group());
            }
            // In the second leg the grounds are usually swapped, so goals are added by club, not
            // by ground. If A wins 2:1 at home and then loses 1:3 away, the record says 2 + 1 = 3
            // to 1 + 3 = 4.
            const bool same = tie->self_id() == match.home();
            tie->set_self_goal(tie->self_goal() + (same ? match.home_goals() : match.away_goals()));
            tie->set_right_goal(tie->right_goal() + (same ? match.away_goals() : match.home_goals()));
            // Penalties and the battle id are overwritten, not added up, so those of the last leg
            // in the list stand.
            tie->set_self_penalty(same ? match.home_penalties() : match.away_penalties());
            tie->set_target_penalty(same ? match.away_penalties() : match.home_penalties());
            tie->set_battle_id(match.battle_id());
            const bool final = (match.competition() - Champions16) % 4 == 3;
            // A goal weighs 100, so penalties decide only when goals are level: 3:3 with 5:4 on
            // penalties gives 1. This holds as long as penalties differ by less than 100.
            const int ahead =
                100 * (tie->self_goal() - tie->right_goal()) + tie->self_penalty() - tie->target_penalty();
            const bool decided = final && match.played() && ahead != 0;
            // Ranks are given in finals alone, 1 to the winner and 2 to the loser. Other rounds,
            // and a final that isn't decided, keep 0.
            tie->set_self_rank(!decided ? 0 : ahead > 0 ? 1 : 2);
            tie->set_target_rank(!decided ? 0 : ahead > 0 ? 2 : 1);
        }
    });
});

const Feature leagueTables([](Replies& on) {
    // The season's report is read once, on the day after the finals.
    on.request([](Visit& visit, const wire::PVPLeagueResultInfoReqMsg&, wire::PVPLeagueResultInfoRspMsg& answer) {
        constexpr int reported = 4;
        const Season season(visit.game);
        const kept::Entrant* club = season.find(visit.account.id);
        DailyLimit report(visit, "season report");
        if (!club || season.phase() != Between || report.used() > 0) return;
        // Counted before anything is gathered, so a club with nothing to report has also used up
        // its report.
        report.use(1);
        // Fills the fields that all parts of the report have in common; auto lets it take their
        // different message types.
        const auto tell = [club](auto& result, std::int32_t ranking, std::int32_t competition) {
            result.set_ranking(ranking);
            result.set_team_id(club->half());
            result.set_job(club->division());
            result.set_league_type(competition);
        };
        const auto table = season.table(club->division(), club->league(), club->half());
        const Standing* place = standingOf(table, *club);
        if (place && place->rank <= reported) tell(*answer.mutable_pvp_match_result(), place->rank, club->league());
        // The best players of the league, as far as they are the club's own.
        const auto tellBest = [&](auto number, auto result) {
            // Starting from 0 with a strict comparison, a player needs at least one goal or
            // assist, and the first in the list wins a tie.
            const kept::Scorer* best = nullptr;
            for (const kept::Scorer& scorer : season.state().scorers())
                if (scorer.division() == club->division() && scorer.competition() == club->league() &&
                    std::invoke(number, scorer) > (best ? std::invoke(number, *best) : 0))
                    best = &scorer;
            if (!best || best->team() != visit.account.id) return;
            tell(*result(), 1, club->league());
            result()->set_pid(best->player());
        };
        tellBest(&kept::Scorer::goals, [&] { return answer.mutable_pvp_match_shoot_rank(); });
        tellBest(&kept::Scorer::assists, [&] { return answer.mutable_pvp_match_assist_rank(); });
        // A cup result is told only for these two stages; clubs at any other one have the rest of
        // their report already.
        if (club->stage() != 10 && club->stage() != 14) return;
        for (const Own& own : matchesOf(season, visit.account.id, club->stage(), club->stage())) {
            const auto& match = own.match;
            const int ahead =
                100 * (match.home_goals() - match.away_goals()) + match.home_penalties() - match.away_penalties();
            // The difference is seen from the home side, so the club has won if it is positive and
            // the club at home, or negative and the club away. At 1:1 with 3:4 on penalties it is
            // -1, which gives the away club rank 1.
            tell(*answer.mutable_cup_match_result(), (ahead > 0) == own.home ? 1 : 2, club->stage());
        }
    });

    on.request([](Visit& visit, const wire::PVPLeagueScoreRankReqMsg&, wire::PVPLeagueScoreRankRspMsg& answer) {
        Season season(visit.game);
        const kept::Entrant* own = findClub(season, visit.account);
        // Before the first match day, or without a club, the ranking is empty rather than refused.
        if (!own) return;
        const kept::Entrant& club = *own;
        const std::int32_t competition = season.competitionOf(club);
        // All groups of the competition go into one list, two for a league and eight for a cup,
        // and team_id tells the client which row belongs where.
        for (std::int32_t group = 0; group < (competition < leagues ? groupCount : 8); ++group)
            for (const Standing& place : season.table(club.division(), competition, group)) {
                wire::TeamScore& row = *answer.add_teams();
                row.set_rank(place.rank);
                row.set_name(place.club->team().name());
                row.set_gp(place.played());
                row.set_win(place.won);
                row.set_draw(place.drawn);
                row.set_loss(place.lost);
                row.set_gs(place.scored);
                row.set_ga(place.against);
                row.set_point(place.points());
                for (std::size_t i = place.recent.size() > formShown ? place.recent.size() - formShown : 0;
                     i < place.recent.size(); ++i)
                    row.add_recent(place.recent[i]);
                row.set_jobs(club.division());
                row.set_league_type(competition);
                row.set_team_id(group);
            }
    });
    on.request([](Visit& visit, const wire::PVPLeaguePlayerRankReqMsg&, wire::PVPLeaguePlayerRankRspMsg& answer) {
        constexpr std::size_t shown = 20;
        Season season(visit.game);
        const kept::Entrant* own = findClub(season, visit.account);
        if (!own) return;
        const kept::Entrant& club = *own;
        // Scorers are matched by what tableOf makes of the club's competition, which need not be
        // that number itself.
        const std::int32_t competition = tableOf(season.competitionOf(club));
        // The member pointer number serves as filter, sorting key and shown value, so goals and
        // assists share the same code.
        const auto rank = [&](auto number, auto* players) {
            std::vector<const kept::Scorer*> best;
            for (const kept::Scorer& scorer : season.state().scorers())
                if (scorer.division() == club.division() && scorer.competition() == competition &&
                    std::invoke(number, scorer) > 0)
                    best.push_back(&scorer);
            // Players who are level keep the order of the stored scorers. They still get different
            // ranks: 7, 7 and 5 goals are ranked 1, 2 and 3.
            std::ranges::stable_sort(best, std::greater{}, number);
            for (std::size_t i = 0; i < std::min(best.size(), shown); ++i) {
                wire::PVPPlayer& player = *players->Add();
                player.set_src_id(best[i]->player());
                player.set_kicks(std::invoke(number, *best[i]));
                player.set_team(season.find(best[i]->team())->team().name());
                player.set_rank(std::int32_t(i) + 1);
            }
        };
        rank(&kept::Scorer::goals, answer.mutable_shoot_players());
        rank(&kept::Scorer::assists, answer.mutable_assits_players());
    });
});

const Feature qualifierMatches([](Replies& on) {
    on.start([](Game&, Account&, wire::PVPLeaguePreInfoRspMsg& own) { own.set_challenge_times(qualifierMatchCount); });
    on.newDay([](Game& game, Account& account) {
        // Sets the count instead of adding to it, so unused challenges don't carry over to the
        // next day.
        game.part<wire::PVPLeaguePreInfoRspMsg>(account).set_challenge_times(qualifierMatchCount);
    });
    on.request([](Visit& visit, const wire::PVPLeaguePreInfoReqMsg&, wire::PVPLeaguePreInfoRspMsg& answer) {
        // The stored part is copied first and the rows are added to the copy, so the stored one
        // doesn't grow with each request.
        answer = visit.part<wire::PVPLeaguePreInfoRspMsg>();
        const auto& teams = qualifiers(visit.game);
        const auto own = std::ranges::find(teams, visit.account.id, &wire::TeamRank::user_id);
        // Shows up to eight rows that end with the asker's own, so he sees those just ahead of
        // him. At index 20 they are 13 to 20, at index 3 they are 0 to 3.
        const int first = std::max(0, int(own - teams.begin()) - rowsShown + 1);
        for (int i = first; i <= own - teams.begin(); ++i) *answer.add_teams() = teams[i];
    });
    on.request(
        [](Visit& visit, const wire::PVPLeaguePreRankListInfoReqMsg&, wire::PVPLeaguePreRankListInfoRspMsg& answer) {
            for (const wire::TeamRank& team : qualifiers(visit.game)) {
                *answer.add_teams() = team;
                // Raised in the copy; the shared list keeps counting from 0.
                answer.mutable_teams()->rbegin()->set_rank(team.rank() + 1);
            }
            // Searched in the answer, not in the shared list, so that the repeated row carries the
            // raised rank too.
            const auto own = std::ranges::find(answer.teams(), visit.account.id, &wire::TeamRank::user_id);
            // Copied before the list it was found in grows, so nothing depends on own staying
            // valid.
            const wire::TeamRank self = *own;
            *answer.add_teams() = self;  // the asker's own, once more
        });
    on.request(
        [](Visit& visit, const wire::PVPLeaguePreChallengeReqMsg& request, wire::PVPLeaguePreChallengeRspMsg& answer) {
            if (request.type() != Qualifier) return playOwn(visit, request, answer);
            Game& game = visit.game;
            auto& own = visit.part<wire::PVPLeaguePreInfoRspMsg>();
            Account* opponent = game.accounts.byId(request.t_id());
            // Both this check and the next come before the count goes down, so a refused challenge
            // costs nothing. Playing against oneself is refused like an unknown opponent.
            if (!opponent || opponent == &visit.account) throw Refusal{errors::NoSuchUser};
            if (own.challenge_times() <= 0) throw Refusal{errors::NoChallengeLeft};
            // Spent whatever the result, also on a draw or a defeat.
            own.set_challenge_times(own.challenge_times() - 1);
            const Result result = game.battles.play(leagueSideOf(game, visit.account), leagueSideOf(game, *opponent));
            tire(game, visit.account);
            auto& teams = qualifiers(game);
            const auto team = std::ranges::find(teams, visit.account.id, &wire::TeamRank::user_id);
            // A win adds three points, say from 9 to 12, and the opponent's score isn't touched.
            // The list was sorted before this, so the new place shows the next time qualifiers()
            // is called.
            if (result.won()) team->set_score(team->score() + points);
            answer.set_left_score(result.home.goals);
            answer.set_right_score(result.away.goals);
            answer.set_star_count(result.stars());
            answer.set_battle_id(result.battleId);
        });
});

}  // namespace
}  // namespace korvale::server
