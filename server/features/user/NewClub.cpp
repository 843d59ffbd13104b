#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/pictures/Pictures.h"
#include "server/rules/Tell.h"

#include <algorithm>
#include <array>

// The beginning of a new account: its name, its home and the steps of the newbie guide.
namespace korvale::server {
namespace {

constexpr std::size_t longestNickname = 14, longestClubName = 6;
constexpr std::int32_t renamePrice = 300;
constexpr std::int32_t namelessStep = 0, plot = 10, founded = 20, done = 120;
constexpr std::int32_t clubFounded = 201;  // notice

// The step that follows when the client reports one as finished.
constexpr std::array<std::pair<std::int32_t, std::int32_t>, 7> nextStep{
    {{10, founded}, {20, 40}, {40, 50}, {50, 60}, {60, 80}, {80, 90}, {90, done}}};

// Names that would speak for the house.
constexpr std::array<std::string_view, 5> forbidden{"官方", "客服", "管理员", "系统", "GM"};

void rename(Visit& visit, const std::string& name, std::size_t longest = longestNickname) {
    const std::size_t first = name.find_first_not_of(' ');
    if (first == std::string::npos || rt::utf8::length(name) > longest || !rt::utf8::valid(name))
        throw Refusal{errors::NameUnfit};
    for (const std::string_view word : forbidden)
        if (name.find(word) != std::string::npos) throw Refusal{errors::NameForbidden};
    for (const auto& [id, account] : visit.game.accounts.all())
        if (id != visit.account.id && visit.game.part<wire::EnterGameRspMsg>(*account).user().nickname() == name)
            throw Refusal{errors::NameTaken};
    visit.part<wire::EnterGameRspMsg>().mutable_user()->set_nickname(name);
}

// The manager names himself and has a club; all else of it is there.
void nameManager(Visit& visit, const wire::RegisterUserReqMsg& request) {
    rename(visit, request.name());
    wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
    user.set_icon(request.icon());
    user.set_newbie_step(done);
    announce(visit.game, clubFounded, {request.name()});
}

// Whoever signed him may not have heard of it.
void tellOfStar(Visit& visit, std::int32_t playerId) {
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

void foundClub(Visit& visit, const wire::RegisterUserReqMsg& request) {
    wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
    // Who hasn't heard that his club stands asks again, perhaps under another name.
    const bool again = user.newbie_step() == founded && user.player_id() == request.player_id();
    if (user.newbie_step() != plot && !again) throw Refusal{errors::Fault};
    if (!PlayerSignConfig::instance().getPlayerSign(request.player_id())) throw Refusal{errors::NoSuchPlayer};
    if (!ProvinceConfig::instance().getProvince(request.province_id()) || !isBadge(request.icon()))
        throw Refusal{errors::NoSuchThing};
    rename(visit, request.name(), longestClubName);
    if (again) return tellOfStar(visit, request.player_id());
    user.set_newbie_step(founded);
    user.set_icon(request.icon());
    user.set_province_id(request.province_id());
    user.set_player_id(request.player_id());
    Belongings(visit).gain(std::vector{GoodsInfo(request.player_id())}, ObtainSource::PLAYER_SIGN);
    announce(visit.game, clubFounded, {request.name()});
}

const Feature newClub([](Replies& on) {
    on.request([](Visit& visit, const wire::GetProvincesInfoReqMsg&, wire::GetProvincesInfoRspMsg& answer) {
        for (const ProvinceVo& province : ProvinceConfig::instance().map()) {
            wire::ProvinceInfo& info = *answer.add_privince_info();
            info.set_id(province.id);
            info.set_name(province.name);
            // Busy places are dear.
            int clubs = province.id / 10000 * 7 % 90;
            info.set_gold(100 + clubs * 5);
            for (const auto& [id, account] : visit.game.accounts.all())
                clubs += visit.game.part<wire::EnterGameRspMsg>(*account).user().province_id() == province.id;
            info.set_number(clubs);
        }
    });

    on.request([](Visit& visit, const wire::RegisterUserReqMsg& request, wire::RegisterUserRspMsg&) {
        const bool nameless = visit.part<wire::EnterGameRspMsg>().user().newbie_step() == namelessStep;
        nameless ? nameManager(visit, request) : foundClub(visit, request);
    });

    on.request([](Visit& visit, const wire::FinishNewbieStepReqMsg& request) {
        wire::Result_User& user = *visit.part<wire::EnterGameRspMsg>().mutable_user();
        const auto next = std::ranges::find(nextStep, request.step_id(), &std::pair<std::int32_t, std::int32_t>::first);
        if (next != nextStep.end()) user.set_newbie_step(std::max(user.newbie_step(), next->second));
    });

    on.start([](Game&, Account&, wire::UpdateUserNameRspMsg& state) { state.set_is_first(true); });
    on.request([](Visit& visit, const wire::UpdateUserNameReqMsg& request, wire::UpdateUserNameRspMsg& answer) {
        auto& state = visit.part<wire::UpdateUserNameRspMsg>();
        if (!state.is_first()) Belongings(visit).pay(goods::Diamonds, renamePrice);
        rename(visit, request.name());
        answer = state;
        state.set_is_first(false);
    });
});

}  // namespace
}  // namespace korvale::server
