#pragma once

#include "modules/founding/FoundingScenes.h"
#include "runtime/base/Signal.h"

#include "account.pb.h"
#include "match.pb.h"

#include <cstdint>
#include <optional>

namespace korvale {

// Enters the game after the login: fetches the player's state, starts the Session, requests the data of the first
// screens and opens them.
class GameEntry {
public:
    // `newbieStep` is the one from the login answer.
    void begin(std::int32_t newbieStep, const wire::LeagueClubListRspMsg& leagues);

    rt::Signal<> refused;  // the player has already seen the error message
    rt::Signal<> entered;  // the Session exists

private:
    void enter(const wire::EnterGameRspMsg& state);
    void requestState();
    void openGame();
    void openMain();

    std::int32_t newbieStep_ = 0;
    wire::LeagueClubListRspMsg leagues_;
    std::optional<FoundingScenes> founding_;
    rt::Scope opening_;  // until the main screen opens
    rt::Scope scope_;
};

}  // namespace korvale
