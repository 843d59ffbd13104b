"""Items, rewards and prices."""

from career import CUPS, LEAGUES, club_level
from growth import MANAGER_LEVELS
from opening import LEVEL_OF
from sheet import *

COUNTRIES = ("法国", "德国", "意大利", "西班牙", "英格兰")  # national leagues 0 to 4
DIVISIONS = ("职业", "半职业")
CUP_NAMES = (("金杯", "银杯", "铜杯", "锡杯"), ("银杯", "银盘", "铜杯", "锡杯"))  # by division and rank


def cup_id(league, division, rank):
    """The cup for rank 1 to 4 of a national league."""
    senior = 1 - division  # the semi-professional cups have the lower numbers
    second = 2006001 + 4 * (0, 1, 2, 4, 3)[league] + 2 * senior
    return (2005001 + league + 5 * senior, second, second + 1, 2007001 + 2 * league + senior)[rank - 1]


def medal_id(league, division):
    return 2009001 + league + 5 * (1 - division)


ITEMS = [  # id, name, price when sold, description
    (2000001, "大瓶饮料", 0, "恢复60点体力，可超过体力上限。"), (2000002, "运动饮料", 0, "恢复24点体力。"),
    (2000003, "大盒能量胶", 0, "恢复12点耐力，可超过耐力上限。"), (2000004, "能量胶", 0, "恢复4点耐力。"),
    (2000006, "初级球探券", 50, "请初级球探出马一次。"), (2000007, "中级球探券", 200, "请中级球探出马一次。"),
    (2000008, "高级球探券", 0, "请高级球探出马一次，省下280钻石。"), (2000009, "顶级球探券", 0, "请顶级球探一次带回十人，省下2520钻石。"),
    (2000011, "金币袋", 0, "打开获得5000金币。"), (2000013, "金币箱", 0, "打开获得20000金币。"),
    (2000014, "青铜装备箱", 0, "打开后随机得到一件B级装备。"), (2000015, "黄金装备箱", 0, "打开后随机得到一件A级装备。"),
    (2000016, "锁住的宝箱", 0, "用一把宝箱钥匙打开，必得一件S级装备。"), (2000017, "宝箱钥匙", 100, "用来打开锁住的宝箱，也能转一次幸运大转盘。"),
    (2000054, "万能碎片", 10, "合成球员时，用它补上缺的碎片。"), (2000057, "升星卡", 100, "升星用，全部属性都上一个台阶。第二颗星起可能失败。"),
    (2000058, "升阶卡", 100, "升阶用，能抬高球员的等级上限；进化时也要用到。"), (2000059, "天梯挑战券", 50, "增加一次天梯赛挑战机会。"),
    (2000061, "阵型图纸", 50, "研发阵型的材料，越高级的阵型需要得越多。"), (2000073, "训练教材", 20, "研发阵型的材料，巅峰对决中常见。"),
    (2000077, "战术手册", 20, "提升战术的材料。"),
    (2000081, "亚冠初赛票", 0, "亚冠之旅第一、第二站的门票，青石街区和滨河业余联赛的第5、第10关可能掉落。"),
    (2000082, "亚冠小组票", 0, "亚冠之旅第三至第五站的门票，港湾城市和北原地区联赛的第5、第10关，以及群山甲级联赛的第5关可能掉落。"),
    (2000083, "亚冠淘汰票", 0, "亚冠之旅第六站的门票，群山甲级联赛的第10关可能掉落。"),
    (2000084, "亚冠四强票", 0, "亚冠之旅第七、第八站的门票，王冠超级联赛的第5、第10关和大陆冠军联赛的第5关可能掉落。"),
    (2000085, "亚冠决赛票", 0, "亚冠之旅最后两站的门票，大陆冠军联赛的第10关和星穹传奇联赛的第5、第10关可能掉落。"),
    (2000093, "装备碎屑", 5, "拆旧装备得来，精炼新装备时用。"), (2000094, "白银印章", 200, "精炼B级代言卡的材料。"),
    (2000095, "黄金印章", 500, "精炼A级代言卡的材料。"),
    (2003001, "代言报酬", 0, "派球员完成商业代言后，赞助商支付的神秘报酬。"),
]
# The function that uses an item. The description names the level at which it opens.
USED_BY = {2000057: "XT00106", 2000058: "XT00115", 2000059: "XT00505", 2000077: "XT00112", 2000093: "XT01802",
           2000094: "XT01802", 2000095: "XT01802"}
