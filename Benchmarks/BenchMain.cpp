// KorrinBench [NAME]     measures every path, or those whose name contains NAME, and prints a line for each
// KorrinBench --once     runs every path once without a clock: a test that they work
#include <cstdio>
#include <optional>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Benchmarks/Bench.h"
#include "CloudSdk/Application.h"

namespace Korrin::Benchmarks {
namespace {

using Seconds = std::chrono::duration<double>;

struct Path {
    std::string name;
    std::string opponent;
    std::function<Sides()> prepare;
};

std::vector<Path>& Paths() {
    static std::vector<Path> paths;
    return paths;
}

std::optional<Seconds> reported;

// The times of one side: rounds of so many calls that the clock's own cost does not show.
class Timing {
public:
    explicit Timing(std::function<void()> side) : m_side(std::move(side)) {
        while (Round() < Seconds(0.005)) m_calls *= 2;
    }

    Seconds Round() const {
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < m_calls; ++i) m_side();
        return std::chrono::steady_clock::now() - start;
    }
    void Measure() {
        reported.reset();
        const Seconds taken = Round();
        m_times.push_back(reported.value_or(taken) / m_calls);
    }
    Seconds Median() {
        const auto middle = m_times.begin() + std::ssize(m_times) / 2;
        std::ranges::nth_element(m_times, middle);
        return *middle;
    }

private:
    std::function<void()> m_side;
    int m_calls = 1;
    std::vector<Seconds> m_times;
};

std::string Readable(Seconds time) {
    const char* unit = "s";
    double value = time.count();
    for (const char* smaller : {"ms", "us", "ns"}) {
        if (value >= 1) break;
        value *= 1000;
        unit = smaller;
    }
    std::array<char, 32> text{};
    std::snprintf(text.data(), text.size(), "%.*f %2s", value < 10 ? 2 : value < 100 ? 1 : 0, value, unit);
    return text.data();
}

Sides Prepare(const Path& path) {
    Sides sides = path.prepare();
    if (!sides.Agree()) throw Failure("the two sides compute different results");
    return sides;
}

void Compare(const Path& path) {
    const Sides sides = Prepare(path);
    Timing ours(sides.Ours());
    std::optional<Timing> theirs;
    if (sides.Theirs()) theirs.emplace(sides.Theirs());
    const auto start = std::chrono::steady_clock::now();
    for (int round = 0; round < 5 || (round < 51 && std::chrono::steady_clock::now() - start < Seconds(1)); ++round) {
        ours.Measure();
        if (theirs) theirs->Measure();
    }

    std::printf("%-40s %10s", path.name.c_str(), Readable(ours.Median()).c_str());
    if (theirs)
        std::printf(" %10s %6.2f  %s", Readable(theirs->Median()).c_str(), theirs->Median() / ours.Median(),
                    path.opponent.c_str());
    std::puts("");
    std::fflush(stdout);
}

template <class Action>
int ForEachPath(std::string_view part, Action action) {
    std::vector<Path> chosen = Paths();
    std::erase_if(chosen, [&](const Path& path) { return path.name.find(part) == std::string::npos; });
    std::ranges::sort(chosen, {}, &Path::name);
    int failed = chosen.empty();
    if (chosen.empty()) std::fprintf(stderr, "bench: no path has that name\n");
    for (const Path& path : chosen) {
        try {
            action(path);
        } catch (...) {
            failed = 1;
            std::fprintf(stderr, "%s: %s\n", path.name.c_str(), DescribeError(std::current_exception()).c_str());
        }
    }
    return failed;
}

}  // namespace

void Report(Seconds measured) { reported = reported.value_or(Seconds()) + measured; }

Bench::Bench(std::string name, std::string opponent, std::function<Sides()> prepare) {
    Paths().push_back({std::move(name), std::move(opponent), std::move(prepare)});
}

}  // namespace Korrin::Benchmarks

int main(int count, char** arguments) {
    using namespace Korrin::Benchmarks;
    // What is logged would run through the table.
    Korrin::SetLogLevel(Korrin::LogLevel::Critical);
    Nimbo::Application::DisableInternalLogger();
    const std::string_view argument = count > 1 ? arguments[1] : "";
    if (argument == "--once") return ForEachPath("", Prepare);
    std::printf("%-40s %10s %10s %6s\n", "path", "ours", "theirs", "ratio");
    return ForEachPath(argument, Compare);
}
