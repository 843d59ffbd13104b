/*
 * Lists clubs, searches them by name and sends or withdraws applications. show() loads the general
 * list into all_, while clubs_ holds what is on screen: either all_ or the result of a search.
 * clear() goes back to all_ without asking the server again. Each kind of request has its own
 * scope, so a new load or search ends the one before it, and an answered application is entered in
 * both lists.
 */
#include "modules/club/UnionListPanel.h"

#include "data/Entries.h"
#include "data/club/UnionRules.h"
#include "protocol/Net.h"
#include "runtime/text/TextInput.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"

#include "club.pb.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// Requested as the index range 0 to 99, both ends included.
constexpr std::int32_t clubsAtOnce = 100;

bool hasRoom(const UnionInfo& club) {
    return club.nowMemberNum < club.maxMemberNum;
}

}  // namespace

UnionListItemView::UnionListItemView() : BaseView("assets.union.UnionListItemSkin") {}

void UnionListItemView::show(const UnionInfo& club) {
    text("lvTxt").setText(std::to_string(club.lv()));
    text("nameTxt").setText(club.name);
    text("leaderTxt").setText(club.createrName);
    text("countTxt").setText(fmt::format("{}/ {}", club.nowMemberNum, club.maxMemberNum));
    apply.setVisible(!club.isApply);
    cancel.setVisible(club.isApply);
    // Only one of the two buttons is visible, but a full club makes both unusable, so withdrawing
    // is blocked as well as applying.
    apply.setUsable(hasRoom(club));
    cancel.setUsable(hasRoom(club));
    icon_.show(club.iconUrl());
}

UnionListPanel::UnionListPanel(Skin skin)
    : IPanel(std::move(skin)),
      clubs_(
          clip("listHolder"), {.colNum = 5, .selectable = false}, [this] { return makeRow(); },
          [this](UnionListItemView& row, const UnionInfo& club) {
              row.show(club);
              // Recommends the first club that isn't full.
              const auto best = std::ranges::find_if(clubs_.data(), hasRoom);
              row.apply.setRecommended(best != clubs_.data().end() && best->id == club.id);
          }) {
    name_.setMaxLength(UnionRules::maxNameLength);
    searchBtn_.clicked.connect(scope_, [this] { search(); });
    clearBtn_.clicked.connect(scope_, [this] { clear(); });
    name_.submitted.connect(scope_, [this] { search(); });
}

std::unique_ptr<UnionListItemView> UnionListPanel::makeRow() {
    auto row = std::make_unique<UnionListItemView>();
    // The club is looked up at the click, not when the row is made, because a row can be given
    // other data later. One handler serves both buttons, since apply() takes the direction from
    // isApply.
    const auto ask = [this, row = row.get()] { apply(clubs_[clubs_.indexOf(*row)]); };
    row->apply.clicked.connect(scope_, ask);
    row->cancel.clicked.connect(scope_, ask);
    return row;
}

void UnionListPanel::show() {
    name_.setText("");
    // Ends a pending search too; its late answer would otherwise replace the full list.
    searching_.end();
    loading_.end();
    wire::ClubApplyListReqMsg request;
    request.set_start_index(0);
    request.set_end_index(clubsAtOnce - 1);
    const auto answered = [this](const wire::ClubApplyListRspMsg& answer) {
        // Stored even if the player has typed a name meanwhile, so that clear() finds it. The rows
        // are replaced only while the field is blank, which keeps a search result on screen.
        all_ = readAll<UnionInfo>(answer.clubs());
        if (TextUtil::trim(name_.text()).empty()) clubs_.setData(all_);
    };
    net().call(loading_, request, answered, {.failed = [this](auto&) { clubs_.endLoading(); }});
}

void UnionListPanel::search() {
    const std::string name = TextUtil::trim(name_.text());
    if (name.empty()) return SimpleTips::showTips("搜索的名字不能为空");
    // Only the latest search may answer; an earlier one arriving late would show clubs for the
    // wrong name.
    searching_.end();
    wire::ClubFindReqMsg request;
    request.set_name(name);
    net().call(searching_, request, [this](const wire::ClubFindRspMsg& answer) {
        clubs_.setData(readAll<UnionInfo>(answer.clubs()));
        if (clubs_.count() == 0) SimpleTips::showTips("未找到相关联盟");
    });
}

void UnionListPanel::clear() {
    searching_.end();
    name_.setText("");
    clubs_.setData(all_);
}

void UnionListPanel::apply(const UnionInfo& club) {
    if (!hasRoom(club)) return SimpleTips::showTips("联盟成员已满,请选择其他联盟!");
    wire::ClubApplyReqMsg request;
    request.set_club_id(club.id);
    request.set_action_type(club.isApply ? UnionRules::Withdraw : UnionRules::Apply);
    // The id and the new state are copied, because club refers to an entry of the list, which may
    // be replaced before the answer comes.
    const auto answered = [this, id = club.id, applied = !club.isApply](const wire::ClubApplyRspMsg&) {
        // Either list may lack the club: a search can find one that isn't among the first 100, and
        // a new search can remove it from the screen. Each is therefore looked up by id and
        // skipped if absent.
        if (const auto known = std::ranges::find(all_, id, &UnionInfo::id); known != all_.end())
            known->isApply = applied;
        if (const int index = clubs_.indexOf(id); index >= 0) {
            UnionInfo changed = clubs_[index];
            changed.isApply = applied;
            clubs_.setEntry(std::move(changed));
        }
    };
    const auto failed = [this](const CallFailure& failure) {
        // Without an answer it is unknown whether the server acted, so the list is loaded afresh,
        // which also empties the search field. Other failures leave the list as it is.
        if (failure.kind == CallFailure::Kind::NoAnswer) show();
    };
    net().call(scope_, request, answered, {.failed = failed});
}

}  // namespace korvale