SKINS = [(2010001, "极夜球衣"), (2010002, "烈焰球衣"), (2010003, "森林球衣"), (2010004, "熔岩球衣"), (2010005, "霓虹球衣"),
         (2010006, "蜂王球衣")]
CURRENCIES = [
    (DIAMONDS, "钻石", "最硬的通货，招募、刷新、补体力都认它。"), (EURO, "金币", "俱乐部的日常开销，练球员、修装备都要花。"), (ENERGY, "体力", "踢生涯赛和精英赛用，每6分钟恢复1点。"),
    (SCOUT_SCORE, "球探积分", "每次招募都会积攒，可在球探商城换球星。"), (LADDER_SCORE, "天梯积分", "每晚按天梯名次发放，可在天梯商城换道具。"),
    (USER_EXP, "经理经验", "提升经理等级，解锁更多功能。"), (VIP_EXP, "VIP经验", "提升VIP等级，享受更多特权。"), (TASK_SCORE, "任务积分", "完成日常任务获得，累计可开启宝箱。"),
    (STAMINA, "耐力", "代言谈判与商业代言时消耗，随时间恢复。"), (CONTRIBUTION, "个人贡献", "为联盟出力得来，可在联盟商城换道具。"),
    (MONTH_CARD, "月卡", "30天内每天领取钻石。"), (CONTRACT_GOLD, "签约资金", "回收球员所得，可在球员市场签约球员。"),
    (TRANSFER_GOLD, "转会资金", "在超级联赛的转会市场报价时用。"),
]
CONTENTS = {2000016: [goods(2000017, 1)]}


def make_items():
    rows = [(*item, "0", CONTENTS.get(item[0])) for item in ITEMS]
    rows += [(item_id, name, 0, f"换上{name}，让对手记住你。", "1", None) for item_id, name in SKINS]
    rows += [(item_id, name, 0, text, "0", None) for item_id, name, text in CURRENCIES]
    places = ("冠军", "亚军", "季军", "殿军")
    for league, country in enumerate(COUNTRIES):
        for division, kind in enumerate(DIVISIONS):
            rows += [(cup_id(league, division, rank + 1), f"{country}{CUP_NAMES[division][rank]}", 0,
                      f"{country}{kind}联赛{place}的见证，陈列在荣誉室。", "0", None) for rank, place in enumerate(places)]
    finals = [(2008003, "冠军联赛杯"), (2008004, "杯赛奖杯"), (2008001, "冠联银杯"), (2008002, "杯赛银杯"), (2008005, "世界之巅")]
    rows += [(item_id, name, 0, "走到最后的只有一支球队，名字刻在杯底。", "0", None) for item_id, name in finals]
    rows += [(item_id, name, 0, f"{LEAGUES[turn][0]}的星星都在你手里，这座杯也是。", "0", None)
             for turn, (item_id, name) in CUPS.items()]
    rows += [(medal, name, 0, "集齐一套奖章，全队属性大涨。", "0", None) for medal, name, *_ in MEDALS]
    rows.sort()
    for order, (item_id, name, price, text, skin, cost) in enumerate(rows, 1):
        if item_id in USED_BY:
            text += f"经理{LEVEL_OF[USED_BY[item_id]]}级起可用。"
        yield {"id": item_id, "name": name, "iconId": item_id, "describe": text, "price": price, "sortId": order,
               "itemSonType": skin, "consume": cost}


MEDALS = [(medal_id(league, division), f"{country}{'银' if division else '金'}章", 450 if division else 900, strengths)
          for division in (1, 0) for league, (country, strengths) in enumerate(zip(COUNTRIES, (
              ("speed", "capacity", "shooting"), ("power", "steal", "inter"), ("inter", "help", "mentality"),
              ("pass", "capacity", "mentality"), ("shooting", "power", "speed"))))]
