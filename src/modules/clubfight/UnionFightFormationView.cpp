/*
 * Shows who holds the positions on four battlefields, one page at a time. Battlefields 0 and 1
 * have fixed tiles placed in the skin, while 2 and 3 use scrolling lists. A tab goes through
 * setSelectedIndex, which switches the page and fills it from UnionFightData, and a tap on a tile
 * or row leaves as clicked with its slot.
 */
#include "modules/clubfight/UnionFightFormationView.h"

#include "data/club/UnionFightData.h"

#include <fmt/format.h>

namespace korvale {

UnionFightFormationView::UnionFightFormationView(Skin skin) : BaseView(std::move(skin)) {
    tabs_.clicked.connect(scope_, [this](int index) { setSelectedIndex(index); });
    for (std::size_t type = 0; type < places_.size(); ++type)
        for (std::int32_t i = 0; i < unionFightPlaces[type]; ++i) {
            auto place = std::make_unique<Place>(clip(fmt::format("mcContent{}/mcItem{}", type, i)));
            place->button.clicked.connect(scope_, [this, type, i] {
                // The slot is fetched at the tap instead of being captured, so the signal carries
                // the data of that moment.
                clicked.emit(UnionFightData::instance().getSlots(std::int32_t(type))[std::size_t(i)]);
            });
            places_[type].push_back(std::move(place));
        }
    for (Places& list : lists_) list.clicked.connect(scope_, [this, &list](int index) { clicked.emit(list[index]); });
}

UnionFightFormationView::Places UnionFightFormationView::listOver(rt::Clip& holder) {
    return {holder,
            {.colNum = 5, .padding = 35, .selectable = false},
            [](UnionFormationItem& item, const UnionFightMemberInfo& slot) { item.show(slot); }};
}

// The index must be 0 to 3, since refresh() uses it to choose both the data and the controls.
void UnionFightFormationView::setSelectedIndex(int index) {
    selectedIndex_ = index;
    tabs_.light(index);
    for (int i = 0; i < 4; ++i) part(fmt::format("mcContent{}", i)).setVisible(i == index);
    refresh();
}

void UnionFightFormationView::refresh() {
    const auto& slots = UnionFightData::instance().getSlots(selectedIndex_);
    const auto type = std::size_t(selectedIndex_);
    // Battlefields 2 and 3 map to lists 0 and 1, for example 3 - 2 = 1.
    if (type >= places_.size()) return lists_[type - places_.size()].update(slots);
    // There must be at least as many slots as tiles, in the same order.
    for (std::size_t i = 0; i < places_[type].size(); ++i) places_[type][i]->item.show(slots[i]);
}

}  // namespace korvale
