/*
 * Runs GameSDK without a publisher's platform and on a TestPhone, where scripted extensions stand
 * in for the publisher, the helper and the statistics. A scripted report of the publisher becomes
 * an SDK event once a frame has been stepped, and Results writes these events down as text. take()
 * empties a record, both there and on the extensions, so the tests call it before a step to leave
 * out earlier calls. The last test needs no phone and checks the login parameters as plain
 * strings.
 */
#include "sdk/GameSDK.h"
#include "sdk/SdkResultEvent.h"
#include "sdk/TestPhone.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

namespace {
// Records the results as text: "Init_Result+ Login_Result- ".
struct Results {
    // The lambdas keep a pointer to this object, so it has to stay where it was created while the
    // SDK can send events.
    explicit Results(GameSDK& sdk) {
        for (const char* type : {SdkResultEvent::INIT_RESULT, SdkResultEvent::LOGIN_RESULT, SdkResultEvent::PAY_RESULT,
                                 SdkResultEvent::LOGOUT_RESULT, SdkResultEvent::EXIT_RESULT,
                                 SdkResultEvent::MUSIC_ENABLE_RESULT, "ShareBack"})
            sdk.on(type).connect(scope, [this](auto& event) { log += event.type + (event.success ? "+ " : "- "); });
        // A report from the publisher arrives twice, under its own type and as CALLBACK_RESULT
        // with the type as childType. That is why the expected texts pair "Login_Result+" with
        // "(Login_Result)".
        sdk.on(SdkResultEvent::CALLBACK_RESULT).connect(scope, [this](auto& event) {
            log += "(" + event.childType + ") ";
        });
    }
    std::string take() { return std::exchange(log, ""); }

    std::string log;
    // Members are destroyed in reverse order, so the scope that holds the connections goes before
    // the log their lambdas write to.
    rt::Scope scope;
};
}  // namespace

TEST(GameSDK, UsesTheDevelopmentPlatformIfThereIsNoOther) {
    TestRuntime machine;
    rt::Extensions none;
    // Even "ios" and "android" get the development platform here, because no extension is
    // installed for them.
    for (const char* system : {"windows", "ios", "android"}) {
        SCOPED_TRACE(system);
        GameSDK sdk(system, "http://127.0.0.1/servers.xml");
        Results results(sdk);
        EXPECT_TRUE(sdk.isDevSdk());
        EXPECT_TRUE(sdk.isInsideLogin());
        EXPECT_FALSE(sdk.isExecAndroid() || sdk.isAnalyticsActive());
        EXPECT_EQ(sdk.PlatformName(), "is");
        EXPECT_EQ(sdk.getChannelId(), "default");
        EXPECT_EQ(sdk.requestServerURL(), "http://127.0.0.1/servers.xml");
        sdk.initSDK({});
        EXPECT_EQ(results.take(), "Init_Result+ Init_Result+ ");  // of the platform and of the statistics
        // Nothing is expected of these calls except that they return without an exception when
        // there is no platform to pass them to.
        sdk.customEvents("抽卡");
        sdk.restartApp();
        EXPECT_EQ(sdk.deviceId(), "");
    }
}

TEST(GameSDK, LogsInAndOutOnThePublishersPlatform) {
    TestPhone phone;
    GameSDK& sdk = phone.sdk;
    Results results(sdk);
    phone.config.channelConfig.channelId = "mi";
    phone.config.channelConfig.channelChildId = "mi-7";
    phone.publisher->answers["hasFun(login)"] = true;
    // Each entry names a call and the report the publisher sends in answer to it.
    phone.publisher->reports["initSDK"] = {{"type", "InitBack"}, {"data", {{"succ", true}}}};
    phone.publisher->reports["login"] = {{"type", "LoginBack"},
                                         {"data", {{"succ", true}, {"accid", "acc7"}, {"session", "s3cret"}}}};

    EXPECT_TRUE(sdk.isExecAndroid());
    EXPECT_FALSE(sdk.isInsideLogin());
    sdk.initSDK({});
    sdk.initSDK({});
    phone.frames.step();
    EXPECT_EQ(results.take(), "Init_Result+ (Init_Result) Init_Result+ (Init_Result) ");

    phone.publisher->take();
    phone.helper->take();
    sdk.login(SdkLoginInfo{});
    EXPECT_EQ(phone.publisher->take(), R"(login({"type":0,"variableParam":null}) )");
    // The publisher has received the call at once, but its report takes effect in the next frame,
    // so the results are read after this step.
    phone.frames.step();
    EXPECT_EQ(results.take(), "Login_Result+ (Login_Result) ");
    EXPECT_EQ(sdk.Sid(), "acc7");
    EXPECT_EQ(sdk.loginInfo.toLoginParams(), "uid=YWNjNw%3D%3D&sid=czNjcmV0&platform=mi");
    EXPECT_EQ(sdk.loginInfo.childChannelId, "mi-7");
    EXPECT_THAT(phone.helper->take(), Not(testing::AnyOf(HasSubstr("s3cret"), HasSubstr("acc7"))))
        << "credentials in the log";

    // The overload with a string doesn't log in on the platform again. It passes the account to
    // the statistics and asks the publisher just whether it has a channel id.
    sdk.login("77");
    EXPECT_EQ(phone.publisher->take(), "hasFun(getChannelId) ");
    EXPECT_EQ(phone.analytics->take(), "accountLogin(77) ");

    // The account check replaces the account ID. When the publisher reports the same login again,
    // its "acc7" must not overwrite that value.
    sdk.loginInfo.accountID = "t0ken";  // from the account check
    sdk.login(SdkLoginInfo{});
    phone.frames.step();
    EXPECT_EQ(sdk.loginInfo.accountID, "t0ken") << "after a repeated report";
    results.take();
    phone.publisher->take();

    // A failed report clears the session's Sid() and doesn't take over the "x" it carries, while
    // the account ID from the check remains.
    phone.publisher->sendReport("LoginBack", {{"succ", false}, {"accid", "x"}});
    phone.frames.step();
    EXPECT_EQ(results.take(), "Login_Result- (Login_Result) ");
    EXPECT_EQ(sdk.Sid(), "");
    EXPECT_EQ(sdk.loginInfo.accountID, "t0ken") << "after a failed report";

    // Arming twice must still cause a single restart. The failed logout comes first, to show that
    // it neither restarts the game nor uses up the armed restart.
    sdk.armLogoutRestart();
    sdk.armLogoutRestart();
    for (const bool done : {false, true}) {
        phone.helper->take();
        phone.publisher->sendReport("LogoutBack", {{"succ", done}});
        phone.frames.step();
        const std::string calls = phone.helper->take();
        EXPECT_EQ(calls.find("restart_app_function") != calls.npos, done);
        // Both searches find the same place if the call occurs once, and both give npos if it
        // doesn't occur.
        EXPECT_EQ(calls.find("restart_app_function"), calls.rfind("restart_app_function"));
    }
}