MEDALS += [(medal, name, value, ("shooting", "pass", "help", "steal"))
           for medal, name, value in ((2009011, "MVP银章", 560), (2009012, "MVP金章", 1120))]


def league_rewards():
    bands = [(1, 1, 1.0), (2, 2, 0.7), (3, 3, 0.5), (4, 4, 0.4), (5, 10, 0.25), (11, 20, 0.12)]
    for league in range(5):
        for division in range(2):
            for first, last, share in bands:
                worth = (1 + 0.2 * league) * (1 if division == 0 else 0.5) * share
                reward = [goods(DIAMONDS, rounded(1000 * worth)), goods(EURO, rounded(500000 * worth, 1000)),
                          goods(TRANSFER_GOLD, rounded(2000 * worth))]
                if first <= 4:
                    reward.append(goods(cup_id(league, division, first), 1, CUP))
                if first == 1:
                    reward.append(goods(medal_id(league, division), 1, MEDAL))
                yield {"leagueType": league, "jobs": division, "startLevel": first, "endLevel": last, "rewardInfo": reward}


def match_rewards():
    for division in range(2):
        for stage in (0, *range(5, 15)):  # all national leagues count as 0, each cup has its own number
            for away in range(2):
                for result, share in ((1, 1.0), (0, 0.5), (-1, 0.25)):
                    euro = (20000 if stage == 0 else 30000 + 4000 * (stage - 5)) * (1 if division == 0 else 0.6) * share
                    yield {"jobs": division, "leagueType": stage, "isChallenge": away, "winFlag": result,
                           "rewardInfo": [goods(EURO, rounded(euro * (1.2 if away else 1), 100))]}


VIP_TOTALS = (0, 60, 360, 1000, 2000, 5000, 10000, 20000, 50000, 100000, 200000, 300000, 500000)
VIP_LIMITS = {
    "buyEnergyCount": (2, 4, 5, 6, 8, 9, 10, 11, 12, 13, 14, 15, 20),
    "buyEuroCount": (2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14),
    "buyStaminaCount": (2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14),
    "resetExcellentClubCount": (0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6),
    "resetKingClubCount": (0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 5),
    "resetTopJJCCount": (0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 5),
    "resetnewclub": (1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 8, 10),
    "robRedEnvelopesCount": (3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 10),
}
VIP_SWITCHES = {"battleJump": 1, "leagueMoreSweepCount": 2, "lootQuick": 3, "lootMoreSweepCount": 4}  # the VIP level that unlocks each


def vip_tables():
    yield "vip.xml", table("vipList", vips=("vip", [
        {"vipLevel": level, "vipExp": total, **{name: limits[level] for name, limits in VIP_LIMITS.items()},
         **{name: level >= first for name, first in VIP_SWITCHES.items()}} for level, total in enumerate(VIP_TOTALS)]))
    yield "viptext.xml", table("vipTextList", vipTexts=("vipText", [
        {"vipLv": level, "privilege": privileges(level)} for level in range(len(VIP_TOTALS))]))
    yield "vipgift.xml", table("vipGiftList", vipGifts=("vipGift", [vip_gift(level) for level in range(len(VIP_TOTALS))]))

    kinds = [(100000, "重置精英副本", 5, 20, "resetExcellentClubCount"), (200000, "重置王者盛宴", 6, 50, "resetKingClubCount"),
             (300000, "重置巅峰对决", 7, 50, "resetTopJJCCount"), (400000, "重置生涯关卡", 8, 10, "resetnewclub")]
    yield "timebuy.xml", table("buyList", buys=("buy", [
        {"id": base + 10 * number, "name": name, "type": kind, "buyCount": number, "sellType": DIAMONDS, "price": price * number}
        for base, name, kind, price, limit in kinds for number in range(1, max(VIP_LIMITS[limit]) + 1)]))

    energy = (10, 10, 15, 15, 20, 25, 30, 35, 40, 50, 60, 70, 80, 90, 100)
    steps = [(2, goods(EURO, 20000), [5 + 5 * n for n in range(1, 15)]), (3, goods(ENERGY, 24), energy),
             (4, goods(STAMINA, 12), [5 + 5 * n for n in range(1, 15)])]
    yield "buyattribute.xml", table("buyList", buys=("buy", [
        {"id": 100 * kind + number, "buyType": kind, "buyCount": number, "sellType": DIAMONDS, "price": price, "obtain": [gain]}
        for kind, gain, prices in steps for number, price in enumerate(prices, 1)]))


