/*
 * Runs the friends screen: one list serves three tabs, and the texts and meaning of its buttons
 * change with the tab. openPage() sets a tab up and empties the list; refresh() then fills it,
 * from FriendData for friends and applications or from found_ for a search. Notifications from
 * FriendNotifier lead back to refresh(), so the actions on gifts and applications redraw nothing
 * themselves. Searches and recommendations go to the server directly and share request_ and
 * found_. Clicks end in forOne() for a row or forAll() for the whole list, and both read tab_ to
 * decide what the button does.
 */
#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/badges/CounterManager.h"
#include "data/social/FriendData.h"
#include "data/user/UserInfo.h"
#include "protocol/Net.h"
#include "runtime/text/TextInput.h"
#include "ui/control/ClickSound.h"
#include "ui/control/TabBar.h"
#include "ui/image/UserPortrait.h"
#include "ui/list/ScrollList.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"

#include "social.pb.h"

#include <fmt/format.h>

#include <array>
#include <optional>
#include <vector>

namespace korvale {
namespace {

// Texts of a tab's buttons: `quiet` and `main` apply to the whole list, `first` and `second` to a row. An empty text
// hides the button.
struct Page {
    const char *quiet, *main, *first, *second, *empty, *advice;
};
// Indexed by Tab, so the entries must keep the order of the enum. The third one, for Search, has
// no `quiet` and no `first`, which leaves one button for the list and one for the row.
constexpr Page pages[] = {
    {"一键赠送", "一键领取", "赠 送", "领 取", "还没有好友", "去认识几位经理吧"},
    {"全部拒绝", "全部同意", "拒 绝", "同 意", "没有新的好友申请", ""},
    {"", "推荐好友", "", "加为好友", "没有找到这位经理", "换个名字试试"},
};
// The values also index isRefused_, which has room for the first two only, so the tabs loaded
// through FriendData must stay in front of Search.
enum Tab { Friends, Applications, Search };

// A manager on his seat, with the buttons for him.
class FriendRow final : public BaseView {
public:
    FriendRow() : BaseView("com.app.friend.item") {
        portrait.setHitArea(rt::Rect{0, 0, 200, 200});
        portrait.setInteractive(true);
    }

    // Rows can be filled again for another person or tab, so everything a former entry may have
    // changed is set anew here: visibility, label, position and enabled state.
    void show(const wire::BuddyInfo& buddy, Tab tab) {
        text("tfName").setText(buddy.name());
        text("tfLevel").setText(fmt::format("LV {}", buddy.level()));
        text("tfFight").setText(std::to_string(buddy.capacity()));
        face_.show(userIcon(buddy.icon()));
        for (const auto& [button, label] : {std::pair(&first, pages[tab].first), {&second, pages[tab].second}}) {
            button->setVisible(*label != 0);
            button->setLabel(label);
        }
        // A single button is centred.
        second.setPosition(*pages[tab].first != 0 ? secondX_ : (first.x() + secondX_) / 2, second.y());
        // Among friends, a button goes dead once its gift is sent or accepted. Applications keep
        // both buttons enabled.
        first.setEnabled(tab != Friends || !buddy.is_send());
        const bool known = tab == Search && FriendData::instance().isFriend(buddy.buddy_id());
        second.setEnabled(!known && (tab != Friends || !buddy.is_accept()));
        // Must follow the loop above, which would otherwise overwrite this label with the one of
        // the page.
        if (known) second.setLabel("已是好友");
    }

