"""The career's chapters and the other fixed opponents, with their line-ups."""

from footballers import CATALOGUE, CB, CF, CM, EXTRAS, GK, NAME_SOURCE, career_drops, chip_id, elite_heroes
from sheet import *

LINES = {352: (2, 5, 3), 442: (2, 4, 4), 433: (3, 3, 4), 532: (2, 3, 5), 541: (1, 4, 5), 451: (1, 5, 4), 343: (3, 4, 3)}

LEAGUES = [  # name, kind, country of its players, best grade, clubs: name and story
    ("青石街区联赛", "梦想从家门口的水泥球场开始。", "中国", 1, [
        ("石桥少年", "放学后就聚在桥洞下练球的孩子们"), ("菜市场联队", "嗓门最大的球队，体力也最好"),
        ("蓝领工友会", "下了夜班也要踢满九十分钟"), ("旧厂区流浪者", "没有固定球场，却从不缺席"),
        ("长堤邮差", "送信的腿，跑不死的边路"), ("黑板报小队", "战术都写在黑板上，记得看清他们的站位"),
        ("钟楼守望", "守门员曾是钟楼看守，目光如炬"), ("老槐树俱乐部", "平均年龄四十岁，经验就是武器"),
        ("南巷闪电", "小巷里练出来的速度谁也追不上"), ("青石之王", "街区的老大，打败他才能走出街区")]),
    ("滨河业余联赛", "河两岸的球队，为了一座旧奖杯踢了三十年。", "中国", 1, [
        ("渡口船夫", "他们的界外球，比角球还危险"), ("芦苇荡", "看似散漫，反击却又快又准"), ("河湾灯塔", "那个高个中锋，就是他们的灯塔"),
        ("沙洲水手", "风浪越大，踢得越稳"), ("纺织女工之子", "配合细密如织"), ("铁桥卫士", "五后卫的铁桥阵，先想好怎么攻"),
        ("晨雾渔歌", "比赛总在雾里开始，在歌声里结束"), ("河神传说", "老人们说，他们罚点球从没踢飞过"),
        ("码头拳手", "对抗激烈，硬碰硬会吃亏"), ("滨河霸主", "旧奖杯的主人，三年没有换过")]),
    ("港湾城市联赛", "第一次坐进有顶棚的看台，第一次听见万人合唱。", "中国", 2, [
        ("白帆竞技", "边路双帆，乘风而起"), ("海关钟声", "最后十分钟的进球专家"), ("橙港物流", "长传精准如派送"),
        ("珊瑚湾", "技术细腻的年轻人"), ("龙门吊", "空中球几乎全归他们"), ("不夜城", "夜场比赛从未输过"),
        ("船坞十一人", "首发从不更换的默契"), ("台风眼", "平静之后就是风暴"), ("远洋汽笛", "三十米外就敢起脚，先封住他们的远射"),
        ("港湾皇冠", "城市的骄傲，不容挑战")]),
    ("北原地区联赛", "冰雪覆盖的球场，只有意志坚定的人才站得住。", "中国", 2, [
        ("雪橇犬", "奔跑是他们的本能"), ("伐木工", "每一次冲撞都像斧头落下"), ("冰湖渔人", "耐心等待，一击即中"),
        ("白桦林", "整齐的四后卫如林而立"), ("暖炉兄弟", "亲兄弟的锋线二人组"), ("极光舞者", "盘带如极光般难以捉摸"),
        ("铁轨尽头", "长途跋涉后的客队常在这里丢分"), ("雪原狼群", "围抢，再围抢"), ("霜冻防线", "再烫的前锋，到了这条防线前也会冻住"),
        ("北原可汗", "草原与雪山共同的王")]),
    ("群山甲级联赛", "登上职业舞台，每一分都要拼出来。", "中国", 3, [
        ("峡谷回声", "你刚丢球，他们的反击已经到了门前"), ("鹰巢竞技", "从高处俯冲的边锋"), ("矿灯之光", "黑暗中也能找到传球线路"),
        ("云杉城", "平均身高一米八八，别和他们比头球"), ("古道马帮", "最能跑的中场五人组"), ("玉泉寺武僧", "下盘最稳的后卫"),
        ("索道工程师", "越位陷阱量得比缆绳还准"), ("山顶气象台", "你下一脚传给谁，他们昨天就知道了"), ("岩羊", "绝壁之上亦能起舞"),
        ("群山之巅", "站在山顶的人，看得最远")]),
    ("王冠超级联赛", "全国的目光都在这里，冠军只有一个。", "中国", 4, [
        ("首都近卫", "站位像画过线，一步都不乱"), ("金融城", "全明星阵容，就是不太爱回防"), ("大学城", "用数据踢球的年轻人"), ("影视基地", "每场比赛都像大片"),
        ("工业巨人", "从第一分钟逼抢到最后一分钟"), ("海岸线", "边路是他们的海岸线"), ("皇家歌剧院", "中场指挥家的独奏"),
        ("古城墙", "六百年城墙，主场不败"), ("新势力", "升班马的青春风暴"), ("王冠守护者", "卫冕冠军从不轻易交出王冠")]),
    ("大陆冠军联赛", "各国冠军汇聚一堂，周三的夜晚属于足球。", "意大利", 4, [
        ("双河银狐", "狡猾的老狐狸，最爱最后时刻偷袭"), ("白崖骑士", "骑士的长矛就是锋线"), ("琥珀港", "前锋一进禁区，就像进了琥珀"),
        ("石榴城", "团结如籽的整体防守"), ("玫瑰剧团", "华丽的脚法，致命的结局"), ("风车谷", "全攻全守，永不停转"),
        ("十字街口", "攻守转换只要三秒"), ("黄金海角", "航海家的后裔无所畏惧"), ("古斗兽场", "角斗士从不后退"),
        ("大陆之王", "五座奖杯的拥有者")]),
    ("星穹传奇联赛", "只有传奇，才能与传奇交手。", "英格兰", 5, [
        ("永恒之火", "火种传了一百年"), ("时间旅人", "仿佛看过比赛的结局"), ("星图测绘队", "每一脚传球都有坐标"), ("银河铁道", "准点到站的绝杀"),
        ("月背", "最致命的跑位，镜头从来拍不到"), ("彗星", "十年一遇的天才前锋"), ("引力井", "球权总会回到他们脚下"), ("双子座", "孪生前锋心意相通"),
        ("暗物质", "看不见的防线"), ("星穹主宰", "传奇的终点，也是你的起点")]),
]
OPENS = [1, 6, 12, 19, 27, 37, 48, 58]  # the player's level that unlocks the first club of each chapter

