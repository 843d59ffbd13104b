/*
 * Shows one group's team photo at a time with its chosen footballer and awards, and sends joins
 * and award claims to GatherModel. The arrows and a click on a club go through turn(), which moves
 * the club list and calls showGroup(); scrolling that list calls showGroup() directly, and a page
 * already shown is ignored. showGroup() swaps the two photos and fills the card, the progress bar
 * and the award list. Notifications about groups and new players lead to refresh(), which redraws
 * the same page. Joins and claims share isRequesting_, so one waits for the other.
 */
#include "data/collection/GatherModel.h"
#include "data/tables/squad/ManualConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyTarget.h"
#include "modules/gather/GatherGetView.h"
#include "modules/gather/TeamPhoto.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/control/FillBar.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/list/HDisplayObjectList.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/Motions.h"
#include "ui/util/SystemOpenUtil.h"

#include <algorithm>
#include <array>
#include <memory>

namespace korvale {
namespace {

constexpr std::int32_t firstShown = 9909;  // id of the group shown at the first visit
constexpr float photoWidth = 844;
constexpr double slideTime = 0.25;

// An award of a group, with the player's progress.
struct GatherProgressInfo {
    // Position in the group's award table, which is also what takeAward() sends. Awards without
    // goods are skipped, so it can differ from the position in the list.
    std::int32_t number = 0;
    GoodsInfo data;
    // `count` is how many footballers have joined the photo, `pro` how many the award asks for.
    std::int32_t count = 0, pro = 0;
    bool claimed = false;
};

std::vector<GatherProgressInfo> awardsOf(const ManualVo& group) {
    const wire::ManualMsg& state = GatherModel::instance().getManual(group.id);
    // The last index in the state marks how far the awards are claimed: with 1, awards 0 and 1
    // count as claimed and 2 is open. Without any index, -1 leaves them all open.
    const std::int32_t last = state.index().empty() ? -1 : *state.index().rbegin();
    std::vector<GatherProgressInfo> awards;
    for (std::size_t i = 0; i < group.award.size(); ++i) {
        if (group.award[i].empty()) continue;
        // Only the first goods of an award are shown. The threshold below is read at the same i,
        // so `finish` must be at least as long as `award`.
        const ConsumeVo& goods = group.award[i].front();
        awards.push_back({.number = std::int32_t(i),
                          .data = GoodsInfo(goods.id, std::uint32_t(goods.count)),
                          .count = state.player_id_size(),
                          .pro = group.finish[i],
                          .claimed = last >= std::int32_t(i)});
    }
    return awards;
}

// The button of a club in the row below the photo.
class TeamItem final : public BaseView {
public:
    // Keeps a reference to the group, which must therefore outlive the item. onOpen() passes an
    // element of the table's own vector, not a temporary.
    explicit TeamItem(const ManualVo& group) : BaseView("assets.teamIcon"), group_(group) {
        icon_.show(UserInfo::getIconUrl(group.icon));
        refresh();
        GatherNotifier::e().onUpdateManuals.connect(scope_, [this] { refresh(); });
        TeamNotifier::e().onAddPlayer.connect(scope_, [this](const auto&) { refresh(); });
    }

    void refresh() override { part("tagTeam").setVisible(GatherModel::instance().hasTip(group_)); }

private:
    const ManualVo& group_;
    PictureSlot icon_{picture("icon")};
};

class GetherRewardCell final : public BaseView {
public:
    GetherRewardCell() : BaseView("assets.gether.RewardCell") { cell_.placeIn(clip("cell")); }

    void show(const GatherProgressInfo& award) {
        CellLook look = plainAwardLook(award.data);
        // The progress takes the place of the name, such as "3/ 5" for three footballers out of
        // five.
        look.name = fmt::format("{}/ {}", award.count, award.pro);
        if (award.claimed) look.mark = CellMark::Taken;
        cell_.show(look);
    }

private:
    ItemCell cell_;
};

// The screen of the team photos. Footballers whom the player has signed can be added to their club's photo.
class GatherControl final : public FullScreenModuleControl {
public:
    explicit GatherControl(ModuleSetup setup);

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override;

    // The photo in front. A reference taken before showGroup() flips front_ goes on meaning the
    // old photo.
    TeamPhoto& photo() { return photos_[front_]; }
    // Valid only once a page is shown; page_ is -1 until then, which would index far outside the
    // vector.
    const ManualVo& group() const { return groups_[std::size_t(page_)]; }
    void turn(int by);
    void showGroup(int page);
    void refresh() override;
    void showChosen();
    void showProgress();
    void tap(std::size_t seat);
    void takeAward();

