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

// The one door to matches. The server has played them by the time it tells their id; here they are seen:
//
//     MatchPlayManager::instance().playBattle(
//         answer.battle_id(), rt::bound(scope_, [](const wire::RankStartRspMsg& answer) { … }), answer);
//
// `done` is told once, with the answer handed in, or with the result where there is none. That the match couldn't be
// shown changes nothing about it: the player has read why by then. What the match earned is told before `done`.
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

    // The match with which every manager begins; see FirstMatch.
    void playNewbieMatch(std::function<void()> done);

    const ResultSummary& result() const { return result_; }  // of the last match; all 0 when it wasn't told
    bool isPlaying() const { return curtain_ != nullptr; }

private:
    class Curtain;

    void prepare(std::function<void()> done);
    void play(const std::string& battleId, std::function<void()> done);
    void open(const wire::BattleProcessRspMsg& answer);
    void startPlayback(const wire::BattleProcessRspMsg& answer, const BattleRecord& record);
    void begin(std::unique_ptr<MatchData> match);
    void tellResult();
    void complete();

    ResultSummary result_;
    bool isReplay_ = false;  // nothing hangs on how it ends
    std::function<void()> done_;
    Gains::Hold gains_;  // what the match brings is told after it
    std::unique_ptr<Curtain> curtain_;
    std::unique_ptr<MatchGame> game_;
    std::unique_ptr<FirstMatchGuide> guide_;  // of that match alone
    rt::Scope request_;
};

}  // namespace korvale
