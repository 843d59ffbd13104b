/*
 * Trains the bots once a day and notes the world's first day when its state is created. Accounts
 * must exist for all ids from 1 to botCount.
 */
#include "server/features/Feature.h"
#include "server/rules/Growth.h"

#include "kept/world.pb.h"

namespace korvale::server {
namespace {

const Feature botGrowth([](HandlerRegistry& on) {
    on.start([](Game& game, Account&, kept::World& world) { world.set_first_day(game.today()); });
    on.every(Recurrence::daily(0), [](Game& game) {
        for (std::int32_t id = 1; id <= botCount; ++id) {
            Account& account = *game.accounts.byId(id);
            trainBot(game, account, game.part<wire::EnterGameRspMsg>(account));
        }
    });
});

}  // namespace
}  // namespace korvale::server
