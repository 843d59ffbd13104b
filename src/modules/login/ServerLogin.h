#pragma once

#include "data/tables/ChannelConfig.h"
#include "modules/login/AccountCheck.h"
#include "runtime/base/Clock.h"
#include "runtime/base/Signal.h"

#include "account.pb.h"
#include "match.pb.h"

#include <cstdint>

namespace korvale {

// Logs the account of GameSDK::loginInfo in to a game server: game tables, account check, connection, login. The
// waiting panel and then the loading panel cover the screen meanwhile. A new attempt cancels the previous one, and so
// does another login or a logout on the platform.
class ServerLogin {
public:
    static constexpr rt::Millis connectTimeout{5000};

    void begin(const ServerZoneVo& zone);
    void giveUp();  // disconnects without a message

    rt::Signal<const wire::LoginRspMsg&> loggedIn;
    rt::Signal<std::int32_t> accountRefused;  // by the account check; the player has already seen the message
    rt::Signal<> accountChanged;              // on the platform, which has cancelled the attempt

    // The league data that the server sent during the login.
    const wire::LeagueClubListRspMsg& leagues() const { return leagues_; }

private:
    void enterZone();
    void checkAccount();
    void connect();
    void logIn();
    void fail(std::string_view tip);

    ServerZoneVo zone_;
    wire::LeagueClubListRspMsg leagues_;
    rt::Scope attempt_;
    rt::Scope connecting_;  // ends at the timeout
    rt::Scope answer_;      // until the login has been answered
};

}  // namespace korvale
