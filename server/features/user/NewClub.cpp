#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/features/user/Naming.h"
#include "server/rules/Tell.h"

#include <algorithm>

// The beginning of a new account: its name, its home and the steps of the newbie guide.
namespace korvale::server {
namespace {

constexpr std::int32_t clubFounded = 201;  // notice

// The clubs of others at a place, which make it dear.
std::int32_t othersAt(const ProvinceVo& province) {
    return province.id / 10000 * 7 % 90;
}
std::int32_t priceOf(const ProvinceVo& province) {
    return 100 + othersAt(province) * 5;
}

void listProvinces(RequestContext& visit, const wire::GetProvincesInfoReqMsg&, wire::GetProvincesInfoRspMsg& answer) {
    std::map<std::int32_t, int> founded;
    for (const auto& [id, account] : visit.game.accounts.all())
        ++founded[visit.game.readPart<wire::EnterGameRspMsg>(*account).user().province_id()];
    for (const ProvinceVo& province : ProvinceConfig::instance().map()) {
        wire::ProvinceInfo& info = *answer.add_privince_info();
        info.set_id(province.id);
        info.set_name(province.name);
        info.set_gold(priceOf(province));
        info.set_number(othersAt(province) + founded[province.id]);
    }
}

// The manager names himself and has a club; all else of it is there.
void nameManager(RequestContext& visit, const wire::RegisterUserReqMsg& request) {
    setName(visit, request.name(), UserData::maxNameLength);
    wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
    user.set_icon(request.icon());
    user.set_newbie_step(NewbieStepEnum::Done);
    announce(visit.game, clubFounded, {request.name()});
}

// Whoever signed him may not have heard of it.
void tellOfStar(RequestContext& visit, std::int32_t playerId) {
    const auto& players = visit.part<wire::EnterGameRspMsg>().players();
    const auto star = std::ranges::find(players, playerId, &wire::Player::srcid);
    if (star == players.end()) return;
    wire::ObtainRspMsg push;
    push.set_source_id(ObtainSource::PLAYER_SIGN);
    wire::UnIdGoodsMsg& told = *push.add_player_and_equips();
    told.set_id(star->id());
    told.set_src_id(playerId);
    told.set_type(int(GoodsKind::Player));
    visit.push(std::move(push));
}

void foundClub(RequestContext& visit, const wire::RegisterUserReqMsg& request) {
    wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
    // Who hasn't heard that his club stands asks again, perhaps under another name.
    const bool again = user.newbie_step() == NewbieStepEnum::FirstHalf && user.player_id() == request.player_id();
    if (user.newbie_step() != NewbieStepEnum::Plot && !again) throw Refusal{errors::Fault};
    const PlayerSignVo* star = PlayerSignConfig::instance().getPlayerSign(request.player_id());
    const ProvinceVo* home = ProvinceConfig::instance().getProvince(request.province_id());
    if (!star) throw Refusal{errors::NoSuchPlayer};
    if (!home || !std::ranges::count(UserInfo::badges, rt::parseInt(request.icon()).value_or(0)))
        throw Refusal{errors::NoSuchThing};
    setName(visit, request.name(), UserData::maxFirstNameLength);
    if (again) return tellOfStar(visit, request.player_id());
    user.set_newbie_step(NewbieStepEnum::FirstHalf);
    user.set_icon(request.icon());
    user.set_province_id(request.province_id());
    user.set_player_id(request.player_id());
    Inventory(visit).pay(goods::Diamonds, priceOf(*home) + star->price());
    Inventory(visit).gain(request.player_id(), 1, ObtainSource::PLAYER_SIGN);
    announce(visit.game, clubFounded, {request.name()});
}

void registerUser(RequestContext& visit, const wire::RegisterUserReqMsg& request) {
    const std::int32_t step = visit.part<wire::EnterGameRspMsg>().user().newbie_step();
    step == NewbieStepEnum::Nameless ? nameManager(visit, request) : foundClub(visit, request);
}

void finishStep(RequestContext& visit, const wire::FinishNewbieStepReqMsg& request) {
    const std::int32_t step = request.step_id();
    if (step == NewbieStepEnum::Done || !std::ranges::count(NewbieStepEnum::road, step)) return;
    wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
    user.set_newbie_step(std::max(user.newbie_step(), NewbieStepEnum::after(step)));
}

const Feature newClub([](HandlerRegistry& on) {
    on.request(listProvinces);
    on.request(registerUser);
    on.request(finishStep);
});

}  // namespace
}  // namespace korvale::server
