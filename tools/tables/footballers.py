"""The footballers of the game, their clubs, bonds, pieces and the handbook."""

from dataclasses import dataclass, field

from sheet import *

# Countries in the order of the national leagues. Names are made of a beginning and an ending.
NAMES = {
    "法国": (["勒维", "德朗", "布瓦", "沙尔", "蒙特", "贝雅", "马尔", "吉拉", "罗什", "杜瓦", "克莱", "加布", "塞维", "朗贝", "奥布"],
             ["尼耶", "瓦尔", "兰", "德蒙", "洛", "桑", "维尔", "提厄", "诺瓦", "卡尔"]),
    "德国": (["施特", "霍伦", "克劳", "瓦尔", "林登", "布伦", "艾森", "里希", "格罗", "罗森", "哈根", "迈森", "托恩", "费尔", "奥斯"],
             ["贝格", "霍夫", "曼", "巴赫", "施泰", "海姆", "瓦德", "勒", "纳", "多夫"]),
    "意大利": (["贝尔", "坎波", "法比", "马里", "罗韦", "桑托", "维塔", "多纳", "科斯", "佩鲁", "塔维", "加里", "莫雷", "里瓦", "扎内"],
               ["里尼", "泰利", "奇奥", "诺", "拉蒂", "内蒂", "卢齐", "莫", "西奥", "多罗"]),
    "西班牙": (["阿尔", "卡斯", "埃斯", "门多", "萨拉", "维加", "科尔", "巴雷", "罗萨", "帕拉", "奥雷", "特鲁", "伊瓦", "索托", "马塔"],
               ["蒂诺", "雷斯", "多萨", "维拉", "梅罗", "加达", "里奥", "贡", "拉莫", "内斯"]),
    "英格兰": (["哈里", "惠特", "布莱", "阿什", "温斯", "科尔", "马洛", "斯坦", "福克", "拉特", "艾尔", "格雷", "霍尔", "金斯", "沃德"],
               ["顿", "森", "韦尔", "福德", "利", "斯比", "克罗", "比", "莱恩", "伍德"]),
}
FAMILY = "陈林沈陆顾梁秦许韩方程叶苏蒋袁邓曹彭萧田董潘魏龙段雷江史白邵"
GIVEN = ["牧野", "远舟", "见川", "破浪", "子昂", "听澜", "承岳", "望北", "知行", "云起", "定山", "越泽", "凌川", "致远", "明朗",
         "北辰", "沐风", "砚秋", "星野", "怀瑾", "长庚", "逐风", "启航", "临江", "惊羽", "守拙", "归田", "青屿", "照野", "铁城"]

