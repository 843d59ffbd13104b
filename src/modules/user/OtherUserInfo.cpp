#include "data/Notifiers.h"
#include "data/social/FriendData.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerMessages.h"
#include "data/tables/ClubConfig.h"
#include "data/tables/VipConfig.h"
#include "data/user/UserInfo.h"
#include "protocol/Net.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "startup/ModuleIds.h"
#include "startup/ModuleManager.h"
#include "ui/cells/ItemCell.h"
#include "ui/module/ModuleControl.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/pitch/FormationFieldView.h"
#include "ui/util/TextUtil.h"

namespace korvale {

namespace {

constexpr float cellScale = 0.78f;

void fillCell(ItemCell& cell, const PlayerPtr& player) {
    cell.setVisible(player != nullptr);
    if (player) cell.show(playerLook(*player));
}

class OtherUserInfoView final : public ModuleView {
public:
    explicit OtherUserInfoView(Skin skin) : ModuleView(std::move(skin)) {}

    void show(const wire::FindTargetUserInfoRspMsg& answer) {
        const wire::UserInfoMsg& user = answer.user_info();
        text("nameTxt").setText(user.nickname());
        text("lvTxt").setText(fmt::format("等级 {}", user.level()));
        text("fightTxt").setText(std::to_string(user.fight()));
        portrait_.show(UserInfo::getBigIconUrl(userIcon(user.icon())));
        picture("vip").setImage(rt::library().picture(VipConfig::getVipSmallIcon(user.vip_lv())));

        const LineupInfo lineup = readLineup(user, answer.user_tactics());
        text("formTxt").setText(TextUtil::replaceAll(FormationData::formationName(lineup.formID), "-", "- "));
        pitch_.show(lineup.formID, lineup.players);
        part("fieldHolder").setVisible(true);
        showUnion(answer.has_user_club() ? &answer.user_club() : nullptr);
    }

    // Nobody is taken for the one who was shown before him.
    void clear() {
        for (const char* field : {"nameTxt", "lvTxt", "fightTxt", "formTxt", "unionNameTxt", "unionLvTxt"})
            text(field).setText("");
        portrait_.clear();
        unionIcon_.clear();
        picture("vip").setImage({});
        part("fieldHolder").setVisible(false);
    }

    void showFriendship(bool isFriend) {
        delFriendBtn.setVisible(isFriend);
        opBtn.setLabel(isFriend ? "发 送 消 息" : "加 为 好 友");
    }

    HButton opBtn{clip("opBtn")}, delFriendBtn{clip("delFriendBtn")};

private:
    void showUnion(const wire::UserClubMsg* club) {
        text("unionNameTxt").setText(club ? club->club_name() : "未加入联盟");
        text("unionLvTxt")
            .setText(club ? fmt::format("等级 {}", ClubConfig::instance().getClubLevel(club->active_count())) : "");
        unionIcon_.show(club ? fmt::format("imgAssets/union/lm{}.png", club->icon()) : "");
    }

    PictureSlot portrait_{picture("portrait")}, unionIcon_{picture("unionIcon")};
    FormationFieldView<ItemCell> pitch_{clip("fieldHolder"), fillCell, cellScale};
};

// Another manager. It opens with his user id.
class OtherUserInfoControl final : public PopUpModuleControl {
public:
    OtherUserInfoControl() : PopUpModuleControl(ModuleIds::OtherUserInfoModule) {}

    void setSkin(std::shared_ptr<rt::Clip> skin) override { view_ = &use<OtherUserInfoView>(std::move(skin)); }
    void setData(const std::any& data) override {
        if (const auto* id = std::any_cast<std::int32_t>(&data)) userId_ = *id;
        if (isShown()) load();
    }

private:
    void addEvents() override {
        view_->opBtn.clicked.connect(onStage_, [this] { greet(); });
        view_->delFriendBtn.clicked.connect(onStage_, [this] { askToRemove(); });
        FriendNotifier::e().onAddFriendPush.connect(onStage_, [this](std::int32_t) { refreshFriendship(); });
        FriendNotifier::e().onDelFriendPush.connect(onStage_, [this](std::int32_t) { refreshFriendship(); });
    }
    void doShow() override {
        load();
        PopUpModuleControl::doShow();
    }

    bool isFriend() const { return FriendData::instance().isFriend(userId_); }
    void refreshFriendship() { view_->showFriendship(isFriend()); }

    void load() {
        view_->clear();
        refreshFriendship();
        wire::FindTargetUserInfoReqMsg request;
        request.set_user_id(userId_);
        net().call(scope_, request, [this](const wire::FindTargetUserInfoRspMsg& answer) {
            if (answer.user_info().user_id() == userId_) view_->show(answer);
        });
    }

    void greet() {
        if (!isFriend()) return FriendData::instance().addFriend(userId_);
        hide();
        ModuleManager::instance().open(ModuleIds::MessageModule);
    }

    void askToRemove() {
        const auto removed = rt::bound(scope_, [this](std::int32_t errCode) {
            if (errCode == 0) MsgBox::showTips("删除好友成功");
            refreshFriendship();
        });
        MsgBox::showMsgBox(onStage_, {.message = "确认删除好友？", .buttonLabels = {"取 消", "确 定"}},
                           [id = userId_, removed](int button) {
                               if (button == 1) FriendData::instance().removeFriend(id, removed);
                           });
    }

    std::int32_t userId_ = 0;
    OtherUserInfoView* view_ = nullptr;
};

}  // namespace

std::unique_ptr<IModule> makeOtherUserInfo() {
    return std::make_unique<OtherUserInfoControl>();
}

}  // namespace korvale
