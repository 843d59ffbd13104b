#include "server/features/user/Naming.h"

#include "data/user/UserData.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Limits.h"

#include <array>
#include <string_view>

namespace korvale::server {
namespace {

// Names that would speak for the house.
constexpr std::array<std::string_view, 5> forbidden{"官方", "客服", "管理员", "系统", "GM"};

// The first time is free.
void rename(RequestContext& visit, const wire::UpdateUserNameReqMsg& request, wire::UpdateUserNameRspMsg& answer) {
    auto& state = visit.part<wire::UpdateUserNameRspMsg>();
    if (!state.is_first()) Inventory(visit).pay(goods::Diamonds, UserData::renamePrice);
    setName(visit, request.name(), UserData::maxNameLength);
    answer = state;
    state.set_is_first(false);
    // His club's log and the lists of clubs go by the names that it knows.
    Clubs clubs(visit);
    if (const wire::ClubMsg* club = clubs.of(visit.account)) {
        clubs.self(*club).set_user_name(request.name());
        clubs.rank();
    }
}

const Feature naming([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::UpdateUserNameRspMsg& state) { state.set_is_first(true); });
    on.request(rename);
});

}  // namespace

void setName(RequestContext& visit, const std::string& name, std::size_t longest) {
    requireName(name, longest);
    for (const std::string_view word : forbidden)
        if (name.find(word) != std::string::npos) throw Refusal{errors::NameForbidden};
    for (const auto& [id, account] : visit.game.accounts.all())
        if (id != visit.account.id && visit.game.readPart<wire::EnterGameRspMsg>(*account).user().nickname() == name)
            throw Refusal{errors::NameTaken};
    visit.part<wire::EnterGameRspMsg>().mutable_user()->set_nickname(name);
}

}  // namespace korvale::server