CLUBS = [  # id, country, name, Latin name, story, shirt, stripes, shorts
    (9901, "法国", "塞勒蓝鹰", "SELLE EAGLES", "河畔的蓝鹰以细腻的短传闻名", 0x1F4FB2, 0xF2F4F8, 0x14327A),
    (9902, "法国", "朗贝港", "PORT LAMBEL", "老港口的水手们从不畏惧逆风", 0x0F7C8C, 0xE9D9A6, 0x0B4F5A),
    (9903, "法国", "奥维山狮", "OVERN LIONS", "高原上的狮群，下半场才是他们的主场", 0x8E1B2E, 0xF0C34A, 0x5E0F1C),
    (9904, "法国", "布兰葡园", "BLANC VIGNE", "酿酒小镇走出的技术流球队", 0x6B2C91, 0xE9E2F2, 0x3F1659),
    (9905, "德国", "莱默钢铁", "LEHMER STAHL", "钢铁厂工人创立的球队，对抗从不落下风", 0x3A4048, 0xE35B2C, 0x1E2227),
    (9906, "德国", "北港海鸥", "NORDHAFEN", "海风中练出的长传与冲刺", 0xE9EEF3, 0x1B6FB5, 0x1B6FB5),
    (9907, "德国", "黑林猎手", "WALDJAGER", "密林猎手擅长埋伏与反击", 0x1C6B3A, 0x0D2F1B, 0x0D2F1B),
    (9908, "德国", "贝伦晨钟", "MORGENUHR", "像钟表一样精密的整体足球", 0xC8202F, 0xF4F4F4, 0xF4F4F4),
    (9909, "意大利", "维诺瓦公爵", "VENOVA DUCA", "公爵之城的防线百年未改", 0x111827, 0xD6B25E, 0x111827),
    (9910, "意大利", "圣玛隆火山", "SAN MARON", "火山脚下最滚烫的看台", 0xD93A1E, 0xFFB22E, 0x7A1B0B),
    (9911, "意大利", "托雷白塔", "TORRE BIANCA", "白塔之下，后卫亦是艺术家", 0xF5F3EC, 0x27496D, 0x27496D),
    (9912, "意大利", "米雷诺河岸", "RIVA MIRENO", "河岸两侧的锋线双子最为致命", 0x0B5FA5, 0x0B1A2B, 0x0B1A2B),
    (9913, "西班牙", "阳光海岸", "COSTA CLARA", "阳光、沙滩与永不停歇的传递", 0xF7C21B, 0xD33A2C, 0x1A3C7C),
    (9914, "西班牙", "卡斯特城堡", "CASTILLO", "城堡主宰中场，也主宰比赛", 0xF7F7FA, 0x8A6FC0, 0xF7F7FA),
    (9915, "西班牙", "安多斗牛", "ANDO TOROS", "越是红色，越要向前", 0xC9142B, 0xF2F2F2, 0x161616),
    (9916, "西班牙", "加特工坊", "TALLER GATE", "青训工坊年年都有新星", 0x7C1535, 0x1F3E8A, 0x1F3E8A),
    (9917, "英格兰", "特维德卫队", "TWEDE GUARD", "雾中的卫队，三十年不败的主场", 0xB3122A, 0xFFFFFF, 0xFFFFFF),
    (9918, "英格兰", "曼恩磐石", "MANN ROCK", "磐石般的后防与雷霆般的头球", 0x6FB7E6, 0xFFFFFF, 0xFFFFFF),
    (9919, "英格兰", "约尔渡鸦", "YORL RAVENS", "渡鸦掠过边路，只留下门将的叹息", 0x16181D, 0x8C9AA8, 0x16181D),
    (9920, "英格兰", "默尔橡树", "MERLE OAK", "橡树下的合唱能传到对岸", 0x0E7A3E, 0xF4E8C1, 0xF4E8C1),
    (9921, "中国", "东方联队", "EAST UNITED", "来自五湖四海的东方新力量", 0xD8232A, 0xF6C945, 0xD8232A),
]

CF, CM, CB, GK = 1, 2, 3, 4
PLACE_NAMES = {CF: "前锋", CM: "中场", CB: "后卫", GK: "门将"}
WEIGHTS = {  # how a player's strength spreads over the attributes
    CF: (1.60, 0.90, 1.20, 0.12, 0.50, 0.50, 1.20, 1.40, 1.20),
    CM: (0.90, 1.60, 1.00, 0.12, 0.90, 1.00, 1.40, 1.00, 1.40),
    CB: (0.40, 0.90, 1.40, 0.15, 1.60, 1.50, 0.60, 1.00, 1.20),
    GK: (0.10, 0.60, 1.10, 2.10, 0.90, 0.60, 0.40, 0.70, 1.40),
}
STRENGTH = {(1, 0): 7400, (2, 0): 9300, (3, 0): 11800, (4, 0): 15500,
            (5, 1): 22000, (5, 2): 26000, (5, 3): 31000, (5, 4): 34000}
PRICES = {1: 200, 2: 600, 3: 2000, 4: 8000, 5: 30000}

# Positions of a club's squad by grade, turned from club to club so that each grade has all positions.
SQUAD = {5: [CF, CM, CB, GK], 4: [CM, CB, CF, GK], 3: [CB, CF, CM, GK], 2: [CM, CB, CF, GK], 1: [CB, CM, CF, GK]}
SIZE = {5: 2, 4: 3, 3: 3, 2: 3, 1: 3}

STYLE = {
    CF: ["门前嗅觉敏锐，半个机会就够了", "速度惊人，专打身后", "背身能护住球，转身就是一脚", "头球出色，定位球的第一落点", "左脚弧线是他的名片"],
    CM: ["视野开阔，一脚长传撕开防线", "不知疲倦，覆盖全场", "控球细腻，压迫之下从容出球", "后插上时机拿捏极准", "节奏由他掌控"],
    CB: ["卡位精准，预判总快半步", "铲断干净利落", "空中霸主，定位球同样危险", "边路往返不停，助攻也在行", "防线的指挥官"],
    GK: ["反应神速，近距离扑救一绝", "出击果断，禁区内说一不二", "扑点球的专家", "手抛球直接发动反击"],
}


