/*
 * Fills the presentation with the user's name, the chosen badge and the star's picture, then keeps
 * a chain of notices running. Each notice schedules the following one in the scope news_, so the
 * chain lasts until remove() ends that scope.
 */
#include "modules/founding/ClubCreatedMovie.h"

#include "data/tables/texts/RollNoticeConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/login/RoleNames.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/tips/RollNotice.h"

#include <fmt/format.h>

#include <array>

namespace korvale {
namespace {
constexpr std::int32_t founded = 201;             // notice id
constexpr int minInterval = 5, maxInterval = 20;  // seconds between notices
}  // namespace

ClubCreatedMovie::ClubCreatedMovie(Skin skin, const ClubFounding& founding) : BaseView(std::move(skin)) {
    text("nameTxt").setText(UserData::instance().userInfo.name);
    badge_.show(UserInfo::getLargeIconUrl(std::to_string(founding.badgeId)));
    picture("player").setImage(rt::library().picture(fmt::format("imgAssets.player.newplayer.{}", founding.playerId)));
    RollNotice::instance().init(clip("marqueeHolder"));
    announce();
}

void ClubCreatedMovie::remove() {
    news_.end();
}

void ClubCreatedMovie::announce() {
    const std::array<std::string, 1> club{randomClubName()};
    // The club named here comes from randomClubName(), not from the server.
    RollNotice::instance().showNotice(RollNoticeConfig::instance().getNotice(founded, club), 1);
    // The delay is drawn anew for each notice, so they don't follow a fixed beat.
    rt::frames().after(news_, std::chrono::seconds(rt::randomBetween(minInterval, maxInterval)),
                       [this] { announce(); });
}

}  // namespace korvale
