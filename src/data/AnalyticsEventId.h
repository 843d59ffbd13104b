/*
 * Spells out the texts under which player activity appears in the statistics: English names for
 * the task types, Chinese names for the events, and arrays of labels that tell apart the variants
 * of one event. The text is what the statistics know an event by and so has to stay stable, while
 * renaming a constant changes nothing outside the code. The constants are plain character
 * pointers, so compare them by content and not with ==.
 */
#pragma once

#include <array>

namespace korvale {

// The task types of the statistics.
namespace AnalyticsTaskType {
inline constexpr const char* TASK_MAIN = "task main";
inline constexpr const char* TASK_DAILY = "task daily";
inline constexpr const char* TASK_ACHIEVEMENT = "task achievement";
inline constexpr const char* TASK_UNION = "task union";
}  // namespace AnalyticsTaskType

// The names of UsageNotifier::onEvent in the statistics.
namespace AnalyticsEventId {
inline constexpr const char* OPEN_GAME = "打开游戏";
inline constexpr const char* ENTER_UPDATE = "确认更新";
inline constexpr const char* UPDATE_COMPLETE = "更新完成";
inline constexpr const char* LOGIN_SUCC = "账号登录成功";
inline constexpr const char* UNZIP_COMPLETE = "首次解压完成";
inline constexpr const char* START_GAME_COMPLETE = "启动加载完成";
inline constexpr const char* GAME_PUSH_OPEN = "游戏推送开启";
inline constexpr const char* VIP_GIFT = "VIP礼包购买";
// The names of these two are swapped: STRENGTH_DUSK is the energy of noon, STRENGTH_NOON that of the evening.
inline constexpr const char* STRENGTH_DUSK = "午间体力领取";
inline constexpr const char* STRENGTH_NOON = "晚间体力领取";
inline constexpr const char* RED = "抢红包事件";
// The text means the team's level; a single player's is PLAYER_CARD_UP_LV.
inline constexpr const char* LEVEL = "球队等级提升";
inline constexpr const char* SCOUT = "抽卡";
inline constexpr const char* BUY_EURO = "欧元购买";
// Strength in these names is 体力, which GameDefine::currencyName() gives to goods::Energy; stamina
// is 耐力, a separate value.
inline constexpr const char* BUY_STRENGTH = "体力购买";
inline constexpr const char* BUY_STAMINA = "耐力购买";
inline constexpr const char* CHAT_WORLD = "独立玩家世界发言次数";
inline constexpr const char* CHAT_UNION = "独立玩家联盟发言次数";
inline constexpr const char* FRIEND_STRENGTH_GIVE = "好友体力赠送";
inline constexpr const char* FRIEND_STRENGTH_GET = "好友体力领取";
// Giving to all friends at once has its own name, apart from the single gift; receiving is split
// in the same way.
inline constexpr const char* FRIEND_STRENGTH_GIVE_ALL = "好友体力一键赠送";
inline constexpr const char* FRIEND_STRENGTH_GET_ALL = "好友体力一键领取";
inline constexpr const char* CAREER_SWEEP = "生涯扫荡";
inline constexpr const char* CAREERS_CHALLENGE = "生涯赛挑战";
inline constexpr const char* CAREERS_SKIP = "生涯赛跳过";
inline constexpr const char* CAREERS_REPLACE = "生涯赛替换球员";
inline constexpr const char* CAREERS_TACTICS = "生涯赛调整战术";
inline constexpr const char* CAREERS_ITEM_OPEN = "生涯赛中具体联赛被初次激活";
inline constexpr const char* ELITE_SWEEP = "精英扫荡";
inline constexpr const char* ELITE_CHALLENGE_NUM = "精英副本挑战次数";
inline constexpr const char* KING_SWEEP_NUM = "王者盛宴扫荡次数";
inline constexpr const char* KING_CHALLENGE_NUM = "王者盛宴挑战次数";
inline constexpr const char* PEAK_SWEEP_NUM = "巅峰对决扫荡次数";
inline constexpr const char* PEAK_DUEL_CHALLENGE = "巅峰对决挑战次数";
inline constexpr const char* AFC_SWEEP_NUM = "亚冠之旅扫荡次数";
inline constexpr const char* AFC_DUEL_CHALLENGE = "亚冠之旅挑战次数";
inline constexpr const char* DB_CHALLENGE = "夺宝赛参加次数";
inline constexpr const char* DB_SWEEP = "夺宝赛扫荡次数";
inline constexpr const char* RANK_CHALLENGE = "天梯赛参加次数";
// Despite the shared prefix, this and the next one are about commercial matches (商业赛), while
// DB_CHALLENGE and DB_SWEEP are about the treasure contest (夺宝赛).
inline constexpr const char* DB_BUSINESS_CHALLENGE = "商业赛挑战次数";
inline constexpr const char* DB_BUSINESS_JOIN = "商业赛参加次数";
inline constexpr const char* PLAYER_CARD_UP_LV = "球员升级";
inline constexpr const char* PLAYER_CARD_UP_STAR = "球员升星";
inline constexpr const char* PLAYER_CARD_UP_STAGE = "球员升阶";
inline constexpr const char* PLAYER_CARD_EVOLUTION = "球员进化";
inline constexpr const char* PLAYER_CARD_BREACH = "球员突破";
inline constexpr const char* DIAL = "幸运大转盘";
inline constexpr const char* ONE_YUAN = "一元礼包";
inline constexpr const char* LIMIT_SHOP = "限时商店";
inline constexpr const char* FUND_SHOP = "开服基金";
inline constexpr const char* MONEY_1000 = "千元礼包";
// These two are swapped in the statistics: visits of the scouts count as AFC, those of activities and the journey as
// SCOUT_PANEL.
inline constexpr const char* AFC = "亚冠访问";
inline constexpr const char* SCOUT_PANEL = "球探访问";
inline constexpr const char* SCOUT_GET = "球探兑换";
// Exchange at the ladder, the contest whose matches RANK_CHALLENGE names.
inline constexpr const char* TIANTI_GET = "天梯兑换";
inline constexpr const char* ACTIVITY_PANEL = "精彩活动访问";
inline constexpr const char* SHOP_PANEL = "商城访问";
inline constexpr const char* UNION_SHOP_PANEL = "联盟商城访问";
inline constexpr const char* DAY_TASK_PANEL = "日常任务访问";
inline constexpr const char* SHOP_REF = "普通商城刷新";
inline constexpr const char* TRANSFE = "转会";
inline constexpr const char* TRANSFE_REF = "转会刷新";

// Labels of some events.
inline constexpr std::array SCOUTS{"c-a抽卡", "c-s抽卡", "b-s抽卡", "a-s十连"};
// Index 0 is the single sweep and index 1 the triple one, so the number of sweeps can't serve as
// the index. ELITE_SWEEPS has the same order.
inline constexpr std::array CAREER_SWEEPS{"生涯扫荡单次", "生涯扫荡三次"};
inline constexpr std::array ELITE_SWEEPS{"精英扫荡单次", "精英扫荡三次"};
// The first label is for star 1, so that of star n is at n - 1: star 4 gives index 3, "强化至4星".
// Star 0 has no label and 6 is the highest, so check the range before indexing.
inline constexpr std::array PLAYER_CARD_UP_STARS{"强化至1星", "强化至2星", "强化至3星",
                                                 "强化至4星", "强化至5星", "强化至6星"};
// Five stages against six stars, again from 1: stage 5 is at index 4, and index 5 is past the end.
inline constexpr std::array PLAYER_CARD_UP_STAGES{"升阶至1阶", "升阶至2阶", "升阶至3阶", "升阶至4阶", "升阶至5阶"};
inline constexpr std::array SCOUT_GETS{"巨星宝箱", "大师宝箱", "宗师宝箱"};
}  // namespace AnalyticsEventId
}  // namespace korvale
