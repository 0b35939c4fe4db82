// The records of levels made so far, found by the text of their id without an allocation. They never move: whoever got
// a reference may keep it.
#pragma once
#include <cstdint>
#include <cstring>
#include <deque>
#include <memory>
#include <string_view>
#include <vector>

namespace Korrin::Engine::Core {

template <class Record>
class LevelRecords {
public:
    using Pointer = std::shared_ptr<const Record>;

    // Null when it is not there.
    const Pointer* Find(std::string_view id) const { return m_cells[PlaceOf(id, Hash(id))].record; }

    // The record is not there yet.
    const Pointer& Add(Pointer record) {
        if (2 * m_records.size() >= m_cells.size()) Grow();
        const Pointer& added = m_records.emplace_back(std::move(record));
        Enter(added);
        return added;
    }

private:
    struct Cell {
        std::uint64_t hash = 0;
        std::string_view id;
        const Pointer* record = nullptr;
    };

    // Of the cell with this id, or of the empty one where it would stand. Half of the cells are always empty.
    std::size_t PlaceOf(std::string_view id, std::uint64_t hash) const {
        const std::size_t last = m_cells.size() - 1;
        std::size_t at = hash & last;
        while (m_cells[at].record && (m_cells[at].hash != hash || m_cells[at].id != id)) at = (at + 1) & last;
        return at;
    }
    void Enter(const Pointer& record) {
        const std::uint64_t hash = Hash(record->ID);
        m_cells[PlaceOf(record->ID, hash)] = {hash, record->ID, &record};
    }
    void Grow() {
        m_cells.assign(2 * m_cells.size(), {});
        for (const Pointer& record : m_records) Enter(record);
    }

    // Eight characters at a time; the last eight overlap those before them.
    static std::uint64_t Hash(std::string_view id) {
        std::uint64_t hash = id.size();
        if (id.size() < 8) {
            for (const char c : id) hash = hash << 8 | static_cast<unsigned char>(c);
            return Mix(hash);
        }
        for (std::size_t at = 0; at + 8 < id.size(); at += 8) hash = Mix(hash ^ Word(id.data() + at));
        return Mix(hash ^ Word(id.data() + id.size() - 8));
    }
    static std::uint64_t Word(const char* text) {
        std::uint64_t word = 0;
        std::memcpy(&word, text, sizeof word);
        return word;
    }
    static std::uint64_t Mix(std::uint64_t bits) {
        const auto product = static_cast<unsigned __int128>(bits) * 0x9E3779B97F4A7C15;
        return static_cast<std::uint64_t>(product ^ product >> 64);
    }

    std::vector<Cell> m_cells = std::vector<Cell>(64);  // a power of two
    std::deque<Pointer> m_records;
};

}  // namespace Korrin::Engine::Core
