/*
 * Shows the player that is passed in when the module opens: his card, his attributes and four
 * pieces of equipment. onOpen() fills these views again on each opening, so the same panel can
 * serve one player after another.
 */
#include "data/GameDefine.h"
#include "data/squad/LineupInfo.h"
#include "modules/user/EquipReplacePanel.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/cells/PlayerInfoButtonTip.h"
#include "ui/cells/PlayerPosLevelHead.h"
#include "ui/module/PopUpModuleControl.h"

#include <array>

namespace korvale {
namespace {

// The panel with a player of another club.
class OtherPlayerInfoControl final : public OpenedWith<PlayerPtr, PopUpModuleControl> {
public:
    explicit OtherPlayerInfoControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        card_.setPosition(171, 136);
        addChild(card_);
    }

private:
    void onOpen() override {
        // The data may be missing or may hold a null pointer. In both cases the views keep what
        // they had.
        if (!data() || !*data()) return;
        const PlayerInfo& player = **data();
        const LineupInfo elsewhere(LineupInfo::Kind::OtherClub);  // bonuses of the user's own line-up don't apply here
        card_.show(player, elsewhere);
        attributes_.show(player, elsewhere);
        // PlayerEquipPos sets which place goes into which holder, so it needs an entry for each of
        // them. An empty place is passed on as null.
        for (std::size_t i = 0; i < equips_.size(); ++i)
            equips_[i].show(player.getEquipAt(GameDefine::PlayerEquipPos[i]).get());
    }

    PlayerAvatarCard card_;
    PlayerInfoButtonTip attributes_{clip("detailInfoView")};
    std::array<PlayerPosLevelHead, 4> equips_{
        PlayerPosLevelHead(clip("equipHolder0")), PlayerPosLevelHead(clip("equipHolder1")),
        PlayerPosLevelHead(clip("equipHolder2")), PlayerPosLevelHead(clip("equipHolder3"))};
    EquipReplacePanel equipPanel_;  // nothing opens it yet
};

const ModuleClass<OtherPlayerInfoControl> otherPlayerInfo("OtherPlayerInfoControl");

}  // namespace
}  // namespace korvale
