/*
 * Tests the recharge flow from choosing goods to the server's confirmation. A scripted publisher
 * extension records what the client sends and plays back the platform's report, while push()
 * delivers the result of the game server. These two messages are independent and may arrive in
 * either order, and several tests depend on that order. Tips for the player and callbacks of
 * payments are collected as text, so that one comparison also shows that nothing extra happened.
 */
#include "data/Notifiers.h"
#include "runtime/base/Base64.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/RechargeManager.h"
#include "sdk/TestSession.h"

#include "shop.pb.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

namespace {
struct Shop : TestSession {
    std::string tip;
    RechargeManager recharge;
    std::string calls;

    Shop() {
        TipNotifier::e().onTip.connect(scope, [this](const std::string& text) { tip = text; });
        // The rows cover the edge cases of the lookups: id 3 occurs twice with different prices,
        // id 4 is absent, and id 7 is the one offer for 1 yuan.
        load(&ShopRmbConfig::loadTable, "shopRMBs",
             "<r id='2' price='6' name='60钻石'/><r id='3' price='30'/><r id='3' price='9'/><r id='7' price='1'/>");
        config.readServerList(
            "<l><items><z zoneId='3' zoneName='三区' notifyURL='http://127.0.0.1:9/pay'/></items></l>");
        // The answer is prepared for this exact argument. Questions about other functions of the
        // platform still get an empty value.
        publisher->answers["hasFun(payMoney)"] = true;
        sdk.initSDK({});
        // Discards the calls made while the SDK starts, so that a test sees just those of its
        // payments.
        publisher->take();
    }
    // The goods must be in the table, since the result of findGoods() is dereferenced unchecked. A
    // callback adds "result:goods ", for example "0:2 " for a success with goods 2.
    void pay(int id) {
        recharge.pay(scope, *recharge.findGoods(id),
                     [this](auto result, int goods) { calls += fmt::format("{}:{} ", int(result), goods); });
    }
    // Sends the client a payment result of the server, and returns the calls of the callbacks.
    std::string resultOf(int errCode, int shopId) {
        wire::PayRMBResultRspMsg result;
        result.set_err_code(errCode);
        result.set_shop_id(shopId);
        push(98, std::move(result));
        // Reading also clears the text, so each call returns the callbacks since the previous one.
        return std::exchange(calls, "");
    }
};
}  // namespace

TEST(Recharge, FindsGoodsAndFormatsPrices) {
    Shop shop;
    EXPECT_EQ(shop.recharge.firstSixGoods().size(), 4u);
    // The first of two rows with the same id wins, although the list above counts both.
    EXPECT_EQ(shop.recharge.findGoods(3)->price, 30);
    EXPECT_FALSE(shop.recharge.findGoods(4));
    EXPECT_EQ(shop.recharge.oneYuanGoodsId(), 7);
    load(&ShopRmbConfig::loadTable, "shopRMBs", "<r id='2' price='6'/>");
    EXPECT_EQ(shop.recharge.oneYuanGoodsId(), -1);

    EXPECT_EQ(RechargeManager::amountOf(6, 1), "6");
    // The price is divided by the second argument: 6 / 100 gives "0.06" and 10 / 3 is cut to two
    // decimals, while a whole amount has none.
    EXPECT_EQ(RechargeManager::amountOf(6, 100), "0.06");
    EXPECT_EQ(RechargeManager::amountOf(10, 3), "3.33");
}

TEST(Recharge, ReportsThePaymentThatTheServerNames) {
    Shop shop;
    shop.pay(2);
    shop.pay(3);
    EXPECT_EQ(shop.resultOf(0, 2), "0:2 ");
    // A callback is used up by its result. The same message again finds none, so a repeated
    // confirmation can't report a payment twice.
    EXPECT_EQ(shop.resultOf(0, 2), "");
    // Goods 2 have been reported already, so the payment of goods 3 is the last one waiting. The
    // server's error 7 reaches the callback as result 1.
    EXPECT_EQ(shop.resultOf(7, 0), "1:3 ") << "without an id: the last payment";
    shop.pay(2);
    shop.scope.end();
    std::string credited;
    // The signal doesn't depend on a callback: goods 2 are credited after the scope has ended and
    // goods 7 without a payment here. The failure in between adds nothing, hence "27".
    shop.recharge.credited.connect([&](std::int32_t id) { credited += std::to_string(id); });
    EXPECT_EQ(shop.resultOf(0, 2), "") << "the screen's scope has ended";
    shop.resultOf(7, 2);
    shop.resultOf(0, 7);  // paid on another device
    EXPECT_EQ(credited, "27");
}

