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

// The one result screen of every match: score, stars, what it brought, and after a defeat what would help. It is shown
// with the server's answer, once the match has been played:
//
//     MatchPlayManager::instance().playBattle(answer.battle_id(), [](const wire::RankStartRspMsg& answer) {
//         ResultPanel::instance().showResult(answer);
//     }, answer);
//
// A match that nobody sees needs to be told who plays, before it is asked for: resultData({names and icons}).
class ResultPanel : public rt::Current<ResultPanel> {
public:
    ResultPanel();
    ~ResultPanel();
    static ResultPanel& instance() { return current(); }

    // Of a match that was seen, with its figures; without them there are no statistics to look at.
    void resultData(ResultSummary summary, std::optional<MatchStats> figures = {});

    void showResult(const wire::ChallengeClubRspMsg& result);
    void showResult(const wire::ChallengeOtherClubRspMsg& result);
    void showResult(const wire::RankStartRspMsg& result, std::string gained = {});  // told if no goods are
    void showResult(const wire::AdCardFightRspMsg& result);
    void showResult(const wire::PVPLeaguePreChallengeRspMsg& result, std::string gained = {});
    void showResult(const ResultSummary& result);  // of a match that was kept

    // Each is called once and forgotten.
    std::function<void()> resultCallback;  // it has gone, whichever way
    std::function<void()> closeCallback;   // the player has confirmed it; not when he follows a suggestion

    bool isShowing() const { return isShowing_; }
    void close();

private:
    class View;
    struct Stars {
        int count = 0;
        bool three = true;  // rated with up to three, else with one
    };

    void show(Stars stars, std::string_view returnModule);
    void closed();

    ResultSummary summary_;
    std::optional<MatchStats> figures_;
    std::vector<GoodsInfo> goods_;  // that the match has brought
    std::string gained_;            // in their place
    bool isShowing_ = false;
    std::unique_ptr<View> view_;
    rt::Scope scope_;
};

}  // namespace korvale
