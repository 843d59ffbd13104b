#include "modules/Modules.h"

#include "runtime/skin/Library.h"
#include "startup/IModule.h"

namespace korvale {

// A screen ends its file with the function that makes it, so that nobody else has to know its class:
//     std::unique_ptr<IModule> makeBag() { return std::make_unique<BagControl>(); }
// It is declared here, and below it gets the name that the module table has for it.
using Make = std::unique_ptr<IModule>();

Make makeLogin, makeRoleCreate, makeMain, makeHomeUserInfoBar, makeUserInfoOtherBar;
Make makeSelfUserInfo, makeOtherUserInfo, makeOtherPlayerInfo, makeSetting;

void defineModules(rt::Library& library) {
    const auto screen = [&library](const char* enterClass, Make* make) { library.define<IModule>(enterClass, make); };
    screen("LoginControl", makeLogin);
    screen("RoleCreateControl", makeRoleCreate);
    screen("MainControl", makeMain);
    screen("HomeUserInfoBarControl", makeHomeUserInfoBar);
    screen("UserInfoOtherBarControl", makeUserInfoOtherBar);
    screen("SelfUserInfoControl", makeSelfUserInfo);
    screen("OtherUserInfoControl", makeOtherUserInfo);
    screen("OtherPlayerInfoControl", makeOtherPlayerInfo);
    screen("SettingControl", makeSetting);
}

}  // namespace korvale
