#pragma once

#include "data/tables/GameTables.h"

#include <string>

namespace korvale {

// Passes rows to a manager's reading function: load(&VipConfig::init, "vips", "<vip vipLevel='0'/>").
template <class T>
void load(void (T::*reader)(const XmlElement&), const std::string& list, const std::string& rows) {
    readTable("test.xml", "<root><" + list + ">" + rows + "</" + list + "></root>",
              [&](const XmlElement& root) { T::load(reader, root); });
}

}  // namespace korvale
