/*
 * Numbers the origins of goods and decides from such a number how the client presents them to the
 * player. The three predicates build on each other: isMatch() feeds isShownByScreen(), which in
 * turn rules out the panel in hasRewardPanel(), so a source added to the first list can change the
 * results of all three. They keep no state and take a plain integer; a number without a constant
 * here is still a valid argument and ends up with a reward panel.
 */
#pragma once

#include <cstdint>

namespace korvale {

// The source of goods, sent as `source_id` in the push that delivers them. Sub-sources start at source x 100 + 1.
struct ObtainSource {
    // The enumeration is unscoped and based on int32, so its constants compare with a received
    // number without a cast. The values are part of the protocol: renumbering one here alone would
    // make the predicates misread pushes.
    enum : std::int32_t {
        OTHER = 0,
        DIAMOND_BUYING = 1,
        FETCH_TREASURE_LEAGUE = 4,
        ACTIVATION_CODE = 7,
        SYS_MAIL = 9,
        SELL = 11,
        SIGN = 12,
        PERSON_PVP = 14,
        CHARGE = 16,
        GRAB_RED_PACKETS = 17,
        ACTIVITY_MONTH_CARD = 18,
        SCOUT_SCORE_REDEEM = 19,
        LEVEL_UP = 26,
        PLAYER_LEVEL_UP = 28,
        BUY_BAG = 31,
        OPEN_BOX = 32,
        OPEN_COLORED_EGG = 33,
        TIANTI_REWARD_EXCHANGE = 35,
        USE_ITEM = 36,
        AUTO_ENERGY = 37,
        BUY_EURO_ENERGY = 38,
        AD_CARD = 39,
        BUDDY_ENERGY = 40,
        TAKE_ENERGY = 41,
        RECOMM_FORMATION = 42,
        CHANGE_ALTERNATE = 43,
        EQUIPMENT = 44,
        FETCH_TREASURE_COMPOSE = 45,
        NEWER_GUIGE = 46,
        ADCARD_FIGHT = 47,
        SUPER_LEAGUE = 48,
        PLAYER_EVOLVE = 49,
        PLAYER_SIGN = 50,
        // 201 is the first sub-source of source 2, as 2 x 100 + 1, although 2 itself has no
        // constant here.
        PASS_BOX = 201,
        TASK_BOX = 202,
        CONTRIBUTE_BOX = 203,
        STAR_LEVEL_BOX = 204,
        MANUAL_AWARD_BOX = 205,
        LEAGUE = 301,
        EXCELLENT_LEAGUE = 302,
        TIANTI_LEAGUE = 303,
        KING_LEAGUE = 304,
        TOP_BATTLE_LEAGUE = 305,
        CLUB_LEAGUE = 306,
        EQUIPMENT_MATCH = 307,
        VIP_GIFT = 501,
        FIRST_CHARGE = 502,
        SEVEN_DAYS_CHARGE = 503,
        MONTH_CHARGE = 504,
        LEVEL_GIFT = 505,
        CHARGE_GIFT = 506,
        ACTIVITY_FUND = 507,
        ACTIVITY_DIAL = 508,
        GOLD_EGG = 601,
        SILVER_EGG = 602,
        COLORED_EGG = 603,
        TIANTI_REWARD = 801,
        TIANTI_RANK_REWARD = 802,
        DAILY_TASK = 1001,
        ACHIEVE_TASK = 1002,
        MAIN_TASK = 1003,
        GENERAL_LEAGUE_CLUB = 1008,
        CHARGE_FREE_ACTIVE = 1301,
        SINGLE_CHARGE_FEEDBACK = 1302,
        ACCUMULATE_CONSUME = 1303,
        CHARGE_FEEDBACK = 1304,
        DAILY_CHARGE = 1305,
        LIMIT_GRAND_MASTER = 1306,
        ACCUMULATE_CHARGE = 1307,
        PLAYER_RECOVERY = 1501,
        EQUIP_RECOVERY = 1502,
        REPRESENT_RECOVERY = 1503,
        PLAYER_REBORN = 1504,
        COMMON_SHOP = 2001,
        TOOL_SHOP = 2002,
        TRANSFER_SHOP = 2003,
        TIANTI_SHOP_EXCHANGE = 2101,
        LEAGUE_SHOP_EXCHANGE = 2102,
        PLAYER_SHOP_EXCHANGE = 2103,
        LIMIT_SHOP_EXCHANGE = 2104,
        SCOUT_FREE_CA = 2201,
        DIAMOND_80_BS = 2202,
        DIAMOND_280_AS = 2203,
        DIAMOND_2520_AS = 2204,
        COMSUME_ENERGY = 2301,
        COMSUME_ENDURANCE = 2302,
        CLUB_CONTRIBUTE = 2401,
        CLUB_TASK = 2402,
        CLUB_FIGHT_REWARD = 2403,
        CLUB_CREATE = 2404,
        FORMATION = 2501,
        TACTICS_LEVEL_UP = 2502,
        TACTICS_UNLOCK = 2503,
        CARD_LEVEL_UP = 2701,
        CARD_CHIP_COMPOSE = 2702,
        EURO_BUY = 2901,
        ENERGY_BUY = 2902,
        ENDURANCE_BUY = 2903,
        GOLD_BUY = 2904,
        RENAME = 3001,
        ADDITIONAL_SIGN = 3002,
        EXCHANGE_ENERGY_BOTTLE = 3401,
        EXCHANGE_S_STAR_BOX = 3402,
        EXCHANGE_S_MASTER_BOX = 3403,
        EXCHANGE_S_GRAND_MASTER_BOX = 3404,
    };

    // Whether the match's result screen lists the goods.
    static constexpr bool isMatch(std::int32_t source) {
        // A range test from 301 to 307 couldn't replace this list: 303 and 306 give false and so
        // get a reward panel, while 47 and 801 count although they lie outside.
        switch (source) {
            case EQUIPMENT_MATCH:
            case LEAGUE:
            case EXCELLENT_LEAGUE:
            case KING_LEAGUE:
            case TOP_BATTLE_LEAGUE:
            case TIANTI_REWARD:
            case ADCARD_FIGHT:
                return true;
            default:
                return false;
        }
    }

    // Whether the screen that has requested the goods shows them.
    static constexpr bool isShownByScreen(std::int32_t source) {
        // Of the sources 2201 to 2204 only the first one counts here; the others get a reward
        // panel.
        return isMatch(source) || source == SCOUT_FREE_CA || source == FETCH_TREASURE_LEAGUE || source == PLAYER_SIGN;
    }

    // Whether a reward panel lists the goods.
    static constexpr bool hasRewardPanel(std::int32_t source) {
        // The test names the exceptions, so a panel is the default. For the three sources excluded
        // here both this function and isShownByScreen() return false, so a missing panel doesn't
        // imply that a screen shows the goods.
        return !isShownByScreen(source) && source != AUTO_ENERGY && source != LEVEL_UP && source != CLUB_FIGHT_REWARD;
    }
};

}  // namespace korvale
