// The arithmetic of plain formulas. Its rules are part of every configuration and differ from common ones:
//
// - Binary + and - bind weakest. * / % and all comparisons and logic share the next level, so that 3==1+2 is (3==1)+2.
//   Both levels go from left to right. ^ and the sign - bind strongest and take all that follows up to the next binary
//   operator: -2^2 is -4, 2^3^2 is 512. The sign may also be written ~.
// - Comparisons and logic give 1 or 0. Numbers closer than 0.001 are equal, and what is equal to 0 is false.
// - A function without parentheses takes everything behind it: sin 0 + 1 is sin(1).
// - A comma only separates. The operators in a list of arguments are applied at its end, so that max(1+2,3) is
//   max(1,2+3): an argument before the last one that is more than a number needs parentheses of its own.
// - There is neither 1e5 nor 2pi. The names are pi, e, sin, cos, tan, ceil, floor, round, abs, log, sqrt, pow,
//   rtr, rtz, max, min and lvl, in any case, and are found inside longer words too.
//
// Only the last bit of sin, cos, tan, log, pow and ^ depends on the machine's C library.
#pragma once
#include <cmath>
#include <string_view>

namespace Korrin::Engine::Core::ExpressionEvaluator {

// The value of a formula without parameters, computed anew. Malformed ones raise CoreError; arithmetic never fails.
double EvaluateExpression(std::string_view formula);

// Not a number counts as near to nothing.
inline bool Near(double a, double b) { return std::abs(a - b) < double{0.001F}; }
inline bool DoubleToBool(double value) { return !Near(value, 0); }

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