TEST(GameSDK, ForwardsReportsOfThePlatform) {
    TestPhone phone;
    phone.sdk.initSDK({});
    Results results(phone.sdk);
    const struct {
        const char *report, *results;
    } cases[] = {
        {"ExitBack", "Exit_Result+ (Exit_Result) "},
        {"MusicEnableBack", "Music_Enable_Result+ (Music_Enable_Result) "},
        {"ShareBack", "ShareBack+ (ShareBack) "},
    };
    // ShareBack has no listener built into the SDK, so the helper's log names it as an event type
    // nobody listens to, yet it is forwarded like the others.
    for (const auto& c : cases) {
        phone.helper->take();
        phone.publisher->sendReport(c.report, {{"succ", true}});
        phone.frames.step();
        EXPECT_EQ(results.take(), c.results);
        EXPECT_EQ(phone.helper->take().find("未监听事件类型:ShareBack") != std::string::npos,
                  std::string(c.report) == "ShareBack");
    }
    // A report that can't be parsed produces no result and doesn't keep the next one from
    // arriving. PayBack without "succ" counts as failed.
    phone.publisher->report("", "no JSON");
    phone.publisher->sendReport("PayBack", {});
    phone.frames.step();
    EXPECT_EQ(results.take(), "Pay_Result- (Pay_Result) ");
}

TEST(GameSDK, LogsExceptionsOfThePlatform) {
    TestPhone phone;
    phone.config.channelConfig.channelChildName = "child";
    // The name comes from the publisher if it offers one, otherwise from the channel config. If
    // the publisher's call throws, the exception is logged and the result is "default".
    EXPECT_EQ(phone.sdk.getChannelName(), "child");
    phone.publisher->answers = {{"hasFun", true}, {"getChannelName", "own"}};
    EXPECT_EQ(phone.sdk.getChannelName(), "own");
    phone.publisher->failing = "getChannelName";
    phone.helper->take();
    EXPECT_EQ(phone.sdk.getChannelName(), "default");
    EXPECT_EQ(phone.helper->take(), "log_function(getChannelName:out of order) ");
    // The statistics must learn of the logout although the publisher's call throws.
    phone.publisher->failing = "logout";
    phone.sdk.logout();
    EXPECT_EQ(phone.analytics->take(), "accountLogout() ");
    // Now logging the exception throws too. logout() must still return, since an exception leaving
    // it would fail the test.
    phone.helper->failing = "log_function";
    phone.sdk.logout();
}

TEST(SdkLoginResult, FormatsLoginParametersForEachPlatform) {
    // For "third-ios" the values are just percent-encoded, so "t+1" becomes "t%2B1". The other
    // platforms get Base64 first: "7" becomes "Nw==" and then "Nw%3D%3D". "default" and "os" also
    // send data and the child channel, and empty values keep their parameter.
    const struct {
        SdkLoginResult login;
        const char* params;
    } cases[] = {
        {{"a&b", "third-ios", "t+1"}, "uid=a%26b&token=t%2B1"},
        {{"7", "mi"}, "uid=Nw%3D%3D&sid=&platform=mi"},
        {{"7", "default"}, "uid=Nw%3D%3D&sid=&platform=default&data=&childChannelId=ZGVmYXVsdA%3D%3D"},
        {{"球", "os", "s", "{}", "c"}, "uid=55CD&sid=cw%3D%3D&platform=os&data=e30%3D&childChannelId=Yw%3D%3D"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.login.toLoginParams(), c.params);
}
