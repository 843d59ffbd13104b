#include "server/world/Inhabitants.h"

#include "data/tables/GameTables.h"
#include "server/features/Feature.h"
#include "server/rules/Growth.h"

#include "kept/world.pb.h"

#include <algorithm>
#include <array>

namespace korvale::server {
namespace {

constexpr std::array kNames{"北极星", "铁锚竞技", "蓝鲸城",   "赤焰狮", "银月湾",   "青藤学院", "远航者", "风暴角",
                            "橡树谷", "白塔联",   "暮色森林", "金雀花", "磐石堡",   "海鸥港",   "雷鸣山", "琥珀河",
                            "晨雾",   "黑曜石",   "红枫镇",   "松针",   "长街少年", "纸飞机",   "老码头", "铁路工人",
                            "面包房", "灯塔看守", "邮差队",   "南瓜田", "小巷尽头", "周末野球"};
// Behind them every place has a club of every kind.
constexpr std::array kPlaces{"北境", "南湾", "东港", "西岭", "云顶", "雪原", "星河", "青山", "白沙",
                             "金谷", "翠湖", "长风", "落日", "晨曦", "大漠", "深海", "石桥"};
constexpr std::array kClubKinds{"猎鹰", "骑士", "水手", "流星", "野马", "山猫", "铁匠", "飞鱼", "竞技", "联队"};
static_assert(kNames.size() + kPlaces.size() * kClubKinds.size() >= kComputers);

constexpr std::int32_t kFaces = 14, kFirstFace = 21;              // lower numbers are badges
constexpr std::int32_t kStrongest = 60, kWeakest = 3, kTop = 80;  // levels, on the first day and ever

const Feature inhabitants([](Replies& on) {
    on.start([](Game& game, Account&, kept::World& world) { world.set_first_day(game.today()); });
    on.every(Times::daily(0), [](Game& game) {
        for (std::int32_t id = 1; id <= kComputers; ++id) {
            Account& account = *game.accounts.byId(id);
            trainInhabitant(game, account, game.part<wire::EnterGameRspMsg>(account));
        }
    });
});

}  // namespace

std::string inhabitantName(std::int32_t id) {
    const auto n = std::size_t(id - 1);
    if (n < kNames.size()) return kNames[n];
    const std::size_t other = n - kNames.size();
    return std::string(kPlaces[other % kPlaces.size()]) + kClubKinds[other / kPlaces.size()];
}

std::string inhabitantFace(std::int32_t id) {
    return std::to_string(id % kFaces + kFirstFace);
}

std::int32_t inhabitantLevel(std::int32_t id, std::int64_t days) {
    const std::int32_t first = kStrongest - (kStrongest - kWeakest) * (id - 1) / (kComputers - 1);
    const std::int64_t daysForALevel = 2 + id * 7 % 9;
    return std::int32_t(std::min<std::int64_t>(kTop, first + std::max<std::int64_t>(days, 0) / daysForALevel));
}

std::int32_t inhabitantQuality(std::int32_t id) {
    return 5 - 4 * (id - 1) / kComputers;
}

void trainInhabitant(Game& game, const Account& account, wire::EnterGameRspMsg& state) {
    const std::int64_t days = game.today() - game.part<kept::World>(game.accounts.world).first_day();
    const std::int32_t level = inhabitantLevel(account.id, days);
    for (wire::Player& player : *state.mutable_players()) train(player, level, level / 20);
    setLevel(state, level);
}

}  // namespace korvale::server
