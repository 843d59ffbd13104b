/*
 * Runs the screen on which a paused match gets its substitutions and, at half-time, its tactic.
 * onOpen() pauses the match and hands one Visit to both tabs, which work on the same men.
 * confirm() applies the changes to the match and sends them to the server unless the first match
 * is due; finishIfDone() then releases the pause, hides the screen and starts the second half if a
 * callback was given. awaited_ counts the open requests and holds that last step back until it is
 * 0.
 */
#include "data/AnalyticsEventId.h"
#include "data/ErrorCodes.h"
#include "data/UsageNotifier.h"
#include "data/squad/FormationData.h"
#include "modules/lineup/fight/FightSubstitutePanel.h"
#include "modules/lineup/fight/FightTacticsPanel.h"
#include "modules/match/FirstMatch.h"
#include "modules/match/MatchGame.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "ui/Screens.h"
#include "ui/control/TabPanel.h"
#include "ui/guide/GuideTrigger.h"

#include "match.pb.h"

namespace korvale {
namespace {

// The screen for substitutions while a match is paused, and for the tactics at half-time. At half-time it is opened
// with the callback that starts the second half.
class LineupFightControl final : public OpenedWith<std::function<void()>, FullScreenModuleControl> {
public:
    explicit LineupFightControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        tabs_.tab().enlargeTabs({1.7f, 1.5f});
        tabs_.tab().lockedClicked.connect(scope_, [](int) { SimpleTips::showTips("只能在半场休息更换战术"); });
        tabs_.changed.connect(scope_, [this](int tab) {
            if (tab == Tactics) triggerGuide(GuideTrigger::MatchTactics, content());
        });
        men_.changed.connect(scope_, [this] { triggerGuide(GuideTrigger::MatchMenChanged, content()); });
        tactics_.changed.connect(scope_, [this] { triggerGuide(GuideTrigger::MatchTacticsChanged, content()); });
        btnReturn_.clicked.connect(scope_, [this] { confirm(); });
        // The match may end while this screen is loading.
        MatchNotifier::e().onMatchPlayComplete.connect(scope_, [this] {
            // Drops the callback and the visit, so that the ended match isn't continued and the
            // next opening starts from the saved line-up.
            startSecondHalf_ = nullptr;
            hide();
            visit_.reset();
            pause_.reset();
        });
    }

private:
    enum Tab { Men, Tactics };

    std::string_view layerName() const override { return layer::top; }

    void onOpen() override {
        if (MatchGame::exists()) pause_ = MatchGame::instance().pause();
        // The first visit in a match starts with the saved line-up, later ones with the last state.
        if (!visit_) {
            const LineupInfo& lineup = FormationData::instance().lineup(UserData::instance().isLeague);
            visit_.emplace(Substitutions(lineup), lineup.tacticsId);
            // The panels keep the address of visit_->men, so the visit has to be filled first, and
            // begin() is needed again after each new one.
            men_.begin(visit_->men);
            tactics_.begin(visit_->men, visit_->tacticsId);
        }
        // Without a callback it isn't half-time, and the tactics tab stays locked.
        startSecondHalf_ = data().value_or(nullptr);
        tabs_.tab().setLockedTabs(startSecondHalf_ ? std::vector<int>{} : std::vector<int>{Tactics});
        tabs_.selectTab(Men);
        rt::frames().next(openScope_, [this] {  // the bench has its rows by then
            triggerGuide(startSecondHalf_ ? GuideTrigger::HalfTimeMen : GuideTrigger::MatchMen, content());
        });
    }

    void confirm() {
        // While answers are awaited, another press does nothing and doesn't take up later changes.
        if (awaited_ > 0) return;
        const bool isPlayedByServer = !FirstMatch::isDue();
        const Substitutions::Change change = visit_->men.confirm();
        // An exchange puts one man on the pitch for another, so in and out fill together. The
        // request names them by id, the running match by srcID.
        if (!change.in.empty()) {
            wire::SubstituteReqMsg request;
            std::vector<std::int32_t> in, out;
            for (const PlayerPtr& player : change.in)
                request.add_up_player_ids(player->id), in.push_back(player->srcID);
            for (const PlayerPtr& player : change.out)
                request.add_down_player_ids(player->id), out.push_back(player->srcID);
            if (MatchGame::exists()) MatchGame::instance().substitute(in, out);
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::CAREERS_REPLACE, "");
            if (isPlayedByServer) send<wire::SubstituteRspMsg>(request);
        }
        // Compares with the tactic last confirmed and stores the new one in the same step: a
        // change from 3 to 5 is sent once, one from 3 to 5 and back to 3 not at all.
        if (std::exchange(visit_->tacticsId, tactics_.tacticsId()) != tactics_.tacticsId()) {
            wire::ChallengeTacticsReqMsg request;
            request.set_tacitcs_id(tactics_.tacticsId());
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::CAREERS_TACTICS, "");
            if (isPlayedByServer) send<wire::ChallengeTacticsRspMsg>(request);
        }
        // If nothing was sent, awaited_ is 0 and the screen closes now; otherwise the last answer
        // or the timeout closes it.
        finishIfDone();
    }

    // The match waits for the answers, but not longer than `Net::answerTimeout`.
    template <class Answer>
    void send(const Message& request) {
        ++awaited_;
        // Every request starts a timer, but the first to fire sets the count to 0 and so gives up
        // waiting for all of them.
        rt::frames().after(answering_, Net::answerTimeout, [this] {
            awaited_ = 0;
            finishIfDone();
        });
        const auto ended = [this] {
            --awaited_;
            finishIfDone();
        };
        const auto failed = [ended](const CallFailure& failure) {
            // Only refusals are shown, except the one for a match that is over; other failures
            // simply count as answers.
            if (failure.kind == CallFailure::Kind::Refused && failure.errCode != errors::MatchIsOver)
                MsgBox::showErrorMsgBox(failure.errCode);
            ended();
        };
        const ProtocolManager::BackgroundRequests inBackground;
        net().call(answering_, request, [ended](const Answer&) { ended(); }, {.failed = failed, .errorBox = false});
    }

    // The match goes on with the changes, whatever the server has answered.
    void finishIfDone() {
        if (awaited_ > 0) return;
        // Ends the timers and calls still open, so that a late one can't push the count below 0 or
        // finish a second time.
        answering_.end();
        pause_.reset();
        hide();
        // Taken out of the member before the call, so that the second half is started only once.
        if (const auto start = std::exchange(startSecondHalf_, nullptr)) start();
    }

    struct Visit {
        Visit(Substitutions men, std::int32_t tacticsId) : men(std::move(men)), tacticsId(tacticsId) {}
        Substitutions men;
        std::int32_t tacticsId;
    };
    // Stands above tabs_ so that it is destroyed after the panels, which point into it.
    std::optional<Visit> visit_;
    MatchPlayback::Pause pause_;
    int awaited_ = 0;
    rt::Scope answering_;
    std::function<void()> startSecondHalf_;
    // Has to be declared before men_ and tactics_, whose initialisers hand their panels to it.
    TabPanel tabs_{skin()};
    FightSubstitutePanel& men_ = tabs_.setPanel(Men, std::make_unique<FightSubstitutePanel>(clip("tabContent0")));
    FightTacticsPanel& tactics_ = tabs_.setPanel(Tactics, std::make_unique<FightTacticsPanel>(clip("tabContent1")));
    HButton btnReturn_{clip("btnReturn")};
};

const ModuleClass<LineupFightControl> lineupFight("LineupFightControl");

}  // namespace
}  // namespace korvale
