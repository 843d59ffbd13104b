/*
 * Sorts frames into a queue per level and hands them out in batches, those with the lowest level
 * number first.
 */
#include "protocol/PriorityQueue.h"

#include <algorithm>
#include <iterator>

namespace korvale {

void PriorityQueue::setLevel(int code, int level) {
    levelOf_[code] = std::clamp(level, 0, lowestLevel);
}

void PriorityQueue::add(PackageIn package) {
    // An unknown command is entered with the default level; a later setLevel() only affects frames
    // added after it.
    const int level = levelOf_.try_emplace(package.code(), defaultLevel).first->second;
    levels_[std::size_t(level)].push_back(std::move(package));
}

std::vector<PackageIn> PriorityQueue::takeBatch(int maxCount) {
    std::vector<PackageIn> batch;
    for (auto& level : levels_)
        while (!level.empty() && std::ssize(batch) < maxCount) {
            batch.push_back(std::move(level.front()));
            level.pop_front();
        }
    // Going upwards moves each frame just once: level 3 has been emptied into 2 before 4 refills
    // it. Risen frames line up behind those already there.
    for (std::size_t n = 0; n + 1 < levels_.size(); ++n) {
        std::ranges::move(levels_[n + 1], std::back_inserter(levels_[n]));
        levels_[n + 1].clear();
    }
    return batch;
}

bool PriorityQueue::empty() const {
    return std::ranges::all_of(levels_, [](const auto& level) { return level.empty(); });
}

void PriorityQueue::clear() {
    levels_ = {};
}

}  // namespace korvale
