#include "data/tables/GameConfigManager.h"
#include "runtime/files/Package.h"
#include "runtime/net/Loopback.h"
#include "sdk/SdkHelper.h"
#include "tools/pilot/Pilot.h"

#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

namespace korvale::pilot {
namespace {

TEST(Purchases, AreReportedAgainAtTheNextLogin) {
    const auto home = std::filesystem::path(testing::TempDir()) / ("purchases-" + std::to_string(getpid()));
    std::vector<std::string> requests;
    rt::Loopback payments(
        [&](rt::Loopback::Socket& socket) {
            std::string request;
            asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
            requests.push_back(request.substr(0, request.find(" HTTP")));
            if (requests.size() == 1) return;  // the connection breaks
            asio::write(socket, asio::buffer(std::string("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n{\"code\":0}")));
        },
        2);
    {
        Pilot pilot({.storage = home, .shots = {}, .patience = rt::Millis(60'000), .package = rt::builtPackage()});
        pilot.run("login anna");
        ServerZoneVo zone = GameConfigManager::instance().currentZone();
        zone.notifyURL = fmt::format("http://127.0.0.1:{}/pay", payments.port());
        GameConfigManager::instance().selectZone(zone);
        SdkHelper::insideNotify({{"succ", true}});
        pilot.run("seconds 1");
        EXPECT_TRUE(rt::stepUntil(rt::frames(), [&] { return requests.size() == 1; }));
        pilot.run("restart\nlogin anna");
        EXPECT_TRUE(rt::stepUntil(rt::frames(), [&] { return requests.size() == 2; }));
    }
    EXPECT_EQ(requests.front(), requests.back());
    std::filesystem::remove_all(home);
}

}  // namespace
}  // namespace korvale::pilot
