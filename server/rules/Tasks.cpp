/*
 * Builds the task lists and tells which requests count for them. beginTasks() and
 * beginDailyTasks() fill the lists from the tables here and from MissionConfig through the
 * missionOf() overloads, and nextTask() finds the successor of a finished task. Deeds link tasks
 * to play: missions made from the tables here carry theirs as parent type, and taskEventOf() turns
 * a request and its answer into a deed, a count and whether it was won.
 */
#include "server/rules/Tasks.h"

#include "data/league/ChallengeRules.h"
#include "data/tables/GameTables.h"
#include "server/rules/Inventory.h"

#include "club.pb.h"
#include "match.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>

#include <array>
#include <string>

namespace korvale::server {
namespace {

struct Task {
    const char *name, *text;
    TaskInfo::Deed deed;
    std::int32_t count;
    std::array<ConfigPropVo, 2> gifts;
};
// The texts spell out the count, so "踢3场生涯赛。" and its 3 must change together. Ids come from the
// position, so reordering rows renumbers the tasks. All nine together give 175 TaskScore.
constexpr Task daily[] = {
    {"生涯征途", "踢3场生涯赛。", Career, 3, {{{goods::TaskScore, 30}, {goods::Euro, 5000}}}},
    {"寻找新星", "请球探出马1次。", Recruit, 1, {{{goods::TaskScore, 20}, {goods::UserExp, 3}}}},
    {"勤学苦练", "给球员升级2次。", Train, 2, {{{goods::TaskScore, 25}, {goods::SmallExpCard, 1}}}},
    {"天梯之约", "踢2场天梯赛。", Ladder, 2, {{{goods::TaskScore, 20}, {goods::LadderScore, 50}}}},
    {"补充体力", "购买1次体力。", BuyEnergy, 1, {{{goods::TaskScore, 10}, {goods::Diamonds, 5}}}},
    {"畅所欲言", "对看台喊一句话。", Talk, 1, {{{goods::TaskScore, 20}, {goods::Euro, 2000}}}},
    {"精打细算", "在商城买1件东西。", Shopping, 1, {{{goods::TaskScore, 25}, {goods::StarCard, 1}}}},
    {"谈判桌上", "踢1场代言谈判。", Sponsor, 1, {{{goods::TaskScore, 10}, {goods::Stamina, 4}}}},
    {"精英较量", "挑战1支精英球队。", Elite, 1, {{{goods::TaskScore, 15}, {goods::StageCard, 1}}}}};
// Numbered from 1 like the daily tasks, so an id alone doesn't tell which list it belongs to.
constexpr Task clubTasks[] = {
    {"添砖加瓦",
     "为联盟捐献一次，多少都是心意。",
     ClubWork,
     1,
     {{{goods::UnionContribution, 100}, {goods::Euro, 3000}}}},
    {"为盟而战", "替联盟踢5场生涯赛。", Career, 5, {{{goods::UnionContribution, 80}, {goods::Euro, 3000}}}},
    {"人多力量大", "替联盟踢3场天梯赛。", Ladder, 3, {{{goods::UnionContribution, 120}, {goods::StarCard, 1}}}}};

// An achievement with its successive targets.
struct Achievement {
    const char *name, *text;
    TaskInfo::Deed deed;
    // Totals in ascending order, not amounts per step, because nextTask() carries the progress
    // over.
    std::array<std::int32_t, 5> targets;
};
// A row's index is part of its mission ids: moving a row changes what an existing id means, adding
// one at the end doesn't.
constexpr Achievement lines[] = {{"百战老兵", "踢满{}场生涯赛。", Career, {10, 50, 100, 300, 1000}},
                                 {"伯乐", "招募{}名球员。", Recruit, {5, 20, 50, 100, 300}},
                                 {"天梯常客", "挑战天梯{}次。", Ladder, {5, 30, 100, 300, 1000}},
                                 {"理财高手", "在商城购物{}次。", Shopping, {5, 20, 50, 100, 300}},
                                 {"看台领喊", "对看台喊{}句话。", Talk, {10, 50, 100, 300, 1000}}};

wire::MissionMsg missionOf(const Task& task, std::int32_t id) {
    wire::MissionMsg mission;
    mission.set_id(id);
    mission.set_name(task.name);
    mission.set_describe(task.text);
    mission.set_parent_type(task.deed);
    mission.set_finish_count(task.count);
    mission.set_obtain(writeGoods(task.gifts));
    mission.set_is_open(true);
    return mission;
}

// The id encodes the achievement's index and its step.
wire::MissionMsg missionOf(std::size_t line, std::size_t step) {
    const Achievement& achievement = lines[line];
    wire::MissionMsg mission;
    // Row 2 at step 3 gets 2 * 10 + 3 + 1 = 24. The last digit has room for nine steps at most.
    mission.set_id(std::int32_t(line * 10 + step + 1));
    mission.set_name(achievement.name);
    mission.set_finish_count(achievement.targets[step]);
    mission.set_describe(fmt::format(fmt::runtime(achievement.text), mission.finish_count()));
    mission.set_parent_type(achievement.deed);
    // The first step gives 20 diamonds, the fifth 100; UserExp stays at 5.
    const auto worth = std::int32_t(step) + 1;
    mission.set_obtain(writeGoods(std::array<ConfigPropVo, 2>{{{goods::Diamonds, 20 * worth}, {goods::UserExp, 5}}}));
    mission.set_is_open(true);
    return mission;
}

wire::MissionMsg missionOf(const MissionVo& row) {
    wire::MissionMsg mission;
    mission.set_id(row.id);
    mission.set_name(row.name);
    mission.set_describe(row.desc);
    mission.set_parent_type(row.parentType);
    mission.set_son_type(row.childType);
    mission.set_finish_count(row.count);
    mission.set_obtain(writeGoods(row.awards));
    return mission;
}

}  // namespace

// Clears the lists first, because ids follow from their sizes and leftovers would shift them.
void beginDailyTasks(wire::MissionRspMsg& tasks) {
    tasks.clear_day_mission();
    tasks.clear_club_mission();
    tasks.clear_day_mission_exchange();
    // The right side of the assignment is evaluated first, so the size doesn't include the new
    // entry yet and ids begin at 1.
    for (const Task& task : daily) *tasks.add_day_mission() = missionOf(task, tasks.day_mission_size() + 1);
    for (const Task& task : clubTasks) *tasks.add_club_mission() = missionOf(task, tasks.club_mission_size() + 1);
    for (const DayMissionExchangeVo& gift : MissionConfig::instance().dayExchanges()) {
        wire::DayMissionExchangeMsg& entry = *tasks.add_day_mission_exchange();
        entry.set_id(gift.id);
        entry.set_finish_target(gift.finishTarget);
        std::vector<ConfigPropVo> goods;
        for (const GoodsInfo& obtain : gift.obtain) goods.push_back({obtain.srcID, std::int32_t(obtain.num)});
        entry.set_obtain(writeGoods(goods));
        entry.set_is_take(0);
    }
}

// Adds without clearing, so it expects empty lists; a second call would double the entries.
void beginTasks(wire::MissionRspMsg& tasks) {
    for (const MissionVo& row : MissionConfig::instance().missions())
        if (row.open) *tasks.add_main_mission() = missionOf(row);
    for (std::size_t i = 0; i < std::size(lines); ++i) *tasks.add_achieve_mission() = missionOf(i, 0);
}

// Returns nothing when the chain ends: for a main task without a successor row, an achievement
// past its fifth target, or any other list.
std::optional<wire::MissionMsg> nextTask(const wire::MissionMsg& done, std::int32_t list) {
    if (list == TaskInfo::TYPE_MAIN) {
        const MissionConfig& rows = MissionConfig::instance();
        const MissionVo* row = rows.getMission(done.id());
        const MissionVo* next = row ? rows.getMission(row->nextId) : nullptr;
        return next ? std::optional(missionOf(*next)) : std::nullopt;
    }
    if (list != TaskInfo::TYPE_ACHIEVE) return std::nullopt;
    // The last digit is the finished step plus one, hence the index of the next step. Id 24 gives
    // row 2 and step 4, the last one; id 25 gives step 5, which ends the line.
    const auto line = std::size_t(done.id()) / 10, step = std::size_t(done.id()) % 10;
    if (step >= lines[line].targets.size()) return std::nullopt;
    wire::MissionMsg next = missionOf(line, step);
    next.set_now_step(done.now_step());  // counting continues
    return next;
}

// Conditions about wins map to the deed of playing; TaskEvent::won tells whether the match was
// won.
std::int32_t deedFor(std::int32_t condition) {
    switch (condition) {
        case Recruits:
            return Recruit;
        case Negotiations:
            return Sponsor;
        case LadderWins:
            return Ladder;
        case EliteWins:
            return Elite;
        case KingWins:
            return King;
        case PeakWins:
            return Peak;
        case ClubMember:
            return ClubWork;
        case JourneyWins:
            return Journey;
        default:
            return 0;
    }
}

// The first match decides. `answer` may be null: dynamic_cast then yields null too, and the
// branches that need an answer are skipped.
TaskEvent taskEventOf(const google::protobuf::Message& request, const google::protobuf::Message* answer) {
    const auto* type = request.GetDescriptor();
    const auto is = [&](const auto* message) { return type == message; };
    if (is(wire::ChallengeClubReqMsg::descriptor()) || is(wire::ClubSweepReqMsg::descriptor())) return {Career, 1};
    if (const auto* sweeps = dynamic_cast<const wire::ClubManySweepRspMsg*>(answer)) {
        // The cast relies on this answer belonging only to ClubManySweepReqMsg. Ten results in the
        // elite league give {Elite, 10}.
        const bool elite = static_cast<const wire::ClubManySweepReqMsg&>(request).league_id() == eliteLeague;
        return {elite ? Elite : Career, sweeps->result_size()};
    }
    if (const auto* found = dynamic_cast<const wire::ScoutRspMsg*>(answer)) return {Recruit, found->player_ids_size()};
    // A match without stars still counts as played, but with `won` false.
    if (const auto* match = dynamic_cast<const wire::RankStartRspMsg*>(answer))
        return {Ladder, 1, match->star_count() > 0};
    if (const auto* match = dynamic_cast<const wire::AdCardFightRspMsg*>(answer))
        return {Sponsor, 1, match->star_count() > 0};
    if (const auto* match = dynamic_cast<const wire::ChallengeOtherClubRspMsg*>(answer)) {
        // Indexed by league_type: 2 gives King, 0 gives no deed. The casts to int let std::array
        // deduce a single element type.
        constexpr std::array modes{0, int(Elite), int(King), int(Peak), int(Journey)};
        const auto* field = type->FindFieldByName("league_type");
        const std::int32_t mode = request.GetReflection()->GetInt32(request, field);
        return {modes[std::size_t(mode)], 1, match->star_count() > 0};
    }
    if (is(wire::PlayerLevelReqMsg::descriptor())) return {Train, 1};
    if (is(wire::ClubContributionReqMsg::descriptor())) return {ClubWork, 1};
    if (is(wire::SendMessageReqMsg::descriptor())) return {Talk, 1};
    if (is(wire::BuyShopReqMsg::descriptor())) return {Shopping, 1};
    if (const auto* buy = dynamic_cast<const wire::BuyEuroEnergyReqMsg*>(&request)) {
        // Indexed by the type bought: 3 gives BuyEnergy, 0 and 1 give no deed, and 5 or more falls
        // through to the empty event.
        constexpr std::array refills{0, 0, int(BuyEuro), int(BuyEnergy), int(BuyStamina)};
        if (buy->type() < int(refills.size())) return {refills[std::size_t(buy->type())], 1};
    }
    return {};
}

}  // namespace korvale::server