@dataclass
class Footballer:
    id: int
    name: str
    place: int
    quality: int
    famous: int = 0
    club: int = 0
    club_name: str = ""
    describe: str = ""
    open: bool = False
    new: bool = False
    price: int = 0
    icon: str = ""
    values: tuple = (0,) * 9
    fetters: list = field(default_factory=list)

    def row(self):
        return {"id": self.id, "name": self.name, "place": self.place, "quality": self.quality,
                "famous": self.famous, **dict(zip(ATTRIBUTES, self.values)), "price": self.price,
                "resourceId": self.icon or self.id, "fetterGroupId": ",".join(map(str, self.fetters)),
                "clubId": self.club, "clubName": self.club_name, "isNew": self.new, "open": self.open,
                "describe": self.describe}


def attributes(player_id, place, strength):
    shares = [weight * (0.88 + 0.24 * dice(player_id, key)) for weight, key in zip(WEIGHTS[place], ATTRIBUTES)]
    return tuple(rounded(strength * share / sum(shares)) for share in shares)


class NameSource:
    """Names that nobody else in the catalogue bears, and nobody famous."""

    def __init__(self):
        self.used = {"克劳勒", "瓦尔纳", "费尔曼", "贝尔诺", "阿尔维拉", "卡斯蒂诺", "科尔维拉", "哈里森", "沃德利", "格雷利",
                     "格雷森", "马里诺", "莫雷诺", "科斯莫", "阿什比", "阿什利", "阿什顿", "布莱利", "哈里顿", "金斯利",
                     "惠特利", "惠特比", "马洛利", "斯坦顿", "斯坦利", "斯坦福德", "拉特利", "温斯顿", "霍尔比", "罗森贝格",
                     "布伦纳", "林登贝格", "霍伦贝格", "法比奥", "多纳泰利", "杜瓦尔", "加里奥", "桑托里奥", "门多萨", "罗森曼",
                     "艾尔顿", "布莱顿", "奥斯曼", "陈子昂"}

    def find(self, country, *key, besides=()):
        first, last = NAMES.get(country, (FAMILY, GIVEN))
        for turn in range(10_000):
            name = pick(first, *key, "first", turn) + pick(last, *key, "last", turn)
            if name not in self.used and name not in besides:
                return name
        raise ValueError(f"no name left for {country}")

    def take(self, country, *key):
        name = self.find(country, *key)
        self.used.add(name)
        return name


FAME = (1, 2, 1, 1, 3, 1, 2, 1, 4, 1)  # of a position's S players, in turn: every star title has all positions


def make_catalogue(names):
    players = []
    number = dict.fromkeys(range(1, 6), 0)
    stars = dict.fromkeys(PLACE_NAMES, 0)
    for turn, (club, country, club_name, _, _, *_) in enumerate(CLUBS):
        east = club == 9921
        for quality in (5, 4, 3, 2, 1):
            for k in range({5: 2, 4: 4, 3: 6, 2: 6, 1: 6}[quality] if east else SIZE[quality]):
                number[quality] += 1
                player_id = quality * 1000 + number[quality]
                place = SQUAD[quality][(k + turn) % 4]
                famous = 0
                if quality == 5:
                    famous = FAME[(stars[place] + 3 * place) % len(FAME)]
                    stars[place] += 1
                name = names.take(country, "catalogue", player_id)
                strength = STRENGTH[quality, famous] * (0.95 + 0.1 * dice("strength", player_id))
                players.append(Footballer(
                    player_id, name, place, quality, famous, club, club_name,
                    f"{club_name}{PLACE_NAMES[place]}，{pick(STYLE[place], 'style', player_id)}。",
                    open=True, new=quality == 5 and dice("new", player_id) < 0.12, price=PRICES[quality],
                    values=attributes(player_id, place, strength)))
    players.sort(key=lambda player: player.id)
    first = players[0]
    first.place, first.values = CF, (1200, 800, 1200, 100, 600, 600, 1000, 1200, 1200)
    first.describe = f"{first.club_name}前锋，每家新俱乐部都认识的老实人。"
    return players


