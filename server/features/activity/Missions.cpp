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

// A task opens with the function that its button leads to.
bool isOpen(RequestContext& visit, std::int32_t deed) {
    const ModuleOpenVo* function = ModuleOpenConfig::instance().getOpenRecord(GameDefine::taskFunction(deed));
    if (!function) return true;
    const auto reached = [&](const wire::LeagueClub& club) {
        return club.star() > 0 && club.club_id() >= function->copyId;
    };
    return Inventory(visit).level() >= function->level &&
           (function->copyId == 0 ||
            std::ranges::any_of(visit.part<wire::LeagueClubListRspMsg>().league_clubs(), reached));
}

std::int32_t timesDone(RequestContext& visit, std::int32_t deed) {
    const auto& counts = visit.part<kept::Deeds>().counts();
    const auto own = std::ranges::find(counts, deed, &kept::DeedCount::deed);
    return own == counts.end() ? 0 : own->count();
}

void note(RequestContext& visit, const TaskEvent& done) {
    auto& counts = *visit.part<kept::Deeds>().mutable_counts();
    auto own = std::ranges::find(counts, done.deed, &kept::DeedCount::deed);
    kept::DeedCount& entry = own == counts.end() ? *counts.Add() : *own;
    entry.set_deed(done.deed);
    entry.set_count(entry.count() + done.count);
}

std::int32_t progress(RequestContext& visit, const MissionVo& row) {
    auto& state = visit.part<wire::EnterGameRspMsg>();
    const PlayerConfig& catalogue = PlayerConfig::instance();
    std::int32_t best = 0;
    switch (row.childType) {
        case BeatClub:
            for (const auto& club : visit.part<wire::LeagueClubListRspMsg>().league_clubs())
                if (club.club_id() == row.params && club.star() > 0) return 1;
            return 0;
        case ManagerLevel:
            return levelOf(state);
        case PlayerLevel:
            for (const wire::Player& player : state.players())
                if (const PlayerConfigInfo* info = catalogue.getPlayerConfig(player.srcid()); info && info->pos)
                    best = std::max(best, catalogue.getLevelByExp(player.exp(), info->quality));
            return best;
        case ClubMember:
            return Clubs(visit).of(visit.account) ? 1 : 0;
        default:
            return timesDone(visit, deedFor(row.childType));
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
            return nullptr;
    }
}

// Tells of every step until the task is complete; goes on counting for the task that follows.
void advance(RequestContext& visit, wire::MissionMsg& mission, std::int32_t list, std::int32_t step) {
    if (step == mission.now_step()) return;
    const bool complete = mission.now_step() >= mission.finish_count();
    mission.set_now_step(step);
    if (complete) return;
    wire::MissionNowStepRspMsg news;
    news.set_id(mission.id());
    news.set_type(list);
    news.set_now_step(step);
    visit.push(std::move(news));
}

void open(RequestContext& visit, wire::MissionMsg& mission) {
    if (mission.is_open() || !isOpen(visit, deedFor(mission.son_type()))) return;
    mission.set_is_open(true);
    wire::MissionOpenRspMsg news;
    news.set_id(mission.id());
    news.set_type(TaskInfo::TYPE_MAIN);
    news.set_open(true);
    visit.push(std::move(news));
}

void count(RequestContext& visit, const TaskEvent& done) {
    auto& state = visit.part<wire::MissionRspMsg>();
    if (done.deed != 0)
        for (const std::int32_t list : {TaskInfo::TYPE_DAILY, TaskInfo::TYPE_ACHIEVE, TaskInfo::TYPE_UNION})
            for (wire::MissionMsg& mission : *listOf(state, list))
                if (mission.parent_type() == done.deed) advance(visit, mission, list, mission.now_step() + done.count);
    if (done.deed != 0 && done.won) note(visit, done);
    for (wire::MissionMsg& mission : *state.mutable_main_mission()) {
        const MissionVo* row = MissionConfig::instance().getMission(mission.id());
        if (!row) continue;
        advance(visit, mission, TaskInfo::TYPE_MAIN, progress(visit, *row));
        open(visit, mission);
    }
}

// The task that takes the place of one that is done, with what has been achieved of it.
std::optional<wire::MissionMsg> nextOf(RequestContext& visit, const wire::MissionMsg& done, std::int32_t list) {
    std::optional<wire::MissionMsg> next = nextTask(done, list);
    if (next && list == TaskInfo::TYPE_MAIN) {
        next->set_now_step(progress(visit, *MissionConfig::instance().getMission(next->id())));
        next->set_is_open(isOpen(visit, deedFor(next->son_type())));
    }
    return next;
}

