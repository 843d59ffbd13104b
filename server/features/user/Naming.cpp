/*
 * Changes an account's name and keeps the copy held by its club in step. setName does the checks
 * for renaming as well as for founding a club, and writes the name after the last of them.
 */
#include "server/features/user/Naming.h"

#include "data/user/UserData.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Limits.h"

#include <array>
#include <string_view>

namespace korvale::server {
namespace {

// Words that would suggest an official account.
constexpr std::array<std::string_view, 5> forbidden{"官方", "客服", "管理员", "系统", "GM"};

// The first rename is free.
void rename(RequestContext& context, const wire::UpdateUserNameReqMsg& request, wire::UpdateUserNameRspMsg& answer) {
    auto& state = context.part<wire::UpdateUserNameRspMsg>();
    if (!state.is_first()) Inventory(context).pay(goods::Diamonds, UserData::renamePrice);
    setName(context, request.name(), UserData::maxNameLength);
    // Copied before the flag is cleared, so the answer tells whether this rename was the free one:
    // true the first time, false afterwards.
    answer = state;
    state.set_is_first(false);
    // Clubs store the names of their members.
    Clubs clubs(context);
    if (const wire::ClubMsg* club = clubs.of(context.account)) {
        clubs.self(*club).set_user_name(request.name());
        clubs.rank();
    }
}

const Feature naming([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::UpdateUserNameRspMsg& state) { state.set_is_first(true); });
    on.request(rename);
});

}  // namespace

void setName(RequestContext& context, const std::string& name, std::size_t maxLength) {
    requireName(name, maxLength);
    // Finds the words anywhere in the name, with case respected: "GM" also rules out "BIGMAN".
    for (const std::string_view word : forbidden)
        if (name.find(word) != std::string::npos) throw Refusal{errors::NameForbidden};
    // The account itself is skipped, so its current name doesn't count as taken.
    for (const auto& [id, account] : context.game.accounts.all())
        if (id != context.account.id &&
            context.game.readPart<wire::EnterGameRspMsg>(*account).user().nickname() == name)
            throw Refusal{errors::NameTaken};
    context.part<wire::EnterGameRspMsg>().mutable_user()->set_nickname(name);
}

}  // namespace korvale::server
