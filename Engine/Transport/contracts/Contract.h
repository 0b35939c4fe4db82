// What holds for every contract, that is for every message between client and servers and for what messages carry.
//
// A contract is a record (Base/records/Record.h) whose members have their names on the wire. The peer may leave out any
// text and any nested contract, whatever the game needs: look before you dereference.
//
// - Times are whole seconds since 1970-01-01 UTC.
// - Structures, armies, combats and reports have a Guid as their id, written as text.
// - What the game's configuration describes is named by its configuration id: "b_..." structures, "sk_..." skills,
//   "u_..." unit types; items, heroes and the others likewise.
// - An enumeration of the rules travels as a plain number; a comment names it.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "Base/records/Record.h"