def privileges(level):
    gold = lambda value: f"<font color='#FBE102'>{value}</font>"
    limit = lambda name: VIP_LIMITS[name][level]
    lines = [f"每天可购买体力{gold(limit('buyEnergyCount'))}次", f"每天可购买金币{gold(limit('buyEuroCount'))}次",
             f"每天可购买耐力{gold(limit('buyStaminaCount'))}次", f"生涯关卡每天可重置{gold(limit('resetnewclub'))}次",
             f"每天可抢红包{gold(limit('robRedEnvelopesCount'))}个"]
    if level:
        lines += [f"精英球队每天可重置{gold(limit('resetExcellentClubCount'))}次",
                  f"王者盛宴每天可重置{gold(limit('resetKingClubCount'))}次", f"巅峰对决每天可重置{gold(limit('resetTopJJCCount'))}次"]
    names = {"leagueMoreSweepCount": "生涯赛与精英赛可连续扫荡三次", "lootQuick": "代言谈判可以扫荡"}  # the switches that the client uses
    lines += [f"{gold('特权')} {text}" for name, text in names.items() if level >= VIP_SWITCHES[name]]
    return "\n".join(lines)


# Tickets for the first scout, the third scout, and ten draws. Each gift is worth more than the one before.
SCOUTING = [goods(ticket, count) for ticket, counts in ((2000006, (2, 4, 6)), (2000008, (1, 2, 3, 4, 5, 6)), (2000009, (1, 2, 3, 4)))
            for count in counts]


# The usual price of a gift's goods, and the price of the gift.
GIFT_PRICES = [(40, 20), (100, 60), (160, 100), (500, 300), (850, 500), (1200, 700), (1500, 900), (1900, 1100), (2200, 1300),
               (3100, 1800), (5700, 3400), (8300, 4500), (10900, 5500)]


def vip_gift(level):
    pack = [goods(EURO, 20000 * (level + 1)), goods(STAR_CARD, 5 + 10 * level), SCOUTING[level]]
    if level >= 4:
        pack.append(goods(UNIVERSAL_CHIP, 10 * (level - 3)))
    if level >= 8:
        pack.append(goods(9020 + 10 * min(3, level - 8), 1, PLAYER))
    elsewhere, price = GIFT_PRICES[level]
    return {"vipLv": level, "obtain": pack, "price": elsewhere, "discountPrice": price}


def sign_days():
    euro, cards = (5000, 10000, 15000, 15000, 20000, 20000), (6001, 6001, 7001, 7001, 8001, 8001)
    pieces = (3051145, 3051148, 3051147, 3051141, 3051143, 3051144)
    for group in range(6):
        days = [(BASE, EURO, euro[group], 0, 100), (PLAYER, cards[group], 2, 2 * group + 1, 100), (EQUIP, pieces[group], 1, 0, 100),
                (BASE, DIAMONDS, 50, 0, 100), (CHIP, 39900019, 5, 2 * group + 2, (100, 120, 140, 160, 180, 200)[group])]
        for day, (kind, item, count, vip, repair) in enumerate(days, 1):
            yield {"id": 5 * group + day, "itemType": kind, "itemId": item, "itemCount": count, "vipLv": vip, "repairPrice": repair}


