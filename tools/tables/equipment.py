"""Equipment and endorsement cards, and the refunds for recycling them."""

from footballers import CATALOGUE, CB, CF, CLUBS, CM, GK, PLACE_NAMES
from growth import MANAGER_LEVELS
from sheet import *

SLOTS = ("手套", "球衣", "护膝", "球鞋")
GRADES = {  # names of attack and defence pieces, growth for each level, attribute points, price
    1: (("学徒", "新兵"), 0.03, 200, 100), 2: (("联赛", "卫队"), 0.04, 500, 400), 3: (("精英", "铁壁"), 0.05, 1000, 1500),
    4: (("冠军", "磐石"), 0.06, 1800, 6000), 5: (("传奇", "永恒"), 0.07, 2800, 20000),
}
SOULS = {CF: "锋刃", CM: "中枢", CB: "后盾", GK: "门神"}  # pieces for one position; cells have space for five characters
# All pieces for a slot share the first attribute, because the client compares them by it when it chooses equipment.
ATTACK = {"手套": ("help", "mentality", "capacity"), "球衣": ("shooting", "capacity", "pass"),
          "护膝": ("inter", "power", "capacity"), "球鞋": ("speed", "shooting", "pass")}
DEFENCE = {"手套": ("help", "inter", "mentality"), "球衣": ("shooting", "steal", "power"),
           "护膝": ("inter", "steal", "speed"), "球鞋": ("speed", "steal", "pass")}


def piece(piece_id, name, slot, quality, keys, **exclusive):
    _, growth, points, price = GRADES[quality]
    refined = quality >= 3
    return {
        "id": piece_id, "name": name, "place": SLOTS.index(slot) + 1, "quality": quality, "type": EQUIP, "level": 1,
        "icon": 3051000 + quality * 10 + SLOTS.index(slot) + 1, "price": price,
        **{key: points if key in keys else 0 for key in ATTRIBUTES},
        "exclusivePlayer": 0, "exclusivePlace": 0, "exclusiveClub": 0, **exclusive,
        "levelMax": MANAGER_LEVELS, "att": growth,
        "strengthenBasePrice": 200 * quality**2, "strengthenIncrPrice": 60 * quality**2,
        "refineMaxLevel": 10 if refined else 0, "attRefine": 0.05 * (quality - 2) if refined else 0,
        "refineBasePrice": 20000 * (quality - 2) if refined else 0,
        "refineIncrPrice": 10000 * (quality - 2) if refined else 0,
        "refineDebrisType": 2000093 if refined else 0, "refineBaseDebris": 20 * (quality - 2) if refined else 0,
        "refineIncrDebris": 12.5 * (quality - 2) if refined else 0,
    }


def make_pieces():
    pieces = []
    for quality, (styles, *_) in GRADES.items():
        for kind, (style, keys) in enumerate(zip(styles, (ATTACK, DEFENCE))):
            pieces += [piece(3051100 + quality * 10 + kind * 4 + number, style + slot, slot, quality, keys[slot])
                       for number, slot in enumerate(SLOTS, 1)]

    bonuses = {"equipPlaces": [], "equipClubs": [], "equipPlayers": []}

    def exclusive(kind, bonus_id, name, mark, ratio, keys):
        bonuses[kind].append({"id": bonus_id, "name": name, **mark, **{key: ratio if key in keys else 0 for key in ATTRIBUTES}})

    for place, name in PLACE_NAMES.items():
        keys = DEFENCE if place in (CB, GK) else ATTACK
        exclusive("equipPlaces", place, name, {"place": place}, 0.2, ATTRIBUTES)
        pieces += [piece(3051200 + place * 10 + number, SOULS[place] + slot, slot, 4, keys[slot], exclusivePlace=place)
                   for number, slot in enumerate(SLOTS, 1)]
    for turn, (club, _, name, *_) in enumerate(CLUBS):
        slot = SLOTS[turn % 4]
        exclusive("equipClubs", turn + 1, name, {"club": club}, 0.3, ATTRIBUTES)
        pieces.append(piece(3051301 + turn, f"{name[-2:]}{slot}", slot, 5, (ATTACK if turn % 2 else DEFENCE)[slot],
                            exclusiveClub=turn + 1))
    heroes = [player for player in CATALOGUE if player.famous >= 3]
    for turn, hero in enumerate(heroes):
        slot = "手套" if hero.place == GK else "球鞋"
        exclusive("equipPlayers", turn + 1, hero.name, {"player": hero.id}, 0.5, ATTRIBUTES)
        pieces.append(piece(3051401 + turn, f"{hero.name}{slot if hero.place == GK else '战靴'}", slot, 5,
                            (ATTACK if hero.place in (CF, CM) else DEFENCE)[slot], exclusivePlayer=turn + 1))
    return pieces, bonuses


