/*
 * Fills the club hall from UnionData and keeps it current while it is on screen. The constructor
 * wires buttons and row clicks once, on scope_; show() connects the notifier's signals on shown_,
 * and hide() ends that scope again. Each of those signals leads to refresh(), which redraws the
 * whole page rather than the part that changed. Leaving and dissolving differ only in their
 * question: both go through askToLeave() to the same leave() call.
 */
#include "modules/club/UnionHallView.h"

#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/badges/CounterManager.h"
#include "data/club/UnionData.h"
#include "data/tables/league/ClubConfig.h"
#include "data/user/UserData.h"
#include "runtime/motion/Tweens.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr double unrollTime = 0.3;

}  // namespace

void UnionMemberView::show(const UnionMemberInfo& member, ListRowState place) {
    text("txtName").setText(member.name);
    const bool own = member.id == UserData::instance().userInfo.id;
    text("txtName").setTextColour(own ? themeColour("hi") : themeColour("text"));
    text("txtJob").setText(member.jobName());
    text("txtContribution").setText(std::to_string(member.contribution));
    text("txtFight").setText(std::to_string(member.fight));
    text("txtLogin").setText(timeAgoText(member.lastLogin));
    part("bg").setVisible(place.index % 2 == 1);
    icon_.show(member.iconUrl());
}

UnionHallView::UnionHallView(Skin skin) : BaseView(std::move(skin)) {
    CounterManager::instance().bindBadge(Badge::UNION_APPLY_JION, part("applyTag"));
    btnApply_.clicked.connect(scope_, [this] { applications_.open(); });
    btnLog_.clicked.connect(scope_, [this] { log_.open(); });
    btnEditDesc_.clicked.connect(scope_, [this] { manifesto_.open(); });
    btnExit_.clicked.connect(scope_, [this] { askToLeave("确定要退出联盟？", "退 出"); });
    // A button set unusable can still deliver its click, so the handler tests usable() itself and
    // explains the condition instead of asking.
    manifesto_.dissolve.clicked.connect(scope_, [this] {
        if (!manifesto_.dissolve.usable()) return SimpleTips::showTips("开除其它所有成员后，会长才能解散联盟");
        askToLeave("确定要解散联盟？", "解 散");
    });
    // A click on the player's own row does nothing, so the menu is only opened for other members.
    members_.clicked.connect(scope_, [this](int index) {
        if (members_[index].id != UserData::instance().userInfo.id) menu_.openFor(members_[index].id);
    });
}

void UnionHallView::show() {
    // Must be tested before setVisible(true): the pennant unrolls only when the page was hidden,
    // while a repeated show() just reconnects and refreshes.
    if (!visible()) unroll();
    setVisible(true);
    // Without this, a second show() without hide() between would connect every handler twice.
    shown_.end();
    UnionNotifier& notifier = UnionNotifier::e();
    for (auto* changed : {&notifier.onGetMemberList, &notifier.onUnionDescChange})
        changed->connect(shown_, [this] { refresh(); });
    for (auto* changed : {&notifier.onAddMember, &notifier.onDelMember, &notifier.onMemberJobChange})
        changed->connect(shown_, [this](const UnionMemberInfo&) { refresh(); });
    notifier.onUnionExpAdd.connect(shown_, [this](std::int32_t) { refresh(); });
    refresh();
}

void UnionHallView::hide() {
    shown_.end();
    setVisible(false);
}

void UnionHallView::refresh() {
    const UnionDetailInfo* club = UnionData::instance().info();
    // Without a club the page keeps whatever it showed last.
    if (!club) return;
    // A leader alone (count 1) can dissolve the club; with 2 members the button turns unusable.
    manifesto_.dissolve.setUsable(club->memberCount() <= 1);
    icon_.show(club->iconUrl());
    text("cloth/txtName").setText(club->name);
    text("cloth/txtLv").setText(fmt::format("等级 {}", club->lv()));
    showExp(club->exp);
    text("cloth/txtRank").setText(std::to_string(club->rank));
    text("cloth/txtCount").setText(fmt::format("{}/ {}", club->memberCount(), club->maxMemberNum));
    text("cloth/txtVice")
        .setText(fmt::format("{}/{}", club->count(UnionMemberInfo::JOB_Deputy_Leader), UnionRules::maxDeputies));
    text("cloth/txtChairman").setText(club->leaderName());
    text("cloth/txtId").setText(fmt::format("ID {}", club->id));
    text("cloth/txtDesc").setText(club->desc);
    members_.update(club->members());
    // self may be null, and then both buttons are hidden. The leader gets the edit button but no
    // exit button, and dissolves the club through the manifesto panel instead.
    const UnionMemberInfo* self = UnionData::instance().self();
    btnEditDesc_.setVisible(self && self->job == UnionMemberInfo::JOB_Leader);
    btnExit_.setVisible(self && self->job != UnionMemberInfo::JOB_Leader);
}

void UnionHallView::showExp(std::int32_t exp) {
    const auto [start, next] = ClubConfig::instance().getLevelExpRange(exp);
    // An empty range means there is no next level. Testing it first also keeps next - start from
    // being a zero divisor below. With a range of 200 to 300, 250 points show as "50/ 100" and
    // fill half the bar.
    const bool top = next <= start;
    text("cloth/txtExp").setText(top ? "最大" : fmt::format("{}/ {}", exp - start, next - start));
    exp_.show(top ? 1 : double(exp - start) / (next - start));
}

void UnionHallView::unroll() {
    // Cleared before measuring, so that a rectangle left by an unfinished unroll isn't in force
    // while the size is read.
    cloth_.setScrollRect({});
    const rt::Point size{cloth_.width(), cloth_.height()};
    const auto show = [this, size] { cloth_.setScrollRect(rt::Rect{0, 0, size.x, size.y * unrolled_}); };
    unrolled_ = 0;
    // Applies fraction 0 at once, so the full pennant isn't seen before the first step of the
    // tween.
    show();
    rt::tweens().to(scope_, &unrolled_, unrollTime, {{unrolled_, 1}},
                    {.onStep = show, .onEnd = [this] { cloth_.setScrollRect({}); }});
}

// The callback gets the index of the button in buttonLabels: 0 cancels, 1 confirms. Any other
// outcome than 1 leaves the membership as it is.
void UnionHallView::askToLeave(const char* question, const char* yes) {
    MsgBox::showMsgBox(shown_, {.message = question, .buttonLabels = {"取 消", yes}}, [](int button) {
        if (button == 1) UnionData::instance().leave();
    });
}

}  // namespace korvale