# The main tasks by line: name, destination of the button, condition, text, targets with the levels at which players
# reach them, and the unlock text. Destinations: copies (1), matches against players (2), scouts (3), line-up (4), club
# (7). If the destination may be locked, the condition is 13 and the unlock text is used.
TASKS = {
    "scouts": ("慧眼识珠", 3, 3, "累计招募{}名球员", {1: 1, 10: 8, 30: 17, 60: 30, 100: 42, 200: 60}, ""),
    "training": ("日常加练", 4, 4, "将任意球员提升到{}级", {5: 3, 15: 9, 30: 20, 50: 34, 80: 52, 100: 66}, ""),
    "sponsors": ("谈判专家", 2, 5, "代言谈判获胜{}次", {1: 11, 5: 15, 20: 27, 50: 45, 100: 62}, "经理等级达到10级后开启"),
    "ladder": ("天梯新星", 2, 6, "天梯赛获胜{}场", {1: 13, 10: 18, 30: 25, 80: 36, 150: 48}, "经理等级达到13级后开启"),
    "elite": ("精英猎手", 1, 7, "精英赛获胜{}场", {1: 21, 10: 30, 30: 41, 80: 55}, "经理等级达到20级后开启"),
    "kings": ("王座宾客", 1, 8, "王者盛宴获胜{}场", {1: 18, 10: 26, 30: 38}, "经理等级达到17级后开启"),
    "peaks": ("勇攀高峰", 1, 9, "巅峰对决获胜{}场", {1: 23, 10: 33, 30: 46}, "经理等级达到22级后开启"),
    "journey": ("亚冠之旅", 12, 13, "亚冠之旅获胜{}场", {1: 12, 10: 32, 30: 56}, "通过生涯赛第二章第2关后，从主界面前往"),
    "friends": ("众人拾柴", 7, 10, "加入一个联盟", {1: MANAGER_LEVELS}, "经理等级达到14级后开启"),  # optional, so it comes last
}
# The lines that share each of the four positions on the page.
PLACES = (("clubs", "elite"), ("levels", "kings", "peaks"), ("scouts", "journey", "friends"), ("training", "sponsors", "ladder"))


def task_lines():
    """The tasks of each line: level, name, button, condition, text, count, club, what opens them."""
    gold = lambda value: f"<font color='#FBE102'>{value}</font>"
    lines = {name: [(level, title, kind, child, text.format(gold(count)), count, 0, condition and gold(condition))
                    for count, level in targets.items()]
             for name, (title, kind, child, text, targets, condition) in TASKS.items()}
    lines["clubs"] = [(club_level(turn, number), f"拿下{clubs[number - 1][0]}", 1, 1,
                       f"赢下{league}第{gold(number)}关", 1, 100 * (turn + 1) + number, "")
                      for turn, (league, _, _, _, clubs) in enumerate(LEAGUES) for number in (3, 6, 10)]
    lines["levels"] = [(level, f"经理{level}级", 1, 2, f"经理等级达到{gold(level)}级", level, 0, "")
                       for level in range(5, MANAGER_LEVELS, 5)]
    return lines


def missions():
    lines = task_lines()
    for place, names in enumerate(PLACES):
        tasks = sorted(((*task, 5 if len(lines[name]) == 1 else step) for name in names
                        for step, task in enumerate(lines[name], 1)), key=lambda task: task[0])
        for step, (_, name, kind, child, text, count, params, condition, worth) in enumerate(tasks, 1):
            mission = 1000 * (place + 1) + step
            yield {"id": mission, "nextId": mission + 1 if step < len(tasks) else 0, "open": step == 1, "name": name,
                   "parentType": kind, "childType": child, "desc": text, "count": count, "params": params,
                   "conditionDesc": condition, "place": 90 - 10 * place,
                   "awards": [goods(EURO, 3000 * worth), goods(USER_EXP, 5 + worth), goods(DIAMONDS, 10 + 2 * worth)]}


def tables():
    yield "item.xml", table("itemList", items=("item", make_items()))
    yield "medal.xml", table("medalList", medals=("medal", [
        {"id": medal, "icon": medal, **{key: value if key in strengths else 0 for key in ATTRIBUTES}, "name": name}
        for medal, name, value, strengths in MEDALS]))
    yield "leagueReward.xml", table("leagueRewardList", leagueRewards=("leagueReward", league_rewards()))
    yield "leagueAllReward.xml", table("leagueAllRewardList", leagueReward=("reward", match_rewards()))
    yield from vip_tables()
    yield "sign.xml", table("signList", signs=("sign", sign_days()))
    yield "mission.xml", table("root", items=("item", missions()))
    yield "bagCapacity.xml", table("bagCapacityList", bags=("bag", [
        {"time": step, "consume": 5 * step, **dict.fromkeys(("player", "equip", "item", "chip"), 100 + 5 * step)}
        for step in range(21)]))
