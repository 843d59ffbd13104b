/*
 * Builds the public data of managers from their stored state, ranks all accounts by power, and
 * picks random rivals from an account's neighbourhood in that ranking.
 */
#include "server/rivals/Managers.h"

#include "server/rules/Inventory.h"
#include "server/rules/Power.h"

#include <algorithm>
#include <cstdlib>

namespace korvale::server {

Manager Managers::describe(Account& account) const {
    const auto& state = game_.readPart<wire::EnterGameRspMsg>(account);
    // The values follow the order of the fields in Manager; changing one means changing the other.
    return {&account,       account.id,        state.user().nickname(), state.user().icon(),
            levelOf(state), vipLevelOf(state), powerOf(game_, account), state.lineup().form_id()};
}

std::vector<Manager> Managers::strongest() const {
    std::vector<Manager> all;
    for (const auto& [id, account] : game_.accounts.all()) all.push_back(describe(*account));
    std::ranges::stable_sort(all, std::ranges::greater(), &Manager::power);
    return all;
}

std::vector<Manager> Managers::similarInPower(const Account& account, std::size_t count,
                                              const std::function<bool(Account&)>& fits) const {
    std::vector<Manager> all = strongest();
    // The place counts all managers, so those who don't fit still add to the distance.
    const auto place = std::ranges::find(all, account.id, &Manager::id) - all.begin();
    std::vector<std::pair<std::ptrdiff_t, Manager>> others;  // by distance in the ranking
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i].id != account.id && fits(*all[i].account))
            others.emplace_back(std::abs(std::ptrdiff_t(i) - place), std::move(all[i]));
    std::ranges::stable_sort(others, {}, &std::pair<std::ptrdiff_t, Manager>::first);
    // For a count of 5, the 15 nearest remain and 5 of them are drawn at random. If fewer fit, the
    // result is shorter.
    if (others.size() > 3 * count) others.resize(3 * count);
    std::ranges::shuffle(others, game_.random);
    std::vector<Manager> chosen;
    for (auto& [distance, manager] : others)
        if (chosen.size() < count) chosen.push_back(std::move(manager));
    return chosen;
}

}  // namespace korvale::server
