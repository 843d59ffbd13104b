/*
 * Computes every property of a bot from its id, and for level and evolution also from the age of
 * the world, so nothing about bots needs to be stored here. Ids run from 1 to botCount. Strength
 * falls evenly with the id, while names, faces, formations and tactics cycle through lists or
 * ranges. Level and evolution share levelWithoutTop(): what exceeds the top level becomes
 * evolution.
 */
#include "server/world/Bots.h"

#include "data/squad/GrowthRules.h"
#include "data/tables/squad/FormationLayout.h"
#include "server/world/Account.h"

#include <algorithm>
#include <array>

namespace korvale::server {
namespace {

constexpr std::array names{"北极星", "铁锚竞技", "白鲸湾",   "赤焰狮", "银月湾",   "青藤学院", "远航者", "风暴角",
                           "橡树谷", "白塔联",   "暮色森林", "金雀花", "磐石堡",   "海鸥港",   "雷鸣山", "琥珀河",
                           "晨雾",   "黑曜石",   "红枫镇",   "松针",   "长街少年", "纸飞机",   "老码头", "铁路工人",
                           "面包房", "灯塔看守", "邮差队",   "南瓜田", "小巷尽头", "周末野球"};
// Further names combine a place and a kind of club.
constexpr std::array places{"北境", "南湾", "东港", "西岭", "云顶", "雪原", "星河", "青山", "白沙",
                            "金谷", "翠湖", "长风", "落日", "晨曦", "大漠", "深海", "石桥"};
constexpr std::array clubKinds{"猎鹰", "骑士", "先锋", "流星", "勇士", "山猫", "战鼓", "号角", "竞技", "联队"};
// Keeps the indices in botName() within the lists: 30 names and 17 * 10 combinations are enough
// for 200 bots.
static_assert(names.size() + places.size() * clubKinds.size() >= botCount);

constexpr std::int32_t faces = 14, firstFace = 21;             // lower numbers are badges
constexpr std::int32_t strongest = 60, weakest = 3, top = 80;  // levels: on the first day, and the maximum
constexpr std::int32_t beginners = 50;  // the weakest bots, which never level up, so that newcomers can beat them

std::int32_t levelWithoutTop(std::int32_t id, std::int64_t days) {
    const std::int32_t first = strongest - (strongest - weakest) * (id - 1) / (botCount - 1);
    if (id > botCount - beginners) return first;
    // Between 2 and 10 days. Bot 1 needs 2 + 7 = 9, so after 90 days it has risen from 60 to 70.
    const std::int64_t daysForALevel = 2 + id * 7 % 9;
    return first + std::int32_t(std::max<std::int64_t>(days, 0) / daysForALevel);
}

}  // namespace

std::string botName(std::int32_t id) {
    const auto n = std::size_t(id - 1);
    if (n < names.size()) return names[n];
    const std::size_t other = n - names.size();
    // The place changes with each id, the kind after all 17 places: bot 31 gets the first of both,
    // bot 48 the first place with the second kind.
    return std::string(places[other % places.size()]) + clubKinds[other / places.size()];
}

std::string botFace(std::int32_t id) {
    return std::to_string(id % faces + firstFace);
}

std::int32_t botVipLevel(std::int32_t id) {
    return id % 4;
}

std::int32_t botLevel(std::int32_t id, std::int64_t days) {
    return std::min(top, levelWithoutTop(id, days));
}

std::int32_t botEvolution(std::int32_t id, std::int64_t days) {
    constexpr std::int32_t levelsForAStep = 6;
    // A level of 92 before the limit gives (92 - 80) / 6 = 2 steps. Bots below the top level get
    // 0.
    return std::clamp((levelWithoutTop(id, days) - top) / levelsForAStep, 0, GrowthRules::maxEvolve);
}

double botQuality(std::int32_t id) {
    constexpr double best = 5, worst = 2;
    return best - (best - worst) * (id - 1) / (botCount - 1);
}

std::int32_t botFormation(std::int32_t id) {
    constexpr auto formations = FormationLayout::getFormationIds();
    return formations[std::size_t(id) % formations.size()];
}

std::int32_t botTactics(std::int32_t id) {
    constexpr std::int32_t all = 14;
    // Gives ids from 1 to 14. As 3 and 14 have no common divisor, 14 successive bots all have
    // different tactics.
    return 1 + id * 3 % all;
}

}  // namespace korvale::server
