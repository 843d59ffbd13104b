#pragma once

#include "runtime/base/Log.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace korvale {

// An invalid entry of the server's data.
struct BadEntry : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads an entry. If it is invalid, logs and skips it.
template <class Entry, class F>
void readEntry(const Entry& entry, F&& read) {
    try {
        read(entry);
    } catch (const BadEntry& e) {
        rt::logWarning("{} skipped: {}", entry.GetDescriptor()->name(), e.what());
    }
}

// Reads the entries of a message one by one, so that an invalid one doesn't affect the others.
template <class List, class F>
void readEntries(const List& list, F read) {
    for (const auto& entry : list) readEntry(entry, read);
}

// Creates a record from each valid entry.
template <class Record, class List>
std::vector<Record> readAll(const List& list) {
    std::vector<Record> records;
    readEntries(list, [&](const auto& entry) { records.emplace_back(entry); });
    return records;
}

// Limits a received level, stage or number of stars, because some computations loop up to it.
inline std::int32_t readLevel(std::int32_t received) {
    return std::clamp(received, -1, 1000);
}

// Returns the table row, or throws BadEntry if there is none.
template <class Row>
const Row& requireRow(const Row* row, std::int32_t id) {
    if (!row) throw BadEntry(fmt::format("no table row for {}", id));
    return *row;
}

}  // namespace korvale
