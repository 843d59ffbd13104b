/*
 * Shows two daily rankings, clubs and players, as a podium of three blocks, a scrolling list and a
 * row for the user's own place. Both kinds of server record become the same entry type, so the
 * drawing code is shared and tells them apart by whether a player is set. Choosing a tab clears
 * the screen and either fills it from the cached board or loads the board and tries again. On
 * opening, the blocks rise at once, and the first data to arrive is animated to fit in with them.
 * Closing the screen expires the cached boards.
 */
#include "data/ThemeColour.h"
#include "data/league/RankBoardData.h"
#include "data/squad/PlayerMessages.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/control/HButton.h"
#include "ui/control/TabBar.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/Medals.h"

#include "match.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <optional>
#include <vector>

namespace korvale {
namespace {

// An entry of either ranking.
struct RankEntry {
    // Rank 0 stands for no place and is drawn as a dash. A positive trend is a rise, a negative
    // one a fall.
    std::int32_t rank = 0, trend = 0;
    std::string name, second;  // club and level, or player with grade and owner
    std::string picture, large;
    bool face = false;  // the large picture is a portrait, not a badge
    std::int32_t fight = 0;
    // Filled for clubs only; it stays 0 in player entries, which are identified by their player.
    std::int32_t userId = 0;
    // Null for clubs. Its presence decides the picture sizes, the comparison and the screen that a
    // click opens.
    PlayerPtr player{};

    // Two player entries are compared by player id, since their userId is 0 on both sides and
    // would make any two of them equal. Clubs are compared by userId.
    bool isSame(const RankEntry& other) const {
        return player && other.player ? player->id == other.player->id : userId == other.userId;
    }
};

// Both conditions are needed for SS: evolve 1 with star 5 gives it, while evolve 0 with star 5
// falls back to the quality name of the configuration.
std::string gradeOf(const PlayerInfo& player) {
    return player.evolve >= 1 && player.star >= 5 ? "SS" : player.config.qualityName();
}

RankEntry entryOf(const wire::FightingCapacityUserInfoMsg& club) {
    return {.rank = club.rank(),
            .trend = club.change_rank(),
            .name = club.name(),
            .second = fmt::format("等级 {}", club.exp()),
            .picture = UserInfo::getIconUrl(std::to_string(club.icon())),
            .large = UserInfo::getPortraitUrl(std::to_string(club.icon())),
            .face = UserInfo::isFace(club.icon()),
            .fight = club.fighting_capacity(),
            .userId = club.user_id()};
}

RankEntry entryOf(const wire::PlayerRankUserInfoMsg& place) {
    const PlayerPtr player = readPlayer(place.rank_players());
    // The fight value of the ranking replaces the one read with the player, so the details opened
    // from this entry start from the same number as the row.
    player->fight = place.fight();
    return {.rank = place.player_rank(),
            .trend = place.change_rank(),
            .name = player->config.name,
            .second = fmt::format("{} · {}", gradeOf(*player), place.user_name()),
            .picture = player->config.iconUrl(),
            .large = player->config.bigIconUrl(),
            .face = true,
            .fight = place.fight(),
            .player = player};
}

constexpr std::uint32_t risenColour = 0xE5BB66;  // that of the triangle in the skin

class RankItem final : public BaseView {
public:
    explicit RankItem(const char* skin = "assets.rank.RankItemSkin") : BaseView(skin) {}

