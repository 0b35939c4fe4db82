#include <muParser.h>

#include "Benchmarks/Bench.h"
#include "Engine/Core/formula/ExpressionEvaluator.h"
#include "Engine/Core/formula/ExpressionLanguage.h"

namespace Korrin::Benchmarks {
namespace {

namespace Evaluator = Engine::Core::ExpressionEvaluator;

// Of the lengths and shapes that configurations have, with the same meaning to both sides.
std::vector<std::string> Formulas() {
    std::vector<std::string> formulas;
    for (int level = 1; level <= 25; ++level) {
        const std::string x = std::to_string(level);
        formulas.push_back("1+0.15+0+0.25+" + x);
        formulas.push_back("100*(1+0.25*" + x + ")-30/4");
        formulas.push_back("sqrt(" + x + "*16)+max(" + x + ",12)");
        formulas.push_back(x + "*3600");
    }
    return formulas;
}

const Bench plain("formulas: 100 from text to value", "muParser, reused", [] {
    return Sides(
        [formulas = Formulas()] {
            double sum = 0;
            for (const std::string& formula : formulas) sum += Evaluator::EvaluateExpression(formula);
            return sum;
        },
        [formulas = Formulas(), parser = std::make_shared<mu::Parser>()] {
            double sum = 0;
            for (const std::string& formula : formulas) {
                parser->SetExpr(formula);
                sum += parser->Eval();
            }
            return sum;
        });
});

float Capability(float skills, float boosts) {
    return Evaluator::EvaluateCompoundToFloat(
        "[1+$SKILLS+$BOOSTS+$HEROSKILLS+$STRUCTURE]",
        {{"$SKILLS", skills}, {"$BOOSTS", boosts}, {"$HEROSKILLS", 0.25F}, {"$STRUCTURE", 0.0F}});
}

const Bench known("formulas: 1000 capability texts", "", [] {
    return Sides([] {
        float sum = 0;
        for (int i = 0; i < 1000; ++i) sum += Capability(0.15F, static_cast<float>(i % 10) / 10);
        return sum;
    });
});

// So many values that the cache holds none of them any more when they come again.
const Bench changing("formulas: 1000 capability texts, uncached", "", [] {
    return Sides([next = std::make_shared<int>(0)] {
        float sum = 0;
        for (int i = 0; i < 1000; ++i) sum += Capability(0.15F, static_cast<float>(*next = (*next + 1) % 10'000) / 100);
        return sum;
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks
