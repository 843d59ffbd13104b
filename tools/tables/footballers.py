"""The footballers of the game, their clubs, bonds, pieces and the handbook."""

from dataclasses import dataclass, field

from growth import CARD_EXPERIENCE
from sheet import *

# Surnames by country, in the order of the national leagues.
NAMES = {
    "法国": """
        布瓦索 杜布莱 罗什福 贝克莱 夏特兰 科兰德 德维勒 勒古安 圣马丹 贝尔坦 莫瓦尔 桑瑟尔 蒂博尔 维永 布歇 德拉克
        古尔丹 布雷蒙 塞尔旺 图尔尼 沃克兰 皮卡尔 多米耶 普雷沃 拉布莱 佩吕 加斯东 韦尔尼 卡斯泰 蒙福尔 勒鲁 迪富尔
        巴佐 布吕内 肖蒙 特雷维 丹布雷 戈蒂埃 阿莱格 柯尔贝 德朗布 维埃诺 罗兰西 于贝 吉兰 马尔尼 圣克鲁 博蒙 加尼耶
        奥贝尔 勒瓦索 莫里永 图桑 瓦尔蒙 德尼索 佩罗坦 桑德雷 里瓦尔 费尔南 勒桑 布朗德 卡尔韦 埃鲁瓦 帕斯基""".split(),
    "德国": """
        哈特维希 费尔森 施陶特 魏登 格吕纳 齐默尔 里特尔 埃格特 福格尔 温特豪斯 马尔滕 贝伦特 罗森塔尔 哈本 吕克特
        凯勒曼 海登 福伊特 沃格勒 博歇特 艾兴 施温克 弗里希 霍尔茨 迈因特 伯恩特 克罗嫩 林德曼 雷克曼 蒂德曼 霍格尔
        福斯特曼 科尔贝 魏特 埃尔勒 哈泽 莱辛格 德特默 戈尔茨 博登 乌尔曼 费希纳 格拉泽 布伦克 施密丁 奥斯特 克诺尔
        多恩巴赫 瓦尔滕 厄尔斯 鲍里希 温德尔 扎克曼 梅尔滕 弗赖塔格 劳滕 齐格尔 霍恩堡 施莱特 格林德 阿恩霍特 贝格纳""".split(),
    "意大利": """
        萨尔蒂 贝尔托利 卡皮塔尼 杜兰蒂 加兰蒂 洛瓦蒂 内罗尼 奥兰迪 帕加尼 夸兰塔 里奇奥利 萨维尼 托斯卡尼 乌戈利尼
        维斯康蒂 阿马蒂 邦蒂尼 卡萨里 多尼尼 法伦蒂 伊索拉 兰迪尼 莫罗尼 诺韦利 奥尔西尼 佩扎蒂 罗韦雷 桑蒂尼
        特伦蒂尼 瓦伦蒂尼 贝内代 切萨里 德桑蒂 法布里尼 戈里尼 兰贝蒂 马赞蒂 米凯利 纳尔迪 帕维西 皮萨尼 拉瓦蒂
        罗西利 萨拉蒂 斯卡利亚 塔兰托 乌贝蒂 维亚尼 扎加托 阿尔贝基 巴尔迪 贝卡利 布鲁斯基 卡瓦利 科隆尼 达尔莫
        迪马雷 加斯帕里 吉贝蒂 马焦尼 梅尼 米兰尼 莫塔利 帕拉迪 佩科拉 波利尼 普奇尼 里纳尔迪 罗马尼 塞韦里 索尔达
        斯特拉迪 特雷维尼 托尼利 瓦萨里 维托里 赞贝蒂 安布罗西 巴尔托利 贝利尼 布兰卡蒂 卡内蒂 奇维塔 德利卡 埃尔米尼
        福斯卡里 加布里利 古里尼 马西米 蒙塔尼 奥多里 帕里尼 里多尔菲 塞尔瓦 斯帕达 泰斯塔 维奥利 扎卡里 法维罗
        科斯坦蒂 贝鲁奇 多尔奇 马洛尼 萨索利""".split(),
    "西班牙": """
        贝尔穆德 德尔蒙特 埃斯帕萨 法哈多 加林多 哈拉米 拉腊 奥罗斯科 帕迪利亚 金塔纳 雷博列多 萨尔塞多 特鲁埃尔
        乌尔塔多 阿尔塞 贝坦科 多明戈 格拉西亚 因凡特 卢戈 奥索里奥 塞拉诺 托雷霍 乌里韦 阿瓦洛斯 布埃诺 德莱昂
        丰特斯 拉蒙特 诺格拉 奥尔梅多 普拉多 罗梅拉尔 桑多瓦尔 塔拉索 维列加斯 萨巴拉 巴列斯特 加雷特 蒙卡达 基罗加
        雷诺索 特拉诺瓦 贝拉斯 阿雷东多 洛马斯 塞古拉 托莱多 奥利瓦尔 阿维莱斯 贝尼托 科埃略 加尔萨 赫雷斯 拉古纳
        米拉韦 诺瓦尔 罗布莱斯 维拉诺 塔马约 乌尔基萨 帕洛马""".split(),
    "英格兰": """
        阿什当 布拉德韦 伯内特 科特雷尔 丹比 德莱顿 法伦 加兰德 霍利斯 英格拉姆 基布尔 马斯登 奥克利 佩珀 奎尔 拉德洛
        萨默顿 塔利斯 沃伯顿 温斯莱 亚德利 贝克福德 布莱克利 布伦特 卡弗利 克莱顿 克劳利 达文特 德弗罗 邓斯坦
        埃尔斯顿 费尔顿 弗利特 哈特利 海伍德 霍克利 伊斯特利 杰维斯 肯布尔 兰姆利 马瑟斯 莫兰德 内斯比特 诺斯科特
        奥斯本 帕吉特 彭布尔 普伦蒂 雷德芬 罗克比 拉什顿 舍伍德 斯坦诺 斯托克利 萨克斯比 索恩利 特里维特 厄普顿
        维克里 沃勒 沃里克 韦瑟比 惠勒 温特斯 沃克利 赖特森 阿伯利 奥尔德里 贝尔福德 博蒙特 坎利夫 卡斯韦尔 查特利
        科布利 库珀斯 丹弗斯 达雷尔 埃奇沃 福西特 弗罗斯特 盖斯利 格伦维尔 霍洛韦 杰索普 莱德伯里 马洛里 梅里特
        佩恩利 拉蒙德 罗瑟汉 斯特劳德 塔尔顿 特雷门 韦林顿 威彻利 哈尔西 布里斯利 蒙克顿 珀西瓦 斯威夫特 卡德维尔
        霍恩比 温克利 埃姆斯利""".split(),
}
# The eight best footballers. Boots are named after them, and cells have space for five characters.
HEROES = {5008: "德洛姆", 5010: "罗特曼", 5014: "布赫纳", 5021: "马雷蒂",
          5024: "福尔蒂", 5030: "阿索林", 5034: "韦克利", 5037: "克雷文"}
