#include "data/GameDefine.h"
#include "data/squad/LineupInfo.h"
#include "startup/ModuleIds.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/cells/PlayerParts.h"
#include "ui/module/ModuleControl.h"

#include <array>

namespace korvale {

namespace {

class OtherPlayerInfoView final : public ModuleView {
public:
    explicit OtherPlayerInfoView(Skin skin) : ModuleView(std::move(skin)) {
        card_.setPosition(171, 136);
        addChild(card_);
    }

    void show(const PlayerInfo& player) {
        const LineupInfo elsewhere(LineupInfo::Kind::OtherClub);  // what raises the user's own eleven does nothing here
        card_.show(player, elsewhere);
        attributes_.show(player, elsewhere);
        for (std::size_t i = 0; i < equips_.size(); ++i)
            equips_[i].show(player.getEquipAt(GameDefine::PlayerEquipPos[i]).get());
    }

private:
    PlayerAvatarCard card_;
    PlayerInfoButtonTip attributes_{clip("detailInfoView")};
    std::array<PlayerPosLevelHead, 4> equips_{
        PlayerPosLevelHead(clip("equipHolder0")), PlayerPosLevelHead(clip("equipHolder1")),
        PlayerPosLevelHead(clip("equipHolder2")), PlayerPosLevelHead(clip("equipHolder3"))};
};

// A player of another club. It opens with a PlayerPtr.
class OtherPlayerInfoControl final : public PopUpModuleControl {
public:
    OtherPlayerInfoControl() : PopUpModuleControl(ModuleIds::OtherPlayerInfoModule) {}

    void setSkin(std::shared_ptr<rt::Clip> skin) override { view_ = &use<OtherPlayerInfoView>(std::move(skin)); }
    void setData(const std::any& data) override {
        if (const auto* player = std::any_cast<PlayerPtr>(&data); player && *player) view_->show(**player);
    }

private:
    OtherPlayerInfoView* view_ = nullptr;
};

}  // namespace

std::unique_ptr<IModule> makeOtherPlayerInfo() {
    return std::make_unique<OtherPlayerInfoControl>();
}

}  // namespace korvale
