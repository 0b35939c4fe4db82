#!/usr/bin/env python3
"""Finds statements that g++ 12 compiles to corrupted memory.

A statement that awaits must hold no braced value and no lambda that captures by value, wherever in it they stand: the
compiler destroys such temporaries twice. Make them in a statement of their own:

    auto reply = Send({.id = 7});
    auto answer = co_await reply;

It can't see that a struct filled in parentheses, `Request(1, 2)`, is as bad; one that has a constructor is not.

Usage: awaits.py [file...]     without files: every source of the tree
"""
import os
import re
import sys

UNREAD = re.compile(r'''//[^\n]* | /\*.*?\*/ | R"([^(\s]*)\(.*?\)\1" | "(?:\\.|[^"\\\n])*" | (?<!\w)'(?:\\.|[^'\\\n])+'
                        ''', re.VERBOSE | re.DOTALL)
MARK = re.compile(r'[;(){}\[]|\bco_await\b')

# What stands before the brace of a block; every other brace fills a value.
BLOCK = re.compile(r'''(?: [;}] | \b(?:else|do|try)
                         | [)\]] \s* (?:(?:mutable|noexcept|const|override|final)\s*)*
                           (?: -> \s* [\w:]+ \s* (?:<[^;(){}]*>)? [\s*&]* )? ) \s* $''', re.VERBOSE)
# What stands before the brackets of a lambda; other brackets are subscripts, attributes or structured bindings.
LAMBDA = re.compile(r'(?:[(,={?:;}]|\b(?:return|co_return|co_await))\s*$')
CAPTURES = re.compile(r'\[(?!\[)([^\]]*)\]')


def captures_by_value(text, start):
    captures = CAPTURES.match(text, start)
    names = re.sub(r'\([^)]*\)', '', captures[1]).split(',') if captures else []
    return any(name.strip() and name.strip()[0] != '&' and name.strip() != 'this' for name in names)


def breaches(source):
    """The line numbers at fault, each with what stands there."""
    text = UNREAD.sub(lambda unread: '""' + '\n' * unread[0].count('\n'), source)
    found = []
    awaits, suspects = False, []  # of the statement that is being read
    open_brackets = []  # '(' or '{' inside a statement; for a block the statement that goes on behind it

    def finish():
        if awaits:
            found.extend((text.count('\n', 0, place) + 1, what) for place, what in suspects)

    for mark in MARK.finditer(text):
        word, place = mark[0], mark.start()
        before = text[max(0, place - 200):place]
        within = bool(open_brackets) and open_brackets[-1] in ('(', '{')
        if word == 'co_await':
            awaits = True
        elif word == '[':
            if LAMBDA.search(before) and captures_by_value(text, place):
                suspects.append((place, 'a lambda that captures by value'))
        elif word == '(':
            open_brackets.append(word)
        elif word == '{' and not BLOCK.search(before) and (within or not re.search(r'(?:[{:]|^)\s*$', before)):
            suspects.append((place, 'a braced value'))
            open_brackets.append(word)
        elif word == '{':
            if not within:
                finish()
            open_brackets.append((awaits, suspects) if within else (False, []))
            awaits, suspects = False, []
        elif word == ';':
            finish()
            awaits, suspects = False, []
        elif open_brackets:
            opened = open_brackets.pop()
            if opened not in ('(', '{'):
                finish()
                awaits, suspects = opened
    return sorted(found)


def sources():
    for folder, folders, files in os.walk('.'):
        folders[:] = [name for name in folders if name != 'build' and name[0] != '.']
        yield from (os.path.join(folder, name)[2:] for name in files if name.endswith(('.h', '.cpp')))


def main():
    failed = False
    for path in sys.argv[1:] or sources():
        with open(path, encoding='utf-8') as file:
            for line, what in breaches(file.read()):
                failed = True
                print(f'{path}:{line}: {what} in a statement that awaits: name it in a statement before')
    return failed


if __name__ == '__main__':
    sys.exit(main())