# Stars whom a new club may sign: all forwards, each with a style of his own.
SIGNS = [
    (993002, "洛克维尔", 400, (4200, 1500, 2300, 100, 500, 500, 2400, 3500, 2200)),
    (993003, "萨迪诺", 450, (3300, 2400, 1600, 100, 600, 600, 3800, 3000, 2300)),
    (993004, "格兰霍特", 350, (3600, 1300, 4200, 100, 900, 700, 1500, 2100, 2400)),
    (993005, "维塔莱托", 500, (3900, 2000, 2000, 100, 600, 600, 2900, 3200, 2500)),
    (993006, "欧莱恩", 300, (3000, 2600, 1900, 100, 900, 900, 2600, 2700, 2900)),
]

# The squads of the first match. The visitors line up 5-3-2.
VISITORS = list(zip((991406, 991402, 991407, 991412, 991417, 991413, 991416, 991420, 991424, 991426, 991429),
                    (CF, CF, CM, CM, CM, CB, CB, CB, CB, CB, GK)))
HOSTS = list(zip((991503, 991404, 991501, 991502, 991504, 991505, 991506, 991507, 991508, 991510, 991511, 991509),
                 (CF, CF, CM, CM, CM, CM, CB, CB, CB, CB, GK, CF)))

EXPERIENCE_CARDS = [(6001, "初级经验卡", 6), (7001, "中级经验卡", 7), (8001, "高级经验卡", 8), (9001, "超级经验卡", 9),
                    (6010, "迷你经验卡", 10)]
UNIVERSAL_CARDS = [(9010, "万能球员卡·精英", 4, 0), (9020, "万能球员卡·明星", 5, 1), (9030, "万能球员卡·巨星", 5, 2),
                   (9040, "万能球员卡·大师", 5, 3), (9050, "万能球员卡·宗师", 5, 4)]


def make_extras(names):
    players = []
    for player_id, name, _, values in SIGNS:
        players.append(Footballer(player_id, name, CF, 4, club_name="自由球员", describe="等待新东家的明星前锋。",
                                  price=8000, values=values))
    for squad, club_name, quality in ((VISITORS, "磐城卫队", 2), (HOSTS, "科维尔青训营", 1)):
        for player_id, place in squad:
            name = names.take("中国", player_id)
            players.append(Footballer(player_id, name, place, quality, club_name=club_name, price=PRICES[quality],
                                      describe=f"{club_name}的{PLACE_NAMES[place]}，{pick(STYLE[place], 'style', player_id)}。",
                                      values=attributes(player_id, place, STRENGTH[quality, 0] * 0.95)))
    for player_id, name, quality in EXPERIENCE_CARDS:
        players.append(Footballer(player_id, name, 0, quality, price=100, describe="喂给球员，立即获得大量经验。"))
    for player_id, name, quality, famous in UNIVERSAL_CARDS:
        players.append(Footballer(player_id, name, 0, quality, famous, price=1000,
                                  describe="升阶、进化时可代替同品质、同名望的球员。"))
    return players


BOND_NAMES = {
    "stars": ["双星闪耀", "绝代双骄", "王牌搭档", "心有灵犀"],
    "pupil": ["亦师亦友", "薪火相传", "左膀右臂", "形影不离"],
    "trio": ["三叉戟", "铁三角", "三剑客", "三重奏"],
    "line": ["众志成城", "同舟共济", "并肩作战", "一路同行"],
    "youth": ["青春风暴", "未来可期", "初生牛犊", "少年意气"],
    "nation": ["国家荣耀", "同一片天空", "旗帜之下", "故乡的风"],
}
BOND_KEYS = {CF: ("shooting", "speed"), CM: ("pass", "capacity"), CB: ("inter", "steal"), GK: ("help", "mentality")}


