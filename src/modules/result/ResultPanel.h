#pragma once

#include "data/Goods.h"
#include "data/match/ResultSummary.h"
#include "modules/result/MatchStats.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace wire {
class AdCardFightRspMsg;
class ChallengeClubRspMsg;
class ChallengeOtherClubRspMsg;
class PVPLeaguePreChallengeRspMsg;
class RankStartRspMsg;
}  // namespace wire

namespace korvale {

// The result screen of all matches: score, stars, rewards and, after a defeat, suggestions. Show it with the server's
// answer after the match has been played:
//
//     MatchPlayManager::instance().playBattle(answer.battle_id(), [](const wire::RankStartRspMsg& answer) {
//         ResultPanel::instance().showResult(answer);
//     }, answer);
//
// For a match that isn't played back, set the names and icons before sending the request: resultData({…}).
class ResultPanel : public rt::Current<ResultPanel> {
public:
    ResultPanel();
    ~ResultPanel();
    static ResultPanel& instance() { return current(); }

    // Sets the result of a match. Without `figures`, the statistics page is disabled.
    void resultData(ResultSummary summary, std::optional<MatchStats> figures = {});

    void showResult(const wire::ChallengeClubRspMsg& result);
    void showResult(const wire::ChallengeOtherClubRspMsg& result);
    // `gained` is shown if there are no rewards
    void showResult(const wire::RankStartRspMsg& result, std::string gained = {});
    void showResult(const wire::AdCardFightRspMsg& result);
    void showResult(const wire::PVPLeaguePreChallengeRspMsg& result, std::string gained = {});
    void showResult(const ResultSummary& result);  // of a stored match

    // Each callback is called once and then cleared.
    std::function<void()> resultCallback;  // after the panel was closed in any way
    std::function<void()> closeCallback;   // after the player has confirmed the result; not if he follows a suggestion

    bool isShowing() const { return isShowing_; }
    void close();

private:
    class View;
    struct Stars {
        int count = 0;
        bool three = true;  // rated with up to three stars, otherwise with one
    };

    void show(Stars stars, std::string_view returnModule);
    void closed();

    ResultSummary summary_;
    std::optional<MatchStats> figures_;
    std::vector<GoodsInfo> goods_;  // rewards of the match
    std::string noGoods_;           // text shown instead of rewards
    bool isShowing_ = false;
    std::unique_ptr<View> view_;
    rt::Scope scope_;
};

}  // namespace korvale