    // Rows are reused for different entries, so each part is set in both directions, for example
    // the rank text is emptied when a medal takes its place.
    void show(const RankEntry& entry) {
        const bool medal = showMedal(clip("rankIndexMark"), entry.rank);
        text("indexTxt").setText(medal ? "" : entry.rank == 0 ? "-" : std::to_string(entry.rank));
        // Frame 1 is for a rise, 2 for a fall and 3 for no change. The number beside it has no
        // sign, so the mark and the colour carry the direction.
        clip("trendMark").gotoAndStop(entry.trend > 0 ? 1 : entry.trend < 0 ? 2 : 3);
        rt::TextField& trend = text("trendTxt");
        trend.setTextColour(entry.trend > 0 ? risenColour : verdictColour(false));
        trend.setText(entry.trend == 0 ? "" : std::to_string(std::abs(entry.trend)));
        text("userNameTxt").setText(entry.name);
        text("secondTxt").setText(entry.second);
        rt::TextField& fight = text("fightTxt");
        fight.setText(std::to_string(entry.fight));
        rt::DisplayObject& power = part("power");
        // Puts the power sign 6 pixels left of the digits, which are taken to end at the field's
        // right edge. With x 500, width 100, text width 60 and a sign 20 wide, the text begins at
        // 540 and the sign goes to 514.
        power.setX(fight.x() + fight.width() - fight.textWidth() - power.width() - 6);
        // Portraits of players are wider than those of managers. These have a ring of their own, which the disc hides.
        constexpr float portraitWidth = 121.f / 97, ringScale = 1.24f;
        const float scale = entry.player ? 1 : ringScale;
        // With a side of 97, a player gets a box of 121 by 97 and a club one of about 120 by 120.
        const rt::Point size{side_ * (entry.player ? portraitWidth : scale), side_ * scale};
        icon_.setBox(size);
        // Centres the box on the original square. The offset is negative when the box is larger:
        // (97 - 121) / 2 = -12.
        icon_.setPosition((side_ - size.x) / 2, (side_ - size.y) / 2);
        face_.show(entry.picture);
    }

private:
    rt::Picture& icon_ = picture("iconHolder/icon");
    // Read once at construction, before show() resizes the icon. Reading the height later would
    // let the scale add up from one show() to the next. It needs icon_ to be declared first.
    const float side_ = icon_.height();
    PictureSlot face_{icon_};
};

// A block of the podium, with the club or player on it.
class RostrumBlock final : public HButton {
public:
    explicit RostrumBlock(rt::Clip& block) : HButton(Skin(block)) { clear(); }

    // Also disables the block, as a place without an entry has nothing to open; show() enables it
    // again.
    void clear() {
        for (const char* field : {"nameTxt", "fightTxt", "secondTxt"}) text(field).setText("");
        for (const char* name : {"man", "power", "own"}) part(name).setVisible(false);
        setEnabled(false);
    }

    void show(const RankEntry& entry, bool own, float headScale) {
        text("nameTxt").setText(entry.name);
        text("secondTxt").setText(entry.second);
        rt::TextField& fight = text("fightTxt");
        fight.setText(std::to_string(entry.fight));
        rt::DisplayObject& power = part("power");
        constexpr float aside = 38;
        // The digits are taken to be centred in the field, and the sign goes 38 pixels left of
        // their start. With x 0, width 200 and text width 80, that is 100 - 40 - 38 = 22.
        power.setX(fight.x() + fight.width() / 2 - fight.textWidth() / 2 - aside);
        // A portrait stands behind the block, which covers its lower edge; a badge stands on it.
        constexpr rt::Point footballer{96, 132.4f}, manager{96, 96}, badge{152, 152};
        constexpr float behind = 8;
        // Only portraits grow with headScale; badges keep their 152 pixels on all three blocks.
        const rt::Point size = entry.player ? footballer * headScale : entry.face ? manager * headScale : badge;
        rt::Picture& icon = picture("man/icon");
        icon.setBox(size);
        // The origin of the man clip is the middle of the picture's lower edge. A manager at scale
        // 1.92 is 184.32 pixels square and sits at x -92.16 and y 8 - 184.32 = -176.32.
        icon.setPosition(-size.x / 2, (entry.face ? behind : 0) - size.y);
        face_.show(entry.large);
        part("man").setVisible(true);
        power.setVisible(true);
        part("own").setVisible(own);
        setEnabled(true);
    }