def make_bonds(players):
    """Bonds tie players of one club, and the greatest of one country."""
    bonds = []

    def bond(kind, group, hits, ratio):
        bond_id = len(bonds) + 1
        keys = dict.fromkeys(key for player in hits for key in BOND_KEYS[player.place][:1 if len(hits) > 1 else 2])
        names = "、".join(player.name for player in group)
        words = "、".join(f"{LABELS[key]}+{round(ratio * 100)}%" for key in keys)
        bonds.append({"id": bond_id, "name": pick(BOND_NAMES[kind], kind, bond_id),
                      "describe": f"{names}同时在阵，{words}",
                      **{key: ratio for key in keys},
                      "groups": "-".join(str(player.id) for player in group),
                      "hitPlayers": "-".join(str(player.id) for player in hits)})
        for player in group:
            player.fetters.append(bond_id)

    for club, *_ in CLUBS:
        squad = {quality: [p for p in players if p.club == club and p.quality == quality] for quality in range(1, 6)}
        stars, elite = squad[5], squad[4]
        bond("stars", stars, stars, 0.15)
        bond("pupil", [stars[0], elite[0]], [stars[0]], 0.10)
        bond("pupil", [stars[1], elite[1]], [stars[1]], 0.10)
        bond("trio", elite[:3], elite[:3], 0.12)
        bond("line", squad[3][:3], squad[3][:3], 0.15)
        bond("youth", squad[2][:2] + squad[1][:1], squad[2][:2] + squad[1][:1], 0.20)
    for country in list(NAMES):
        clubs = {club[0] for club in CLUBS if club[1] == country}
        best = sorted((p for p in players if p.quality == 5 and p.club in clubs), key=lambda p: -sum(p.values))[:3]
        bond("nation", best, best, 0.20)
    return bonds


def chip_id(player_id):
    return 39900000 + player_id % 1000 + (100 if player_id < 5000 else 0)


def collected(players):
    """Those who can be recruited piece by piece."""
    return [player for player in players if player.quality in (4, 5)]


def make_chips(players):
    counts = {(4, 0): 30, (5, 1): 50, (5, 2): 80, (5, 3): 120, (5, 4): 180}
    euro = {4: 20000, 5: 100000}
    return [{"id": chip_id(p.id), "playerId": p.id, "compoundCount": counts[p.quality, p.famous],
             "consumeEuro": euro[p.quality]} for p in collected(players)]


def career_drops(players):
    """The clubs of the career at which pieces of footballers fall, each by its id: the great ones fall in the last two
    chapters, and everybody falls somewhere."""
    drops = {100 * chapter + number: [] for chapter in range(1, 9) for number in (3, 5, 6, 8, 9, 10)}
    for quality, clubs in ((4, [club for club in drops if club < 700]), (5, [club for club in drops if club > 700])):
        fallen = sorted((p for p in collected(players) if p.quality == quality), key=lambda p: dice("drop", p.id))
        for turn, player in enumerate(fallen):
            drops[clubs[turn % len(clubs)]].append(player)
    return drops


def elite_heroes(players, count=7):
    """Who leads the elite clubs, in their order."""
    heroes, chosen = [player for player in players if player.famous == 1], []
    for turn in range(count):
        chosen.append(pick(heroes, "hero", turn))
        heroes.remove(chosen[-1])
    return chosen


# Where the materials are to be had that players, tactics and formations grow by.
SHOP, LADDER, UNION, CAREER = ("商城购买", "XT00301"), ("天梯兑换", "XT00505"), ("联盟商店", "XT00701"), ("生涯赛", "XT00401")
DUELS, RECYCLING, ADVERTS = ("巅峰对决", "XT00404"), ("回收系统", "XT01301"), ("商业代言", "XT00506")
WAYS_OF_THINGS = {
    STAR_CARD: (SHOP, LADDER, UNION), STAGE_CARD: (SHOP, LADDER, UNION),
    2000061: (SHOP, CAREER, DUELS), 2000073: (SHOP, CAREER, DUELS), 2000077: (SHOP, CAREER, DUELS),
    2000093: (RECYCLING, SHOP, DUELS), 2000094: (RECYCLING, ADVERTS, LADDER), 2000095: (RECYCLING, ADVERTS, LADDER),
}


def make_ways(players):
    clubs = {player.id: club for club, fallen in career_drops(players).items() for player in fallen}
    heroes = {player.id for player in elite_heroes(players)}
    rows = []
    for player in players:
        if not player.open:
            continue
        club = clubs.get(player.id)
        other = ("精英赛掉落碎片", "XT00402") if player.id in heroes else ("球员市场签约", "XT00303")
        rows.append({"id": player.id, "module0": "球探招募", "moduleId0": "XT00600",
                     "module1": "生涯赛掉落碎片" if club else "", "moduleId1": f"XT00401-{club}" if club else "null",
                     "module2": other[0] if player.quality == 5 else "",
                     "moduleId2": other[1] if player.quality == 5 else "null"})
    for thing, ways in WAYS_OF_THINGS.items():
        rows.append({"id": thing} | {key: value for i, (name, function) in enumerate(ways)
                                     for key, value in ((f"module{i}", name), (f"moduleId{i}", function))})
    return rows