// Between the platform's result and that of the game server, the player must not pay for the same offer again.
TEST(Recharge, GoodsCantBePaidTwiceBeforeTheConfirmation) {
    Shop shop;
    // Clears the tip first, so that the returned text belongs to this report. The report takes
    // effect in the next frame, which is why a step is needed.
    const auto platformReports = [&](bool success) {
        shop.tip.clear();
        shop.publisher->sendReport("PayBack", {{"succ", success}});
        shop.frames.step();
        return shop.tip;
    };
    // Searches for the opening brace too, because the question "hasFun(payMoney)" also contains
    // the name of the call.
    const auto isPaid = [&](int id) {
        shop.publisher->take();
        shop.pay(id);
        return shop.publisher->take().find("payMoney({") != std::string::npos;
    };
    EXPECT_TRUE(isPaid(2));
    EXPECT_EQ(platformReports(false), "");
    EXPECT_TRUE(isPaid(2)) << "cancelled";
    EXPECT_EQ(platformReports(true), "支付完成，正在到账");
    // After the platform's success the goods are locked and the request stops before the platform.
    // The lock is kept for each goods id, so goods 3 can still be bought.
    EXPECT_FALSE(isPaid(2));
    EXPECT_EQ(shop.tip, "上一笔正在到账，请稍候");
    EXPECT_TRUE(isPaid(3)) << "other goods";
    // The text holds all callbacks since the start of the test. A single entry shows that the
    // cancelled and the refused attempt called nothing.
    EXPECT_EQ(shop.resultOf(0, 2), "0:2 ") << "the callback of the first payment";
    EXPECT_TRUE(isPaid(2)) << "confirmed";
    shop.resultOf(0, 2);
    // The server has already confirmed this payment. The late report must neither show the tip nor
    // lock the goods, or the next purchase would be refused.
    EXPECT_EQ(platformReports(true), "") << "the server was faster than the platform";
    EXPECT_TRUE(isPaid(2));
    platformReports(true);
    // Without a confirmation the lock ends by itself. It still holds after 59 seconds and is gone
    // after 61; the refused attempt in between doesn't extend it.
    shop.run(rt::Seconds(59));
    EXPECT_FALSE(isPaid(2));
    shop.run(rt::Seconds(2));
    EXPECT_TRUE(isPaid(2)) << "never confirmed";
}

TEST(Recharge, SendsThePaymentToThePlatform) {
    Shop shop;
    shop.sdk.loginInfo.accountID = "acc7";
    shop.helper->take();
    shop.pay(2);
    std::string call = shop.publisher->take();
    // Skips the 9 characters of "payMoney(". The earlier question about the function has a closing
    // bracket after the name and doesn't match.
    call = call.substr(call.find("payMoney(") + 9);
    // Drops the closing bracket and the space that the scripted extension adds to each call.
    const auto info = nlohmann::json::parse(call.substr(0, call.size() - 2));
    EXPECT_EQ(info.size(), 22u);
    for (const auto& [name, value] : std::map<std::string, nlohmann::json>{{"accountId", "acc7"},
                                                                           {"amount", "6"},
                                                                           {"serverId", "3"},
                                                                           {"serverName", "三区"},
                                                                           {"roleId", "7"},
                                                                           {"roleName", "梅西"},
                                                                           {"userBalance", "500"},
                                                                           {"shopId", "2"},
                                                                           {"partyId", ""},
                                                                           {"partyName", "无帮会"},
                                                                           {"shopName", "60钻石"},
                                                                           {"num", 1},
                                                                           {"signMd5", nullptr},
                                                                           {"notifyUrl", "http://127.0.0.1:9/pay"}})
        EXPECT_EQ(info[name], value) << name;
    EXPECT_THAT(info["transactionNumCP"].get<std::string>(), testing::StartsWith("default"));
    EXPECT_EQ(info["transactionNumCP"].get<std::string>().size(), 30u);
    // The custom info is JSON in Base64. In it the server and shop ids are numbers, whereas the
    // outer fields have them as text.
    const auto record = nlohmann::json::parse(*rt::fromBase64(info["customInfo"].get<std::string>()));
    EXPECT_EQ(record["serverId"], 3);
    EXPECT_EQ(record["shopId"], 2);
    EXPECT_EQ(record["userId"], "7");
    // The account id goes to the publisher but must not appear in what the helper is told.
    EXPECT_THAT(shop.helper->take(), Not(HasSubstr("acc7")));
}

TEST(Recharge, NotifiesThePlayerIfPaymentIsUnavailable) {
    Shop shop;
    // Without a prepared answer the question about payMoney gets an empty value, which counts as
    // "not available".
    shop.publisher->answers.clear();
    shop.pay(2);
    EXPECT_THAT(shop.publisher->take(), Not(HasSubstr("payMoney({")));
    EXPECT_EQ(shop.tip, "充值尚未开启!");
    // No callback was kept for the refused payment, so a later result of the server has nobody to
    // inform.
    EXPECT_EQ(shop.resultOf(0, 2), "");
}

TEST(Recharge, NotifiesThePlayerIfTheDevelopmentServerRefuses) {
    TestRuntime machine;
    rt::UrlLoader loader{machine.frames};
    std::string tip;
    TipNotifier::e().onTip.connect(machine.scope, [&](const std::string& text) { tip = text; });
    DevPlatformSDK platform("");
    platform.pay({});
    // pay() returns before the answer is there, so frames have to run until the tip appears.
    EXPECT_TRUE(rt::stepUntil(machine.frames, [&] { return !tip.empty(); }));
    EXPECT_EQ(tip, "充值尚未开启!");
}

TEST(Recharge, NotifiesThePaymentServerIfTheChannelNeedsIt) {
    // Each row gives the channel's setting, the platform's answer and whether a notification is
    // expected. A failure with the text for an unknown result counts like a success, because the
    // player may have paid. A cancelled payment or a report without data doesn't.
    const struct {
        bool needsNotification;
        nlohmann::json answer;
        bool notified;
    } cases[] = {
        {true, {{"succ", true}}, true},
        {false, {{"succ", true}}, false},
        {true, {{"succ", false}, {"desc", "用户支付结果未知!"}}, true},
        {false, {{"succ", false}, {"desc", "用户支付结果未知!"}}, false},
        {true, {{"succ", false}, {"desc", "取消"}}, false},
        {true, nullptr, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.answer.dump());
        // Every case gets a new shop, so that neither a locked offer nor a pending request of the
        // previous case affects it.
        Shop shop;
        rt::UrlLoader loader;
        shop.config.channelConfig.isInsdieNotify = c.needsNotification;
        shop.pay(2);
        shop.publisher->sendReport("PayBack", c.answer);
        shop.frames.step();
        // Checks for a request under way, not for its outcome, so no payment server has to answer.
        EXPECT_EQ(shop.frames.hasExternalWork(), c.notified);
    }
}