CUPS = {turn: (2008011 + turn, name) for turn, name in enumerate(("北原冰杯", "群山铜杯", "王冠金杯", "大陆银杯", "星穹金杯"), 3)}

JOURNEY = ["海神之子", "丝路商队", "天山雄鹰", "绿洲驼铃", "棕榈骑士", "樱岛武士", "白虎军团", "香料群岛", "草原苍狼", "亚细亚之巅"]
TICKETS = (2000081, 2000081, 2000082, 2000082, 2000082, 2000083, 2000084, 2000084, 2000085, 2000085)
JOURNEY_LEVELS = (6, 12, 18, 25, 32, 39, 46, 54, 62, 70)  # unlocked early in the second chapter of the career
# The power of a club by the player's level. It follows the eleven of a player who plays every day, as simulated by
# `korvale-bench thirty`.
STRENGTH = [(1, 500), (8, 1700), (13, 2200), (18, 2700), (21, 3100), (25, 3600), (30, 4700), (39, 6600), (50, 8600), (60, 10700),
            (75, 13500)]
SINGLE = (1, 2, 4, 7)  # clubs of a chapter that give only one star
FORMATIONS = {206: 532, 404: 442, 505: 352, 702: 433, 808: 442}  # of clubs whose stories mention a formation

HIGHLIGHT = "<font color='#FBE102'>{}</font>"
STAR_TASKS = [
    [HIGHLIGHT.format("赢得") + "比赛"],
    ["净胜对手" + HIGHLIGHT.format("2球"), "打进" + HIGHLIGHT.format("3球"), "上半场" + HIGHLIGHT.format("领先"), "射正达到" + HIGHLIGHT.format("5次")],
    ["全场" + HIGHLIGHT.format("零失球"), "净胜对手" + HIGHLIGHT.format("3球"), "控球率超过" + HIGHLIGHT.format("55%"), "由前锋" + HIGHLIGHT.format("首开纪录")],
]


