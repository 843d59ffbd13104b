/*
 * Registers the club under a name that the manager types or takes from the random suggestions.
 * sign() checks the name, sends all founding choices and locks the button. An answer leads to
 * applyRegistration(), and so does a missing answer if the account proves to be registered. That
 * method updates the local user data and emits registered.
 */
#include "modules/founding/CreateClubNameView.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/SmallTables.h"
#include "data/tables/texts/LanguageConfig.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/guide/GuideManager.h"
#include "modules/login/RoleNames.h"
#include "protocol/Net.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Utf8.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextInput.h"
#include "sdk/SdkHelper.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"
#include "ui/util/UIUtil.h"

#include "account.pb.h"

#include <fmt/format.h>

#include <array>

namespace korvale {
namespace {
constexpr std::int32_t pledge = 2020013;
}  // namespace

CreateClubNameView::CreateClubNameView(Skin skin, const ClubFounding& founding)
    : BaseView(std::move(skin)), founding_(founding) {
    badge_.show(UserInfo::getBigIconUrl(std::to_string(founding.badgeId)));
    picture("player").setImage(rt::library().picture(fmt::format("imgAssets.player.newplayer.{}", founding.playerId)));
    const PlayerSignVo* star = PlayerSignConfig::instance().getPlayerSign(founding.playerId);
    const ProvinceVo* home = ProvinceConfig::instance().getProvince(founding.provinceId);
    // An id without a table entry gives an empty string, so the text still gets its two arguments.
    const std::array<std::string, 2> names{star ? star->name : "", home ? home->name : ""};
    text("txtDes").setMarkup(LanguageConfig::instance().getHtmlText(pledge, names));
    name_.setText(randomClubName());
    // Selecting everything lets the first typed character replace the suggestion.
    name_.clicked.connect(scope_, [this](auto&) { name_.selectAll(); });
    randomBtn_.clicked.connect(scope_, [this] { name_.setText(randomClubName()); });
    okBtn_.clicked.connect(scope_, [this] { sign(); });
    UIUtil::flashWhite(content());
}

void CreateClubNameView::sign() {
    const std::string name = TextUtil::trim(name_.text());
    if (name.empty()) return SimpleTips::showTips("请输入球队昵称");
    // Counts characters rather than bytes: six Chinese characters have a size() of 18 in UTF-8.
    if (rt::utf8::length(name) > UserData::maxFirstNameLength)
        return SimpleTips::showTips("球队昵称太长!不能超过6个字!");
    wire::RegisterUserReqMsg request;
    request.set_icon(std::to_string(founding_.badgeId));
    request.set_name(name);
    request.set_province_id(founding_.provinceId);
    request.set_player_id(founding_.playerId);
    // Locked while the call runs, so a second tap can't send a second registration. Only a failure
    // unlocks it.
    okBtn_.setEnabled(false);
    // The name is captured as it was sent, because the field may change before the answer arrives.
    const auto answered = [this, name](const wire::RegisterUserRspMsg&) {
        const PlayerSignVo* star = PlayerSignConfig::instance().getPlayerSign(founding_.playerId);
        // Adds both prices: a province for 300 and a star for 500 take 800 diamonds. The path for
        // a missing answer doesn't spend anything here.
        BagData::instance().spend(goods::Diamonds, founding_.provinceGold + (star ? star->price() : 0));
        applyRegistration(name);
    };
    // Without an answer, the account snapshot shows whether the club has been registered: then the star has joined.
    const auto failed = [this, name](const CallFailure& failure) {
        const bool hasStar = rt::contains(FormationData::instance().players(), founding_.playerId,
                                          [](const PlayerPtr& player) { return player->srcID; });
        // Any other failure, or a squad without the star, unlocks the button for another attempt.
        if (failure.kind == CallFailure::Kind::NoAnswer && hasStar) return applyRegistration(name);
        okBtn_.setEnabled(true);
    };
    net().call(scope_, request, answered, {.failed = failed});
}

void CreateClubNameView::applyRegistration(const std::string& name) {
    SelfUserInfo& user = UserData::instance().userInfo;
    user.newbie = NewbieStepEnum::FirstHalf;
    user.name = name;
    user.icon = std::to_string(founding_.badgeId);
    user.province = founding_.provinceId;
    user.selectPlayer = founding_.playerId;
    UserNotifier::e().onUpdateName.emit(name);
    SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_CREATE_ROLE);
    GuideManager::finishStep(NewbieStepEnum::Plot);
    okBtn_.setEnabled(false);
    // Comes after the user data is complete, because the presentation that follows reads the new
    // name from there.
    registered.emit();
}

}  // namespace korvale
