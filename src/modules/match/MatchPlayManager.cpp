/*
 * Takes one match at a time from its request to the caller's callback. play() asks for the record,
 * open() reads it, startPlayback() turns it into match data, begin() raises the curtain and
 * creates the game, and complete() reports, cleans up and calls done_. The tutorial match has its
 * own line-up request and joins this path at begin(). Both start with prepare(), which clears what
 * an earlier match left behind. Failed requests and unreadable records also lead to complete(), so
 * the caller isn't left waiting.
 */
#include "modules/match/MatchPlayManager.h"

#include "data/Entries.h"
#include "data/Json.h"
#include "data/Notifiers.h"
#include "data/match/MatchData.h"
#include "data/tasks/TaskData.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "engine/LayerManager.h"
#include "modules/match/BattleRecord.h"
#include "modules/match/FirstMatch.h"
#include "modules/match/FirstMatchGuide.h"
#include "modules/match/MatchGame.h"
#include "modules/result/ResultPanel.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "runtime/base/Log.h"
#include "startup/LoadPanel.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/PopLayerManager.h"

#include "match.pb.h"

namespace korvale {

// Hides the menus while a match is shown.
class MatchPlayManager::Curtain {
public:
    // The signal goes out before the menus are hidden, and the destructor shows them before it
    // emits. Listeners to either signal therefore run while this curtain isn't hiding the layers.
    Curtain() {
        MatchNotifier::e().onPlayMatchStart.emit();
        show(false);
    }
    ~Curtain() {
        show(true);
        MatchNotifier::e().onMatchPlayComplete.emit();
    }

private:
    static void show(bool menus) {
        // Without a layer manager there is nothing to hide, but the signals are still emitted.
        if (!LayerManager::exists()) return;
        for (const std::string_view name : {layer::modules, layer::pop})
            LayerManager::instance().getLayerByName(name).setVisible(menus);
    }
};

// Defined here and not in the header because the unique_ptr members need the complete types of
// Curtain, MatchGame and FirstMatchGuide, which the header only declares.
MatchPlayManager::MatchPlayManager() = default;
MatchPlayManager::~MatchPlayManager() = default;

// Ends the request first, so that no callback from the earlier match works on the state being
// reset. The guide holds on to the game it was built with and so goes before it.
void MatchPlayManager::prepare(std::function<void()> done) {
    request_.end();
    screenLock_.end();
    guide_.reset();
    game_.reset();
    curtain_.reset();
    result_ = {};
    // playBattle() without an answer sets this to true once play() has returned. startPlayback()
    // reads it when the answer comes in.
    isReplay_ = false;
    // The task hold is part of the callable, so it lasts until complete() has run `done` and
    // destroyed the callable. The hold on gains is released earlier, just before `done`.
    done_ = [done = std::move(done), taskHold = TaskData::hold()] {
        if (done) done();
    };
    gains_ = Gains::instance().hold();
}

void MatchPlayManager::play(const std::string& battleId, std::function<void()> done) {
    prepare(std::move(done));
    wire::BattleProcessReqMsg request;
    request.set_battle_id(battleId);
    net().call(request_, request, [this](const wire::BattleProcessRspMsg& answer) { open(answer); },
               {.failed = [this](const CallFailure&) { complete(); }});
}

// A record with a course is played. Without one, or after a BadEntry from reading the record or
// building the teams, complete() runs without a game, and reportResult() can pass on only the
// summary.
void MatchPlayManager::open(const wire::BattleProcessRspMsg& answer) {
    try {
        const BattleRecord record = readBattle(answer, UserData::instance().userInfo.id);
        // Stored before the course is looked at, so the result survives if the match can't be
        // shown.
        result_ = record.result;
        if (record.course.is_object()) return startPlayback(answer, record);
    } catch (const BadEntry& e) {
        rt::logWarning("match not shown: {}", e.what());
        announce(TipNotifier::e().onTip, std::string("比赛数据错误"));
    }
    complete();
}

void MatchPlayManager::startPlayback(const wire::BattleProcessRspMsg& answer, const BattleRecord& record) {
    // Formation ids come from the recorded course, names, icons, players and clothes from the
    // answer. The home side passes fromPlayerConfig as true in every battle, the away side only in
    // PvP.
    const auto team = [&](int side, const wire::BattleUserInfoMsg& user, const char* formation, bool footballers) {
        std::vector<MatchPlayerId> players;
        for (const wire::PlayerIdInfo& player : user.player_info())
            players.push_back({player.player_id(), player.evolve()});
        return MatchTeamFactory::createTeam(side, jsonInt(jsonMember(record.course, formation)), user.name(),
                                            UserInfo::getBigIconUrl(user.icon()), players,
                                            {.fromPlayerConfig = footballers, .clothId = user.skin_id()});
    };
    auto match = MatchReplayBuilder::buildFromBattle(team(side::Home, answer.left_user(), "homeTacticsId", true),
                                                     team(side::Away, answer.right_user(), "awayTacticsId", record.pvp),
                                                     record.course);
    match->isNonPvp = !record.pvp;
    match->goalA.assign(answer.goal_a().begin(), answer.goal_a().end());
    match->goalB.assign(answer.goal_b().begin(), answer.goal_b().end());
    match->isReplay = isReplay_;
    // Needs both a match that isn't a replay and the user on the left, which is the home side
    // here.
    match->canReplace = !isReplay_ && answer.left_user().user_id() == UserData::instance().userInfo.id;
    begin(std::move(match));
}

void MatchPlayManager::playNewbieMatch(std::function<void()> done) {
    // Has to come before the lock below: it ends screenLock_, and that would make the screens
    // interactive again.
    prepare(std::move(done));
    rt::Container& screens = LayerManager::instance().getLayerByName(layer::modules);
    screens.setInteractive(false);
    // The captured pointer keeps the layer alive until the lock ends, in complete() or in the next
    // prepare().
    screenLock_.atEnd([kept = screens.shared_from_this()] { kept->setInteractive(true); });
    prepareFirstMatch();
}

void MatchPlayManager::prepareFirstMatch() {
    // Requests have no waiting panel of their own while the loading panel is shown.
    const auto waiting = std::make_shared<rt::Scope>();
    // The handler itself does nothing. Its capture holds the waiting panel until `waiting` ends,
    // which happens as soon as the outcome of this attempt is there.
    LoadPanel::instance().afterBar(
        *waiting, [&scope = *waiting] { scope.atEnd([panel = ProtocolManager::instance().host().waitingPanel()] {}); });
    FirstMatch::prepareLineup(rt::bound(request_, [this, waiting](Outcome outcome) {
        waiting->end();
        if (outcome.succeeded()) return beginFirstMatch();
        // After a refusal, waits until the player has closed the error message.
        PopLayerManager& panels = PopLayerManager::instance();
        // The panels are covered when the listener is added, so the next change is the uncovering
        // and its value can be ignored. Other failures are retried after a pause, which keeps a
        // request that fails at once from being repeated without a break.
        if (outcome.isRefusal() && panels.covered())
            panels.coveredChanged.once(request_, [this](bool) { prepareFirstMatch(); });
        else
            rt::frames().after(request_, Net::firstRetryPause, [this] { prepareFirstMatch(); });
    }));
}

void MatchPlayManager::beginFirstMatch() {
    PopLayerManager::instance().closeAll();  // the guide only points at parts that no panel covers
    try {
        // The guide needs *game_, so begin() comes first. If the data is bad, complete() still
        // calls the tutorial's callback.
        begin(FirstMatch::build());
        guide_ = std::make_unique<FirstMatchGuide>(*game_);
    } catch (const BadEntry& e) {
        rt::logWarning("match not shown: {}", e.what());
        complete();
    }
}

void MatchPlayManager::begin(std::unique_ptr<MatchData> match) {
    curtain_ = std::make_unique<Curtain>();
    game_ = std::make_unique<MatchGame>(std::move(match));
    // complete() destroys game_, whose signal is being emitted at this moment, so it waits for the
    // next frame.
    const auto end = [this] { rt::frames().next(request_, [this] { complete(); }); };
    game_->complete.connect(request_, [this, end] {
        // Tested when the match ends and not when connecting, because beginFirstMatch() creates
        // the guide only after begin() has returned.
        if (!guide_) return end();
        curtain_.reset();  // the farewell has music
        guide_->bidFarewell(end);
    });
}

// Passes the result to the result screen, with statistics if the match was shown.
void MatchPlayManager::reportResult() {
    // With both names empty the result counts as unknown, as after a failed request, where result_
    // is still as prepare() left it.
    const bool known = !result_.selfName.empty() || !result_.targetName.empty();
    if (!known || !ResultPanel::exists()) return;
    if (!game_) {  // without a record, the caller has already set the result
        if (!result_.selfName.empty()) ResultPanel::instance().resultData(result_);
        return;
    }
    const MatchData& match = game_->playback().match();
    const MatchData::GoalLists goals = match.goalLists();
    const auto figures = [&](const SideStats& side, int team, const std::vector<GoalRecord>& scorers) {
        MatchStats::Side all{.shots = side.shoots,
                             .onTarget = side.shootsOnTarget,
                             .interceptions = side.intercepts,
                             .control = side.controlRate,
                             .passing = match.stats.passSuccessfulRate(team),
                             .goals = {}};
        for (const GoalRecord& goal : scorers) all.goals.push_back({goal.playerName, goal.shootTime, goal.icon});
        return all;
    };
    ResultPanel::instance().resultData(result_, MatchStats{figures(match.stats.home, side::Home, goals.home),
                                                           figures(match.stats.away, side::Away, goals.away)});
}

// The order matters. The result and the guide trigger need game_, so they come first, and the
// guide goes before the game it uses. done_ is emptied before it is called, and called last, so a
// callback that starts another match finds everything reset and its own done_ isn't overwritten.
void MatchPlayManager::complete() {
    reportResult();
    if (game_) triggerGuide(GuideTrigger::MatchEnded);
    guide_.reset();
    game_.reset();
    screenLock_.end();
    curtain_.reset();
    gains_.reset();
    if (const auto done = std::exchange(done_, nullptr)) done();
}

}  // namespace korvale
