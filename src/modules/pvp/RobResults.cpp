/*
 * Fills the two result panels of the talks from the server's answer and the chosen target. Both
 * take the decision about the piece from hasWonPiece(), set the person's reaction in the room and
 * open themselves last, when everything is in place. The first panel tells three outcomes apart,
 * the second only whether the piece was won, adding a list of rewards.
 */
#include "modules/pvp/RobResults.h"

#include "data/tables/goods/AdCardConfig.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {

PkResultPanel::PkResultPanel() : PopUpPanel("com.app.pvp.pkResult") {
    confirm_.clicked.connect(scope_, [this] { close(); });
}

void PkResultPanel::show(const wire::LootBattleRspMsg& result, const RobTarget& target) {
    using Ending = NegotiationRoom::Ending;
    if (const AdCardVo* card = AdCardConfig::instance().getAdCardByConsume(target.daiyan)) card_.show(*card);
    const bool won = hasWonPiece(result);
    part("sucess1").setVisible(won);
    part("container").setVisible(won);
    // Talks can succeed without yielding a piece, which gets its own message. Exactly one of
    // sucess1, sucess2 and fail is visible.
    part("sucess2").setVisible(result.is_succeed() && !won);
    part("fail").setVisible(!result.is_succeed());
    if (won) {
        const AdChipVo* piece = AdCardConfig::instance().getAdChip(result.ad_chip());
        text("container/txt").setText(piece ? piece->name : "");
        piece_.show(piece ? piece->iconUrl() : "");
    }
    room_.play(target.person, won ? Ending::Stays : result.is_succeed() ? Ending::Wavers : Ending::Leaves);
    triggerGuide(won ? GuideTrigger::TalksWon : GuideTrigger::Nothing, content());
    open();
}

PkSaoDanResultPanel::PkSaoDanResultPanel()
    : PopUpPanel("com.app.pvp.pkSaoDanResult"),
      rewards_(clip("rewardList"),
               {.orientation = ListOptions::Orientation::Horizontal,
                .padding = 4,
                .selectable = false,
                .showScrollBar = false},
               showAward) {
    btnOk_.clicked.connect(scope_, [this] { close(); });
}

void PkSaoDanResultPanel::show(const wire::LootBattleRspMsg& result, const RobTarget& target) {
    const bool won = hasWonPiece(result);
    room_.play(target.person, won ? NegotiationRoom::Ending::Stays : NegotiationRoom::Ending::Leaves);
    text("txtResult").setText(won ? "恭喜你获得了此次代言！" : "很遗憾！你没有获得此次的代言授权");
    std::vector<GoodsInfo> rewards;
    if (won) rewards.emplace_back(result.ad_chip());
    // Added independently of the piece, so the list can hold none, one or two entries.
    if (result.has_obtain()) rewards.emplace_back(result.obtain().src_id(), std::uint32_t(result.obtain().count()));
    // Centres the cells.
    rewards_.content().setX(640 - (float(rewards.size()) * (IconBitmap::fullWidth + 4) - 4) / 2);
    // Moves the vector away, so its size had to be used before. Two cells of width w take 2w + 4,
    // and the row starts at 640 - (w + 2).
    rewards_.setData(std::move(rewards));
    open();
}

}  // namespace korvale