SPONSORS = [  # quality, sponsor, preferred position, attributes
    (2, "晨跑矿泉", "适合前锋、中场", ("speed", "capacity", "pass")), (2, "老街面馆", "适合后卫", ("power", "steal", "inter")),
    (2, "橙子单车", "适合所有球员", ("speed", "mentality", "power")), (3, "远山户外", "适合后卫、门将", ("power", "inter", "help")),
    (3, "长针手表", "适合中场", ("pass", "mentality", "capacity")), (3, "闪电能量棒", "适合前锋", ("shooting", "speed", "power")),
    (4, "银翼航空", "适合前锋、中场", ("shooting", "speed", "capacity")),
    (4, "磐石银行", "适合后卫、门将", ("inter", "help", "power")),
    (4, "天幕影业", "适合所有球员", ("mentality", "pass", "speed")),
]
PARTS = ("海报", "合同", "照片", "金笔", "奖杯")


def make_cards():
    cards, chips, number = [], [], {2: 0, 3: 0, 4: 0}
    for quality, sponsor, suits, keys in SPONSORS:
        number[quality] += 1
        card_id = 3050000 + quality * 1000 + number[quality]
        parts = []
        for part in PARTS[:quality + 1]:
            chip_id = 1080001 + len(chips)
            chips.append({"id": chip_id, "icon": 1080001 + PARTS.index(part), "quality": quality, "name": f"{sponsor[:2]}{part}",
                          "describe": f"集齐{quality + 1}种碎片，即可签下“{sponsor}”的代言合同。"})
            parts.append(goods(chip_id, 1, AD_CHIP))
        refined = quality >= 3
        cards.append({
            "id": card_id, "icon": card_id, "quality": quality, "type": AD_CARD, "name": sponsor, "suitDes": suits,
            "consume": parts, **{key: 0.005 + 0.01 * (quality - 1) for key in keys},
            "levelMax": MANAGER_LEVELS, "att": 0.002 * (quality - 1), "base": 50 * quality**2,
            "strengthenBasePrice": 1000 * quality, "strengthenIncrPrice": 300 * quality,
            "refineMaxLevel": 10 if refined else 0, "attRefine": 60 * (quality - 1) if refined else 0,
            "refineBasePrice": 30000 * (quality - 2) if refined else 0,
            "refineIncrPrice": 15000 * (quality - 2) if refined else 0,
            "refineDebrisType": {3: 2000094, 4: 2000095}.get(quality, 0), "refineBaseDebris": 2 if refined else 0,
            "refineIncrDebris": 1.5 if refined else 0})
    return cards, chips


