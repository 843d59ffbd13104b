"""Writes game tables: one element per row, all data in its attributes."""

import json
from pathlib import Path
from xml.sax.saxutils import escape

CONFIGS = Path(__file__).resolve().parents[2] / "configs"

# The kinds of goods, numbered as in the tables.
ITEM, EQUIP, BASE, CHIP, PLAYER, AD_CHIP, AD_CARD, CUP, MEDAL = range(9)

DIAMONDS, EURO, ENERGY, SCOUT_SCORE, LADDER_SCORE = range(9000001, 9000006)
USER_EXP, VIP_EXP, TASK_SCORE = range(9000006, 9000009)
STAMINA, CONTRIBUTION, MONTH_CARD, CONTRACT_GOLD, TRANSFER_GOLD = range(9000013, 9000018)
UNIVERSAL_CHIP, STAR_CARD, STAGE_CARD, LADDER_TICKET = 2000054, 2000057, 2000058, 2000059

ATTRIBUTES = ("shooting", "pass", "power", "help", "inter", "steal", "capacity", "speed", "mentality")
LABELS = dict(zip(ATTRIBUTES, ("射门", "传球", "力量", "扑救", "拦截", "断球", "带球", "速度", "意识")))  # displayed names


def goods(goods_id, count=1, kind=None, **more):
    """An entry of a cost or award list."""
    if kind is None:
        kind = BASE if goods_id >= 9000001 else ITEM
    return {"id": goods_id, "count": count, "itemType": kind, **more}


def text_of(value):
    if isinstance(value, bool):
        return "1" if value else "0"
    if isinstance(value, float):
        return f"{value:.4f}".rstrip("0").rstrip(".")
    if isinstance(value, (list, tuple)):
        if value and isinstance(value[0], dict) or value == []:
            return json.dumps(value, ensure_ascii=False, separators=(",", ":"))
        return "[" + ",".join(map(text_of, value)) + "]"
    return str(value)


def quoted(text):
    """An attribute value in quotes: single ones for JSON, so that it stays readable."""
    text = escape(text, {"\n": "&#10;"})
    if '"' in text and "'" not in text:
        return f"'{text}'"
    return '"' + text.replace('"', "&quot;") + '"'


def element(name, attributes, children=(), indent=2):
    pairs = "".join(f" {key}={quoted(text_of(value))}" for key, value in attributes.items() if value is not None)
    if not children:
        return f"{' ' * indent}<{name}{pairs}/>\n"
    return f"{' ' * indent}<{name}{pairs}>\n{''.join(children)}{' ' * indent}</{name}>\n"


def table(root, **lists):
    """A whole table. lists: name of the list = (element name of its rows, rows); a row is a dict or finished XML."""
    out = ['<?xml version="1.0" encoding="UTF-8"?>\n', "<!-- Written by tools/tables/generate.py -->\n", f"<{root}>\n"]
    for name, (row_name, rows) in lists.items():
        out.append(f"  <{name}>\n")
        out += [row if isinstance(row, str) else element(row_name, row, indent=4) for row in rows]
        out.append(f"  </{name}>\n")
    out.append(f"</{root}>\n")
    return "".join(out)


def dice(*key):
    """A pseudo-random number from 0 to 1, always the same for the same key."""
    state = 0xCBF29CE484222325
    for byte in repr(key).encode():
        state = (state ^ byte) * 0x100000001B3 % 2**64
    state ^= state >> 33
    state = state * 0xFF51AFD7ED558CCD % 2**64
    return (state ^ state >> 33) / 2**64


def pick(options, *key):
    return options[int(dice(*key) * len(options))]


def rounded(value, step=10):
    return int(value / step + 0.5) * step


def curve(points, x):
    """Linear interpolation between the points."""
    for (x0, y0), (x1, y1) in zip(points, points[1:]):
        if x <= x1:
            return y0 + (y1 - y0) * (x - x0) / (x1 - x0)
    return points[-1][1]
