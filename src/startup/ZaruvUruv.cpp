/*
 * Builds the whole client and leads it through the startup to the login screen. Parts owns the
 * managers as members, so their order of declaration decides which can use which while they are
 * built and taken down. Its constructor connects them, requests the first bundles and starts the
 * sequence made by steps(), whose progress the start screen shows. When the sequence has finished,
 * that screen is destroyed and the back key begins to ask before an exit.
 */
#include "startup/ZaruvUruv.h"

#include "data/Notifiers.h"
#include "data/device/AppDataManager.h"
#include "data/device/FileCacheUtils.h"
#include "data/device/ResPathUtil.h"
#include "data/device/SWFBytesLoader.h"
#include "data/device/SoundManager.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameConfigManager.h"
#include "data/tables/GameTables.h"
#include "data/tables/ZoneTables.h"
#include "engine/Director.h"
#include "protocol/Net.h"
#include "runtime/base/Log.h"
#include "runtime/system/Application.h"
#include "runtime/text/Fonts.h"
#include "sdk/GameSDK.h"
#include "sdk/RechargeManager.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkResultEvent.h"
#include "startup/ApplicationEvents.h"
#include "startup/LoadPanel.h"
#include "startup/StartScreen.h"
#include "ui/Widgets.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopLayerManager.h"
#include "ui/module/PopPanelQueue.h"
#include "ui/msgbox/NetBoxes.h"

#include <optional>
#include <utility>

namespace korvale {
namespace {

constexpr const char *fontBundle = "FontAssets.swf", *hudBundle = "swfAssets/HUD.swf",
                     *loaderBundle = "swfAssets/LoaderMovie.swf", *loginBundle = "swfAssets/LoginAssets.swf";
constexpr std::chrono::seconds platformTimeout{20};

}  // namespace

struct ZaruvUruv::Parts {
    explicit Parts(const std::string& serverList) : sdk(system(), serverList) {
        director.log.isTrace = true;
        director.layers.init2d({layer::ground, layer::modules, layer::pop, layer::top});
        for (auto* tip : {&modules.tip, &TipNotifier::e().onTip})
            tip->connect(scope, [](const std::string& text) { SimpleTips::showTips(text); });
        TipNotifier::e().onBox.connect(scope, [](const std::string& text) { MsgBox::showMsgBox({.message = text}); });
        // Reading the package is slow on phones. The next start uses this copy.
        if (system() == GameConst::ANDROID && !paths.isCached(fontBundle)) sdk.copyFileCache(fontBundle);
        // Starts loading all bundles at once. Each step then waits for its own, and retries it after a failure.
        for (const char* bundle : {fontBundle, hudBundle, loaderBundle, loginBundle})
            bundles.load(scope, bundle, [](auto&) {});
        // Storage can turn out to be full at any time, also during the startup, so the fact is
        // noted and warnUnsaved() decides when to tell the player.
        files.unsaved.connect(scope, [this] {
            unsaved = true;
            warnUnsaved();
        });
        // Created before go(), so that it receives the first step.
        screen.emplace(startup);
        startup.finished.connect(scope, [this] {
            // Has to come before warnUnsaved(), which stays silent while the screen exists.
            screen.reset();
            events.asksBeforeExit = true;
            warnUnsaved();
        });
        startup.go();
    }

    // Warns the player once, after the start screen has closed.
    void warnUnsaved() {
        // The exchange comes last, so a call that is too early doesn't use up the single warning.
        if (!unsaved || screen || std::exchange(warnedUnsaved, true)) return;
        TipNotifier::e().onTip.emit("手机存储满了，账号和设置存不下来，请先清理空间");
    }

    // Makes a step that loads a bundle and then runs `then` with it. As the constructor has
    // already requested the bundles, load() joins the running request, answers at once, or tries
    // again after a failure. `what` goes into both texts: "字体" gives "正在加载字体" and "字体加载失败".
    StartupStep loadBundle(const std::string& path, const std::string& what, std::function<void()> then = {}) {
        return {"正在加载" + what, what + "加载失败", [this, path, then](const StartupStep::Done& done) {
                    bundles.load(scope, path, [this, path, done, then](std::string error) {
                        try {
                            if (error.empty() && then) then();
                        } catch (const std::exception& e) {
                            bundles.unload(path);  // a retry reads the file again
                            // Begins with the path, not in Chinese, so the start screen treats it
                            // as a damaged file and doesn't show the text itself.
                            error = path + ": " + e.what();
                        }
                        // Outside the try block, because done() may run the following steps before
                        // it returns, and their exceptions aren't errors of this bundle.
                        done(error);
                    });
                }};
    }

    // Called while `startup` is being initialised, before `screen` is constructed. The functions
    // therefore only capture this and touch the other members when they run. The order matters:
    // the theme in the HUD bundle comes before the bundles that use it, and the login screen opens
    // after its own bundle.
    std::vector<StartupStep> steps() {
        return {
            loadBundle(fontBundle, "字体", [] { useFonts(); }),
            loadBundle(hudBundle, "界面资源", [this] { startSounds(); }),
            loadBundle(loaderBundle, "界面资源",
                       [this] {
                           // The start screen still exists here, because it closes only after the
                           // last step. The loading panel takes its skin from this bundle, so it
                           // can't be a plain member that is built with the others.
                           screen->showBackground();
                           loadPanel.emplace();
                       }),
            {"正在获取服务器列表", "服务器列表请求失败",
             [this](const StartupStep::Done& done) { loadServerList(done); }},
            {"正在连接平台", "平台连接失败", [this](const StartupStep::Done& done) { startPlatform(done); }},
            {"正在加载游戏数据", "游戏数据加载失败",
             [this](const StartupStep::Done& done) {
                 tableLoader.loadAll(tablesAt(config.configFolder(), scope), done);
             }},
            loadBundle(loginBundle, "登录界面"),
            {"正在打开登录界面", "登录界面打开失败", [this](const StartupStep::Done& done) { openLogin(done); }},
        };
    }

