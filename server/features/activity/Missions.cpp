/*
 * Tracks tasks in four lists and pays their rewards. After each request except a login, watch
 * turns it into a task event, and count brings the lists up to date. Daily, achievement and club
 * tasks add up events, whereas main tasks are computed anew from the state of the account.
 * Claiming a task pays it and puts its successor in its place, or removes it if there is none.
 * Daily score gifts form a separate path, with a score kept as an item in the bag.
 */
#include "data/GameDefine.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Tasks.h"

#include "kept/tasks.pb.h"
#include "match.pb.h"

#include <algorithm>

// Tasks and their rewards.
namespace korvale::server {
namespace {

using google::protobuf::Message;
using TaskGift = TaskScoreRewardInfo;
using Missions = google::protobuf::RepeatedPtrField<wire::MissionMsg>;

// A task is open if the function behind its button is unlocked.
bool isOpen(RequestContext& context, std::int32_t deed) {
    const ModuleOpenVo* function = ModuleOpenConfig::instance().getOpenRecord(GameDefine::taskFunction(deed));
    // A deed without a function record has nothing to unlock.
    if (!function) return true;
    const auto reached = [&](const wire::LeagueClub& club) {
        // Any beaten club at or beyond the required id will do, not just that club itself.
        return club.star() > 0 && club.club_id() >= function->copyId;
    };
    // A copyId of 0 means that the level alone decides.
    return Inventory(context).level() >= function->level &&
           (function->copyId == 0 ||
            std::ranges::any_of(context.part<wire::LeagueClubListRspMsg>().league_clubs(), reached));
}

std::int32_t timesDone(RequestContext& context, std::int32_t deed) {
    const auto& counts = context.part<kept::Deeds>().counts();
    const auto own = std::ranges::find(counts, deed, &kept::DeedCount::deed);
    return own == counts.end() ? 0 : own->count();
}

void note(RequestContext& context, const TaskEvent& done) {
    auto& counts = *context.part<kept::Deeds>().mutable_counts();
    auto own = std::ranges::find(counts, done.deed, &kept::DeedCount::deed);
    // The first time a deed is noted, an entry is added whose count starts at 0. The deed is set
    // again on an existing entry, which changes nothing.
    kept::DeedCount& entry = own == counts.end() ? *counts.Add() : *own;
    entry.set_deed(done.deed);
    entry.set_count(entry.count() + done.count);
}

// Derives the progress from what the account has now, not from events since the task appeared. A
// main task can therefore be complete from the start.
std::int32_t progress(RequestContext& context, const MissionVo& row) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    const PlayerConfig& catalogue = PlayerConfig::instance();
    std::int32_t best = 0;
    switch (row.childType) {
        case BeatClub:
            for (const auto& club : context.part<wire::LeagueClubListRspMsg>().league_clubs())
                if (club.club_id() == row.params && club.star() > 0) return 1;
            return 0;
        case ManagerLevel:
            return levelOf(state);
        case PlayerLevel:
            // The highest level of a single player counts, not a sum. Players that are missing
            // from the catalogue or have a pos of 0 are left out, and with no player left the
            // result is 0.
            for (const wire::Player& player : state.players())
                if (const PlayerConfigInfo* info = catalogue.getPlayerConfig(player.srcid()); info && info->pos)
                    best = std::max(best, catalogue.getLevelByExp(player.exp(), info->quality));
            return best;
        case ClubMember:
            return Clubs(context).of(context.account) ? 1 : 0;
        default:
            // Other types use the lifetime count of their deed, which grows only through note.
            return timesDone(context, deedFor(row.childType));
    }
}

Missions* listOf(wire::MissionRspMsg& state, std::int32_t list) {
    switch (list) {
        case TaskInfo::TYPE_DAILY:
            return state.mutable_day_mission();
        case TaskInfo::TYPE_ACHIEVE:
            return state.mutable_achieve_mission();
        case TaskInfo::TYPE_UNION:
            return state.mutable_club_mission();
        case TaskInfo::TYPE_MAIN:
            return state.mutable_main_mission();
        default:
            // The type can come straight from a client, so takeReward has to deal with null for an
            // unknown one.
            return nullptr;
    }
}

// Updates the progress, and pushes it until the task is complete. Counting continues for the next task.
void advance(RequestContext& context, wire::MissionMsg& mission, std::int32_t list, std::int32_t step) {
    if (step == mission.now_step()) return;
    // This must be read before the new step is stored. With a target of 3, the step from 2 to 3 is
    // still pushed, while the step from 3 to 4 is stored in silence.
    const bool complete = mission.now_step() >= mission.finish_count();
    mission.set_now_step(step);
    if (complete) return;
    wire::MissionNowStepRspMsg push;
    push.set_id(mission.id());
    push.set_type(list);
    push.set_now_step(step);
    context.push(std::move(push));
}

void open(RequestContext& context, wire::MissionMsg& mission) {
    // A task only ever goes from closed to open here. One that is already open is not tested
    // again.
    if (mission.is_open() || !isOpen(context, deedFor(mission.son_type()))) return;
    mission.set_is_open(true);
    wire::MissionOpenRspMsg push;
    push.set_id(mission.id());
    // The type is fixed because count calls this for main tasks only.
    push.set_type(TaskInfo::TYPE_MAIN);
    push.set_open(true);
    context.push(std::move(push));
}

void count(RequestContext& context, const TaskEvent& done) {
    auto& state = context.part<wire::MissionRspMsg>();
    if (done.deed != 0)
        for (const std::int32_t list : {TaskInfo::TYPE_DAILY, TaskInfo::TYPE_ACHIEVE, TaskInfo::TYPE_UNION})
            for (wire::MissionMsg& mission : *listOf(state, list))
                if (mission.parent_type() == done.deed)
                    advance(context, mission, list, mission.now_step() + done.count);
    // Must come before the loop over the main tasks, since progress reads these counts. The lists
    // above also count a deed that was not won, but the lifetime count does not.
    if (done.deed != 0 && done.won) note(context, done);
    // Runs even when the request was no deed, because a level, a beaten club or a membership may
    // have changed.
    for (wire::MissionMsg& mission : *state.mutable_main_mission()) {
        const MissionVo* row = MissionConfig::instance().getMission(mission.id());
        // A task whose row has left the tables is skipped here and removed by beginDay.
        if (!row) continue;
        advance(context, mission, TaskInfo::TYPE_MAIN, progress(context, *row));
        open(context, mission);
    }
}

// The task that replaces a completed one, with its current progress.
std::optional<wire::MissionMsg> nextOf(RequestContext& context, const wire::MissionMsg& done, std::int32_t list) {
    std::optional<wire::MissionMsg> next = nextTask(done, list);
    if (next && list == TaskInfo::TYPE_MAIN) {
        // The successor takes over nothing from the completed task. If the manager is level 12 and
        // it asks for level 10, it starts complete.
        next->set_now_step(progress(context, *MissionConfig::instance().getMission(next->id())));
        next->set_is_open(isOpen(context, deedFor(next->son_type())));
    }
    return next;
}

void take(RequestContext& context, const wire::MissionMsg& mission, std::int32_t list) {
    if (mission.now_step() < mission.finish_count()) throw Refusal{errors::NotEarnedYet};
    // Indexed by the type of the list, so the order must match the numeric values of the TaskInfo
    // types.
    constexpr int sources[] = {
        0, 0, ObtainSource::DAILY_TASK, ObtainSource::ACHIEVE_TASK, ObtainSource::CLUB_TASK, ObtainSource::MAIN_TASK};
    Inventory(context).gain(readGoods(mission.obtain()), sources[std::size_t(list)]);
    if (list != TaskInfo::TYPE_UNION) return;
    Clubs clubs(context);
    // The bag has received all goods above. Contribution among them is also credited to the
    // account's club.
    for (const GoodsInfo& gift : readGoods(mission.obtain()))
        if (gift.srcID == goods::UnionContribution)
            clubs.contribute(clubs.own(), context.account, std::int32_t(gift.num));
}

void takeScoreGift(RequestContext& context, std::int32_t id) {
    auto& gifts = *context.part<wire::MissionRspMsg>().mutable_day_mission_exchange();
    const auto gift = std::ranges::find(gifts, id, &wire::DayMissionExchangeMsg::id);
    if (gift == gifts.end()) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    if (gift->is_take() == TaskGift::Taken) throw Refusal{errors::TakenAlready};
    // The score is a threshold and is not spent: a score of 60 satisfies gifts with targets of 20,
    // 40 and 60.
    if (own.count(goods::TaskScore) < gift->finish_target()) throw Refusal{errors::NotEarnedYet};
    gift->set_is_take(TaskGift::Taken);
    own.gain(readGoods(gift->obtain()), ObtainSource::TASK_BOX);
}

void beginDay(Game& game, Account& account) {
    auto& tasks = game.part<wire::MissionRspMsg>(account);
    beginDailyTasks(tasks);
    // Removes main tasks that no longer exist in the tables.
    Missions& main = *tasks.mutable_main_mission();
    main.erase(
        std::remove_if(main.begin(), main.end(),
                       [](const wire::MissionMsg& task) { return !MissionConfig::instance().getMission(task.id()); }),
        main.end());
    // The score belongs to one day, so it goes back to 0 along with the daily tasks. If the bag
    // has no such item, none is added.
    for (wire::ItemInfo& item : *game.part<wire::EnterGameRspMsg>(account).mutable_prop_bag())
        if (item.id() == goods::TaskScore) item.set_num(0);
}

void watch(RequestContext& context, const Message& request, const Message* answer) {
    if (request.GetDescriptor() != wire::LoginReqMsg::descriptor()) count(context, taskEventOf(request, answer));
}

void sendTasks(RequestContext& context, const wire::MissionReqMsg&, wire::MissionRspMsg& answer) {
    // Works on a copy, so the states computed below are sent but not stored.
    answer = context.part<wire::MissionRspMsg>();
    const std::int32_t score = Inventory(context).count(goods::TaskScore);
    answer.set_day_mission_score(score);
    // Gifts already taken keep their state. For the others the score decides: 50 points against a
    // target of 60 give NotReached, and 60 points give CanTake.
    for (wire::DayMissionExchangeMsg& gift : *answer.mutable_day_mission_exchange())
        if (gift.is_take() != TaskGift::Taken)
            gift.set_is_take(score < gift.finish_target() ? TaskGift::NotReached : TaskGift::CanTake);
}

void takeReward(RequestContext& context, const wire::MissionFinishReqMsg& request, wire::MissionFinishRspMsg& answer) {
    // Score gifts have no successor, so the answer stays empty.
    if (request.type() == TaskInfo::TYPE_TASKSCORE) return takeScoreGift(context, request.id());
    Missions* list = listOf(context.part<wire::MissionRspMsg>(), request.type());
    if (!list) throw Refusal{errors::NoSuchThing};
    const auto mission = std::ranges::find(*list, request.id(), &wire::MissionMsg::id);
    // A claimed task is replaced or erased, so an id that is not in the list is treated as
    // claimed.
    if (mission == list->end()) throw Refusal{errors::TakenAlready};
    // Throws if the task is not complete, before the list is changed. The reward is also in place
    // when the progress of the successor is computed.
    take(context, *mission, request.type());
    // The successor travels in the achieve_mission field whatever list it belongs to.
    if (const auto next = nextOf(context, *mission, request.type())) {
        *answer.mutable_achieve_mission() = *next;
        *mission = *next;
    } else {
        list->erase(mission);
    }
}

// Claims several main tasks; the client replaces each by its successor. The last task of a chain has none and stays, to
// be claimed on its own.
void takeMainRewards(RequestContext& context, const wire::OneKeyFinishReqMsg& request,
                     wire::OneKeyFinishRspMsg& answer) {
    auto& list = *context.part<wire::MissionRspMsg>().mutable_main_mission();
    for (const std::int32_t id : request.id()) {
        const auto mission = std::ranges::find(list, id, &wire::MissionMsg::id);
        if (mission == list.end()) throw Refusal{errors::TakenAlready};
        // Without a successor the task is neither paid nor changed, and the answer returns it as
        // it was.
        if (const auto next = nextOf(context, *mission, TaskInfo::TYPE_MAIN)) {
            take(context, *mission, TaskInfo::TYPE_MAIN);
            *mission = *next;
        }
        *answer.add_missions() = *mission;
    }
}

const Feature missions([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::MissionRspMsg& tasks) { beginTasks(tasks); });
    on.newDay(beginDay);
    // Runs after the handler, so main tasks are measured against the state that the request left
    // behind.
    on.after(watch);
    on.request(sendTasks);
    on.request(takeReward);
    on.request(takeMainRewards);
});

}  // namespace
}  // namespace korvale::server
