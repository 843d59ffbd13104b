#pragma once

#include "runtime/base/Log.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace korvale {

// An entry of the server's data that can't be used.
struct BadEntry : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads an entry; a bad one is logged and left out.
template <class Entry, class F>
void readEntry(const Entry& entry, F&& read) {
    try {
        read(entry);
    } catch (const BadEntry& e) {
        rt::logWarning("{} skipped: {}", entry.GetDescriptor()->name(), e.what());
    }
}

// Reads the entries of a message one by one, so that the others count.
template <class List, class F>
void readEntries(const List& list, F read) {
    for (const auto& entry : list) readEntry(entry, read);
}

// Makes a record of each entry.
template <class Record, class List>
std::vector<Record> readAll(const List& list) {
    std::vector<Record> records;
    readEntries(list, [&](const auto& entry) { records.emplace_back(entry); });
    return records;
}

// Reads a level, stage or number of stars, within bounds: much is worked out from them step by step.
inline std::int32_t readLevel(std::int32_t told) {
    return std::clamp(told, -1, 1000);
}

// The table's row of that id, which must exist.
template <class Row>
const Row& requireRow(const Row* row, std::int32_t id) {
    if (!row) throw BadEntry(fmt::format("no table knows {}", id));
    return *row;
}

}  // namespace korvale
