"""The functions that the level-up pop-up shows, computed from the levels that unlock them."""

import xml.etree.ElementTree as xml

from growth import MANAGER_LEVELS
from sheet import *

SHOWN = ("XT00504", "XT01201", "XT00106", "XT00505", "XT00403", "XT00404", "XT00112", "XT01701", "XT01301", "XT01801",
         "XT00402", "XT00303", "XT00701", "XT00104", "XT00506", "XT01202", "XT01600")  # functions with a guide first
ALWAYS = ("XT00600", "XT00105", "XT00110")  # available from the start
LEVEL_OF = {row.get("id"): int(row.get("level")) for row in xml.parse(CONFIGS / "moduleOpenConfig.xml").iter("item")}


def tables():
    rows = []
    for level in range(2, MANAGER_LEVELS + 1):
        opened = [function for function in SHOWN if LEVEL_OF[function] == level]
        coming = sorted((function for function in SHOWN if LEVEL_OF[function] > level), key=LEVEL_OF.get)
        past = sorted((function for function in SHOWN if LEVEL_OF[function] < level), key=LEVEL_OF.get)
        fillers = coming[:1] + [ALWAYS[(level - 1) % 3]] + past[-2:] + [ALWAYS[level % 3]]
        three = fillers[:max(0, 3 - len(opened))] + opened[:3]
        rows.append({"level": level, **{f"moduleId{slot}": function for slot, function in enumerate(three)}})
    yield "playerUpLevel.xml", table("root", items=("item", rows))
