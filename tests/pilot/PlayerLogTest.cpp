/*
 * Provokes a refused request and a lost connection in a scripted session, then reads the debug log
 * from the client's storage folder. The log has to contain the version and zone line and both
 * warnings, but neither the account name nor the password.
 */
#include "pilot/TestHome.h"
#include "runtime/files/Folder.h"
#include "runtime/files/Package.h"
#include "tools/pilot/Pilot.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace korvale::pilot {
namespace {

using testing::HasSubstr;
using testing::Not;

// Support staff read this file when a player reports a problem.
TEST(PlayerLog, ContainsRefusedRequestsAndLostConnectionsButNoCredentials) {
    const TestHome home;
    // The pilot is a temporary object, so the client has ended when the statement is over and the
    // log is read after that. The folder outlives it because it belongs to the home above.
    Pilot({.storage = home.path, .shots = {}, .package = rt::builtPackage()}).run(R"(
server for annabel rich
login annabel
click bottomMenuBar/btn1
wait BagModule
seconds 1
server once refuse 13 101
click sellBtn
click "topLayer/*/=确 定"
gone MessageTipsBoxSkin
server down
expect contentTxt 与服务器断开连接
)");
    std::string log;
    for (const auto& file : std::filesystem::directory_iterator(home.path))
        if (file.path().string().ends_with("_debug.log")) log = rt::textOf(rt::readFile(file).value());
    for (const char* line : {" version 1.0.0, zone 1 绿茵之巅\n", "]|Warning|command 13 refused with error 101\n",
                             "]|Warning|the connection to the game server was closed\n"})
        EXPECT_THAT(log, HasSubstr(line));
    for (const char* credential : {"annabel", "secret"}) EXPECT_THAT(log, Not(HasSubstr(credential)));
}

}  // namespace
}  // namespace korvale::pilot