    HButton first{clip("btnFirst")}, second{clip("btnSecond")};
    rt::Container& portrait = clip("face");

private:
    UserPortrait face_{picture("face/icon"), picture("face/badge")};
    // The designed place of the second button. It is declared after `second` because members are
    // initialised in that order, and show() moves the button later.
    const float secondX_ = second.x();
};

// The friends screen: friends with their gifts of energy, applications, and a search for managers.
class FriendControl final : public FullScreenModuleControl {
public:
    explicit FriendControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        CounterManager::instance().bindBadge(Badge::FRIEND_ENERGY, part("friendListTag"));
        CounterManager::instance().bindBadge(Badge::FRIEND_APPLY, part("friendApplyTag"));
        tabs_.enlargeTabs({1.5f, 1.5f});
        tabs_.changed.connect(scope_, [this](int tab) { openPage(Tab(tab)); });
        btnQuiet_.clicked.connect(scope_, [this] { forAll(false); });
        btnMain_.clicked.connect(scope_, [this] { forAll(true); });
        btnSearch_.clicked.connect(scope_, [this] { search(); });
        name_.submitted.connect(scope_, [this] { search(); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        FriendNotifier& notifier = FriendNotifier::e();
        // These signals carry no value that is used here; the pushed ones below pass a number,
        // which is ignored. Both kinds simply redraw from FriendData.
        for (auto* changed : {&notifier.onGetFriendList, &notifier.onGetFriendApplyList, &notifier.onHandleFriendApply,
                              &notifier.onGiveFriendEnergy, &notifier.onTakeFriendEnergy})
            changed->connect(openScope_, [this] { refresh(); });
        for (auto* pushed : {&notifier.onAddFriendPush, &notifier.onDelFriendPush, &notifier.onOtherUserApplyFriendPush,
                             &notifier.onFriendGiveSelfEnergyPush, &notifier.onFriendOnlinePush})
            pushed->connect(openScope_, [this](std::int32_t) { refresh(); });
        // Cleared before the requests go out, so that a refusal from an earlier opening does not
        // count as an answer to the new ones.
        isRefused_ = {};
        // Makes the callback for one list. A refusal is remembered because FriendData may then
        // still not know the list, and refresh() would wait for it forever.
        const auto loaded = [this](Tab tab) {
            return rt::bound(openScope_, [this, tab](Outcome outcome) {
                MsgBox::showRefusal(outcome);
                isRefused_[tab] = outcome.isRefusal();
                refresh();
            });
        };
        FriendData::instance().requestFriendList(loaded(Friends));
        FriendData::instance().requestApplyList(loaded(Applications));
        tabs_.select(Friends);
    }

    void openPage(Tab tab) {
        tab_ = tab;
        const Page& page = pages[tab];
        btnQuiet_.setVisible(*page.quiet != 0);
        btnQuiet_.setLabel(page.quiet);
        btnMain_.setLabel(page.main);
        part("search").setVisible(tab == Search);
        text("listHolder/empty/txt").setText(page.empty);
        text("listHolder/empty/noteTxt").setText(page.advice);
        people_.clean();
        // Dropped before refresh(), which would otherwise bring back the people of the previous
        // search.
        found_.reset();
        refresh();
        if (tab != Search) return;
        name_.setText("");
        recommend();
    }

    void refresh() override {
        const FriendData& friends = FriendData::instance();
        text("tfCurrent").setText(fmt::format("{}/{}", friends.friends().size(), FriendData::maxFriends));
        // A list is handed over only when it is known or was refused. Before that, an empty vector
        // would pass for "no friends" while the answer is still on its way.
        if (tab_ == Friends && (friends.knowsFriends() || isRefused_[Friends])) people_.update(friends.friends());
        if (tab_ == Applications && (friends.knowsApplys() || isRefused_[Applications]))
            people_.update(friends.applys());
        if (tab_ == Search && found_) people_.update(*found_);
        showFreeSeats();
        // On the Search tab the main button stays usable, as it fetches recommendations; the quiet
        // one is hidden there, so its state does not matter.
        const bool isAsked = !friends.applys().empty();
        btnQuiet_.setUsable(tab_ == Friends ? !friends.energyToSendIds().empty() : isAsked);
        btnMain_.setUsable(tab_ == Friends ? !friends.energyToTakeIds().empty() : isAsked || tab_ == Search);
    }

    // Shows the rest of the first row as free seats.
    void showFreeSeats() {
        const int taken = people_.count();
        // With 3 people, seats 3 and 4 are shown; with 5 or more, none. An empty list shows no
        // seats either.
        for (int i = 0; i < columns; ++i) part(fmt::format("seats/seat{}", i)).setVisible(taken > 0 && i >= taken);
    }

    // `main` tells the two list buttons apart: true takes gifts or accepts applications, false
    // gives gifts or rejects applications. On the Search tab it is not looked at.
    void forAll(bool main) {
        FriendData& friends = FriendData::instance();
        if (tab_ == Search) return recommend();
        if (tab_ == Applications) {
            if (!friends.applys().empty()) friends.handleApply(FriendData::everybody, main);
            return;
        }
        UsageNotifier::e().onEvent.emit(
            main ? AnalyticsEventId::FRIEND_STRENGTH_GET_ALL : AnalyticsEventId::FRIEND_STRENGTH_GIVE_ALL, "");
        // A copy of the ids, so the list passed on does not depend on FriendData staying unchanged
        // during the call.
        const std::vector<std::int32_t> ids = main ? friends.energyToTakeIds() : friends.energyToSendIds();
        if (ids.empty()) return SimpleTips::showTips(main ? "没有可领取的体力" : "没有可赠送的体力");
        main ? friends.acceptEnergy(ids) : friends.sendEnergy(ids);
    }

    // `second` has the meaning of `main` in forAll(): true takes the gift or accepts the
    // application. Searching has a single visible row button, so the flag is not needed there.
    void forOne(std::int32_t id, bool second) {
        FriendData& friends = FriendData::instance();
        if (tab_ == Search) return friends.addFriend(id);
        if (tab_ == Applications) return friends.handleApply(id, second);
        UsageNotifier::e().onEvent.emit(
            second ? AnalyticsEventId::FRIEND_STRENGTH_GET : AnalyticsEventId::FRIEND_STRENGTH_GIVE, "");
        second ? friends.acceptEnergy({id}) : friends.sendEnergy({id});
    }

    void recommend() {
        // Ends a running search or recommendation, so that its late answer cannot replace the
        // newer one. search() does the same with the same scope.
        request_.end();
        net().call(
            request_, wire::BuddyRecommendReqMsg(),
            [this](const wire::BuddyRecommendRspMsg& answer) {
                showFound({answer.buddy_info().begin(), answer.buddy_info().end()});
            },
            failed_);
    }
    void search() {
        const std::string name = TextUtil::trim(name_.text());
        // Returns before the running request is ended, so an empty name leaves recommendations
        // that are still loading untouched.
        if (name.empty()) return SimpleTips::showTips("搜索名字不能为空");
        request_.end();
        wire::BuddyFindReqMsg request;
        request.set_name(name);
        // The answer holds one manager, who is wrapped into a list of one.
        net().call(
            request_, request, [this](const wire::BuddyFindRspMsg& answer) { showFound({answer.buddy_info()}); },
            failed_);
    }
    void showFound(std::vector<wire::BuddyInfo> people) {
        found_ = std::move(people);
        // The answer may arrive after a change of tab, when people_ shows another list. What is
        // stored here is then dropped by the next openPage().
        if (tab_ != Search) return;
        people_.setData(*found_);
        // Needed here because this path does not go through refresh().
        showFreeSeats();
    }

    std::unique_ptr<FriendRow> makeRow() {
        auto row = std::make_unique<FriendRow>();
        // The list may change during a press, so that the row no longer has an entry.
        const auto tell = [this, row = row.get()](auto act) {
            if (const int index = people_.indexOf(*row); index >= 0) act(people_[index].buddy_id());
        };
        row->first.clicked.connect(scope_, [this, tell] { tell([this](std::int32_t id) { forOne(id, false); }); });
        row->second.clicked.connect(scope_, [this, tell] { tell([this](std::int32_t id) { forOne(id, true); }); });
        onTap(scope_, row->portrait, [tell] {
            tell([](std::int32_t id) { ModuleManager::instance().open(ModuleIds::OtherUserInfoModule, id); });
        });
        return row;
    }

    static constexpr int columns = 5;
    Tab tab_ = Friends;
    TabBar tabs_{clip("tabGroup")};
    rt::TextInput& name_ = input("search/TF_SEARCH");
    HButton btnQuiet_{clip("btnQuiet")}, btnMain_{clip("btnMain")}, btnSearch_{clip("search/btnSearch")};
    ScrollList<FriendRow, wire::BuddyInfo, &wire::BuddyInfo::buddy_id> people_{
        clip("listHolder"),
        {.colNum = columns, .padding = 8, .selectable = false},
        [this] { return makeRow(); },
        [this](FriendRow& row, const wire::BuddyInfo& buddy) { row.show(buddy, tab_); }};
    std::array<bool, 2> isRefused_{};                    // for each list that FriendData loads
    std::optional<std::vector<wire::BuddyInfo>> found_;  // empty until the search is answered
    rt::Scope request_;
    // Ends the loading state only on the Search tab, because on the others the list waits for
    // FriendData and not for this request. found_ is left as it is.
    const CallOptions failed_{.failed = [this](auto&) {
        if (tab_ == Search) people_.endLoading();
    }};
};

const ModuleClass<FriendControl> friends("FriendControl");

}  // namespace
}  // namespace korvale
