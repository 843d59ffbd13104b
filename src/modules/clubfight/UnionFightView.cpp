/*
 * Draws the overview of the battlefields from UnionFightData and reports which one was chosen.
 * Buttons and battlefield types are numbered differently, so the battlefields array translates
 * between them in both directions: from button to type on a tap, and from type to button when the
 * counts are written. refresh() rewrites the counts, the players on the pitch and the mark of the
 * user's own battlefield.
 */
#include "modules/clubfight/UnionFightView.h"

#include "data/club/UnionFightData.h"
#include "data/user/UserData.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// The battlefields, by index of their button.
constexpr std::array battlefields{GameDefine::UNION_FIGHT_SUBSTITUTES, GameDefine::UNION_FIGHT_HUGE,
                                  GameDefine::UNION_FIGHT_MASTER, GameDefine::UNION_FIGHT_STAR};

}  // namespace

UnionFightView::UnionFightView(Skin skin) : BaseView(std::move(skin)) {
    btnRules.setPressScale(1.04f);
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i].setPressScale(1.04f);
        // Sends the type of the battlefield, not the index of the button.
        buttons_[i].clicked.connect(scope_, [this, i] { chosen.emit(battlefields[i]); });
    }
}

void UnionFightView::refresh() {
    const UnionFightData& fight = UnionFightData::instance();
    constexpr std::array counts{"txtMasterCount", "txtHugeStarCount", "txtStarCount"};
    constexpr std::array players{"master", "huge", "star"};
    constexpr float freeAlpha = 0.3f;
    // Covers types 0 to 2, the ones with a count and players in the skin. The names in both arrays
    // must stay in the order of the types.
    for (std::int32_t type = 0; type < std::ssize(counts); ++type) {
        text(fmt::format("mc{}/{}", std::ranges::find(battlefields, type) - battlefields.begin(),
                         counts[std::size_t(type)]))
            .setText(fmt::format("{}/{}", fight.signedCount(type), unionFightPlaces[std::size_t(type)]));
        for (const UnionFightMemberInfo& slot : fight.getSlots(type))
            part(fmt::format("players/{}{}", players[std::size_t(type)], slot.position))
                .setAlpha(slot.isOccupied() ? 1 : freeAlpha);
    }
    // Null if the user has no position, in which case all four marks are hidden.
    const UnionFightMemberInfo* own = fight.findMember(UserData::instance().userInfo.id);
    for (std::size_t i = 0; i < battlefields.size(); ++i) {
        rt::Clip& mark = clip(fmt::format("mcSelf{}", i));
        const bool here = own && own->type == battlefields[i];
        mark.setVisible(here);
        // A hidden mark is stopped, so that it does not animate unseen.
        here ? mark.play() : mark.stop();
    }
}

}  // namespace korvale
