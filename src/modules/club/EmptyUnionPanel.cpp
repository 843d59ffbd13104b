/*
 * Puts the club list behind tab 0 and the founding page behind tab 1, and goes back to the list at
 * each show().
 */
#include "modules/club/EmptyUnionPanel.h"

#include "modules/club/UnionCreatePanel.h"
#include "modules/club/UnionListPanel.h"

namespace korvale {

EmptyUnionPanel::EmptyUnionPanel(Skin skin) : TabPanel(std::move(skin)) {
    tab().enlargeTabs({1.f, 1.2f});
    setPanel(0, std::make_unique<UnionListPanel>(clip("unionList")));
    setPanel(1, std::make_unique<UnionCreatePanel>(clip("createUnion")));
    // Needs a panel set for each tab, as the pointer is used unchecked.
    for (int i = 0; i < tab().tabCount(); ++i) getPanel(i)->removeFromParent();
}

void EmptyUnionPanel::show() {
    setVisible(true);
    selectTab(0);
}

}  // namespace korvale