# Footballers of the home country that every player sees: first the eastern club, then the first match.
HOME = """
    陆牧野 韩越泽 沈长风 秦岳 顾北川 方骁 程北望 苏启航 江澈 叶沉舟 袁屹 萧一寒 梁骞 许诺 曹海潮 彭大河 魏长空 段飞白
    田小满 董铁山 邵立冬 潘行舟 白一舟 江春生 雷万里 龙在野 罗盘 高原 胡杨 郑野 马踏云 何平川 宋逐风 唐川 谢云舟
    王铁锋 李拓 刘长河 陈望川 杨骏驰 黄海生 赵启明 周渡 吴重山 徐行 孙晨光 郭岭""".split()
# All others of the home country get random family and given names.
FAMILY = "王李张刘陈杨黄赵周吴徐孙马胡郭何高林罗郑谢宋唐沈陆顾梁秦许韩方程叶苏蒋袁邓曹彭萧田董潘魏段江邵"
GIVEN = """
    一帆 子健 嘉木 一川 浩然 立群 永昌 春生 晓峰 长河 晨阳 汉江 东升 大河 小北 安平 大壮 冬青 秋实 小满 阿岳 家栋
    文博 俊驰 启航 嘉禾 远山 望川 明轩 铁山 海生 长顺 启明 逸飞 怀远 建峰 伟民 广生 金水 立夏 若谷 行舟 知远 天明""".split()