def make_handbook(players):
    awards = [goods(EURO, 50000), goods(STAR_CARD, 20), goods(DIAMONDS, 100), goods(STAGE_CARD, 50),
              goods(UNIVERSAL_CHIP, 30), goods(9020, 1, PLAYER)]
    rows = []
    for club, _, name, latin, *_ in CLUBS:
        ids = [player.id for player in sorted(players, key=lambda p: (-p.quality, p.id)) if player.club == club]
        steps = [2, 4, 7, 10, len(ids) - 2, len(ids)]
        rows.append({"id": club, "icon": club, "name": name, "name1": latin, "players": ids,
                     **{f"finish{i}": step for i, step in enumerate(steps)},
                     **{f"award{i}": [award] for i, award in enumerate(awards)}})
    return rows


SKINS = [  # kits sold as items
    (2010001, 0x0E1A3C, 0x39C2FF, 0x0E1A3C, "3"), (2010002, 0xF6F7FB, 0xE3344B, 0xE3344B, "1"),
    (2010003, 0x12573B, 0xF2C94C, 0xF6F7FB, "2"), (2010004, 0x2B2B33, 0xFF6B35, 0x2B2B33, "4"),
    (2010005, 0x7B2FF7, 0xF107A3, 0x2D0B59, "5"), (2010006, 0xF9D423, 0x1B1B1B, 0x1B1B1B, "1"),
]


def make_kits():
    def kit(kit_id, shirt, stripes, shorts, pattern, keeper, number):
        colour = lambda value: f"0x{value:06X}"
        return {"clothId": kit_id, "clothColor": colour(shirt), "stripeIndex": pattern, "stripeColor": colour(stripes),
                "pantsColor": colour(shorts), "sockColor": colour(shirt), "clothNumColor": colour(number),
                "gkClothColor": colour(keeper), "gkStripeIndex": "1", "gkStripeColor": colour(keeper),
                "gkPantsColor": colour(0x20242B), "gkSockColor": colour(keeper), "gkClothNumColor": colour(0xFFFFFF)}

    def on(shirt):  # a number that can be read on the shirt
        light = (shirt >> 16) * 3 + (shirt >> 8 & 255) * 6 + (shirt & 255)
        return 0x14181F if light > 1500 else 0xFFFFFF

    kits = [kit(0, 0x2F6FE0, 0xFFFFFF, 0xFFFFFF, "1", 0xF2B233, 0xFFFFFF),
            kit(1, 0xF4F5F7, 0xC9303E, 0xC9303E, "1", 0x3BAE6B, 0x14181F)]
    for club, *_, shirt, stripes, shorts in CLUBS:
        kits.append(kit(club, shirt, stripes, shorts, str(1 + club % 5), pick((0xF2B233, 0x3BAE6B, 0xE86AA6), club),
                        on(shirt)))
    for kit_id, shirt, stripes, shorts, pattern in SKINS:
        kits.append(kit(kit_id, shirt, stripes, shorts, pattern, 0x8D99AE, on(shirt)))
    return kits


NAME_SOURCE = NameSource()
CATALOGUE = make_catalogue(NAME_SOURCE)
EXTRAS = make_extras(NAME_SOURCE)
BONDS = make_bonds(CATALOGUE)


def tables():
    everyone = CATALOGUE + EXTRAS
    yield "player.xml", table("playerList", playerses=("playerse", [player.row() for player in everyone]))
    yield "fetterinfo.xml", table("fetterInfoList", fetterInfos=("fetterInfo", BONDS))
    yield "chip.xml", table("chipList", chips=("chip", make_chips(CATALOGUE)))
    yield "playerway.xml", table("playerWayList", playerWays=("playerWay", make_ways(CATALOGUE)))
    yield "playersign.xml", table("playersignList", playersigns=("playersign", [
        {"id": player_id, "name": name, "count": [goods(DIAMONDS, price)]} for player_id, name, price, _ in SIGNS]))
    yield "manuals.xml", table("manualList", manuals=("item", make_handbook(CATALOGUE)),
                               playerCloths=("playerCloth", make_kits()))
    yield "playernamesound.xml", table("playerNameSoundList", playerNameSounds=("playerNameSound", [
        {"playerId": player.id, "common": 1, "excitement": player.famous > 1}
        for player in CATALOGUE if player.quality == 5]))
