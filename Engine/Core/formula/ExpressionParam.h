// A named value for a formula. It becomes text at once, because it is put into the formula as text.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Text.h"

namespace Korrin::Engine::Core {

struct ExpressionParam {
    std::string_view Key;  // with its "$"; a literal, or a text that lives longer
    std::string Value;

    ExpressionParam(std::string_view key, std::int32_t value) : Key(key), Value(NumberToText(value)) {}
    ExpressionParam(std::string_view key, std::int64_t value) : Key(key), Value(NumberToText(value)) {}
    ExpressionParam(std::string_view key, float value) : Key(key), Value(PlainDecimal(value, 7)) {}
    ExpressionParam(std::string_view key, double value) : Key(key), Value(PlainDecimal(value, 15)) {}
    ExpressionParam(std::string_view key, std::string value) : Key(key), Value(std::move(value)) {}
};

// The parameters of one call, borrowed: a vector, or a list written where the call stands. For arguments only, never to
// be kept.
class ExpressionParams {
public:
    ExpressionParams() = default;
    ExpressionParams(const std::vector<ExpressionParam>& list) : m_list(list) {}
    ExpressionParams(std::initializer_list<ExpressionParam> list) : m_list(list.begin(), list.size()) {}

    auto begin() const { return m_list.begin(); }
    auto end() const { return m_list.end(); }

private:
    std::span<const ExpressionParam> m_list;
};

}  // namespace Korrin::Engine::Core