def club_level(turn, number):
    """The manager's level that unlocks a club; chapters are counted from 0, clubs from 1."""
    return OPENS[turn] + int((number - 1) * min(1, 0.55 + turn * 0.1))


def club_players(club, country, grade, formation):
    """The eleven footballers of a computer-controlled team, in slot order."""
    forwards, midfield, defence = LINES[formation]
    names = []
    for slot, place in enumerate([CF] * forwards + [CM] * midfield + [CB] * defence + [GK], 1):
        quality = max(1, grade - (dice("npc", club, slot) < 0.45))
        names.append(NAME_SOURCE.find(country, club, slot, besides=names))
        yield {"srcId": club * 100 + slot, "name": names[-1], "quality": quality, "place": place,
               "icon": 1100 + (int(dice("face", club) * 200) + 17 * slot) % 200}


def make_leagues():
    leagues, npcs, fallen = [], [], career_drops(CATALOGUE)
    for turn, (name, describe, country, grade, clubs) in enumerate(LEAGUES):
        league, rows = 100 + turn, []
        for number, (club_name, story) in enumerate(clubs, 1):
            club = 100 * (turn + 1) + number
            level = club_level(turn, number)
            formation = FORMATIONS.get(club) or pick(list(LINES), "formation", club)
            eleven = list(club_players(club, country, grade, formation))
            npcs += eleven
            single, boss = number in SINGLE, number in (5, 10)
            fixed = [goods(USER_EXP, 6, level=1), goods(EURO, 1500 + 500 * turn + 100 * number, level=1)]
            drops = [goods(6001 + 1000 * min(turn // 2, 3), 1, PLAYER, ratio=300), goods(2000073, 1 + turn // 2, ratio=500),
                     goods(2000077 if number % 2 else 2000061, 1, ratio=400)]
            if not single:
                drops += [goods(chip_id(p.id), 1, CHIP, ratio=150 if p.quality == 4 else 60) for p in fallen[club]]
            else:
                drops.append(goods(6010, 1, PLAYER, ratio=250))
            if boss:  # a ticket for a journey match that the player has unlocked or will soon unlock
                drops.append(goods([ticket for ticket, opens in zip(TICKETS, JOURNEY_LEVELS) if opens <= level + 5][-1],
                                   1, ratio=600))
            rows.append(element("club", {
                "clubId": club, "clubName": club_name, "icon": club, "consumeEnergy": 6, "level": level,
                "formation": formation, "fightingCapacity": rounded(curve(STRENGTH, level + number * 0.25), 10),
                "players": ",".join(str(npc["srcId"]) for npc in eleven), "describe": story, "title": f"{name}·第{number}关",
                **{f"mession{star + 1}": "" if single and star else pick(STAR_TASKS[star], "task", club, star) for star in range(3)},
                "type": 0 if single else 1, "bossMark": boss, "challengeCount": 5},
                [element("award", {"id": club, "invariableAward": fixed, "randomAward": drops}, indent=10)], indent=8))
        leagues.append(element("league", {
            "leagueId": league, "leagueName": name, "describe": describe, "icon": turn + 1, "bottomStyle": 1 if turn >= 5 else 0,
            "levelOpen": OPENS[turn], "starTotal": 4 + 6 * 3},
            ["      <clubs>\n", *rows, "      </clubs>\n"], indent=4))
    return leagues, npcs


def star_awards():
    beginner = next(player for player in CATALOGUE if player.quality == 4 and player.place == CF)
    for turn in range(len(LEAGUES)):
        third = [goods(DIAMONDS, 100 + 50 * turn), goods(UNIVERSAL_CHIP, 10 + 5 * turn)]
        if turn in range(1, 7):
            third.append(goods(2010000 + turn))  # a kit
        if turn >= 3:
            third.append(goods(CUPS[turn][0], 1, CUP))
        if turn == 0:  # enough pieces to practise combining them
            third = [goods(DIAMONDS, 100), goods(chip_id(beginner.id), 30, CHIP)]
        stars = 5 + 5 * turn if turn else 20  # enough for the first star
        yield {"id": 100 + turn, "starCount1": 7, "starCount2": 14, "starCount3": 22,
               "award1": [goods(EURO, 20000 * (turn + 1)), goods(STAR_CARD, stars)],
               "award2": [goods(2000073, 10 + 5 * turn), goods(STAGE_CARD, 5 + 5 * turn)], "award3": third}


def stars_of(place, count, *key):
    """Different players of grade A or S for a position."""
    players = [player for player in CATALOGUE if player.place == place and player.quality >= 4]
    return sorted(players, key=lambda player: dice(*key, player.id))[:count]


def famous_eleven(formation, leader=None, *key):
    forwards, midfield, defence = LINES[formation]
    eleven = []
    for place, count in ((CF, forwards), (CM, midfield), (CB, defence), (GK, 1)):
        line = [player for player in stars_of(place, count + 1, *key) if player is not leader][:count]
        if leader and leader.place == place:
            line[0] = leader
        eleven += line
    return ",".join(str(player.id) for player in eleven)


# Each elite club is unlocked together with the chapter after its own, so the last chapter has none.
ELITES = [("蓝鹰之翼", 20), ("钢铁城墙", 22), ("公爵之剑", 25), ("城堡阴影", 29), ("雾都猎人", 34), ("火山之心", 41), ("群星之首", 49)]


def make_elites():
    for turn, ((name, level), hero) in enumerate(zip(ELITES, elite_heroes(CATALOGUE))):
        formation = list(LINES)[turn % 7]
        chapter = LEAGUES[turn][0]
        yield element("excellent", {
            "id": 12000 + turn, "name": name, "icon": 12000 + turn, "consumeEnergy": 12, "levelLimit": level, "fireCount": 3,
            "formation": formation, "fightingCapacity": rounded(curve(STRENGTH, level) * 1.25),
            "describe": f"{hero.name}亲自领衔。赢下他们，就有机会带走他的碎片。", "players": famous_eleven(formation, hero, "elite", turn),
            "playerId": hero.id, "obtainDescribe": f"{hero.id}-{hero.name}",
            "openCondition": f"通关{HIGHLIGHT.format(chapter)}{'，再拿下上一支精英球队' if turn else '后开启'}"},
            [element("succeedObtain", {
                "exp": 12, "euro": 5000 + 2000 * turn,
                "randomAward": [goods(chip_id(hero.id), 1, CHIP, level=1, ratio=600), goods(STAR_CARD, 3, level=1, ratio=400)],
                "invariableAward": [goods(USER_EXP, 12, level=1), goods(EURO, 5000 + 2000 * turn, level=1)]}, indent=6),
             element("failObtain", {"exp": 2, "euro": 500}, indent=6)], indent=4)




def make_journey():
    for turn, name in enumerate(JOURNEY):
        level, quality = JOURNEY_LEVELS[turn], 2 + turn // 3
        yield {"clubId": 8000000 + 1000 * turn, "name": name, "icon": 8000000 + 1000 * turn,
               "consumeEnergy": [goods(TICKETS[turn], 1)], "level": level, "formation": list(LINES)[turn % 7],
               "fightingCapacity": rounded(curve(STRENGTH, level)), "challengeCount": 3,
               "awardTips": ",".join(str(3051100 + quality * 10 + slot) for slot in range(1, 9))}


KINGS = [  # name, level of the player, story
    ("黄铜王座", 17, "桌子是旧的，金币是新的，赢了就端走。"),
    ("白银王座", 27, "主人以汽水代酒：赢了我，满桌都是你的。"),
    ("黄金王座", 37, "餐具全是金的，输了要留下来洗碗。"),
    ("白金王座", 47, "这里不看请柬，只看比分。"),
    ("永恒王座", 57, "一百年了，还没有客人笑着离开过。"),
]
PEAKS = [  # name, level of the player, story
    ("初雪峰", 22, "第一场雪，第一座山。"),
    ("松涛岭", 28, "风大，长传要多算半米。"),
    ("断云崖", 34, "云在脚下，回传小心。"),
    ("落鹰峡", 40, "连鹰都绕着走的防线。"),
    ("千仞关", 46, "一人守关已经难过，何况十一个。"),
    ("问天台", 52, "上来的人都问同一句：还有多高？"),
    ("雷鸣顶", 58, "他们的远射，山下都听得见。"),
    ("万山之巅", 64, "再往上，就只剩天了。"),
]


def make_rivals(base, rivals, prize, awards):
    for turn, (name, level, story) in enumerate(rivals):
        formation = list(LINES)[(turn * 3) % 7]
        yield element("otherClub", {
            "id": base + turn, "name": name, "difficulty": turn + 1, "icon": base + turn, "levelLimit": level, "consumeEnergy": 0,
            "fireCount": 2, "formation": formation, "fightingCapacity": rounded(curve(STRENGTH, level) * 1.2),
            "describe": story + prize, "players": famous_eleven(formation, None, base, turn)},
            [element("succeedAward", awards(turn), indent=6)], indent=4)


def king_awards(turn):
    euro = 40000 + 17000 * turn
    return {"invariableAward": [
        {"id": USER_EXP, "minCount": 10 + 5 * turn, "maxCount": 20 + 5 * turn, "level": 1, "itemType": BASE},
        {"id": EURO, "minCount": euro, "maxCount": euro + 33000, "level": 1, "itemType": BASE}]}


def peak_awards(turn):
    return {"invariableAward": [goods(2000073, 5 + 2 * turn, level=1), goods(2000077, 5 + turn, level=1)],
            "randomAward": [goods(2000061, 3 + turn, level=1, ratio=500), goods(2000073, 5, level=1, ratio=300),
                            goods(2000093, 20 + 10 * turn, level=1, ratio=200),
                            *([goods(2009011 + turn // 6, 1, MEDAL, level=1, ratio=60)] if turn >= 4 else [])]}


def tables():
    leagues, npcs = make_leagues()
    yield "league.xml", table("leagueList", leagues=("league", leagues))
    yield "leaguestaraward.xml", table("leagueStarAwardList", leagueStarAwards=("leagueStarAward", star_awards()))
    yield "excellent.xml", table("excellentList", excellents=("excellent", make_elites()),
                                 equipmentMatchs=("equipmentMatch", make_journey()))
    yield "king.xml", table("kingList", otherClubs=("otherClub", make_rivals(
        13000, KINGS, "", king_awards)))
    yield "topbattle.xml", table("topBattleList", otherClubs=("otherClub", make_rivals(
        14000, PEAKS, "峰顶有" + HIGHLIGHT.format("战术手册") + "和" + HIGHLIGHT.format("训练教材") + "。", peak_awards)))

    known = [player for player in CATALOGUE + EXTRAS if player.place]
    npcs += [{"srcId": player.id, "name": player.name, "quality": player.quality, "place": player.place,
              "icon": player.icon or player.id} for player in known]
    yield "npcplayer.xml", table("npcPlayerList", npcPlayers=("npcPlayer", npcs))
