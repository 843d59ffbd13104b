#pragma once

#include "data/tables/ChannelConfig.h"
#include "modules/login/AccountCheck.h"
#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"

#include "account.pb.h"
#include "match.pb.h"

#include <cstdint>

namespace korvale {

// Brings the account of GameSDK::loginInfo onto a game server: account check, connection, log-in. The waiting box and
// then the loading panel cover the screen meanwhile. Of two attempts only the newer one counts.
class ServerLogin {
public:
    static constexpr rt::Millis connectTimeout{5000};

    void begin(const ServerZoneVo& zone);
    void giveUp();  // leaves the server without a word to the player

    rt::Signal<const wire::LoginRspMsg&> loggedIn;
    rt::Signal<std::int32_t> accountRefused;  // by the check; the player has been told

    // What the server told of the leagues while it let the account in.
    const wire::LeagueClubListRspMsg& leagues() const { return leagues_; }

private:
    void checkAccount();
    void connect();
    void logIn();
    void fail(std::string_view tip);

    ServerZoneVo zone_;
    wire::LeagueClubListRspMsg leagues_;
    rt::Scope attempt_;
    rt::Scope connecting_;  // its time is limited
    rt::Scope answer_;      // until the server has let the account in
};

}  // namespace korvale