CLUBS = [  # id, country, name, Latin name, story, shirt, stripes, shorts
    (9901, "法国", "塞勒蓝鹰", "SELLE EAGLES", "河畔的蓝鹰以细腻的短传闻名", 0x1F4FB2, 0xF2F4F8, 0x14327A),
    (9902, "法国", "朗贝港湾", "PORT LAMBEL", "老港口的水手们从不畏惧逆风", 0x0F7C8C, 0xE9D9A6, 0x0B4F5A),
    (9903, "法国", "奥维山狮", "OVERN LIONS", "高原上的狮群，下半场才是他们的主场", 0x8E1B2E, 0xF0C34A, 0x5E0F1C),
    (9904, "法国", "布兰果园", "BLANC VERGER", "果园小镇走出的技术流球队", 0x6B2C91, 0xE9E2F2, 0x3F1659),
    (9905, "德国", "莱默钢铁", "LEHMER STAHL", "钢铁厂工人创立的球队，对抗从不落下风", 0x3A4048, 0xE35B2C, 0x1E2227),
    (9906, "德国", "北港海鸥", "NORDHAFEN", "海风中练出的长传与冲刺", 0xE9EEF3, 0x1B6FB5, 0x1B6FB5),
    (9907, "德国", "黑林猎手", "WALDJAGER", "密林猎手擅长埋伏与反击", 0x1C6B3A, 0xF39A2E, 0xF39A2E),
    (9908, "德国", "奥登晨钟", "MORGENUHR", "钟声一响，十一个人一起动", 0xC8202F, 0xF4F4F4, 0xF4F4F4),
    (9909, "意大利", "维诺瓦公爵", "VENOVA DUCA", "公爵之城的防线百年未改", 0x111827, 0xD6B25E, 0x111827),
    (9910, "意大利", "圣玛隆火山", "SAN MARON", "火山脚下最滚烫的看台", 0xD93A1E, 0xFFB22E, 0x7A1B0B),
    (9911, "意大利", "托雷白塔", "TORRE BIANCA", "白塔之下，后卫亦是艺术家", 0xF5F3EC, 0x27496D, 0x27496D),
    (9912, "意大利", "萨维诺河岸", "RIVA SAVINO", "河两岸各出一名前锋，合起来最要命", 0x0B5FA5, 0x0B1A2B, 0x0B1A2B),
    (9913, "西班牙", "阳光海岸", "COSTA CLARA", "阳光、沙滩，还有停不下来的传球", 0xF7C21B, 0xD33A2C, 0x1A3C7C),
    (9914, "西班牙", "卡斯特城堡", "CASTILLO", "城堡主宰中场，也主宰比赛", 0xF7F7FA, 0x8A6FC0, 0xF7F7FA),
    (9915, "西班牙", "安多斗牛", "ANDO TOROS", "越是红色，越要向前", 0xC9142B, 0xF2F2F2, 0x161616),
    (9916, "西班牙", "加特工坊", "TALLER GATE", "三代人同在一间工坊学踢球", 0x6A2C5B, 0xE8C15A, 0x3B1833),
    (9917, "英格兰", "特维德号角", "TWEDE HORN", "雾里号角一响，客队先输三分气势", 0xB3122A, 0xFFFFFF, 0xFFFFFF),
    (9918, "英格兰", "格兰铁砧", "GRAN ANVIL", "后防硬如铁砧，头球响如打铁", 0x6FB7E6, 0xFFFFFF, 0xFFFFFF),
    (9919, "英格兰", "约尔渡鸦", "YORL RAVENS", "渡鸦掠过边路，只留下门将的叹息", 0x16181D, 0x8C9AA8, 0x16181D),
    (9920, "英格兰", "默尔橡树", "MERLE OAK", "橡树下的合唱能传到对岸", 0x0E7A3E, 0xF4E8C1, 0xF4E8C1),
    (9921, "中国", "东方龙舟", "EAST DRAGONS", "来自五湖四海的桨手，划同一条船", 0xD8232A, 0xF6C945, 0xD8232A),
]

