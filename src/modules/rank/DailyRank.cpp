#include "data/league/RankBoardData.h"
#include "data/squad/PlayerMessages.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/text/TextField.h"
#include "ui/control/TabBar.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/tips/SimpleTips.h"

#include "match.pb.h"

#include <fmt/format.h>

#include <cstdlib>

namespace korvale {

namespace {

// A place of either ranking.
struct RankEntry {
    std::int32_t rank = 0, trend = 0;
    std::string name, second;  // a club and its level, or a player with grade and owner
    std::string picture;
    std::int32_t fight = 0;
    std::int32_t userId = 0;
    PlayerPtr player{};
};

std::string gradeOf(const PlayerInfo& player) {
    return player.evolve >= 1 && player.star >= 5 ? "SS" : player.config.qualityName();
}

RankEntry entryOf(const wire::FightingCapacityUserInfoMsg& club) {
    return {.rank = club.rank(),
            .trend = club.change_rank(),
            .name = club.name(),
            .second = fmt::format("等级 {}", club.exp()),
            .picture = UserInfo::getIconUrl(std::to_string(club.icon())),
            .fight = club.fighting_capacity(),
            .userId = club.user_id()};
}

RankEntry entryOf(const wire::PlayerRankUserInfoMsg& place) {
    const PlayerPtr player = readPlayer(place.rank_players());
    return {.rank = place.player_rank(),
            .trend = place.change_rank(),
            .name = player->config.name,
            .second = fmt::format("{}  {}", gradeOf(*player), place.user_name()),
            .picture = player->config.iconUrl(),
            .fight = place.fight(),
            .player = player};
}

class RankItem final : public BaseView {
public:
    RankItem() : BaseView("assets.rank.RankItemSkin") {}

    void show(const RankEntry& entry, bool striped) {
        const bool medal = entry.rank >= 1 && entry.rank <= 3;
        text("indexTxt").setText(medal ? "" : entry.rank == 0 ? "-" : std::to_string(entry.rank));
        part("rankIndexMark").setVisible(medal);
        if (medal) clip("rankIndexMark").gotoAndStop(entry.rank);
        clip("trendMark").gotoAndStop(entry.trend > 0 ? 1 : entry.trend < 0 ? 2 : 3);
        rt::TextField& trend = text("trendTxt");
        rt::TextStyle style = trend.style();
        style.colour = entry.trend > 0 ? rt::Colour{0xE5BB66, 1} : rt::Colour{0xC9596B, 1};
        trend.setStyle(std::move(style));
        trend.setText(entry.trend == 0 ? "" : std::to_string(std::abs(entry.trend)));
        text("userNameTxt").setText(entry.name);
        text("secondTxt").setText(entry.second);
        text("fightTxt").setText(std::to_string(entry.fight));
        part("bg").setVisible(striped);
        const float side = icon_.height(), width = entry.player ? side * 121 / 97 : side;  // badges are square
        icon_.setBox(rt::Point{width, side});
        icon_.setX((side - width) / 2);
        face_.show(entry.picture);
    }

private:
    rt::Picture& icon_ = picture("iconHolder/icon");
    PictureSlot face_{icon_};
};

// The screen of the day's rankings: the strongest clubs and single players.
class DailyRankControl final : public FullScreenModuleControl {
public:
    explicit DailyRankControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        self_.placeIn(clip("selfHolder"));
        tabs_.setLockedTabs({2});
        tabs_.enlargeTabs({1.25f, 1.5f});
        tabs_.changed.connect(scope_, [this](int) { showBoard(); });
        tabs_.lockedClicked.connect(scope_, [](int) { SimpleTips::showTips("功能未开启"); });
        ranks_.clicked.connect(scope_, [this](int index) { open(ranks_[index]); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override { tabs_.select(0); }
    void onClose() override { RankBoardData::instance().expireAll(); }

    void showBoard() {
        RankBoardData& boards = RankBoardData::instance();
        const auto loaded = rt::bound(onStage_, [this](std::int32_t errCode) {
            if (errCode == 0) showBoard();
        });
        ranks_.clean();
        self_.setVisible(false);
        if (tabs_.selected() == 0)
            boards.fightRanks() ? fill(boards.fightRanks()->user_ranks(), boards.fightRanks()->self_rank())
                                : boards.loadFightRanks(loaded);
        else
            boards.playerRanks() ? fill(boards.playerRanks()->player_ranks(), boards.playerRanks()->self_player_rank())
                                 : boards.loadPlayerRanks(loaded);
    }

    template <class Places, class Place>
    void fill(const Places& places, const Place& own) {
        std::vector<RankEntry> entries;
        for (const auto& place : places) rt::guarded([&] { entries.push_back(entryOf(place)); });
        ranks_.setData(std::move(entries));
        rt::guarded([&] {
            self_.show(entryOf(own), false);
            self_.setVisible(true);
        });
    }

    void open(const RankEntry& entry) {
        ModuleManager& modules = ModuleManager::instance();
        if (entry.player)
            modules.open(ModuleIds::OtherPlayerInfoModule, entry.player);
        else if (entry.userId == UserData::instance().userInfo.id)
            modules.open(ModuleIds::SelfUserInfoModule);
        else
            modules.open(ModuleIds::OtherUserInfoModule, entry.userId);
    }

    TabBar tabs_{clip("tabBtns")};
    RankItem self_;
    ScrollList<RankItem, RankEntry, &RankEntry::rank> ranks_{
        clip("rankListHolder"),
        {.padding = 4, .selectable = false},
        [](RankItem& row, const RankEntry& entry, ListPlace place) { row.show(entry, place.index % 2 == 1); }};
};

const ModuleClass<DailyRankControl> dailyRank("DailyRankControl");

}  // namespace

}  // namespace korvale
