"""Level curves and the costs of growth."""

from itertools import accumulate

from sheet import *

GRADES = "DCBAS"
PLAYER_LEVELS, MANAGER_LEVELS = 120, 80
CARD_EXPERIENCE = {6: 5000, 7: 10000, 8: 20000, 9: 100000, 10: 2000}  # by the quality of the experience card


def player_growth():
    pace = dict(zip(GRADES, (120, 150, 200, 300, 450)))
    base = dict(zip(GRADES, (100, 200, 500, 1500, 5000)))
    rows = []
    for level in range(1, PLAYER_LEVELS + 1):
        row = {"playerLevel": level, **{f"quality{g}": pace[g] * (level - 1) ** 2 for g in GRADES}}
        if level == 1:
            row |= {f"qualityB{g}": base[g] for g in GRADES} | {
                f"quality{q}": exp for q, exp in CARD_EXPERIENCE.items()}
        rows.append(row)
    yield "playerexp.xml", table("playerExpList", playerExps=("playerExp", rows))

    steps = [(0, 0.024), (300, 0.030)] + [
        (value, curve([(400, 0.034), (1200, 0.058), (7000, 0.155)], value)) for value in range(400, 7001, 100)]
    yield "playerattribute.xml", table("playerAttributeList", playerAttributes=("playerAttribute", [
        {"initNum": value, "ratio": round(ratio, 3)} for value, ratio in steps]))

    growth = [(0.5, 0.005), (1.0, 0.01), (1.5, 0.02), (2.0, 0.035), (2.5, 0.055)]
    yield "playerstarupattr.xml", table("playerStarUpAttrList", playerStarUpAttrs=("playerStarUpAttr", [
        {"star": star, "initAttr": first, "levelAttr": each} for star, (first, each) in enumerate(growth, 1)]))
    yield "playersurmountattr.xml", table("playerSurmounUpAttrList", playerSurmounUpAttrs=("playerSurmounUpAttr", [
        {"evolveStar": step, "initAttr": first, "levelAttr": each} for step, (first, each) in enumerate(growth, 2)]))
    yield "playerevolveupattr.xml", table("playerEvolveAttrList", playerEvolveAttrs=("playerEvolveAttr", [
        {"quality": 5, "famous": famous, "levelAttr": 0.04} for famous in range(1, 5)]))


def player_steps():
    stars = {4: (20, 40, 80, 160, 320), 5: (50, 100, 200, 400, 800)}
    yield "playerstar.xml", table("playerStarList", playerStars=("playerStar", [
        {"starLevel": star, "quality": quality, "cardCount": max(0, star - 1), "specialItemCount": items}
        for quality, costs in stars.items() for star, items in enumerate(costs)]))

    stages = {4: (30, 60, 120, 0), 5: (50, 100, 200, 0)}  # the last stage has no next one
    yield "playerstagelevel.xml", table("playerStageLevelList", playerStageLevels=("playerStageLevel", [
        {"stageLevel": stage, "quality": quality, "maxLevel": (50, 80, 100, 120)[stage],
         "cardCount": (0, 1, 2, 0)[stage], "specialItemCount": items}
        for quality, costs in stages.items() for stage, items in enumerate(costs)]))

    yield "playerevolve.xml", table("playerEvolveList", playerEvolves=("playerEvolve", [
        {"quality": 5, "famous": famous, "level": 101, "playerCount": 3, "stageCount": 100 + 100 * famous,
         "eure": 5000000} for famous in range(1, 5)]))
    yield "playersurmountlevel.xml", table("playerSurmountLevelList", playerSurmountLevels=("playerSurmountLevel", [
        {"stageLevel": step, "quality": 5, "famous": famous, "startCount": 800 + 400 * step,
         "stageCount": 400 + 200 * step, "eure": 1000000 * step} for famous in range(1, 5) for step in range(1, 6)]))


def manager_levels():
    matches = [0, 1, 1, 2, 2, 3, 6] + [round(level * 1.1 - 3) for level in range(8, MANAGER_LEVELS + 1)]
    yield "userexp.xml", table("userExpList", userExps=("userExp", [
        {"level": level, "exp": 6 * total} for level, total in enumerate(accumulate(matches), 1)]))  # 6 for each match
    yield "levelupaward.xml", table("levelUpAwardList", levelUpAwards=("levelUpAward", [
        {"level": level, "obtain": [goods(ENERGY, 10 + level // 10 * 5), goods(STAMINA, 2 + level // 20)]}
        for level in range(1, MANAGER_LEVELS)]))
    yield "levelgift.xml", table("levelGiftList", levelGifts=("levelGift", [
        {"level": level, "value": worth, "obtain": gift, "describe": f"经理等级达到{level}级可领取"}
        for level, worth, gift in LEVEL_GIFTS]))

    totals = (0, 6000, 60000, 135000, 270000, 600000, 1250000, 2500000)
    yield "clubexp.xml", table("clubExpList", clubExps=("clubExp", [
        {"level": level, "exp": exp, "maxMember": 20 + 5 * level} for level, exp in enumerate(totals, 1)]))
    yield "fetteropencondition.xml", table("fetterOpenConditionList", fetterOpenConditions=("fetterOpenCondition", [
        {"level": level, "count": slot} for slot, level in enumerate((1, 15, 25, 35, 45, 55, 65, 70), 1)]))


LEVEL_GIFTS = [
    (5, 120, [goods(EURO, 20000), goods(6001, 2, PLAYER), goods(2000006, 2)]),
    (10, 260, [goods(EURO, 50000), goods(2000008, 1), goods(STAR_CARD, 20)]),
    (15, 380, [goods(EURO, 80000), goods(7001, 3, PLAYER), goods(STAR_CARD, 30)]),
    (20, 520, [goods(DIAMONDS, 100), goods(2000061, 10), goods(2000073, 20)]),
    (25, 680, [goods(DIAMONDS, 120), goods(2000077, 30), goods(8001, 2, PLAYER)]),
    (30, 880, [goods(DIAMONDS, 150), goods(STAGE_CARD, 50), goods(2000008, 1)]),
    (35, 1080, [goods(DIAMONDS, 180), goods(2000093, 200), goods(STAR_CARD, 60)]),
    (40, 1280, [goods(DIAMONDS, 200), goods(STAGE_CARD, 100), goods(UNIVERSAL_CHIP, 20)]),
    (45, 1480, [goods(DIAMONDS, 250), goods(9001, 1, PLAYER), goods(2000077, 80)]),
    (50, 1880, [goods(DIAMONDS, 300), goods(2000009, 1), goods(UNIVERSAL_CHIP, 50)]),
    (60, 2880, [goods(DIAMONDS, 500), goods(9020, 1, PLAYER), goods(STAR_CARD, 200)]),
    (70, 3880, [goods(DIAMONDS, 800), goods(9030, 1, PLAYER), goods(STAGE_CARD, 300)]),
]


def tables():
    yield from player_growth()
    yield from player_steps()
    yield from manager_levels()
