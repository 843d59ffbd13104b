/*
 * Fetches the profile of another manager by his user id and shows it. onOpen() empties the views,
 * drops the pass and sends the request, and showUser() fills the views when the answer arrives.
 * Friendship doesn't wait for that answer: it is read from FriendData on opening and again after
 * each friend push. The subscriptions and the request hang on openScope_, so they belong to one
 * opening of the panel.
 */
#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/club/UnionInfo.h"
#include "data/social/FriendData.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerMessages.h"
#include "data/tables/league/ClubConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserInfo.h"
#include "modules/friend/Unfriend.h"
#include "modules/user/ManagerPass.h"
#include "protocol/Net.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/cells/PlayerToken.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {
namespace {

// The panel with another manager, opened with his user id.
class OtherUserInfoControl final : public OpenedWith<std::int32_t, PopUpModuleControl> {
public:
    explicit OtherUserInfoControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        pitch_.join({.colour = themeColour("paper"), .line = 3, .lit = false});
        opBtn_.clicked.connect(scope_, [this] { greet(); });
        delFriendBtn_.clicked.connect(scope_, [this] { askToUnfriend(openScope_, userId_); });
    }

private:
    void onOpen() override {
        // The pushed id isn't needed, because showFriendship() looks up userId_ itself. A push
        // about someone else just sets the same state again.
        FriendNotifier::e().onAddFriendPush.connect(openScope_, [this](std::int32_t) { showFriendship(); });
        FriendNotifier::e().onDelFriendPush.connect(openScope_, [this](std::int32_t) { showFriendship(); });
        // Set before the calls below, since both the friend buttons and the request depend on it.
        // Without data the id is 0.
        userId_ = data().value_or(0);
        clear();
        pass_.drop();
        showFriendship();
        wire::FindTargetUserInfoReqMsg request;
        request.set_user_id(userId_);
        net().call(openScope_, request, [this](const wire::FindTargetUserInfoRspMsg& answer) { showUser(answer); });
    }

    // Removes the data of the previous manager.
    void clear() {
        for (const char* field : {"nameTxt", "lvTxt", "fightTxt", "unionNameTxt", "unionLvTxt"})
            pass_.text(field).setText("");
        text("formTxt").setText("");
        portrait_.clear();
        unionIcon_.clear();
        pass_.picture("vip").setImage({});
        // The pitch is hidden rather than emptied, and showUser() reveals it only after the new
        // line-up is in place.
        part("fieldHolder").setVisible(false);
    }

    void showUser(const wire::FindTargetUserInfoRspMsg& answer) {
        const wire::UserInfoMsg& user = answer.user_info();
        // An answer about a different manager is dropped, as his data would otherwise stand above
        // friend buttons that act on userId_.
        if (user.user_id() != userId_) return;
        pass_.text("nameTxt").setText(user.nickname());
        pass_.text("lvTxt").setText(fmt::format("等级 {}", user.level()));
        pass_.text("fightTxt").setText(std::to_string(user.fight()));
        portrait_.show(UserInfo::getPortraitUrl(userIcon(user.icon())));
        pass_.picture("vip").setImage(rt::library().picture(VipConfig::getVipSmallIcon(user.vip_lv())));

        const LineupInfo lineup = readLineup(user, answer.user_tactics());
        text("formTxt").setText(FormationData::formationName(lineup.formID, "- "));
        pitch_.show(lineup.formID, lineup.players);
        part("fieldHolder").setVisible(true);
        // For an unset message field, protobuf returns a default object, so the presence has to be
        // asked for. Null makes showUnion() say that he has no club.
        showUnion(answer.has_user_club() ? &answer.user_club() : nullptr);
    }

    void showUnion(const wire::UserClubMsg* club) {
        pass_.text("unionNameTxt").setText(club ? club->club_name() : "未加入联盟");
        // The message carries an active count, and ClubConfig turns it into the level.
        pass_.text("unionLvTxt")
            .setText(club ? fmt::format("等级 {}", ClubConfig::instance().getClubLevel(club->active_count())) : "");
        unionIcon_.show(club ? UnionInfo::getIconUrl(club->icon()) : "");
    }

    bool isFriend() const { return FriendData::instance().isFriend(userId_); }
    void showFriendship() {
        delFriendBtn_.setVisible(isFriend());
        opBtn_.setLabel(isFriend() ? "发 送 消 息" : "加 为 好 友");
    }

    void greet() {
        // The button has two uses, and friendship is read anew at the tap. Adding a friend leaves
        // the panel open, while messaging closes it and changes to the message module.
        if (!isFriend()) return FriendData::instance().addFriend(userId_);
        hide();
        ModuleManager::instance().open(ModuleIds::MessageModule);
    }

    std::int32_t userId_ = 0;
    HButton opBtn_{clip("opBtn")}, delFriendBtn_{clip("delFriendBtn")};
    // Has to stay above the picture slots: members are initialised in the order of their
    // declaration, and the slots take their pictures from the pass.
    ManagerPass pass_{clip("pass"), part("band")};
    PictureSlot portrait_{pass_.picture("portrait")}, unionIcon_{pass_.picture("unionIcon")};
    FormationFieldView<PlayerToken> pitch_{clip("fieldHolder")};
};

const ModuleClass<OtherUserInfoControl> otherUserInfo("OtherUserInfoControl");

}  // namespace
}  // namespace korvale
