/*
 * Offers three donations and shows the club's progress towards the chests of the day. The cards
 * are filled once, in the constructor, while refresh() redraws the progress, chests and buttons on
 * each notification. A donation runs from askToDonate() through the payment question to donate(),
 * and after a success to toss(), which throws the coin. The rewards are held from the request
 * until the coin has landed.
 */
#include "data/bags/Gains.h"
#include "data/club/UnionData.h"
#include "data/tables/league/ClubConfig.h"
#include "modules/store/Purchase.h"
#include "ui/Screens.h"
#include "ui/rewards/AwardBar.h"
#include "ui/util/Motions.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

constexpr rt::Point price{24, 16}, water{84, 262};  // start of a coin on its card, and its end in the fountain

// Counts the first goods entry alone; an empty list gives "0".
std::string countOf(const std::vector<ConfigPropVo>& goods) {
    return std::to_string(goods.empty() ? 0 : goods.front().count);
}

// The club's donations: each member can give once a day, and all donations together unlock chests for everybody.
class UnionDonateControl final : public PopUpModuleControl {
public:
    explicit UnionDonateControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        for (std::size_t i = 0; i < buttons_.size(); ++i) {
            // Buttons and cards count from 0 and donation options from 1, so button 0 gives option
            // 1. toss() gets the number converted back.
            buttons_[i].clicked.connect(scope_, [this, i] { askToDonate(std::int32_t(i) + 1); });
            if (const ClubContributionVo* gift = ClubConfig::instance().getContribution(std::int32_t(i) + 1))
                showGift(fmt::format("card{}/", i), *gift);
        }
        awards_.take.connect(scope_, [](int box) {
            // The bar reports the index of a chest, but the request takes its threshold, so the
            // index is looked up in the table that refresh() also builds the boxes from.
            UnionData::instance().takeContributionAward(ClubConfig::getAwardThresholds()[std::size_t(box)]);
        });
    }

private:
    void onOpen() override {
        UnionNotifier& notifier = UnionNotifier::e();
        notifier.onMemberDonate.connect(openScope_, [this](std::int32_t) { refresh(); });
        for (auto* changed : {&notifier.onGetDonateInitData, &notifier.onTakeDonateGift, &notifier.onGetMemberList})
            changed->connect(openScope_, [this] { refresh(); });
        notifier.onSelfExitUnionSuccess.connect(openScope_, [this] { hide(); });
        // Each opening starts without visible coins, whatever became of an earlier throw.
        for (std::size_t i = 0; i < buttons_.size(); ++i) part(fmt::format("coin{}", i)).setVisible(false);
        // Shows the data at hand first; the answer to the request then arrives through the signals
        // connected above.
        refresh();
        UnionData::instance().requestDayContribution();
    }

    void showGift(const std::string& card, const ClubContributionVo& gift) {
        text(card + "costTxt").setText(countOf(gift.consumer));
        text(card + "progressTxt").setText(fmt::format("+{}", gift.obtainContribution));
        text(card + "expTxt").setText(fmt::format("+{}", gift.contribution));
        text(card + "ownTxt").setText("+" + countOf(gift.obtain));
    }

    void refresh() override {
        const UnionData& club = UnionData::instance();
        constexpr auto steps = ClubConfig::getAwardThresholds();
        text("memberTxt")
            .setText(fmt::format("{}/ {}", club.contributionCount(), club.info() ? club.info()->memberCount() : 0));
        // The text stops at the last threshold: if that is 100 and the club has 130, it reads
        // "100/ 100". The bar below gets the uncapped value.
        text("valueTxt").setText(fmt::format("{}/ {}", std::min(club.dayContribution(), steps.back()), steps.back()));
        std::vector<AwardBox> boxes;
        for (std::size_t i = 0; i < steps.size(); ++i) {
            // Awards are found by index, but whether a chest was taken is asked by threshold. A
            // missing award leaves a chest with no goods.
            const ContributionAwardVo* award = ClubConfig::instance().getContributionAward(std::int32_t(i));
            boxes.push_back({steps[i], club.hasTaken(steps[i]), award ? award->award : std::vector<GoodsInfo>()});
        }
        awards_.show(club.dayContribution(), std::move(boxes));
        for (HButton& button : buttons_) button.setUsable(club.canDonate());
    }

    // Expensive donations need a confirmation, unless the player has already donated today.
    void askToDonate(std::int32_t option) {
        const ClubContributionVo* gift = ClubConfig::instance().getContribution(option);
        // The order of the tests matters, since the gift can be null and its price list empty.
        const bool costsDiamonds = gift && !gift->consumer.empty() && gift->consumer.front().id == goods::Diamonds;
        // Stays 0 for a price in another currency, and for a player who can't donate now.
        const std::int32_t diamonds =
            costsDiamonds && UnionData::instance().canDonate() ? gift->consumer.front().count : 0;
        askToPay(openScope_, diamonds, "为联盟捐献", [this, option] { donate(option); });
    }

    // Holds the rewards back until the coin has fallen into the water.
    void donate(std::int32_t option) {
        // The hold is taken as the callback is built, before the request goes out, so rewards that
        // arrive ahead of the answer are covered too. The callback owns it; on success toss()
        // hands it on to the flight.
        UnionData::instance().donate(
            option, rt::bound(openScope_, [this, option, hold = Gains::instance().hold()](Outcome outcome) {
                // Runs after a failure as well, so the buttons match the current state either way.
                refresh();
                if (outcome.succeeded()) toss(option - 1, hold);
            }));
    }

    void toss(std::int32_t gift, const Gains::Hold& hold) {
        // The offset is added to the card's position: a card at (100, 50) starts its coin at (124,
        // 66).
        const rt::Point hand = part(fmt::format("card{}", gift)).position() + price;
        fly(openScope_, part(fmt::format("coin{}", gift)), {.from = hand, .to = water, .keeps = hold});
    }

    std::array<HButton, 3> buttons_{HButton(clip("btn0")), HButton(clip("btn1")), HButton(clip("btn2"))};
    AwardBar awards_{clip("awards"), "个捐献进度可以获得"};
};

const ModuleClass<UnionDonateControl> unionDonate("UnionDonateControl");

}  // namespace
}  // namespace korvale
