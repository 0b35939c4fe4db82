#!/usr/bin/env python3
"""The cases of includes.py: a small house, and sources that look up or down in it."""
import unittest

from includes import breaches

HOUSE = {
    'CMakeLists.txt': 'add_subdirectory(Ground)',
    'Ground/CMakeLists.txt': 'korrin_room(Ground)',
    'Middle/CMakeLists.txt': 'korrin_room(Middle NEEDS Ground PACKAGES zlib\n  TEST_LIBRARIES Server)',
    'Middle/attic/CMakeLists.txt': 'korrin_room(Attic NEEDS Middle)\nkorrin_program(Game SOURCES GameMain.cpp NEEDS Attic Server)',
    'Server/CMakeLists.txt': 'korrin_room(Server NEEDS Ground)',
}


class Includes(unittest.TestCase):
    def test_who_may_include_whom(self):
        for path, included, is_allowed in (
                ('Middle/Door.cpp', 'Middle/Door.h', True),
                ('Middle/Door.cpp', 'Ground/Floor.h', True),
                ('Middle/attic/Box.h', 'Ground/Floor.h', True),  # through another room
                ('Middle/deep/down/Door.cpp', 'Ground/Floor.h', True),
                ('Middle/Door.cpp', 'SDL.h', True),
                ('Ground/Floor.h', 'Middle/Door.h', False),
                ('Middle/Door.cpp', 'Middle/attic/Box.h', False),  # a room within a room is another one
                ('Middle/Door.cpp', 'Server/World.h', False),
                ('Middle/DoorTest.cpp', 'Server/World.h', True),
                ('Middle/attic/GameMain.cpp', 'Server/World.h', True),
                ('Middle/attic/Box.cpp', 'Server/World.h', False),
                ('Middle/deep/Door.cpp', 'Middle/top/Roof.h', False),  # the one folder that stands above the others
                ('Middle/DoorTest.cpp', 'Middle/top/Roof.h', False),
                ('Middle/top/Roof.cpp', 'Middle/top/Roof.h', True),
                ('Middle/top/Roof.cpp', 'Middle/deep/Door.h', True),
                ('Middle/Components.cpp', 'Middle/top/Roof.h', True),
                ('Middle/attic/Box.cpp', 'Middle/top/Roof.h', True)):
            with self.subTest(path=path, included=included):
                found = [(where, line) for where, line, _ in
                         breaches(HOUSE | {path: f'// why\n#include "{included}"\n'}, above=('Middle/top',))]
                self.assertEqual(found, [] if is_allowed else [(path, 2)])


if __name__ == '__main__':
    unittest.main()
