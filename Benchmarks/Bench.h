// A benchmark puts a hot path beside what a user would pick instead. `./bench` measures both in turn, so that whatever
// else the machine does hits both, and prints their ratio. Each is a source of its own here, found by pattern:
//
//     const Bench read("numbers: read", "strtod", [] {
//         auto texts = MakeTexts();
//         return Sides([texts] { return SumOf(texts, ParseNumber<double>); },
//                      [texts] { return SumOf(texts, ParseWithLibrary); });
//     });
//
// Let a side do at least a microsecond of work, and return what it computed: the compiler then can't drop the work, and
// results that can be compared must be equal, or the benchmark fails.
#pragma once
#include <chrono>
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

namespace Korrin::Benchmarks {

// Makes the compiler believe that `value` is used.
template <class T>
void Keep(const T& value) {
    asm volatile("" : : "r"(&value) : "memory");
}

// Counts in place of the time that a side takes, for one that measures something else: processor time, say.
void Report(std::chrono::duration<double> measured);

// The two functions that are measured. The opponent may be missing, for a path that nobody else offers.
class Sides {
public:
    template <class Ours>
    explicit Sides(Ours ours) : m_ours(Kept(std::make_shared<Ours>(std::move(ours)))) {}

    template <class Ours, class Theirs>
    Sides(Ours ours, Theirs theirs) {
        const auto us = std::make_shared<Ours>(std::move(ours));
        const auto them = std::make_shared<Theirs>(std::move(theirs));
        m_ours = Kept(us);
        m_theirs = Kept(them);
        if constexpr (std::equality_comparable_with<std::invoke_result_t<Ours&>, std::invoke_result_t<Theirs&>>)
            m_agree = [us, them] { return (*us)() == (*them)(); };
    }

    const std::function<void()>& Ours() const { return m_ours; }
    const std::function<void()>& Theirs() const { return m_theirs; }  // empty without an opponent

    // Runs each side once. False when their results differ.
    bool Agree() const {
        if (m_agree) return m_agree();
        m_ours();
        if (m_theirs) m_theirs();
        return true;
    }

private:
    template <class Side>
    static std::function<void()> Kept(const std::shared_ptr<Side>& side) {
        if constexpr (std::is_void_v<std::invoke_result_t<Side&>>)
            return [side] { (*side)(); };
        else
            return [side] { Keep((*side)()); };
    }

    std::function<void()> m_ours;
    std::function<void()> m_theirs;
    std::function<bool()> m_agree;
};

// Registers a path for the program's whole run. `prepare` makes the data and is called only when the path is measured.
class Bench {
public:
    Bench(std::string name, std::string opponent, std::function<Sides()> prepare);
};

}  // namespace Korrin::Benchmarks
