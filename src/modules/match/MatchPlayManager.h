#pragma once

#include "data/bags/Gains.h"
#include "data/match/ResultSummary.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace wire {
class BattleProcessRspMsg;
}

namespace korvale {

struct BattleRecord;
class FirstMatchGuide;
class MatchGame;
struct MatchData;

// Shows matches. The server has already simulated a match when it sends its id:
//
//     MatchPlayManager::instance().playBattle(
//         answer.battle_id(), rt::bound(scope_, [](const wire::RankStartRspMsg& answer) { … }), answer);
//
// `done` is called once, with the given answer or, without one, with the result. It is also called if the match can't
// be shown; the player has seen an error message then. Rewards of the match are reported before `done`.
class MatchPlayManager : public rt::Current<MatchPlayManager> {
public:
    MatchPlayManager();
    ~MatchPlayManager();
    static MatchPlayManager& instance() { return current(); }

    template <class F, class Answer>
    void playBattle(const std::string& battleId, F done, Answer answer) {
        play(battleId, [done = std::move(done), answer = std::move(answer)]() mutable { done(answer); });
    }
    template <class F>
    requires std::invocable<F&, const ResultSummary&>
    void playBattle(const std::string& battleId, F done) {
        play(battleId, [this, done = std::move(done)]() mutable { done(std::as_const(result_)); });
        isReplay_ = true;
    }

    // The first match of the tutorial; see FirstMatch. Repeats the request for its line-up until it succeeds. Until the
    // end of the match, the screens take no input.
    void playNewbieMatch(std::function<void()> done);

    const ResultSummary& result() const { return result_; }  // of the last match; all 0 if unknown
    bool isPlaying() const { return curtain_ != nullptr; }

private:
    class Curtain;

    void prepare(std::function<void()> done);
    void prepareFirstMatch();
    void beginFirstMatch();
    void play(const std::string& battleId, std::function<void()> done);
    void open(const wire::BattleProcessRspMsg& answer);
    void startPlayback(const wire::BattleProcessRspMsg& answer, const BattleRecord& record);
    void begin(std::unique_ptr<MatchData> match);
    void reportResult();
    void complete();

    ResultSummary result_;
    bool isReplay_ = false;  // shows a past match, whose result is already applied
    std::function<void()> done_;
    Gains::Hold gains_;  // delays the notifications about rewards until the match is over
    std::unique_ptr<Curtain> curtain_;
    std::unique_ptr<MatchGame> game_;
    std::unique_ptr<FirstMatchGuide> guide_;  // only for the first match
    rt::Scope screenLock_, request_;
};

}  // namespace korvale