    const std::vector<ManualVo>& groups_ = ManualConfig::instance().manuals();
    int page_ = -1;
    // Set while a join or a claim is on its way, and cleared by the answer whatever its outcome.
    bool isRequesting_ = false;
    std::optional<GatherProgressInfo> next_;  // the award at the end of the progress bar
    std::array<TeamPhoto, 2> photos_;         // the visible one, and one that slides in
    std::size_t front_ = 0;
    GetherCollectCell card_{clip("portrait/card")};
    ItemCell reward_;
    HDisplayObjectList teams_{clip("teamList"), {1008, 80}};
    ScrollList<GetherRewardCell, GatherProgressInfo, &GatherProgressInfo::number> awards_{
        clip("awardList"),
        {.selectable = false, .showScrollBar = false},
        [](GetherRewardCell& row, const GatherProgressInfo& award) { row.show(award); }};
    HButton lastBtn_{clip("btnTeamLast")}, nextBtn_{clip("btnTeamNext")}, getBtn_{clip("btnGet")},
        rewardBtn_{clip("reward")}, moreBtn_{clip("dropDown")};
    std::optional<GatherGetView> ways_;
    FillBar bar_{part("pro")};
    rt::Scope sliding_, pulsing_;
};

GatherControl::GatherControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
    reward_.placeIn(clip("reward/cell/hopping"));
    for (TeamPhoto& photo : photos_) {
        photo.placeIn(clip("photo"));
        photo.tapped.connect(scope_, [this](std::size_t seat) { tap(seat); });
        // `by` is a change, not a total, so it is added to the photo's present height. The lambda
        // refers to an element of photos_, which must stay where it is.
        clip("photo").extraHeightChanged.connect(scope_, [&photo](float by) { photo.fill(photo.height() + by); });
    }
    CounterManager::instance().bindBadge(Badge::Gahter_Last, part("tagLast"));
    CounterManager::instance().bindBadge(Badge::Gahter_Next, part("tagNext"));

