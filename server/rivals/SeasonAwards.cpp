#include "data/league/PVPLeagueData.h"
#include "data/tables/league/LeagueRewardConfig.h"
#include "server/rivals/Season.h"
#include "server/rules/Inventory.h"
#include "server/rules/Mail.h"

#include <algorithm>
#include <map>
#include <string>

// Season rewards for players.
namespace korvale::server {
namespace {

constexpr MailTemplate matchDay{
    "今天的比赛奖金",
    {"终场哨响，账也算清了，奖金附上。回放在赛程里，输赢都值得再看一遍。",
     "今天的票房进账了，分你一份。草皮明天还要用，早点休息。", "球衣送去洗了，奖金送来给你。下一个比赛日见。"}};

// The mails after a league's last match, on the day of the draw for the cups.
constexpr const char* leagueTitle = "联赛收官";
constexpr MailTemplate champion{"我们是冠军",
                                {"第{}名！全城的喇叭响了一夜。奖杯和奖金都附上，收下就摆进荣誉室。",
                                 "第{}名！队长抱着奖杯不肯下车。奖杯和奖金都附上，收下就摆进荣誉室。",
                                 "第{}名！有人问秘诀，门将说：吃饱睡好。奖杯和奖金都附上。"}};
// For clubs that play in the champions league or in the cup.
constexpr MailTemplate podium{leagueTitle,
                              {"第{}名，领奖台的灯照得到你。奖励附上，今天抽签，差的那几分到小组赛里拿回来。",
                               "第{}名。离最高处只差几级，台阶又不会跑。奖励附上，先去抽签，小组赛见。",
                               "第{}名，荣誉室又添一格。奖励附上，接下来还有一座更大的。"}};
// For the other clubs in the cup, and for those whose season is over.
constexpr MailTemplate qualified{
    leagueTitle,
    {"第{}名。搭上了杯赛的车。奖励附上，今天就去抽签。", "第{}名。联赛到站，杯赛换乘。奖励附上，别忘了抽签。",
     "第{}名。老球迷说杯赛也来，这就是最好的评语。奖励附上。"}};
constexpr MailTemplate seasonOver{
    leagueTitle,
    {"第{}名。这个赛季学费交得不少，奖励附上，下赛季踢回来。", "第{}名。先把球鞋晾干，下赛季从第一脚开始。奖励附上。",
     "第{}名。难踢的球都踢过了，下赛季轻装上阵。奖励附上。"}};

const MailTemplate& leagueMail(int rank, bool isQualified) {
    constexpr int trophies = 4;  // for the first ranks of each league
    return rank == 1 ? champion : rank <= trophies ? podium : isQualified ? qualified : seasonOver;
}

constexpr MailTemplate cupWon{"捧杯之夜",
                              {"{}决赛，最后举杯的是我们！全队在草皮上坐到熄灯。奖杯附上，收下就摆进荣誉室。",
                               "{}的奖杯归我们了！队长说它比看上去沉。奖杯附上，收下就摆进荣誉室。",
                               "{}决赛拿下！看台唱到最后一班车。奖杯附上，收下就摆进荣誉室。"}};
constexpr MailTemplate cupLost{"只差一步",
                               {"{}决赛，只差一步。亚军也是十几场打出来的，转会资金附上，下赛季把这一步补上。",
                                "{}亚军。离奖杯只有一臂远，下赛季再把手伸长一点。转会资金附上。",
                                "{}决赛输了，看台还是唱到了最后。转会资金附上，下赛季再来。"}};

}  // namespace

std::vector<GoodsInfo> Season::awardFor(const kept::Fixture& match, bool home) {
    const int result = resultOf(match.home_goals(), match.away_goals()) * (home ? 1 : -1);
    const auto* award =
        LeagueAllRewardConfig::instance().getAllReward(match.division(), match.competition(), home, result);
    return award ? award->awards : std::vector<GoodsInfo>();
}

// Mails the rewards of matches that players didn't start themselves.
void Season::payFor(const std::vector<const kept::Fixture*>& matches) {
    std::map<std::int32_t, std::map<std::int32_t, std::uint32_t>> earned;  // by account id, then by goods id
    for (const kept::Fixture* match : matches)
        for (const bool home : {true, false}) {
            const std::int32_t id = home ? match->home() : match->away();
            if (game_.accounts.byId(id)->isBot() || match->challenger() == id) continue;
            for (const GoodsInfo& goods : awardFor(*match, home)) earned[id][goods.srcID] += goods.num;
        }
    for (const auto& [id, all] : earned) {
        std::vector<GoodsInfo> goods;
        for (const auto& [srcID, num] : all) goods.emplace_back(srcID).num = num;
        sendMail(game_, *game_.accounts.byId(id), matchDay, {}, goods);
    }
}

void Season::payLeagues() {
    for (const kept::Entrant& club : state_.entrants()) {
        Account& account = *game_.accounts.byId(club.team().user_id());
        if (account.isBot()) continue;
        const auto league = table(club.division(), club.league(), club.half());
        const int rank = std::ranges::find(league, &club, &Standing::club)->rank;
        for (const LeagueRewardVo& band : LeagueRewardConfig::instance().rewards()) {
            if (band.leagueType != club.league() || band.jobs != club.division() || rank < band.startLevel ||
                rank > band.endLevel)
                continue;
            std::vector<GoodsInfo> goods;
            for (const ConsumeVo& award : band.rewardInfo) goods.push_back(award.toGoods());
            // Trophies come first, because the mail doesn't show all goods at once.
            std::ranges::stable_partition(goods, [](const GoodsInfo& award) {
                const GoodsKind kind = kindOf(award.srcID);
                return kind == GoodsKind::Cup || kind == GoodsKind::Medal;
            });
            sendMail(game_, account, leagueMail(rank, club.stage() != 0), std::to_string(rank), goods);
        }
    }
}

// The winner of a final gets the trophy, both finalists transfer money. The world trophy is for winning both the
// champions league of the first division and the own league.
void Season::payCups() {
    constexpr std::uint32_t forWinner = 3000, forOther = 1500;
    for (const kept::Fixture& match : state_.fixtures()) {
        if (!SuperLeague::isFinal(match.competition())) continue;
        const std::int32_t division = match.division();
        const bool champions = SuperLeague::isChampions(match.competition());
        const std::int32_t trophy = (champions ? SuperLeague::championsTrophies : SuperLeague::cupTrophies)[division];
        const std::string name = LeaguePlace::divisionName(division) + (champions ? "冠军联赛" : "杯赛");
        const std::int32_t winner = winners(division, match.competition()).front();
        for (const std::int32_t id : {match.home(), match.away()}) {
            Account& account = *game_.accounts.byId(id);
            if (account.isBot()) continue;
            const bool won = id == winner;
            std::vector<GoodsInfo> goods;
            if (won) goods.emplace_back(trophy);
            goods.emplace_back(goods::TransferGold, won ? forWinner : forOther);
            const kept::Entrant& club = *find(id);
            const bool wonLeague = table(club.division(), club.league(), club.half()).front().club == &club;
            if (won && champions && division == 0 && wonLeague) goods.emplace_back(SuperLeague::worldTrophy);
            sendMail(game_, account, won ? cupWon : cupLost, name, goods);
        }
    }
}

}  // namespace korvale::server
