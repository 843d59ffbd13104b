/*
 * Declares a page that combines fixed tiles and scrolling lists behind one set of tabs, and
 * reports taps on both through a single signal.
 */
#pragma once

#include "data/club/UnionFightInfo.h"
#include "modules/clubfight/UnionFightTabs.h"
#include "modules/clubfight/UnionFormationItem.h"
#include "ui/list/ScrollList.h"

#include <array>
#include <memory>
#include <vector>

namespace korvale {

// The members' positions on each battlefield.
class UnionFightFormationView final : public BaseView {
public:
    explicit UnionFightFormationView(Skin skin);

    rt::Signal<const UnionFightMemberInfo&> clicked;

    int selectedIndex() const { return selectedIndex_; }
    void setSelectedIndex(int index);
    void refresh() override;

private:
    using Places = ScrollList<UnionFormationItem, UnionFightMemberInfo, &UnionFightMemberInfo::position>;
    struct Place {
        // The item and the button wrap the same clip, so the tile that shows the member is also
        // the tap area.
        explicit Place(rt::Clip& clip) : item(clip), button(clip) {}
        UnionFormationItem item;
        HButton button;
    };

    // Uses no members of the view, so it can run while lists_ is still being initialised.
    static Places listOver(rt::Clip& holder);

    UnionFightTabs tabs_{clip("tab")};
    // The pointers keep a Place at its address while the vector grows.
    std::array<std::vector<std::unique_ptr<Place>>, 2> places_;  // for the masters' and the superstars' battlefields
    std::array<Places, 2> lists_{listOver(clip("mcContent2/mcContent")), listOver(clip("mcContent3/mcContent"))};
    int selectedIndex_ = 0;
};

}  // namespace korvale
