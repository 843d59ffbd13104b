#!/usr/bin/env python3
"""Generates the game tables whose rows follow rules, in configs/. The other tables there are written by hand.

generate.py --check writes nothing and lists the files that would change.
"""

import sys

import career
import economy
import equipment
import footballers
import formations
import growth
import opening
from sheet import CONFIGS


def main():
    check, stale = "--check" in sys.argv, []
    for part in (footballers, growth, formations, equipment, career, economy, opening):
        for name, text in part.tables():
            path = CONFIGS / name
            if path.exists() and path.read_text(encoding="utf-8") == text:
                continue
            stale.append(name)
            if not check:
                path.write_text(text, encoding="utf-8")
    if stale:
        print("differ:" if check else "written:", *stale)
    return int(check and bool(stale))


if __name__ == "__main__":
    sys.exit(main())
