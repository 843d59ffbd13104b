/*
 * Trains the computer-run accounts once a day and records the first day of a new world. They hold
 * the ids from 1 up to and including `computers`, without gaps.
 */
#include "server/world/Inhabitants.h"

#include "server/features/Feature.h"
#include "server/rules/Growth.h"

#include "kept/world.pb.h"

namespace korvale::server {
namespace {

const Feature inhabitants([](Replies& on) {
    on.start([](Game& game, Account&, kept::World& world) { world.set_first_day(game.today()); });
    on.every(Times::daily(0), [](Game& game) {
        for (std::int32_t id = 1; id <= computers; ++id) {
            Account& account = *game.accounts.byId(id);
            trainInhabitant(game, account, game.part<wire::EnterGameRspMsg>(account));
        }
    });
});

}  // namespace
}  // namespace korvale::server
