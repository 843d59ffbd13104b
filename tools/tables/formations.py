"""Formations, tactics and positions on the pitch."""

from sheet import *

PLACES = [  # by position code
    ("LWB", "左边锋"), ("CFC", "中锋"), ("RWB", "右边锋"), ("CFL", "左中锋"), ("CFR", "右中锋"), ("LM", "左前卫"), ("RM", "右前卫"),
    ("AMC", "前腰"), ("DML", "左后腰"), ("DMR", "右后腰"), ("CML", "左中场"), ("CMR", "右中场"), ("LBB", "左后卫"), ("RBB", "右后卫"),
    ("CBL", "左中卫"), ("CBR", "右中卫"), ("CBC", "中后卫"), ("LBF", "左边后卫"), ("RBF", "右边后卫"), ("GK", "门将"), ("CMC", "中场"),
]
SLOTS = {  # forwards first
    442: "CFL CFR LM CML CMR RM LBF CBL CBR RBF GK", 451: "CFC LM DML AMC DMR RM LBB CBL CBR RBB GK",
    433: "LWB CFC RWB CML AMC CMR LBF CBL CBR RBF GK", 343: "LWB CFC RWB LM DML DMR RM LBB CBC RBB GK",
    352: "CFL CFR LM DML AMC DMR RM LBB CBC RBB GK", 541: "CFC LM CML CMR RM LBF CBL CBC CBR RBF GK",
    532: "CFL CFR LM CMC RM LBF CBL CBC CBR RBF GK",
}
CODES = {formation: [[pos for pos, _ in PLACES].index(slot) for slot in slots.split()]
         for formation, slots in SLOTS.items()}

# The effects of each formation: the three attributes with the largest and the smallest bonus, the two formations that it
# restrains, and the three attributes that it lowers in them. Screens show the nine attributes in groups of three with
# one value each.
STRENGTHS = {
    442: (("pass", "inter", "mentality"), ("shooting", "power", "help"), (352, 433), ("pass", "inter", "mentality")),
    451: (("capacity", "steal", "pass"), ("shooting", "power", "help"), (442, 343), ("capacity", "steal", "pass")),
    433: (("shooting", "speed", "capacity"), ("help", "inter", "steal"), (532, 541), ("shooting", "speed", "capacity")),
    343: (("shooting", "power", "speed"), ("help", "inter", "steal"), (451, 541), ("shooting", "power", "speed")),
    352: (("pass", "capacity", "mentality"), ("help", "inter", "steal"), (532, 541), ("help", "inter", "steal")),
    541: (("inter", "steal", "help"), ("shooting", "capacity", "speed"), (343, 442), ("inter", "steal", "help")),
    532: (("inter", "power", "help"), ("shooting", "pass", "capacity"), (442, 352), ("inter", "power", "help")),
}
UPGRADES = {  # cost of each level: drawings, handbooks, euro
    2: (2, 5, 10000), 3: (3, 10, 20000), 4: (5, 15, 40000), 5: (8, 20, 60000), 6: (12, 30, 90000), 7: (16, 40, 130000),
    8: (22, 55, 180000), 9: (28, 70, 240000), 10: (36, 90, 320000), 11: (46, 115, 420000), 12: (58, 145, 550000),
    13: (72, 180, 700000), 14: (90, 225, 900000),
}

TACTICS = [  # name, its two attributes, preferred positions, cost of learning it (only currencies)
    ("两翼齐飞", ("speed", "capacity"), "wings", []),
    ("短传渗透", ("pass", "capacity"), "middle", [goods(EURO, 20000)]),
    ("长传冲吊", ("pass", "power"), "front", [goods(EURO, 50000)]),
    ("防守反击", ("inter", "pass"), "spine", [goods(EURO, 100000)]),
    ("全攻全守", ("mentality", "speed"), "front", [goods(EURO, 200000)]),
    ("边锋战术", ("capacity", "mentality"), "wings", [goods(DIAMONDS, 100)]),
    ("后排插上", ("mentality", "shooting"), "middle", [goods(DIAMONDS, 200)]),
    ("边路防守", ("speed", "inter"), "flanks", []),
    ("区域联防", ("mentality", "inter"), "back", [goods(EURO, 20000)]),
    ("盯人联防", ("power", "mentality"), "back", [goods(EURO, 50000)]),
    ("快速回防", ("speed", "power"), "middle", [goods(EURO, 100000)]),
    ("高压逼抢", ("mentality", "steal"), "spine", [goods(EURO, 200000)]),
    ("囤积后场", ("inter", "steal"), "back", [goods(DIAMONDS, 100)]),
    ("正常防守", ("power", "inter"), "flanks", [goods(DIAMONDS, 200)]),
]
ACTS_ON = {"wings": "两侧的边路球员", "middle": "中场的组织核心", "front": "锋线与身后的前卫", "spine": "由后向前的中轴线",
           "flanks": "两侧的后卫与边前卫", "back": "后防线上的球员"}