def make_matches(chips):
    rivals = [(3055001, "远途汽车", 20, 5200), (3055002, "海拓集团", 35, 20000), (3055003, "弧光科技", 50, 50000)]
    rows = []
    for turn, (match, name, level, power) in enumerate(rivals):
        awards = [goods(EURO, 20000 * (turn + 1), level=1, ratio=1000), goods(STAR_CARD, 5 + 5 * turn, level=1, ratio=500),
                  goods(2000094 if turn < 2 else 2000095, 2, level=1, ratio=300)]
        awards += [goods(chip["id"], 1, AD_CHIP, level=1, ratio=50) for chip in chips if chip["quality"] == turn + 2][:4]
        rows.append(element("adCardMatch", {
            "adCardId": match, "icon": match, "level": level, "fightingCapacity": power, "adCardName": name,
            "formation": (442, 433, 352)[turn], "firstAward": [goods(STAGE_CARD, 50), goods(DIAMONDS, 200)],
            "firstTimeConsume": [goods(STAMINA, 8)], "secondTimeConsume": [goods(STAMINA, 16)],
            "thirdTimeConsume": [goods(STAMINA, 24)]},
            [element("adcardAward", {"randomAward": awards}, indent=6)], indent=4))
    return rows


def numbered(rows):
    return [{"id": number, **row} for number, row in enumerate(rows, 1)]


def make_prices():
    recycled = [(EQUIP, quality, 0, 2000093, amount) for quality, amount in enumerate((10, 20, 50, 300, 1000), 1)]
    recycled += [(PLAYER, quality, 0, CONTRACT_GOLD, amount) for quality, amount in enumerate((15, 25, 50, 125), 1)]
    recycled += [(PLAYER, 5, famous, CONTRACT_GOLD, amount) for famous, amount in enumerate((250, 1800, 6800, 13600), 1)]
    recycled += [(AD_CARD, 2, 0, CONTRACT_GOLD, 20), (AD_CARD, 3, 0, 2000094, 1), (AD_CARD, 4, 0, 2000095, 1)]
    yield "recycle.xml", table("root", items=("item", numbered(
        dict(zip(("type", "quality", "subtype", "count", "amount"), row)) for row in recycled)))

    kinds = [(4, 0, 20)] + [(5, famous, 30) for famous in range(1, 5)]
    for file, key, steps in (("rebornStage.xml", "level", 3), ("rebornStar.xml", "starlevel", 5)):
        yield file, table("root", items=("item", numbered(
            {"quality": quality, "subtype": famous, key: step, "counttype": DIAMONDS, "count": price * step}
            for quality, famous, price in kinds for step in range(1, steps + 1))))
    yield "rebornEquipAdCardStage.xml", table("root", items=("item", numbered(
        {"type": kind, "quality": quality, "level": level, "counttype": DIAMONDS, "count": 10 * (quality - 2) * level}
        for kind, quality in ((EQUIP, 3), (EQUIP, 4), (EQUIP, 5), (AD_CARD, 3), (AD_CARD, 4)) for level in range(1, 11))))


PIECES, BONUSES = make_pieces()
CARDS, AD_CHIPS = make_cards()


def tables():
    yield "playerequip.xml", table("playerEquipList", playerEquips=("playerEquip", PIECES),
                                   **{name: (name[:-1], rows) for name, rows in BONUSES.items()})
    yield "adCard.xml", table("adCardList", adCards=("adCard", CARDS))
    yield "adChip.xml", table("adChipList", adChips=("adChip", AD_CHIPS))
    yield "adcardmatch.xml", table("adCardMatchList", adCardMatches=("adCardMatch", make_matches(AD_CHIPS)))
    yield "equiprefinelevel.xml", table("equipRefineLevelList", equipRefineLevels=("userLevel", [
        {"level": level, "equipLevel": level if level >= 15 else 1, "equipRefineLevel": min(10, max(0, level // 5 - 2)),
         "adLevel": level if level >= 15 else 1,
         "adRefineLevel": min(10, max(0, level // 5 - 4)), "refineOpens": [0, 0, 1, 1, 1], "adRefineOpens": [0, 0, 1, 1, 0]}
        for level in range(1, MANAGER_LEVELS + 1)]))
    yield from make_prices()
