// For whoever writes the configuration: an expression and what comes out of it, as the authoring tool shows them. The
// game itself has no use for it.
#pragma once
#include <string>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Client {

class ExpressionDebug : public Component {
public:
    static void Describe(Description<ExpressionDebug>& is) {
        is.Field("id", &ExpressionDebug::id);
        is.Field("expression", &ExpressionDebug::expression);
        is.Field("index", &ExpressionDebug::index);
        is.Field("int_result", &ExpressionDebug::int_result);
        is.Field("float_result", &ExpressionDebug::float_result);
        is.Field("string_result", &ExpressionDebug::string_result);
        is.Field("bool_result", &ExpressionDebug::bool_result);
        is.Field("levels", &ExpressionDebug::levels);
    }

    std::string id = "id.[$x]";
    std::string expression = "[$x*2]";
    int index = 1;
    std::string int_result, float_result, string_result, bool_result;
    std::vector<std::string> levels = std::vector<std::string>(25);
};

}  // namespace Korrin::Client