    static void useFonts() {
        constexpr const char *textFont = "微软雅黑_Regular", *digits = "AmarilloUSAF";
        const rt::SharedData file = rt::library().font(textFont);
        // A missing font fails the step. One that is there but can't be added is only logged, and
        // the startup goes on.
        if (!file) throw std::runtime_error("FontAssets.swf contains no text font");
        try {
            rt::fonts().addName(digits, rt::fonts().add(textFont, file));
        } catch (const std::exception& e) {
            rt::logError("{}/{}: {}", fontBundle, textFont, e.what());  // the system's font is used instead
        }
    }

    // Keeps the game's sound switch and that of the platform in sync.
    void startSounds() {
        sounds.emplace().switched.connect(scope, [this](bool on) { sdk.musicEnable(on); });
        // In this event, success carries the state of the switch: false means that the sound is to
        // be off, not that a call has failed.
        sdk.on(SdkResultEvent::MUSIC_ENABLE_RESULT).connect(scope, [this](const SdkResultEvent& event) {
            sounds->setSoundOn(event.success);
        });
    }

    void loadServerList(const StartupStep::Done& done) {
        rt::UrlLoader::current().load(scope, sdk.requestServerURL(), [this, done](rt::UrlResult& result) {
            std::string error = result.error;
            try {
                if (error.empty()) {
                    config.readServerList(result.text());
                    sdk.logTrace(config.currentZone().toString());
                }
            } catch (const std::exception& e) {
                rt::logWarning("server list: {}", e.what());
                sdk.logTrace(std::string("服务器列表解析失败") + e.what());
                // Begins in Chinese, so the start screen shows it to the player as the reason. The
                // technical cause goes only to the logs.
                error = "服务器列表已损坏";
            }
            done(error);
        });
    }

    void openLogin(const StartupStep::Done& done) {
        modules.open(ModuleIds::LoginModule);
        // Without a module after open(), no show would ever follow and the step would wait
        // forever. Otherwise the step ends when a module is shown.
        if (!modules.getModule(ModuleIds::LoginModule)) return done("no login screen");
        ModuleNotifier::e().onShowModule.once(scope, [done](const std::string&) { done(""); });
    }

    // On phones the publisher's platform is started first. Elsewhere the login screen does it.
    void startPlatform(const StartupStep::Done& done) {
        if (!sdk.isExecAndroid()) return done("");
        // Connected before initSDK(), so that an early answer isn't missed. The listener outlives
        // the timeout: a late result still sets isInitSuccess and marks the step, while its done()
        // no longer has any effect.
        sdk.on(SdkResultEvent::INIT_RESULT).once(scope, [this, done](const SdkResultEvent& event) {
            sdk.logTrace("received callback event: " + event.toString());
            sdk.logTrace(fmt::format("Init success={}", event.success));
            sdk.isInitSuccess = event.success;  // if it failed, the login screen retries
            ZaruvUruv::instance().markInitStep();
            done("");
        });
        // Goes on without the platform if it doesn't answer. Whichever comes first, the result or
        // the timeout, finishes the step.
        rt::frames().after(scope, platformTimeout, [done] { done(""); });
        SdkHelper::initSDK();
    }

    // Members are built from here downwards and destroyed in reverse, so each has to stand below
    // those it takes: `paths` needs the cache of `files`, `zoneTables` needs `config` and
    // `packagedTables`, `protocol` needs `sockets` and `host`. `scope` stands below the managers,
    // so that its connections end before the objects that their listeners use.
    Director director;
    FileCacheUtils files{rt::application().storage(), system()};
    ResPathUtil paths{rt::application().package(), files.cache(), system()};
    AppDataManager appData{rt::application().storage()};
    GameConfigManager config{rt::application().version()};
    GameSDK sdk;
    GameTables tables;
    const TableSource packagedTables = tablesInFolder((rt::application().package().root() / "configs").string());
    ConfigLoader tableLoader{packagedTables};
    ZoneTables zoneTables{config.configFolder(), packagedTables};
    NetBoxes host;
    SocketManager sockets{host};
    ProtocolManager protocol{sockets, host};
    Net net{protocol};
    RechargeManager recharge;
    SWFBytesLoader bundles;
    PopLayerManager popLayer;
    PopPanelQueue popQueue;
    Widgets widgets;
    ModuleManager modules;
    ApplicationEvents events;
    std::optional<LoadPanel> loadPanel;
    std::optional<SoundManager> sounds;
    bool unsaved = false, warnedUnsaved = false;
    rt::Scope scope;
    StartupSequence startup{steps()};
    // Last, because it listens to `startup` and has to go before it.
    std::optional<StartScreen> screen;
};

ZaruvUruv::ZaruvUruv(const std::string& serverList) : parts_(std::make_unique<Parts>(serverList)) {}
ZaruvUruv::~ZaruvUruv() = default;

std::string_view ZaruvUruv::systemOf(std::string_view deviceText) {
    // "Windows" is looked for first, then "Linux", which stands for Android here. A text with
    // neither counts as iOS, also an empty one.
    if (deviceText.find("Windows") != deviceText.npos) return GameConst::WINDOWS;
    return deviceText.find("Linux") != deviceText.npos ? GameConst::ANDROID : GameConst::IOS;
}

std::string_view ZaruvUruv::system() {
    return systemOf(rt::application().system());
}

void ZaruvUruv::markInitStep() {
    // The first call only counts. The second brings the count to 2 and emits, as does each later
    // one.
    if (++initStepCount_ > 1) initComplete.emit();
}

}  // namespace korvale
