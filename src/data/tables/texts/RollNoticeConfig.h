#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// Templates of the scrolling notices. Arguments may contain text written by players, so they are escaped; they are
// shown in a highlight colour.
class RollNoticeConfig : public TableManager<RollNoticeConfig> {
public:
    void loadNotices(const XmlElement& root);

    std::string getNotice(std::int32_t id, std::span<const std::string> args) const;  // unknown id: empty
    static std::string formatNotice(std::string text, std::span<const std::string> args = {});

    // Notices that the notice bar repeats periodically.
    const std::vector<std::string>& cycleNotices() const { return cycle_; }
    std::size_t cycleNoticeCount() const { return cycle_.size(); }

private:
    Table<std::int32_t, std::string> notices_;
    std::vector<std::string> cycle_;
};

}  // namespace korvale