    // The picture rises from behind the block.
    void rise(rt::Scope& scope, rt::Seconds delay) {
        constexpr float hidden = 200;
        constexpr double time = 0.2;
        // Set at once and not by the tween, so that the picture stays down during the delay.
        part("man").setY(hidden);
        rt::tweens().to(scope, part("man"), time, {{rt::Property::Y, 0}}, {.delay = delay});
    }

private:
    PictureSlot face_{picture("man/icon")};
};

// The daily rankings of the strongest clubs and players.
class DailyRankControl final : public FullScreenModuleControl {
public:
    explicit DailyRankControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        self_.placeIn(clip("selfHolder"));
        tabs_.setLockedTabs({2});
        tabs_.enlargeTabs({1.25f, 1.5f});
        tabs_.changed.connect(scope_, [this](int) { showBoard(); });
        tabs_.lockedClicked.connect(scope_, [](int) { SimpleTips::showTips("功能未开启"); });
        // The index counts list rows, which start after the podium entries; those are held
        // separately in best_.
        ranks_.clicked.connect(scope_, [this](int index) { open(ranks_[index]); });
        for (std::size_t i = 0; i < blocks_.size(); ++i)
            blocks_[i].clicked.connect(scope_, [this, i] { open(best_.at(i)); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    // The time and the flag are set before the tab is selected, because a selection can lead
    // through showBoard() straight to bringIn(), which depends on both.
    void onOpen() override {
        opened_ = rt::frames().clock().now();
        entering_ = true;
        tabs_.select(0);
        raiseBlocks();
    }
    void onClose() override { RankBoardData::instance().expireAll(); }

    // Runs once if the board is cached and again after a successful load. The second run reads the
    // selected tab anew, so an answer that comes after a change of tab draws the tab now visible,
    // not the one that asked.
    void showBoard() {
        RankBoardData& boards = RankBoardData::instance();
        const Done loaded =
            rt::bound(openScope_, [this](Outcome outcome) { outcome.succeeded() ? showBoard() : ranks_.endLoading(); });
        // The old content is removed before the cache is consulted, so that entries of the other
        // tab don't stay visible during a load.
        ranks_.clean();
        self_.setVisible(false);
        for (RostrumBlock& block : blocks_) block.clear();
        if (tabs_.selected() == 0) {
            const wire::FightingCapacityRankRspMsg* clubs = boards.fightRanks();
            if (!clubs) return boards.loadFightRanks(loaded);
            // Without a place of his own the user has no self row: the null pointer makes fill()
            // hide it.
            fill(clubs->user_ranks(), clubs->has_self_rank() ? &clubs->self_rank() : nullptr);
        } else {
            const wire::PlayerRankRspMsg* players = boards.playerRanks();
            if (!players) return boards.loadPlayerRanks(loaded);
            fill(players->player_ranks(), players->has_self_player_rank() ? &players->self_player_rank() : nullptr);
        }
    }

    template <class Places, class Place>
    void fill(const Places& places, const Place* own) {
        std::vector<RankEntry> entries;
        // Each record is converted in a guarded call of its own, and push_back runs after
        // entryOf() has returned, so a conversion that throws adds no half-made entry.
        for (const auto& place : places) rt::guarded([&] { entries.push_back(entryOf(place)); });
        std::optional<RankEntry> self;
        if (own) rt::guarded([&] { self = entryOf(*own); });
        if (self) self_.show(*self);
        self_.setVisible(self.has_value());

        // Entries with the same rank keep the server's order.
        constexpr float first = 1.92f, others = 1.66f;
        // Counts the leading entries that go on the podium. It stops at three or at the first rank
        // beyond 3, so it relies on entries sorted by rank. Ranks 1, 1, 2, 3 put three entries on
        // the podium and leave the last in the list; ranks 1, 2, 4 put up two.
        std::size_t best = 0;
        while (best < std::min(entries.size(), blocks_.size()) && entries[best].rank <= 3) ++best;
        const auto rest = entries.begin() + std::ptrdiff_t(best);
        // The podium entries are copied before the erase, which shifts the remaining ones to the
        // front and invalidates the iterator.
        best_.assign(entries.begin(), rest);
        entries.erase(entries.begin(), rest);
        // Blocks beyond best_ remain empty and disabled, as showBoard() cleared them before.
        for (std::size_t i = 0; i < best_.size(); ++i)
            blocks_[i].show(best_[i], self && best_[i].isSame(*self), i == 0 ? first : others);
        ranks_.setData(std::move(entries));
        // The flag is used up by the first fill after opening, so later changes of tab show their
        // entries without the entrance.
        if (std::exchange(entering_, false)) bringIn();
    }

    // The delay of a block: the third place rises first.
    static rt::Seconds riseOf(std::size_t place) { return rt::Seconds(0.15) * double(2 - place); }

    // The blocks start 0.3, 0.15 and 0 seconds after opening, for the first, second and third
    // place. The light begins at 0.6 seconds, when the first place's block has finished its 0.3
    // seconds of rising.
    void raiseBlocks() {
        constexpr double lit = 0.15;
        for (std::size_t i = 0; i < blocks_.size(); ++i) {
            rt::DisplayObject& block = blocks_[i].content();
            block.setY(ground);
            rt::tweens().to(openScope_, block, riseTime.count(), {{rt::Property::Y, tops_[i]}},
                            {.ease = rt::Ease::BackOut, .delay = riseOf(i)});
        }
        part("light").setAlpha(0);
        rt::tweens().to(openScope_, part("light"), lit, {{rt::Property::Alpha, 1}}, {.delay = riseOf(0) + riseTime});
    }

    // Shows the entries as soon as they are loaded, but not before their block has risen.
    void bringIn() {
        // Time already spent on loading is taken off the wait. If data arrives after 0.25 seconds,
        // the third place's picture waits 0 + 0.3 + 0.1 - 0.25 = 0.15 seconds and the first one
        // 0.45. From 0.7 seconds on, none of them waits.
        const rt::Seconds gone = rt::frames().clock().now() - opened_;
        for (std::size_t i = 0; i < blocks_.size(); ++i)
            blocks_[i].rise(openScope_, std::max(rt::Seconds(0), riseOf(i) + riseTime + rt::Seconds(0.1) - gone));
        // The rows are moved once the list has laid them out. The loop ends at the first index
        // without a row; row 5 starts 0.15 seconds after row 0.
        ranks_.layoutChanged.once(openScope_, [this] {
            constexpr double time = 0.2;
            constexpr rt::Seconds apart{0.03};
            for (int i = 0; BaseView* const row = ranks_.rowAt(i); ++i) {
                row->content().setX(ranks_.width());
                rt::tweens().to(openScope_, row->content(), time, {{rt::Property::X, 0}}, {.delay = apart * double(i)});
            }
        });
    }

    // The player is checked first, because a player entry has no userId that the other two
    // branches could use.
    void open(const RankEntry& entry) {
        ModuleManager& modules = ModuleManager::instance();
        if (entry.player)
            modules.open(ModuleIds::OtherPlayerInfoModule, entry.player);
        else if (entry.userId == UserData::instance().userInfo.id)
            modules.open(ModuleIds::SelfUserInfoModule);
        else
            modules.open(ModuleIds::OtherUserInfoModule, entry.userId);
    }

    static constexpr float ground = 612 + 240;  // y at which blocks are out of sight
    static constexpr rt::Seconds riseTime{0.3};

    TabBar tabs_{clip("tabBtns")};
    std::array<RostrumBlock, 3> blocks_{RostrumBlock(clip("blocks/block0")), RostrumBlock(clip("blocks/block1")),
                                        RostrumBlock(clip("blocks/block2"))};
    // The resting heights from the skin, saved before raiseBlocks() moves the blocks down. This
    // must stay declared after blocks_, from which it is initialised.
    const std::array<float, 3> tops_{blocks_[0].y(), blocks_[1].y(), blocks_[2].y()};
    std::vector<RankEntry> best_;  // entries on the podium
    rt::Nanos opened_{0};
    bool entering_ = false;
    RankItem self_{"assets.rank.SelfRankItemSkin"};
    ScrollList<RankItem, RankEntry, &RankEntry::rank> ranks_{
        clip("rankListHolder"),
        {.padding = 4, .selectable = false},
        [](RankItem& row, const RankEntry& entry, ListRowState place) {
            // Every second row gets a background, starting with the second one.
            row.part("bg").setVisible(place.index % 2 == 1);
            row.show(entry);
        }};
};

const ModuleClass<DailyRankControl> dailyRank("DailyRankControl");

}  // namespace
}  // namespace korvale
