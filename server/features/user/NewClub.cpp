/*
 * Takes an account from its first registration to a founded club and through the tutorial. The
 * newbie step in the user's data steers it: registerUser uses it to choose between nameManager and
 * foundClub, and these and finishStep move it on. Provinces are listed with the same price
 * function that foundClub charges by.
 */
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/features/user/Naming.h"
#include "server/rules/Notify.h"

#include <algorithm>

// Creation of a club: name, province and first star, and the progress of the tutorial.
namespace korvale::server {
namespace {

constexpr std::int32_t clubFounded = 201;  // id of the notice

// The simulated number of clubs in a province, which raises its price.
std::int32_t othersAt(const ProvinceVo& province) {
    // Derived from the id alone, so it stays the same between calls. Id 440000 gives 44, times 7
    // is 308, and the remainder by 90 is 38. Results lie between 0 and 89.
    return province.id / 10000 * 7 % 90;
}
std::int32_t priceOf(const ProvinceVo& province) {
    // 38 others make 100 + 190 = 290. The price ranges from 100 to 545.
    return 100 + othersAt(province) * 5;
}

void listProvinces(RequestContext& context, const wire::GetProvincesInfoReqMsg&, wire::GetProvincesInfoRspMsg& answer) {
    // Counted in one pass over the accounts, so the loop over provinces needs no search of its
    // own.
    std::map<std::int32_t, int> founded;
    for (const auto& [id, account] : context.game.accounts.all())
        ++founded[context.game.readPart<wire::EnterGameRspMsg>(*account).user().province_id()];
    for (const ProvinceVo& province : ProvinceConfig::instance().map()) {
        wire::ProvinceInfo& info = *answer.add_privince_info();
        info.set_id(province.id);
        info.set_name(province.name);
        info.set_gold(priceOf(province));
        // Clubs of real accounts raise the number shown but not the price. A province without any
        // gets 0 from the map.
        info.set_number(othersAt(province) + founded[province.id]);
    }
}

// For accounts that already have a squad and only need a name.
void nameManager(RequestContext& context, const wire::RegisterUserReqMsg& request) {
    // Comes first, so a refused name leaves icon and tutorial step untouched.
    setName(context, request.name(), UserData::maxNameLength);
    wire::Result_User& user = *context.part<wire::EnterGameRspMsg>().mutable_user();
    user.set_icon(request.icon());
    user.set_newbie_step(NewbieStepEnum::Done);
    announce(context.game, clubFounded, {request.name()});
}

// Pushes the signed star again, since the client may have missed it.
void sendStar(RequestContext& context, std::int32_t playerId) {
    const auto& players = context.part<wire::EnterGameRspMsg>().players();
    const auto star = std::ranges::find(players, playerId, &wire::Player::srcid);
    // Without the star there is nothing to announce.
    if (star == players.end()) return;
    wire::ObtainRspMsg push;
    push.set_source_id(ObtainSource::PLAYER_SIGN);
    wire::UnIdGoodsMsg& entry = *push.add_player_and_equips();
    entry.set_id(star->id());
    entry.set_src_id(playerId);
    entry.set_type(int(GoodsKind::Player));
    context.push(std::move(push));
}

void foundClub(RequestContext& context, const wire::RegisterUserReqMsg& request) {
    wire::Result_User& user = *context.part<wire::EnterGameRspMsg>().mutable_user();
    // A client that lost the answer retries, perhaps with another name.
    const bool again = user.newbie_step() == NewbieStepEnum::FirstHalf && user.player_id() == request.player_id();
    // Founding is allowed at the plot step. One step later it passes just as a retry with the same
    // star.
    if (user.newbie_step() != NewbieStepEnum::Plot && !again) throw Refusal{errors::Fault};
    const PlayerSignVo* star = PlayerSignConfig::instance().getPlayerSign(request.player_id());
    const ProvinceVo* home = ProvinceConfig::instance().getProvince(request.province_id());
    if (!star) throw Refusal{errors::NoSuchPlayer};
    // An icon that isn't a number becomes 0 and is looked up among the badges like any other.
    if (!home || !std::ranges::count(UserInfo::badges, rt::parseInt(request.icon()).value_or(0)))
        throw Refusal{errors::NoSuchThing};
    setName(context, request.name(), UserData::maxFirstNameLength);
    // Returns before the payment, so a retry costs nothing and brings no second star. The new name
    // is already set, while icon and province stay as they were at first.
    if (again) return sendStar(context, request.player_id());
    user.set_newbie_step(NewbieStepEnum::FirstHalf);
    user.set_icon(request.icon());
    user.set_province_id(request.province_id());
    user.set_player_id(request.player_id());
    Inventory(context).pay(goods::Diamonds, priceOf(*home) + star->price());
    // Gained under PLAYER_SIGN, the same source that sendStar names when it repeats the message.
    Inventory(context).gain(request.player_id(), 1, ObtainSource::PLAYER_SIGN);
    announce(context.game, clubFounded, {request.name()});
}

void registerUser(RequestContext& context, const wire::RegisterUserReqMsg& request) {
    const std::int32_t step = context.part<wire::EnterGameRspMsg>().user().newbie_step();
    step == NewbieStepEnum::Nameless ? nameManager(context, request) : foundClub(context, request);
}

void finishStep(RequestContext& context, const wire::FinishNewbieStepReqMsg& request) {
    const std::int32_t step = request.step_id();
    // Unknown steps are ignored without an error. So is Done, which has no step after it to move
    // to.
    if (step == NewbieStepEnum::Done || !std::ranges::count(NewbieStepEnum::road, step)) return;
    wire::Result_User& user = *context.part<wire::EnterGameRspMsg>().mutable_user();
    // Progress doesn't go backwards: if an earlier step is reported late, the higher stored one
    // stays.
    user.set_newbie_step(std::max(user.newbie_step(), NewbieStepEnum::after(step)));
}

const Feature newClub([](HandlerRegistry& on) {
    on.request(listProvinces);
    on.request(registerUser);
    on.request(finishStep);
});

}  // namespace
}  // namespace korvale::server
