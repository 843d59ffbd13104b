#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// Templates of the scrolling notices. Arguments are other players' words: they are escaped and shown in one colour.
class RollNoticeConfig : public TableManager<RollNoticeConfig> {
public:
    void loadNotices(const XmlElement& root);

    std::string getNotice(std::int32_t id, std::span<const std::string> args) const;  // unknown id: empty
    static std::string formatNotice(std::string text, std::span<const std::string> args = {});

    // Notices that the bar repeats by itself.
    const std::vector<std::string>& cycleNotices() const { return cycle_; }
    std::size_t cycleNoticeCount() const { return cycle_.size(); }

private:
    Table<std::int32_t, std::string> notices_;
    std::vector<std::string> cycle_;
};

}  // namespace korvale
