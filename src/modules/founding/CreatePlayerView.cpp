/*
 * Runs the last founding scene in two stages that share one skin: naming_ until the club is
 * registered, then created_ until a tap. If the stored scene is already Created, the naming stage
 * is skipped.
 */
#include "modules/founding/CreatePlayerView.h"

#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"

namespace korvale {
namespace {
using namespace std::chrono_literals;
constexpr auto celebration = 1s;  // minimum duration of the presentation
}  // namespace

CreatePlayerView::CreatePlayerView(ClubFounding& founding) : FoundingScene("assets.guide.view.CreatePlayer", founding) {
    part("mcRoleCreate3").setVisible(false);
    part("mcGuideTwo").setVisible(false);
    content().setAlpha(0);
    rt::tweens().to(scope_, content(), 0.4, {{rt::Property::Alpha, 1}});
    if (founding.scene == ClubFounding::Scene::Created) {
        celebrate();
        return;
    }
    part("mcRoleCreate3").setVisible(true);
    naming_.emplace(clip("mcRoleCreate3"), founding).registered.once(scope_, [this] {
        // Saved before the presentation, so a restart during it doesn't ask for the name again.
        founding_.scene = ClubFounding::Scene::Created;
        founding_.save();
        // Waits a frame because celebrate() destroys naming_, whose signal is still being emitted
        // here.
        rt::frames().next(scope_, [this] { celebrate(); });
    });
}

void CreatePlayerView::celebrate() {
    naming_.reset();
    part("mcGuideTwo").setVisible(true);
    created_.emplace(clip("mcGuideTwo"), founding_);
    rt::frames().after(scope_, celebration, [this] {
        content().clicked.once(scope_, [this](auto&) {
            playClickSound();
            created_->remove();
            done.emit();
        });
    });
}

}  // namespace korvale