CF, CM, CB, GK = 1, 2, 3, 4
PLACE_NAMES = {CF: "前锋", CM: "中场", CB: "后卫", GK: "门将"}
WEIGHTS = {  # the distribution of a player's strength over his attributes
    CF: (1.60, 0.90, 1.20, 0.12, 0.50, 0.50, 1.20, 1.40, 1.20),
    CM: (0.90, 1.60, 1.00, 0.12, 0.90, 1.00, 1.40, 1.00, 1.40),
    CB: (0.40, 0.90, 1.40, 0.15, 1.60, 1.50, 0.60, 1.00, 1.20),
    GK: (0.10, 0.60, 1.10, 2.10, 0.90, 0.60, 0.40, 0.70, 1.40),
}
STRENGTH = {(1, 0): 7400, (2, 0): 9300, (3, 0): 11800, (4, 0): 15500,
            (5, 1): 22000, (5, 2): 26000, (5, 3): 31000, (5, 4): 34000}
PRICES = {1: 200, 2: 600, 3: 2000, 4: 8000, 5: 30000}

# The positions of a club's squad by grade. They rotate from club to club, so that each grade has all positions.
SQUAD = {5: [CF, CM, CB, GK], 4: [CM, CB, CF, GK], 3: [CB, CF, CM, GK], 2: [CM, CB, CF, GK], 1: [CB, CM, CF, GK]}
SIZE = {5: 2, 4: 3, 3: 3, 2: 3, 1: 3}

