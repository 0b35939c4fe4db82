#!/usr/bin/env python3
"""The cases of awaits.py: each of the bad statements was seen to corrupt memory, the good ones not."""
import unittest

from awaits import breaches

BAD = '''
co_await Send({.id = 7});
co_return co_await Send(Request{a, b});
auto x = co_await Send(Request{});
co_await Later([a] { return a; });
co_await Later([=] { return a; });
co_await Later([this, a] { return a; });
co_await Later([&b, c = std::move(a)]() mutable -> int { return c; });
co_await Later([&] { return 1; }, Request{a, b});
Use(Request{a, b}, co_await task);
Use(co_await task, {a, b});
Reply reply{.count = co_await task};
co_return Reply{.count = co_await task};
requests[co_await task] = {a, b};
auto later = [a, count = co_await task] { return a + count; };
if (co_await task && Use({a, b})) Stop();
for (auto& row : co_await Rows({a, b})) Use(row);
while (Use({a, b}) < co_await task) { Stop(); }
'''.strip().splitlines()

GOOD = '''
co_await task;
auto answer = co_await Send(connection, request, 7, "a{b}", '{');
auto task = Send({.id = 7}); auto answer = co_await task;
if (co_await task) { Use({a, b}); } else { Use(Request{a}); }
for (auto& row : co_await task) { row = {a, b}; }
for (int i : {1, 2, 3}) { co_await Wait(i); }
switch (kind) { case Kind::A: { co_await task; } default: { Use({a}); } }
try { co_await task; } catch (const Failure& e) { Use({a, b}); }
co_await Later([&] { return Request{a, b}; });
co_await Later([this, &a] { return a; });
co_await Later([] { return Request{1, 2}; });
auto work = [a](int b) -> Task<std::vector<int>> { co_await task; co_return {a, b}; };
auto work = [a, b]() mutable noexcept { return a; }; co_await task;
auto [first, second] = co_await task;
auto& [first, second] = *co_await task;
rows[i] = co_await tasks[i];
[[maybe_unused]] int count = co_await task;
// co_await Send({.id = 7});
/* co_await */ Send({.id = 7});
Log("co_await", Request{a});
'''.strip().splitlines()


class Awaits(unittest.TestCase):
    def test_statements(self):
        for bad, lines in ((True, BAD), (False, GOOD)):
            for line in lines:
                with self.subTest(line):
                    body = f'Task<int> Run(int a) {{\n    Begin(a);\n    {line}\n    End();\n}}\n'
                    self.assertEqual({number for number, _ in breaches(body)}, {3} if bad else set())

    def test_what_surrounds_a_coroutine(self):
        self.assertEqual(breaches('''
            namespace Korrin {
            struct Row : Base { int count = 0; std::vector<int> all{1, 2}; };
            class Reader final : public Base {
            public:
                Reader() : m_count{1}, m_name{"x"} {}
                Task<> Read() const override { co_await m_task; }
                Task<Row> Next() { Row row{1}; row.count = co_await m_task; co_return row; }
                Row m_row{.count = 1};
            };
            const char* text = R"x(co_await Send({1}))x"; int million = 1'000'000; Row row = {1};
            }  // namespace Korrin'''), [])

    def test_line_of_a_value_in_a_long_statement(self):
        self.assertEqual(breaches('Task<> Run() {\n  co_await Send(a,\n    /* why\n */ b,\n    {c});\n}'),
                         [(5, 'a braced value')])


if __name__ == '__main__':
    unittest.main()
