// The formulas in which the configuration's numbers are written.
//
// A plain formula is arithmetic: "1+$LEVEL*0.5". A compound is a text with formulas in square brackets and choices in
// braces, the innermost first:
//
//     "[100+[$LEVEL*{$RSS@10,8,6,4}]]"     {index@option 0,option 1,...}; beyond the ends the first or the last option
//     "t_rss_{$x?a:b}"                     {value?option for 1:option for all else}
//
// Parameters are put in as text before anything is read: "$X^2" with -2 is -2^2 and gives -4. They go in one after the
// other, so that a key that begins like another one has to stand behind it.
//
// Every operation raises CoreError for a malformed formula and names it. A thread has its own cache and buffers: the
// game and a server may run in one process.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "Engine/Core/formula/ExpressionParam.h"

namespace Korrin::Engine::Core::ExpressionEvaluator {

std::string ExpandParams(std::string_view text, ExpressionParams parameters);

// ---- plain formulas ----
double EvaluateToDouble(std::string_view formula, ExpressionParams parameters = {});
float EvaluateToFloat(std::string_view formula, ExpressionParams parameters = {});
std::int32_t EvaluateInt(std::string_view formula, ExpressionParams parameters = {});  // towards zero; saturates
bool EvaluateToBool(std::string_view formula, ExpressionParams parameters = {});

// ---- compounds ----
// White space and control characters go. Results of formulas are written with at most 15 significant digits.
std::string EvaluateCompoundToString(std::string_view compound, ExpressionParams parameters = {});
// What the text is as a number: 0, or false, when it is none.
double EvaluateCompoundToDouble(std::string_view compound, ExpressionParams parameters = {});
float EvaluateCompoundToFloat(std::string_view compound, ExpressionParams parameters = {});
std::int32_t EvaluateCompoundToInt(std::string_view compound,
                                   ExpressionParams parameters = {});  // up to the first point
bool EvaluateCompoundToBool(std::string_view compound, ExpressionParams parameters = {});

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
