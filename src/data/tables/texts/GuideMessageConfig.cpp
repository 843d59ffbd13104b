/*
 * Fills the guide's three tables from one document, grouping the match comments by minute.
 */
#include "data/tables/texts/GuideMessageConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void GuideMessageConfig::loadTable(const XmlElement& root) {
    messages_ = {};
    talks_ = {};
    pointers_ = {};
    fillMap(messages_, &GuideMessageVo::id, root, "items");
    for (GuideFightTalkVo& talk : fillList<GuideFightTalkVo>(root, "items1")) {
        auto* sameMinute = talks_.find(talk.fightTime);
        // The first comment of a minute creates its list: minutes 5, 12, 5 give two lists, of two
        // and one.
        if (!sameMinute) sameMinute = &talks_.put(talk.fightTime, {});
        sameMinute->push_back(std::move(talk));
    }
    fillMap(pointers_, &GuidePointerVo::id, root, "items2");
}

}  // namespace korvale