def places(formation, kind):
    """The codes of the four positions that a tactic favours in a formation."""
    forwards, midfield = formation % 10, formation // 10 % 10
    middle, back = forwards, forwards + midfield  # the first slots of midfield and defence
    defenders = list(range(back, 10))
    slots = {
        "wings": [middle, back - 1, back, 9],
        "flanks": [middle, back - 1, back, 9],
        "middle": list(range(back - 4, back)),
        "front": [*range(min(forwards, 3)), *range(middle + 1, back)][:4],
        "spine": [0, middle + 1, middle + 2, back + 1],
        "back": defenders[:3] + [defenders[-1] if len(defenders) > 3 else middle + 1],
    }[kind]
    assert len(set(slots)) == 4, (formation, kind, slots)
    return [CODES[formation][slot] for slot in slots]


def tables():
    yield "formationconfig.xml", table(
        "formation",
        formationList=("item", [{"id": formation, "codes": codes} for formation, codes in CODES.items()]),
        formationDesc=("item", [{"id": code, "pos": pos, "desc": desc} for code, (pos, desc) in enumerate(PLACES)]))

    additions, restraints = [], []
    for formation, (strong, weak, targets, lowered) in STRENGTHS.items():
        for level in range(1, 15):
            percent = {key: level + (4 if key in strong else 0 if key in weak else 2) for key in ATTRIBUTES}
            additions.append({"id": formation, "level": level, **{key: value / 100 for key, value in percent.items()}})
            restraints.append({"id": formation, "level": level, "restrainTarget": ",".join(map(str, targets)),
                               **{key: 0.02 + 0.01 * level if key in lowered else 0 for key in ATTRIBUTES}})
    yield "formationAddition.xml", table("formationAdditionList", formationAdditions=("formationAddition", additions))
    yield "formationRestrain.xml", table("formationRestrainList", formationRestrains=("formationRestrain", restraints))
    yield "formationUpConsume.xml", table("formationUpConsumeList", formationUpConsumes=("formationUpConsume", [
        {"id": formation, "level": level,
         "consume": [goods(2000061, drawings), goods(2000073, books), goods(EURO, euro)]}
        for formation in CODES for level, (drawings, books, euro) in UPGRADES.items()]))

    unlocks, favoured, ups = [], [], []
    for tactics, (name, keys, kind, cost) in enumerate(TACTICS, 1):
        unlocks.append({"id": tactics, "tacticsName": name, "describe1": f"强化{ACTS_ON[kind]}",
                        "describe2": "、".join(LABELS[key] for key in keys), "type": 1 if tactics <= 7 else 2,
                        "consumes": cost or ""})
        favoured += [{"id": tactics, "formationId": formation,
                      "additionPlace": ",".join(map(str, places(formation, kind)))} for formation in CODES]
        for level in range(1, 11):
            need = 1000 if level == 1 else 4000 + 1000 * level
            ups.append({"id": tactics, "level": level, "stepTarget": 0 if level == 1 else 500 * (level - 1) * level // 2,
                        "consumes": [] if level == 1 else [goods(2000077, 10 * (level - 1))],
                        **{key: need if key in keys else 0 for key in sorted(ATTRIBUTES, key=lambda k: k not in keys or keys.index(k))},
                        "additionS": round(0.28 + 0.02 * level, 2),
                        "additionF": 0.15 if level == 1 else round(0.26 + 0.02 * level, 2)})
    yield "tacticsUnLock.xml", table("tacticsUnLockList", tacticsUnLocks=("tacticsUnLock", unlocks))
    yield "tacticsFormation.xml", table("tacticsFormationList", tacticsFormations=("tacticsFormation", favoured))
    yield "tacticsUp.xml", table("tacticsUpList", tacticsUps=("tacticsUp", ups))
