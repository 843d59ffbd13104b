/*
 * Requests the club ranking on each show() and fills the list from the answer, then repeats the
 * player's own club in a separate row if the list contains it.
 */
#include "modules/club/UnionRankView.h"

#include "data/Entries.h"
#include "data/club/UnionData.h"
#include "protocol/Net.h"
#include "ui/util/Medals.h"

#include "club.pb.h"

namespace korvale {

void UnionRankItemView::show(const UnionInfo& club) {
    // rank counts from 0: rank 0 is shown as place 1.
    const std::int32_t place = club.rank + 1;
    // The number is left blank where showMedal() reports that a medal stands for the place.
    text("indexTxt").setText(showMedal(clip("medal"), place) ? "" : std::to_string(place));
    // The background is optional, as this class is used with more than one skin.
    if (auto* stripe = find<rt::DisplayObject>("bg")) stripe->setVisible(club.rank % 2 == 1);
    text("nameTxt").setText(club.name);
    text("leaderTxt").setText(club.createrName);
    text("lvTxt").setText(std::to_string(club.lv()));
    text("expTxt").setText(std::to_string(club.exp));
    icon_.show(club.iconUrl());
}

UnionRankView::UnionRankView(Skin skin) : BaseView(std::move(skin)) {
    own_.setVisible(false);
}

void UnionRankView::show() {
    setVisible(true);
    shown_.end();
    const auto answered = [this](const wire::ClubRankListRspMsg& answer) {
        clubs_.update(readAll<UnionInfo>(answer.clubs()));
        const UnionInfo* club = UnionData::instance().info();
        // -1 covers both a player without a club and a club missing from the ranking; the own row
        // is hidden in either case.
        const int own = club ? clubs_.indexOf(club->id) : -1;
        own_.setVisible(own >= 0);
        if (own >= 0) own_.show(clubs_[own]);
    };
    net().call(shown_, wire::ClubRankListReqMsg(), answered, {.failed = [this](auto&) { clubs_.endLoading(); }});
}

void UnionRankView::hide() {
    shown_.end();
    setVisible(false);
}

}  // namespace korvale
