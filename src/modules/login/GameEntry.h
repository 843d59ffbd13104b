#pragma once

#include "modules/founding/FoundingScenes.h"
#include "runtime/base/Signal.h"

#include "account.pb.h"
#include "match.pb.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The way from the server's consent to the main screen: fetches the player's state, begins the Session, asks for what
// its screens show first and opens them.
class GameEntry {
public:
    // The newbie step is the one that the log-in told.
    void begin(std::int32_t newbieStep, const wire::LeagueClubListRspMsg& leagues);

    rt::Signal<> refused;  // the player has been told why
    rt::Signal<> entered;  // the Session stands

private:
    void enter(const wire::EnterGameRspMsg& state);
    void requestState();
    void openGame();
    void openMain();

    std::int32_t newbieStep_ = 0;
    wire::LeagueClubListRspMsg leagues_;
    std::optional<FoundingScenes> founding_;
    rt::Scope opening_;  // until the main screen stands
    rt::Scope scope_;
};

}  // namespace korvale