void take(RequestContext& visit, const wire::MissionMsg& mission, std::int32_t list) {
    if (mission.now_step() < mission.finish_count()) throw Refusal{errors::NotEarnedYet};
    constexpr int sources[] = {
        0, 0, ObtainSource::DAILY_TASK, ObtainSource::ACHIEVE_TASK, ObtainSource::CLUB_TASK, ObtainSource::MAIN_TASK};
    Inventory(visit).gain(readGoods(mission.obtain()), sources[std::size_t(list)]);
    if (list != TaskInfo::TYPE_UNION) return;
    Clubs clubs(visit);
    for (const GoodsInfo& gift : readGoods(mission.obtain()))
        if (gift.srcID == goods::UnionContribution)
            clubs.contribute(clubs.own(), visit.account, std::int32_t(gift.num));
}

void takeScoreGift(RequestContext& visit, std::int32_t id) {
    auto& gifts = *visit.part<wire::MissionRspMsg>().mutable_day_mission_exchange();
    const auto gift = std::ranges::find(gifts, id, &wire::DayMissionExchangeMsg::id);
    if (gift == gifts.end()) throw Refusal{errors::NoSuchThing};
    Inventory own(visit);
    if (gift->is_take() == TaskGift::Taken) throw Refusal{errors::TakenAlready};
    if (own.count(goods::TaskScore) < gift->finish_target()) throw Refusal{errors::NotEarnedYet};
    gift->set_is_take(TaskGift::Taken);
    own.gain(readGoods(gift->obtain()), ObtainSource::TASK_BOX);
}

void beginDay(Game& game, Account& account) {
    auto& tasks = game.part<wire::MissionRspMsg>(account);
    beginDailyTasks(tasks);
    // An account may be older than the tables. What they don't have could never be done.
    Missions& main = *tasks.mutable_main_mission();
    main.erase(
        std::remove_if(main.begin(), main.end(),
                       [](const wire::MissionMsg& task) { return !MissionConfig::instance().getMission(task.id()); }),
        main.end());
    for (wire::ItemInfo& item : *game.part<wire::EnterGameRspMsg>(account).mutable_prop_bag())
        if (item.id() == goods::TaskScore) item.set_num(0);
}

void watch(RequestContext& visit, const Message& request, const Message* answer) {
    if (request.GetDescriptor() != wire::LoginReqMsg::descriptor()) count(visit, taskEventOf(request, answer));
}

void tellTasks(RequestContext& visit, const wire::MissionReqMsg&, wire::MissionRspMsg& answer) {
    answer = visit.part<wire::MissionRspMsg>();
    const std::int32_t score = Inventory(visit).count(goods::TaskScore);
    answer.set_day_mission_score(score);
    for (wire::DayMissionExchangeMsg& gift : *answer.mutable_day_mission_exchange())
        if (gift.is_take() != TaskGift::Taken)
            gift.set_is_take(score < gift.finish_target() ? TaskGift::NotReached : TaskGift::CanTake);
}

void takeReward(RequestContext& visit, const wire::MissionFinishReqMsg& request, wire::MissionFinishRspMsg& answer) {
    if (request.type() == TaskInfo::TYPE_TASKSCORE) return takeScoreGift(visit, request.id());
    Missions* list = listOf(visit.part<wire::MissionRspMsg>(), request.type());
    if (!list) throw Refusal{errors::NoSuchThing};
    const auto mission = std::ranges::find(*list, request.id(), &wire::MissionMsg::id);
    if (mission == list->end()) throw Refusal{errors::TakenAlready};
    take(visit, *mission, request.type());
    if (const auto next = nextOf(visit, *mission, request.type())) {
        *answer.mutable_achieve_mission() = *next;
        *mission = *next;
    } else {
        list->erase(mission);
    }
}

// The client puts the followers where the taken ones stood; the last task of a line waits to be taken alone.
void takeMainRewards(RequestContext& visit, const wire::OneKeyFinishReqMsg& request, wire::OneKeyFinishRspMsg& answer) {
    auto& list = *visit.part<wire::MissionRspMsg>().mutable_main_mission();
    for (const std::int32_t id : request.id()) {
        const auto mission = std::ranges::find(list, id, &wire::MissionMsg::id);
        if (mission == list.end()) throw Refusal{errors::TakenAlready};
        if (const auto next = nextOf(visit, *mission, TaskInfo::TYPE_MAIN)) {
            take(visit, *mission, TaskInfo::TYPE_MAIN);
            *mission = *next;
        }
        *answer.add_missions() = *mission;
    }
}

const Feature missions([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::MissionRspMsg& tasks) { beginTasks(tasks); });
    on.newDay(beginDay);
    on.after(watch);
    on.request(tellTasks);
    on.request(takeReward);
    on.request(takeMainRewards);
});

}  // namespace
}  // namespace korvale::server
