/*
 * Lets the manager choose a badge by bringing it to the middle of a row. The row appears once all
 * badge pictures are loaded, and the presenter follows. take() reads the centred badge, sends away
 * button, presenter and row one after another, and only then emits done.
 */
#include "modules/founding/SelectBadgeView.h"

#include "data/tables/texts/LanguageConfig.h"
#include "data/user/UserInfo.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/motion/Tweens.h"
#include "ui/image/PictureSlot.h"

#include <array>
#include <string>
#include <vector>

namespace korvale {
namespace {

using namespace std::chrono_literals;
using rt::Property;

constexpr const auto& badges = UserInfo::badges;
// Starting at index 4 leaves at least four badges to the left of the centre, so the row doesn't
// open at its first badge.
constexpr int firstOffered = 4, lastOffered = 12;  // range of the badge that is centred at first
constexpr std::int32_t badgePrompt = 2020006;

std::string pathOf(std::size_t index) {
    return UserInfo::getLargeIconUrl(std::to_string(badges[index]));
}

struct BadgePicture final : BaseView {
    explicit BadgePicture(std::size_t index) : BaseView("assets.guide.view.badge") { icon_.show(pathOf(index)); }

private:
    PictureSlot icon_{picture("icon")};
};

}  // namespace

SelectBadgeView::SelectBadgeView(ClubFounding& founding) : FoundingScene("assets.guide.view.selectBadge", founding) {
    badges_.look = {.pageSize = 7, .brightnessEnabled = false, .fadeEnabled = true, .showPageDots = false};
    // A click only centres the badge. The choice is made with the presenter's button.
    badges_.clickItem.connect(scope_, [this](int index) { badges_.centerOnIndex(index); });
    presenter_.next.connect(scope_, [this] { take(); });
    content().setAlpha(0);
    rt::tweens().to(scope_, content(), 0.5, {{Property::Alpha, 1}});

    std::vector<std::string> paths;
    for (std::size_t i = 0; i < badges.size(); ++i) paths.push_back(pathOf(i));
    // Waiting for all paths keeps the row from filling up picture by picture.
    ImageCache::instance().waitForImages(scope_, paths, [this] { enter(); });
}

void SelectBadgeView::enter() {
    badges_.show(int(badges.size()),
                 [](int index) { return cardOf(std::make_shared<BadgePicture>(std::size_t(index))); });
    badges_.centerOnIndex(rt::randomBetween(firstOffered, lastOffered));
    rt::frames().after(scope_, 400ms,
                       [this] { presenter_.enter(LanguageConfig::instance().getHtmlText(badgePrompt)); });
}

void SelectBadgeView::take() {
    // Stops scrolling before the centre is read, so a drag can't move another badge there while
    // the presenter leaves.
    badges_.scrollEnabled = false;
    // The list works with indices, but the stored value is the id at that index: index 4 stores
    // badges[4].
    founding_.badgeId = badges[std::size_t(badges_.centerIndex())];
    presenter_.dropButton(0.2);
    presenter_.leave(0.2, [this] {
        rt::DisplayObject& row = part("badgeList");
        // Moves the row up by its own height: one that is 200 high ends at y = -200.
        rt::tweens().to(scope_, row, 0.2, {{Property::Y, -row.height()}}, {.onEnd = [this] { done.emit(); }});
    });
}

}  // namespace korvale
