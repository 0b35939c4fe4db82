#!/usr/bin/env python3
"""Finds includes that run up: a source may include its own room and those that the room's CMakeLists.txt NEEDS, directly
or through others. And within a room nothing includes what stands above it. Every header can be reached from everywhere,
so the compiler takes them all.

Usage: includes.py     reads the tree below the current folder
"""
import os
import re
import sys
from pathlib import PurePath

CALL = re.compile(r'korrin_(room|program)\(([^)]*)\)')
KEYS = re.compile(r'NEEDS|SOURCES|(TEST_)?(LIBRARIES|PACKAGES)')
INCLUDE = re.compile(r'#include "([^"]+)"')

# Folders that stand above the rest of their room. Only Components.cpp, which names all that a room has, looks up to them.
ABOVE = ('Client/map/screens',)


def arguments(call):
    """{'NAME': [...], 'NEEDS': [...], 'TEST_LIBRARIES': [...], ...}"""
    found, key = {'NAME': []}, 'NAME'
    for word in call.split():
        if KEYS.fullmatch(word):
            key = word
        else:
            found.setdefault(key, []).append(word)
    return found


def breaches(files, above=ABOVE):
    """`files` maps paths to texts, sources and the rooms' CMakeLists.txt. Answers (path, line, what is wrong)."""
    rooms, programs = {}, {}  # by folder; by source: what its program needs beyond the room
    for path, text in files.items():
        folder, name = os.path.split(path)
        for kind, call in CALL.findall(text) if folder and name == 'CMakeLists.txt' else ():
            given = arguments(call)
            if kind == 'room':
                rooms[folder] = given
            else:
                programs.update({f'{folder}/{source}': given.get('NEEDS', []) for source in given.get('SOURCES', [])})
    folders = {given['NAME'][0]: folder for folder, given in rooms.items()}

    def room_of(path):
        return next((str(folder) for folder in PurePath(path).parents if str(folder) in rooms), None)

    def stands_above(included, path):
        return os.path.basename(path) != 'Components.cpp' and any(
            included.startswith(folder + '/') and not path.startswith(folder + '/') for folder in above)

    def reachable(names):
        seen = set()
        while names:
            folder = folders.get(names.pop())
            if folder and folder not in seen:
                seen.add(folder)
                names += rooms[folder].get('NEEDS', [])
        return seen

    for path, text in files.items():
        room = room_of(path)
        if not room or not path.endswith(('.h', '.cpp')):
            continue
        needs = [rooms[room]['NAME'][0], *programs.get(path, [])]
        if 'Test' in os.path.basename(path):
            needs += rooms[room].get('TEST_LIBRARIES', [])
        allowed = reachable(needs)
        for number, line in enumerate(text.splitlines(), 1):
            included = INCLUDE.match(line)
            other = included and room_of(included[1])
            if other and other not in allowed:
                yield path, number, f'{room} does not need {other}'
            elif other == room and stands_above(included[1], path):
                yield path, number, f'{included[1]} stands above it'


def tree():
    for folder, folders, names in os.walk('.'):
        folders[:] = [name for name in folders if name != 'build' and name[0] != '.']
        for name in names:
            if name.endswith(('.h', '.cpp')) or name == 'CMakeLists.txt':
                path = os.path.join(folder, name)[2:]
                with open(path, encoding='utf-8') as file:
                    yield path, file.read()


def main():
    found = list(breaches(dict(tree())))
    for path, line, what in found:
        print(f'{path}:{line}: {what}')
    return bool(found)


if __name__ == '__main__':
    sys.exit(main())
