/*
 * Builds random names from a capital letter and a word of a fixed list, and shortens names to a
 * width in which a Chinese character counts as two bytes.
 */
#include "modules/login/RoleNames.h"

#include "runtime/base/Random.h"
#include "runtime/base/Utf8.h"

#include <iterator>
#include <sstream>
#include <vector>

namespace korvale {
namespace {

constexpr std::string_view initials = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

// After a letter, each word makes a plausible name for a manager or a club.
constexpr const char* words =
    "流星 先锋 飞鹰 猎豹 山猫 野火 星火 晨光 破晓 远航 灯塔 铁锚 风帆 海鸥 渔火 麦田 "
    "白桦 青松 红砖 石桥 老街 天台 晚风 夏夜 惊雷 暴雨 雪线 极光 银河 彗星 北斗 黑马 "
    "白鹭 雨燕 苍鹭 金雕 雪豹 麋鹿 刺猬 河狸 赤狐 飞鱼 浪花 潮汐 沙丘 绿洲 铁匠 邮差 "
    "船长 钟楼 号角 战鼓 长矛 方阵 云梯 齿轮 引擎 汽笛 站台 夜车 竞技 联队 流浪 守望 "
    "拓荒 追光 旋风 闪电 火山 磐石 麒麟 木棉 ";

// Splits the list at its spaces on the first call and keeps the result. The space before each
// closing quote matters: adjacent literals are joined, so without it two words would become one.
const std::vector<std::string>& endings() {
    static const std::vector<std::string> all = [] {
        std::istringstream list(words);
        return std::vector<std::string>(std::istream_iterator<std::string>(list), {});
    }();
    return all;
}

std::string randomName() {
    return rt::randomElement(initials) + rt::randomElement(endings());
}

}  // namespace

std::string randomRoleName() {
    return fitNameLength(randomName());
}

std::string randomClubName() {
    // A letter and a word of two Chinese characters take 1 + 4 = 5 bytes and fit. With three
    // characters it would be 7, and the last one would go.
    constexpr std::size_t maxBytes = 6;
    std::string name = randomName();
    while (rt::utf8::doubleByteLength(name) > maxBytes) name = rt::utf8::cut(name, rt::utf8::length(name) - 1);
    return name;
}

std::string fitNameLength(std::string_view name) {
    // Seven characters take at most 14 bytes, so the result fits. Fifteen Latin letters are also
    // cut to seven, not to fourteen.
    constexpr std::size_t maxBytes = 14, cutTo = 7;
    return rt::utf8::doubleByteLength(name) > maxBytes ? rt::utf8::cut(name, cutTo) : std::string(name);
}

}  // namespace korvale
