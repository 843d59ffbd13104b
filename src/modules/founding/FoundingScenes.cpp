/*
 * Drives the founding scenes in order. load() gets the skins, a start at Province also asks the
 * server for its figures, and show() puts up the scene that founding_.scene stands for. When that
 * scene emits done, showNext() stores the progress and shows the next one, or ends the sequence
 * after Created.
 */
#include "modules/founding/FoundingScenes.h"

#include "data/device/SWFBytesLoader.h"
#include "engine/LayerManager.h"
#include "modules/founding/CreatePlayerView.h"
#include "modules/founding/SelectBadgeView.h"
#include "modules/founding/SelectPlayerView.h"
#include "modules/founding/SelectProvinceView.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "ui/msgbox/MsgBox.h"

#include <utility>

namespace korvale {
namespace {
using namespace std::chrono_literals;

constexpr const char* bundle = "swfAssets/GuideSelectProvince.swf";
constexpr auto fadeTime = 600ms;  // the previous scene stays below the next one until that has faded in
}  // namespace

FoundingScenes::FoundingScenes(std::int32_t newbieStep, std::function<void()> done)
    : founding_(ClubFounding::saved(newbieStep)), done_(std::move(done)) {
    load();
}

FoundingScenes::~FoundingScenes() = default;

void FoundingScenes::load() {
    // The callback holds the token from beginExternalWork(), so the token lives until the callback
    // is released.
    SWFBytesLoader::instance().load(scope_, bundle,
                                    [this, outside = rt::frames().beginExternalWork()](const std::string& error) {
                                        if (!error.empty()) return retry("资源加载失败，请重试", &FoundingScenes::load);
                                        // Only the province scene uses the server's figures. Later
                                        // scenes find the price in founding_.provinceGold.
                                        founding_.scene == ClubFounding::Scene::Province ? askProvinces() : show();
                                    });
}

void FoundingScenes::askProvinces() {
    wire::GetProvincesInfoReqMsg request;
    net().call(scope_, request,
               [this](const wire::GetProvincesInfoRspMsg& answer) {
                   provinces_ = answer;
                   show();
               },
               {.failed =
                    [this](const CallFailure& failure) {
                        if (failure.kind == CallFailure::Kind::Disconnected)
                            return;  // a message is shown, and the game exits
                        retry("省份信息获取失败，请重试", &FoundingScenes::askProvinces);
                    },
                .errorBox = false});
}

// The pressed button is ignored: closing the message always repeats the failed step.
void FoundingScenes::retry(const std::string& message, void (FoundingScenes::*step)()) {
    MsgBox::showMsgBox(scope_, {.message = message}, [this, step](int) { (this->*step)(); });
}

std::unique_ptr<FoundingScene> FoundingScenes::make() {
    switch (founding_.scene) {
        case ClubFounding::Scene::Province:
            return std::make_unique<SelectProvinceView>(founding_, provinces_);
        case ClubFounding::Scene::Badge:
            return std::make_unique<SelectBadgeView>(founding_);
        case ClubFounding::Scene::Player:
            return std::make_unique<SelectPlayerView>(founding_);
        // Covers Name and Created, which CreatePlayerView tells apart itself.
        default:
            return std::make_unique<CreatePlayerView>(founding_);
    }
}

void FoundingScenes::show() {
    previous_ = std::move(scene_);
    // The old scene remains visible during the fade, but must not take further taps.
    if (previous_) previous_->content().setInteractive(false);
    scene_ = make();
    // The scene emits done from one of its own callbacks. A frame later that callback has
    // returned, so the scene can be replaced or destroyed.
    scene_->done.once(scope_, [this] { rt::frames().next(scope_, [this] { showNext(); }); });
    LayerManager::instance().addToLayer(layer::pop, scene_->content().shared_from_this());
    rt::frames().after(scope_, fadeTime, [this] { previous_.reset(); });
}

void FoundingScenes::showNext() {
    using Scene = ClubFounding::Scene;
    if (founding_.scene == Scene::Created) {
        // done_() comes last, because its owner may destroy this object in it.
        ClubFounding::forget();
        return done_();
    }
    // Relies on the order of the enum: Province (0) leads to Badge (1). Name isn't advanced here,
    // since CreatePlayerView sets Created before it emits done.
    founding_.scene = Scene(int(founding_.scene) + 1);
    founding_.save();
    show();
}

}  // namespace korvale