STYLE = {
    CF: ["门前嗅觉敏锐，半个机会就够了", "速度惊人，专打身后", "背身能护住球，转身就是一脚", "头球出色，定位球的第一落点", "左脚弧线是他的名片",
         "射门前从不抬头，球门在他心里", "补射总比别人早半步", "左右脚都能进，后卫最怕猜",
         "影子一样跑位，回头时他已经到了", "小禁区里的老房客", "单刀从不手软", "越到补时越清醒", "能拉边，也能当支点",
         "跳得不算最高，起跳总是最早", "抢点凶，道歉也快"],
    CM: ["视野开阔，一脚长传撕开防线", "不知疲倦，覆盖全场", "控球细腻，压迫之下从容出球", "后插上时机拿捏极准", "节奏由他掌控",
         "传球总比队友的喊声先到", "第二落点都归他", "抬一次头，球已经到了对面边路", "抢下来，传出去，从不多踩一脚",
         "任意球专找人墙的缝", "踢满九十分钟，还帮着收球", "背后像长了眼睛", "专门对付对方的核心",
         "球到他脚下，时间就慢下来", "远射一响，门将先退两步"],
    CB: ["卡位精准，预判总快半步", "铲断干净利落", "空中霸主，定位球同样危险", "边路往返不停，助攻也在行", "防线的指挥官",
         "头球解围能飞过中线", "从不轻易倒地", "门线上的最后一只脚", "能把前锋盯到主动换位", "长传找人，像用尺子量过",
         "造越位全听他一声喊", "护膝换得最勤的人", "转身不快，但总站在对的地方", "上得去，也回得来",
         "角球时，他是第二个前锋"],
    GK: ["反应神速，近距离扑救一绝", "出击果断，禁区内说一不二", "扑点球的专家", "手抛球直接发动反击",
         "手套换过十副，习惯一点没变", "封角度像关门", "近角从不漏", "一声大吼，后卫全让路", "单刀见得多了，他先笑",
         "摘高球稳得像摘苹果", "脚下好，能当第十一个传球人", "罚点球前，他会先看你的眼睛", "神扑之后，只拍拍手套",
         "落点从不靠猜"],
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
    """Names that are unique in the catalogue."""

    def __init__(self):
        self.used = {*HEROES.values(), *HOME}
        self.home = iter(HOME)

    def find(self, country, *key, besides=()):
        for turn in range(10_000):
            if country in NAMES:
                name = pick(NAMES[country], *key, turn)
            else:
                name = pick(FAMILY, *key, "family", turn) + pick(GIVEN, *key, "given", turn)
            if name not in self.used and name not in besides:
                return name
        raise ValueError(f"no name left for {country}")

    def take(self, country, *key):
        name = self.find(country, *key)
        self.used.add(name)
        return name


FAME = (1, 2, 1, 1, 3, 1, 2, 1, 4, 1)  # for the grade S players of a position, in turn: each star title has all positions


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
                name = HEROES.get(player_id) or (next(names.home) if east else names.take(country, "catalogue", player_id))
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


# The footballers that a new club can sign: forwards with different styles. The image numbers give faces like those
# shown during the founding.
SIGNS = [
    (993002, "洛克维尔", 996624, 400, (4200, 1500, 2300, 100, 500, 500, 2400, 3500, 2200)),
    (993003, "萨迪诺", 999919, 450, (3300, 2400, 1600, 100, 600, 600, 3800, 3000, 2300)),
    (993004, "格兰霍特", 994903, 350, (3600, 1300, 4200, 100, 900, 700, 1500, 2100, 2400)),
    (993005, "维塔莱托", 998013, 500, (3900, 2000, 2000, 100, 600, 600, 2900, 3200, 2500)),
    (993006, "欧莱恩", 994071, 300, (3000, 2600, 1900, 100, 900, 900, 2600, 2700, 2900)),
]

# The squads of the first match. The visitors play 5-3-2.
VISITORS = list(zip((991406, 991402, 991407, 991412, 991417, 991413, 991416, 991420, 991424, 991426, 991429),
                    (CF, CF, CM, CM, CM, CB, CB, CB, CB, CB, GK)))
HOSTS = list(zip((991503, 991404, 991501, 991502, 991504, 991505, 991506, 991507, 991508, 991510, 991511, 991509),
                 (CF, CF, CM, CM, CM, CM, CB, CB, CB, CB, GK, CF)))

EXPERIENCE_CARDS = [(6001, "初级经验卡", 6), (7001, "中级经验卡", 7), (8001, "高级经验卡", 8), (9001, "超级经验卡", 9),
                    (6010, "迷你经验卡", 10)]
UNIVERSAL_CARDS = [(9010, "精英万能卡", 4, 0), (9020, "明星万能卡", 5, 1), (9030, "巨星万能卡", 5, 2),
                   (9040, "大师万能卡", 5, 3), (9050, "宗师万能卡", 5, 4)]


def make_extras(names):
    players = []
    for player_id, name, picture, _, values in SIGNS:
        players.append(Footballer(player_id, name, CF, 4, club_name="自由球员", describe="等待新东家的明星前锋。",
                                  price=8000, icon=str(picture), values=values))
    for squad, club_name, quality in ((VISITORS, "磐城卫队", 2), (HOSTS, "科维尔青训营", 1)):
        for player_id, place in squad:
            name = next(names.home)
            players.append(Footballer(player_id, name, place, quality, club_name=club_name, price=PRICES[quality],
                                      describe=f"{club_name}的{PLACE_NAMES[place]}，{pick(STYLE[place], 'style', player_id)}。",
                                      values=attributes(player_id, place, STRENGTH[quality, 0] * 0.95)))
    for player_id, name, quality in EXPERIENCE_CARDS:
        players.append(Footballer(player_id, name, 0, quality, price=100,
                                  describe=f"给球员加练用，立刻涨{CARD_EXPERIENCE[quality]}经验。"))
    for player_id, name, quality, famous in UNIVERSAL_CARDS:
        players.append(Footballer(player_id, name, 0, quality, famous, price=1000,
                                  describe="升阶、进化时可代替同品质、同称号的球员。"))
    return players


BOND_NAMES = {
    "stars": ["双星闪耀", "绝代双骄", "王牌搭档", "心有灵犀", "一时瑜亮", "双剑合璧", "你传我射", "眼神就够"],
    "pupil": ["亦师亦友", "薪火相传", "左膀右臂", "形影不离", "老带新", "师徒同框", "手把手", "衣钵"],
    "trio": ["三叉戟", "铁三角", "三剑客", "三重奏", "品字形", "三点一线", "三把钥匙", "三人成阵"],
    "line": ["众志成城", "同舟共济", "并肩作战", "一路同行", "背靠背", "咬牙到底", "谁也不掉队", "一堵墙"],
    "youth": ["青春风暴", "未来可期", "初生牛犊", "少年意气", "更衣室后排", "十八岁的夏天", "不知天高", "加练小组"],
    "nation": ["国家荣耀", "同一片天空", "旗帜之下", "故乡的风", "同唱一首歌", "胸前的旗", "回家的航班", "一个口音"],
}
BOND_KEYS = {CF: ("shooting", "speed"), CM: ("pass", "capacity"), CB: ("inter", "steal"), GK: ("help", "mentality")}


def make_bonds(players):
    """Bonds between players of one club, and between the best players of one country."""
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
    """Players who can be recruited by collecting their pieces."""
    return [player for player in players if player.quality in (4, 5)]


def make_chips(players):
    counts = {(4, 0): 30, (5, 1): 50, (5, 2): 80, (5, 3): 120, (5, 4): 180}
    euro = {4: 20000, 5: 100000}
    return [{"id": chip_id(p.id), "playerId": p.id, "compoundCount": counts[p.quality, p.famous],
             "consumeEuro": euro[p.quality]} for p in collected(players)]


def career_drops(players):
    """Players whose pieces can be won, by id of the career club. Every collectable player is won at one club, grade S
    only in the last two chapters."""
    drops = {100 * chapter + number: [] for chapter in range(1, 9) for number in (3, 5, 6, 8, 9, 10)}
    for quality, clubs in ((4, [club for club in drops if club < 700]), (5, [club for club in drops if club > 700])):
        fallen = sorted((p for p in collected(players) if p.quality == quality), key=lambda p: dice("drop", p.id))
        for turn, player in enumerate(fallen):
            drops[clubs[turn % len(clubs)]].append(player)
    return drops


def elite_heroes(players, count=7):
    """The featured players of the elite clubs, in the order of the clubs."""
    heroes, chosen = [player for player in players if player.famous == 1], []
    for turn in range(count):
        chosen.append(pick(heroes, "hero", turn))
        heroes.remove(chosen[-1])
    return chosen


# The sources of materials for players, tactics and formations, and of keys.
SHOP, LADDER, UNION, CAREER = ("商城购买", "XT00301"), ("天梯兑换", "XT00505"), ("联盟商城", "XT00701"), ("生涯赛", "XT00401")
DUELS, RECYCLING, ADVERTS = ("巅峰对决", "XT00404"), ("回收系统", "XT01301"), ("商业代言", "XT00506")
TOOLS = ("道具商城", "XT00302")
WAYS_OF_THINGS = {
    2000017: (TOOLS,),
    STAR_CARD: (SHOP, LADDER, UNION), STAGE_CARD: (SHOP, LADDER, UNION),
    2000061: (SHOP, CAREER, DUELS), 2000073: (SHOP, CAREER, DUELS), 2000077: (SHOP, CAREER, DUELS),
    **{ticket: (CAREER,) for ticket in range(2000081, 2000086)},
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
        other = (("精英赛掉落碎片", "XT00402") if player.id in heroes else
                 ("球探商城兑换", "XT00601") if player.famous > 1 else ("球员市场签约", "XT00303"))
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
    (2010001, 0x0E1A3C, 0x45C8FF, 0x0E1A3C, "3"), (2010002, 0xD13A48, 0xF9C23C, 0x8C1C2A, "2"),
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

    def on(shirt):  # a colour that is readable on the shirt
        light = (shirt >> 16) * 3 + (shirt >> 8 & 255) * 6 + (shirt & 255)
        return 0x14181F if light > 1500 else 0xFFFFFF

    kits = [kit(0, 0x2F6FE0, 0xFFFFFF, 0xFFFFFF, "1", 0xF2B233, 0xFFFFFF),
            kit(1, 0xF4F5F7, 0xC9303E, 0xC9303E, "1", 0xE86AA6, 0x14181F)]
    for club, *_, shirt, stripes, shorts in CLUBS:
        kits.append(kit(club, shirt, stripes, shorts, str(1 + club % 5), pick((0xF2B233, 0xE86AA6, 0xE86AA6), club),
                        on(shirt)))
    for kit_id, shirt, stripes, shorts, pattern in SKINS:
        kits.append(kit(kit_id, shirt, stripes, shorts, pattern, 0x8895AA, on(shirt)))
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
        {"id": player_id, "name": name, "count": [goods(DIAMONDS, price)]} for player_id, name, _, price, _ in SIGNS]))
    yield "manuals.xml", table("manualList", manuals=("item", make_handbook(CATALOGUE)),
                               playerCloths=("playerCloth", make_kits()))
    yield "playernamesound.xml", table("playerNameSoundList", playerNameSounds=("playerNameSound", [
        {"playerId": player.id, "common": 1, "excitement": player.famous > 1}
        for player in CATALOGUE if player.quality == 5]))