    teams_.look = {.pageSize = 9, .padding = 32, .minScale = 1, .minBrightness = 0.5f, .showPageDots = false};
    // A click on the club already shown gives a difference of 0, which turn() ignores.
    teams_.clickItem.connect(scope_, [this](int page) { turn(page - page_); });
    teams_.changeItem.connect(scope_, [this] { showGroup(teams_.centerIndex()); });
    lastBtn_.clicked.connect(scope_, [this] { turn(-1); });
    nextBtn_.clicked.connect(scope_, [this] { turn(1); });
    awards_.clicked.connect(scope_, [this](int i) { ItemTips::show(awards_[i].data.srcID, int(awards_[i].data.num)); });
    awards_.layoutChanged.connect(scope_, [this] { moreBtn_.setVisible(!awards_.isAtEnd()); });
    moreBtn_.clicked.connect(scope_, [this] { awards_.scrollToIndex(2, true); });
    rewardBtn_.clicked.connect(scope_, [this] { takeAward(); });
    getBtn_.clicked.connect(scope_, [this] {
        // Built at the first press and then reused; show() fills it for the chosen footballer each
        // time.
        if (!ways_)
            ways_.emplace([](const PlayerWayVo::Place& place) {
                // A place with a club id leads to that club in the copy module. Without one, its
                // function id decides which module opens.
                if (place.clubId)
                    ModuleManager::instance().leaveWith(ModuleIds::GetherModule, ModuleIds::CopyModule,
                                                        CopyTarget::club(place.clubId));
                else
                    SystemOpenUtil::openModule(place.functionId, ModuleIds::GetherModule);
            });
        const std::size_t seat = photo().chosen();
        if (seat < photo().players().size())
            ways_->show(*photo().players()[seat], photo().stateOf(seat) == TeamPhoto::State::Joined);
    });
}

void GatherControl::onOpen() {
    GatherNotifier::e().onUpdateManuals.connect(openScope_, [this] { refresh(); });
    TeamNotifier::e().onAddPlayer.connect(openScope_, [this](const auto&) { refresh(); });
    if (groups_.empty()) return;
    // Read before showGroup(), which brings the other photo to the front, one that knows nothing
    // of this selection.
    const std::size_t seat = photo().chosen();  // keeps the selected player
    int page = page_;
    if (page < 0) {
        const auto first = std::ranges::find(groups_, firstShown, &ManualVo::id);
        page = first == groups_.end() ? 0 : int(first - groups_.begin());
    }
    teams_.show(int(groups_.size()),
                [this](int i) { return cardOf(std::make_shared<TeamItem>(groups_[std::size_t(i)])); });
    teams_.centerOnIndex(page, false);
    // Makes showGroup() draw the page even if it was the last one shown, and without a slide,
    // since there is no page before it.
    page_ = -1;
    showGroup(page);
    photo().choose(seat);
    // showGroup() has already drawn the card, but for the photo's own selection, so it is drawn
    // again for the restored seat.
    showChosen();
    triggerGuide(GuideTrigger::Collection, content());
}

void GatherControl::turn(int by) {
    const int page = page_ + by;
    // Stops at both ends instead of wrapping round: with 10 groups, a step of 1 from page 9 gives
    // 10 and does nothing.
    if (by == 0 || page < 0 || page >= int(groups_.size())) return;
    teams_.centerOnIndex(page);
    showGroup(page);
}

// Slides the photo out, and the next one in from the other side.
void GatherControl::showGroup(int page) {
    if (page < 0 || page == page_) return;
    const int before = std::exchange(page_, page);
    // Going from page 2 to 3, the new photo starts at 844 and moves to 0 while the old one moves
    // to -844. Going back, the signs are reversed. The first page has no predecessor and appears
    // in place.
    const float from = before < 0 ? 0 : page > before ? photoWidth : -photoWidth;
    TeamPhoto& old = photo();
    front_ = 1 - front_;
    old.setVisible(before >= 0);
    // A slide may still be running. Both photos are put in their starting places and its tweens
    // ended before new ones act on the same X.
    old.setPosition(0, 0);
    photo().setVisible(true);
    photo().setPosition(from, 0);
    photo().show(group());
    sliding_.end();
    if (from != 0) {
        const rt::TweenOptions smooth{.ease = rt::Ease::QuadInOut};
        rt::tweens().to(sliding_, old.content(), slideTime, {{rt::Property::X, -from}}, smooth);
        rt::tweens().to(sliding_, photo().content(), slideTime, {{rt::Property::X, 0}}, smooth);
    }
    // Stored before the recheck, so that the badges are worked out with the new page in the model.
    GatherModel::instance().index = page;
    CounterManager::instance().recheckTag(Badge::Gahter);
    text("txtClubName").setText(group().name);
    text("txtClubName1").setText(group().name1);
    showChosen();
    showProgress();
    awards_.scrollToIndex(0);
}

void GatherControl::refresh() {
    if (page_ < 0) return;
    photo().refresh();
    showChosen();
    showProgress();
}

void GatherControl::showChosen() {
    const std::size_t seat = photo().chosen();
    // Without a valid selection the card keeps what it showed before.
    if (seat >= photo().players().size()) return;
    const PlayerConfigInfo& player = *photo().players()[seat];
    // The card is drawn as joined whatever the real state, which appears only in the text after
    // the name.
    card_.show(player, TeamPhoto::State::Joined);
    clip("portrait/MaxQuality2").setVisible(player.famous > 0);
    clip("portrait/MaxQuality2").gotoAndStop(player.famous);
    text("txtPlayerName")
        .setText(player.name + (photo().stateOf(seat) == TeamPhoto::State::Joined ? "(已激活)" : "(未激活)"));
    for (const Attr attribute : allAttributes)
        text(fmt::format("txt{}", attributeKey(attribute))).setText(fmt::format("{:.0f}", player.property[attribute]));
}

void GatherControl::showProgress() {
    std::vector<GatherProgressInfo> awards = awardsOf(group());
    next_.reset();
    rewardBtn_.setVisible(!awards.empty());
    if (!awards.empty()) {
        const auto open = std::ranges::find(awards, false, &GatherProgressInfo::claimed);
        // The first unclaimed award, or the last one when all are claimed. With thresholds 3, 5
        // and 8, the first award claimed and 4 joined, this is the second: the bar stands at 4/5
        // and the award is not ready until a fifth joins.
        next_ = open == awards.end() ? awards.back() : *open;
        const bool ready = !next_->claimed && next_->count >= next_->pro;
        CellLook look = plainAwardLook(next_->data);
        look.count = 1;  // the number is shown in the list
        if (next_->claimed) look.mark = CellMark::Taken;
        reward_.show(look);
        part("reward/tagAward").setVisible(ready);
        part("reward/light").setVisible(ready);
        rt::Clip& hop = clip("reward/cell");
        ready ? hop.play() : hop.gotoAndStop(1);
        text("txtCurPro").setText(std::to_string(next_->count));
        text("txtPro").setText(std::to_string(next_->pro));
        // The lower bound of 1 avoids a division by zero for an award without a threshold.
        bar_.show(double(next_->count) / std::max(1, next_->pro));
    }
    // Comes after the search for next_, which relies on the table's order.
    std::ranges::reverse(awards);  // greatest award first
    awards_.update(std::move(awards));
}

void GatherControl::tap(std::size_t seat) {
    playClickSound();
    if (photo().stateOf(seat) == TeamPhoto::State::CanJoin) {
        photo().choose(seat);
        showChosen();
        // The footballer is selected even while a request is pending, but no second request is
        // sent. The answer only frees the flag; the redrawing is left to refresh().
        if (std::exchange(isRequesting_, true)) return;
        GatherModel::instance().activate(group().id, photo().players()[seat]->configId,
                                         rt::bound(scope_, [this](Outcome) { isRequesting_ = false; }));
        return;
    }
    if (seat == photo().chosen()) return;
    photo().choose(seat);
    showChosen();
    // Draws the eye to the button that tells how to get the footballer just chosen.
    yoyo(pulsing_, getBtn_.content(), {.property = rt::Property::Alpha, .there = 0.6, .time = 0.15});
}

void GatherControl::takeAward() {
    // The same tip covers a group without awards, an award already claimed and too few
    // footballers.
    if (!next_ || next_->claimed || next_->count < next_->pro) return SimpleTips::showTips("你未达到领取进度");
    if (std::exchange(isRequesting_, true)) return;
    GatherModel::instance().takeAward(group().id, next_->number,
                                      rt::bound(scope_, [this](Outcome) { isRequesting_ = false; }));
}

const ModuleClass<GatherControl> gather("GatherControl");

}  // namespace
}  // namespace korvale
