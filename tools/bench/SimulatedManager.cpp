/*
 * Plays the game as a scripted manager against a server::Game in the same process. Each action
 * builds a request and passes it to ask; the replies arrive in Line::send, which keeps the error
 * code, the last ladder list and the income. Many loops simply repeat a request until it is
 * refused. For each hour of a day, spend sets the clock and calls visit, which collects gifts,
 * improves the team, plays matches and improves it again. Decisions read the account's state
 * directly, and a request can change that state, so pointers into it are short-lived.
 */
#include "tools/bench/SimulatedManager.h"

#include "data/Functions.h"
#include "data/tables/GameTables.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/FormationLayout.h"
#include "protocol/CommandTable.h"
#include "runtime/base/SourceFolder.h"
#include "server/rules/Inventory.h"
#include "server/rules/Power.h"
#include "server/rules/Tasks.h"

#include "activity.pb.h"
#include "shop.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <algorithm>
#include <array>
#include <ranges>
#include <set>

namespace korvale::bench {

using namespace server;

namespace {

constexpr std::int32_t matchEnergy = 6;
constexpr double bold = 0.85;     // plays against clubs up to this ratio of strength
constexpr double caution = 0.08;  // raises the required strength after each defeat
constexpr int cardsAtOnce = 6, firstDays = 7;
constexpr std::int64_t oneHour = 3'600'000;
constexpr std::int32_t scouts = 3;  // without the scout who brings ten
constexpr std::array placesOfEquipment{1, 2, 3, 4};
constexpr int tries = 3;
constexpr std::ptrdiff_t sparesKept = 60;  // which fills a good part of the bag
constexpr std::array drinks{2000001, 2000002};

// Estimates a player's fighting power from base attributes, level and stars, which is faster than the exact value.
double strengthOf(const wire::Player& player) {
    const PlayerConfig& catalogue = PlayerConfig::instance();
    const PlayerConfigInfo* info = catalogue.getPlayerConfig(player.srcid());
    if (!info) return 0;
    // Levels beyond the first, so a player of level 1 has no growth yet.
    const int levels = catalogue.getLevelByExp(player.exp(), info->quality) - 1;
    double sum = 0;
    // Growth and stars add up before they multiply: a value of 80 with a ratio of 0.01, 10 levels
    // and a star ratio of 0.2 gives 80 × 1.3 = 104.
    for (const Attr a : allAttributes) {
        const double value = info->property[a];
        sum += value * (1 + catalogue.getAttributeRatio(value) * levels +
                        catalogue.getStarAttributeRatio(player.star(), levels));
    }
    return sum / 100;
}

}  // namespace

void SimulatedManager::Line::send(int, google::protobuf::Message& message) {
    // Replies have many types, so the code is found by name; a reply without this field leaves
    // errCode alone. The first code other than 0 stays, even if later replies to the same request
    // succeed.
    const auto* code = message.GetDescriptor()->FindFieldByName("err_code");
    if (code && errCode == 0) errCode = message.GetReflection()->GetInt32(message, code);
    if (const auto* list = dynamic_cast<wire::RankChallengeListRspMsg*>(&message)) ladder = *list;
    // Sums goods by item and then by source: 3 and then 5 of one item from the same source make 8.
    if (const auto* gain = dynamic_cast<wire::ObtainRspMsg*>(&message))
        for (const wire::ItemMsg& item : gain->items()) income[item.src_id()][gain->source_id()] += item.count();
}

SimulatedManager::SimulatedManager(Habits habits)
    : habits_(std::move(habits)),
      game_({rt::sourceFolder() + "/configs", {}, NewbieStepEnum::Plot},
            [](std::int64_t, const std::function<void()>&) {}) {
    game_.random.seed(7);
    wire::LoginReqMsg logIn;
    logIn.set_session(*game_.accounts.authenticate("walker", "secret"));
    ask(logIn);
    // The account is known only after the login; later methods dereference this pointer, so it
    // must be set before they run.
    account_ = line_->account;
    foundClub();
}

// Founds the club with the suggested values, and skips the first match and the guide.
void SimulatedManager::foundClub() {
    wire::RegisterUserReqMsg club;
    club.set_name("walker");
    club.set_icon("1");
    club.set_province_id(ProvinceConfig::instance().map().begin()->id);
    club.set_player_id(PlayerSignConfig::instance().entries().begin()->id);
    wire::FinishNewbieStepReqMsg guide;
    guide.set_step_id(NewbieStepEnum::FightTwo);
    if (ask(club) != 0 || ask(guide) != 0) throw std::runtime_error("the simulated manager can't found a club");
}

int SimulatedManager::ask(const google::protobuf::Message& request) {
    // Line::send keeps the first error, so an old one would otherwise look like the answer to this
    // request. The code is read as soon as receive returns, so only replies sent by then count.
    line_->errCode = 0;
    game_.receive(line_, CommandTable::requestIds(*request.GetDescriptor()).front(), request);
    return line_->errCode;
}

std::int32_t SimulatedManager::level() {
    return levelOf(state());
}

std::int32_t SimulatedManager::power() {
    return powerOf(state());
}

std::int32_t SimulatedManager::count(std::int32_t goods) {
    // The first bag that holds the id decides; goods in none of them count as 0.
    for (const auto* bag : {&state().prop_bag(), &state().item_bag(), &state().player_chip_bag()})
        if (const auto at = std::ranges::find(*bag, goods, &wire::ItemInfo::id); at != bag->end()) return at->num();
    return 0;
}

std::map<int, int> SimulatedManager::beaten() {
    std::map<int, int> beaten;
    // Key 0 stands for the career, 1 to 4 for the other kinds. Each comparison adds 1 for a club
    // with at least one star.
    for (const wire::LeagueClub& club : clubs()) beaten[0] += club.star() > 0;
    for (int kind = 1; kind <= 4; ++kind)
        for (const auto& club : game_.part<wire::ChallengeOtherClubListRspMsg>(*account_, kind).other_clubs())
            beaten[kind] += club.star_count() > 0;
    return beaten;
}

int SimulatedManager::stars() {
    int stars = 0;
    for (const wire::LeagueClub& club : clubs()) stars += club.star();
    return stars;
}

void SimulatedManager::spend(std::int64_t day) {
    matches_ = 0;
    for (const int hour : habits_.hours) {
        // `day` is the start of a day in milliseconds, so hour 20 adds 72,000,000.
        game_.scheduler.set(day + hour * oneHour);
        visit();
    }
}

void SimulatedManager::visit() {
    ask(wire::EnterGameReqMsg());
    takeGifts();
    // The order matters: composed players can enter the line-up at once, training raises the
    // chosen eleven, and equipment must be worn before strengthen finds it on them.
    const auto grow = [this] {
        scout();
        compose();
        lineUp();
        train();
        wear();
        strengthen();
    };
    // Strength decides which clubs are worth a try, so the team grows before the matches. New
    // career clubs come first and replays only after the copies and the ladder, since each of
    // these asks mayPlay before a match.
    grow();
    playCareer(true);
    playCopies();
    climb();
    playCareer(false);
    takeStarAwards();
    takeTasks();
    grow();  // uses the rewards of the matches at once
    sellSpares();
}

void SimulatedManager::takeGifts() {
    wire::SignReqMsg sign;
    sign.set_date(game_.part<wire::SignListRspMsg>(*account_).dates_size() + 1);
    ask(sign);
    for (int day = 0; day < firstDays; ++day) {
        wire::NewSSignReqMsg first;
        first.set_sign_day(day);
        ask(first);
    }
    // A copy, because the requests in the loop can change the account.
    const auto taken = game_.part<wire::LevelGiftHistoryRspMsg>(*account_).level_ids();
    for (const LvGiftData& gift : GiftConfig::instance().levelGifts())
        if (gift.lv <= level() && !std::ranges::count(taken, gift.lv)) {
            wire::TakeLevelGiftReqMsg take;
            take.set_level_id(gift.lv);
            ask(take);
        }
    ask(wire::TakeActivityEnergyReqMsg());
    wire::MailTakeAccessoryReqMsg letters;
    for (const auto& mail : game_.part<wire::MailListRspMsg>(*account_).mail_infos())
        if (!mail.is_read()) letters.add_mail_ids(mail.mail_id());
    if (!letters.mail_ids().empty()) ask(letters);
    for (const std::int32_t drink : drinks)
        if (const std::int32_t held = count(drink)) {
            wire::UserUseItemReqMsg use;
            use.set_item_id(drink);
            use.set_item_num(held);
            ask(use);
        }
}

void SimulatedManager::takeTasks() {
    const wire::MissionRspMsg tasks = game_.part<wire::MissionRspMsg>(*account_);
    const auto take = [this](std::int32_t id, std::int32_t list) {
        wire::MissionFinishReqMsg request;
        request.set_id(id);
        request.set_type(list);
        return ask(request) == 0;
    };
    const auto takeDone = [&](const auto& list, std::int32_t kind) {
        for (const wire::MissionMsg& task : list)
            if (task.now_step() >= task.finish_count()) take(task.id(), kind);
    };
    takeDone(tasks.day_mission(), TaskInfo::TYPE_DAILY);
    takeDone(tasks.achieve_mission(), TaskInfo::TYPE_ACHIEVE);
    takeDone(tasks.main_mission(), TaskInfo::TYPE_MAIN);
    // Counted after the tasks above are handed in, so that score they brought can reach a gift
    // now.
    const std::int32_t score = count(goods::TaskScore);
    for (const auto& gift : tasks.day_mission_exchange())
        if (gift.is_take() != 1 && score >= gift.finish_target()) take(gift.id(), TaskInfo::TYPE_TASKSCORE);
}

void SimulatedManager::takeStarAwards() {
    std::map<std::int32_t, int> stars;
    for (const wire::LeagueClub& club : clubs()) stars[club.league_id()] += club.star();
    const auto taken = game_.part<wire::LeagueStarAwardRspMsg>(*account_).league_star_awards();
    for (const auto& [league, sum] : stars)
        for (const auto& tier : LeagueStarAwardConfig::instance().getStarAward(league)->tiers) {
            // Skips tiers that are out of reach or taken: 14 stars claim a tier of 10 but not one
            // of 20. A league without an entry in `taken` has had no award yet.
            const auto before = std::ranges::find(taken, league, &wire::LeagueStarAwardMsg::league_id);
            if (sum < tier.starCount ||
                (before != taken.end() && std::ranges::count(before->now_star_awards(), tier.starCount)))
                continue;
            wire::LeagueStarTakeAwardReqMsg take;
            take.set_league_id(league);
            take.set_star_count(tier.starCount);
            ask(take);
        }
}

// Uses each free draw and each ticket, and spends diamonds on ten draws at once.
void SimulatedManager::scout() {
    const auto draw = [this](std::int32_t kind, bool diamonds) {
        wire::ScoutReqMsg request;
        request.set_type_id(kind);
        request.set_is_gold(diamonds);
        return ask(request) == 0;
    };
    // The server's refusal ends the draws of a kind, so no count of tickets is needed.
    for (std::int32_t kind = 0; kind <= scouts; ++kind)
        while (draw(kind, false)) {
        }
    while (habits_.buys && draw(scouts, true)) {
    }
}

void SimulatedManager::compose() {
    // A copy, because composing changes the bag. Its counts only sort out hopeless pieces, while
    // the loop below reads the current number: with 25 pieces at 10 each, two players are made and
    // 5 pieces stay.
    const auto pieces = state().player_chip_bag();
    for (const wire::ItemInfo& piece : pieces) {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(piece.id());
        if (!chip || piece.num() < chip->compoundCount) continue;
        wire::UserCompoundPlayerReqMsg request;
        request.set_chip_id(piece.id());
        while (count(piece.id()) >= chip->compoundCount && ask(request) == 0) {
        }
    }
}

void SimulatedManager::lineUp() {
    wire::FormationPlayerReqMsg request;
    request.set_formation_id(state().lineup().form_id());
    request.set_tactics_id(state().tactics_id());
    std::vector<const wire::Player*> all;
    for (const wire::Player& player : state().players()) all.push_back(&player);
    std::ranges::stable_sort(all, std::greater(), [](const auto* player) { return strengthOf(*player); });
    std::set<std::int32_t> chosen;
    // Each position takes the strongest player left who fits it. Chosen players are remembered by
    // srcid, so a second copy of the same player can't join.
    for (const std::int32_t pos : *FormationLayout::getPositions(state().lineup().form_id())) {
        const auto best = std::ranges::find_if(all, [&](const wire::Player* player) {
            const PlayerConfigInfo* info = PlayerConfig::instance().getPlayerConfig(player->srcid());
            return info && info->pos == pos && !chosen.contains(player->srcid());
        });
        // An unfilled position gives up the whole change, and the current line-up stays.
        if (best == all.end()) return;
        chosen.insert((*best)->srcid());
        request.add_player_ids()->set_player_id((*best)->id());
    }
    ask(request);
}

// Returns ids, because a refused request replaces the account's state.
std::vector<std::string> SimulatedManager::eleven() {
    std::vector<std::string> men(state().lineup().players().begin(), state().lineup().players().end());
    // Least experience first, which train relies on and wear reverses. Each id must belong to a
    // player of the account, as the result of findPlayer is dereferenced.
    std::ranges::sort(men, {}, [this](const std::string& id) { return findPlayer(state(), id)->exp(); });
    return men;
}

// Gives experience cards to the weakest players of the eleven, and raises stars and stages where possible.
void SimulatedManager::train() {
    wire::FormationUpReqMsg formation;
    formation.set_formation_id(state().lineup().form_id());
    while (ask(formation) == 0) {
    }
    wire::TacticsUpReqMsg tactics;
    tactics.set_id(state().tactics_id());
    while (ask(tactics) == 0) {
    }
    for (const std::string& id : eleven()) raise(id);
    const auto cards = PlayerConfig::getExpCardIds();
    // Each round offers up to six cards to the eleven, weakest first, and stops at the first who
    // may take them. Then the cards are gathered and the eleven sorted anew: if each offer is
    // accepted, 14 cards go in rounds of 6, 6 and 2. It ends when no cards are left or nobody
    // accepts.
    for (bool trained = true; trained;) {
        wire::PlayerLevelReqMsg request;
        for (const wire::Player& player : state().players())
            if (std::ranges::count(cards, player.srcid()) && request.exp_cards_size() < cardsAtOnce)
                request.add_exp_cards(player.id());
        if (request.exp_cards().empty()) return;
        trained = std::ranges::any_of(eleven(), [&](const std::string& id) {
            request.set_player_id(id);
            return ask(request) == 0;
        });
    }
}

// Stars cost copies of the same player, stages cost players of the same grade.
void SimulatedManager::raise(const std::string& id) {
    // Collects exactly the number of spares that the step costs, and sends nothing if there are
    // too few. Players with stars or stages, those in the line-up and the one to be raised are
    // never used up.
    const auto pay = [&](const StepCost& cost, auto& request, auto fits) {
        request.set_player_id(id);
        request.clear_exp_cards();
        for (const wire::Player& spare : state().players())
            if (request.exp_cards_size() < cost.cards && spare.id() != id && spare.star() == 0 && spare.stage() == 0 &&
                !std::ranges::count(state().lineup().players(), spare.id()) && fits(spare))
                request.add_exp_cards(spare.id());
        return request.exp_cards_size() == cost.cards && ask(request) == 0;
    };
    const PlayerConfig& rules = PlayerConfig::instance();
    // Copied, because the star request below can replace the state; the player is looked up again
    // before each use for the same reason.
    const std::int32_t srcId = findPlayer(state(), id)->srcid();
    const PlayerConfigInfo& info = *rules.getPlayerConfig(srcId);
    wire::PlayerStarReqMsg star;
    if (findPlayer(state(), id)->star() < PlayerConfig::getMaxStar())
        pay(rules.getStarCost(info.quality, findPlayer(state(), id)->star()), star,
            [&](const wire::Player& spare) { return spare.srcid() == srcId; });
    wire::PlayerStageReqMsg stage;
    pay(rules.getStageCost(info.quality, findPlayer(state(), id)->stage()), stage, [&](const wire::Player& spare) {
        const PlayerConfigInfo* other = rules.getPlayerConfig(spare.srcid());
        return other && other->pos && other->quality == info.quality && other->famous == info.famous;
    });
}

// Gives the best equipment to the best players.
void SimulatedManager::wear() {
    auto men = eleven();
    std::ranges::reverse(men);
    wire::PlayerAdditionGoodsReqMsg request;
    request.set_msg_type(0);
    for (const int place : placesOfEquipment) {
        std::vector<const wire::AdditionInfo*> pieces;
        for (const wire::AdditionInfo& piece : state().equip_bag())
            if (const auto* info = EquipConfig::instance().getConfig(piece.srcid()); info && info->pos == place)
                pieces.push_back(&piece);
        // Quality comes before level: a piece of quality 4 and level 1 beats one of quality 3 and
        // level 50.
        std::ranges::stable_sort(pieces, std::greater(), [](const wire::AdditionInfo* piece) {
            return std::pair(EquipConfig::instance().getConfig(piece->srcid())->quality, piece->level());
        });
        // Pairs the best piece with the most experienced man and so on. With 3 pieces for a place,
        // the other men get no change there.
        for (std::size_t i = 0; i < std::min(men.size(), pieces.size()); ++i) {
            auto& change = *request.add_un_id_goods();
            change.set_player_id(men[i]);
            change.set_place(place);
            change.set_up(pieces[i]->id());
            change.set_down("");
        }
    }
    if (!request.un_id_goods().empty()) ask(request);
}

// Spends euro on the equipment of the eleven, one level for each piece in turn, and refines it.
void SimulatedManager::strengthen() {
    // Rounds go on until one in which each request was refused. `|=` evaluates its right side even
    // when `grown` is already true, so a successful level doesn't skip the refining.
    for (bool grown = true; grown;) {
        grown = false;
        for (const std::string& man : eleven()) {
            // A copy, because the requests can change the player's equipment during the loop.
            const auto worn = findPlayer(state(), man)->equips();
            for (const wire::AdditionInfo& piece : worn) {
                wire::UpdateLevelReqMsg level;
                level.add_uuids(piece.id());
                level.set_times(1);
                level.set_flag(0);
                grown |= ask(level) == 0;
                wire::RefineLevelReqMsg refine;
                refine.add_uuids(piece.id());
                refine.set_flag(0);
                grown |= ask(refine) == 0;
            }
        }
    }
}

// Sells the worst unused players and equipment.
void SimulatedManager::sellSpares() {
    wire::SellReqMsg request;
    const auto sell = [&](auto spares, GoodsKind kind) {
        std::ranges::stable_sort(spares, {},
                                 [](const auto* spare) { return PropConfigUtil::getQuality(spare->srcid()); });
        // Signed numbers matter: 40 spares give -20 and nothing is sold, where an unsigned
        // difference would wrap to a huge count. With 75, the 15 of lowest quality go.
        for (std::ptrdiff_t i = 0; i < std::ptrdiff_t(spares.size()) - sparesKept; ++i) {
            auto& sold = *request.add_player_and_equips();
            sold.set_id(spares[std::size_t(i)]->id());
            sold.set_src_id(spares[std::size_t(i)]->srcid());
            sold.set_type(int(kind));
        }
    };
    // Holds the ids of players and of equipment together, and also covers pieces worn by players
    // outside the eleven.
    std::set<std::string> used(state().lineup().players().begin(), state().lineup().players().end());
    for (const wire::Player& player : state().players())
        for (const wire::AdditionInfo& worn : player.equips()) used.insert(worn.id());
    std::vector<const wire::Player*> players;
    for (const wire::Player& player : state().players())
        if (!used.contains(player.id())) players.push_back(&player);
    std::vector<const wire::AdditionInfo*> pieces;
    for (const wire::AdditionInfo& piece : state().equip_bag())
        if (!used.contains(piece.id())) pieces.push_back(&piece);
    sell(players, GoodsKind::Player);
    sell(pieces, GoodsKind::Equip);
    if (!request.player_and_equips().empty()) ask(request);
}

// Plays the other copies against the hardest club near the eleven's strength, and the journey while tickets last.
void SimulatedManager::playCopies() {
    const auto play = [&](std::int32_t kind, std::int32_t club) {
        wire::ChallengeOtherClubReqMsg request;
        request.set_league_type(kind);
        request.set_club_id(club);
        return mayPlay() && ask(request) == 0 && ++matches_;
    };
    const std::int32_t level = this->level();
    // A power of 8500 reaches clubs up to 10000.
    const double able = power() / bold;
    const auto playHardest = [&](std::int32_t kind, const auto& table) {
        // Walks the table from its end, so the table must run from weak to strong for the hardest
        // club to come first. A refusal doesn't end the loop; the next try or club follows.
        for (const auto& club : std::views::reverse(table))
            if (club.levelLimit <= level && club.fightingCapacity <= able)
                for (int i = 0; i < tries; ++i) play(kind, club.id);
    };
    playHardest(1, ExcellentConfig::instance().getExcellents());
    playHardest(2, KingConfig::instance().getKingClubs());
    playHardest(3, TopBattleConfig::instance().topClubs());
    for (const EquipmentMatchVo& club : std::views::reverse(EquipmentMatchConfig::instance().getMatches()))
        if (club.level <= level && club.fightingCapacity <= able)
            for (int i = 0; i < tries && count(club.consumeEnergy.front().id) > 0; ++i) play(4, club.clubId);
}

// Challenges the highest ladder opponent who isn't too strong.
void SimulatedManager::climb() {
    if (level() < ModuleOpenConfig::instance().getOpenLevel(functions::ladder)) return;
    // Gets a fresh list for each match, because ranks can change with the last one. Line::send
    // stores it in `ladder` during ask, so the request must stand before the test of its count.
    while (mayPlay() && ask(wire::RankChallengeListReqMsg()) == 0 && line_->ladder.challenge_count() > 0) {
        const auto& rivals = line_->ladder.rank_lists();
        const auto rival = std::ranges::find_if(
            rivals, [able = power() / bold](const auto& entry) { return entry.fighting_capacity() <= able; });
        if (rival == rivals.end()) return;
        wire::RankStartReqMsg request;
        request.set_target_rank(rival->rank());
        if (ask(request) != 0) return;
        ++matches_;
    }
}

// Plays the next club if the eleven is near its strength, otherwise one that still gives stars or goods.
void SimulatedManager::playCareer(bool onlyNew) {
    while (mayPlay() && count(goods::Energy) >= matchEnergy) {
        const double able = power() / bold;
        const std::int32_t level = this->level();
        // Searches from the last club backwards. Each failed attempt at an unbeaten club raises
        // the strength it asks for by 8 %: one of 10000 counts as 11600 after two, which takes a
        // power of 9860 instead of 8500.
        const auto club = std::find_if(clubs().rbegin(), clubs().rend(), [&](const wire::LeagueClub& entry) {
            const LeagueClubVo& club = *LeagueConfig::instance().getClub(entry.club_id());
            const int defeats = entry.star() > 0 ? 0 : entry.challenge_times();
            return club.level <= level && club.fightingCapacity * (1 + caution * defeats) <= able &&
                   entry.challenge_times() < club.challengeCount && !(onlyNew && entry.star() > 0);
        });
        if (club == clubs().rend()) return;
        const auto fill = [&](auto request) {
            request.set_league_id(club->league_id());
            request.set_club_id(club->club_id());
            return request;
        };
        // A club with its full stars is swept rather than challenged. `club` points into the
        // state, so it is read before the request and searched for again in the next round.
        const bool sweeps = club->star() >= LeagueConfig::instance().getClub(club->club_id())->maxStars();
        if ((sweeps ? ask(fill(wire::ClubSweepReqMsg())) : ask(fill(wire::ChallengeClubReqMsg()))) != 0) return;
        ++matches_;
    }
}

}  // namespace korvale::bench
