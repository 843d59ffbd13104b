/*
 * Keeps the founding choices in the device settings under a single key. saved() and isUnderWay()
 * both go through read(), which falls back to an empty ClubFounding, and so to the first scene,
 * when the stored values don't fit together.
 */
#include "modules/founding/ClubFounding.h"

#include "data/Json.h"
#include "data/device/AppDataManager.h"
#include "data/tables/SmallTables.h"
#include "data/user/NewbieStep.h"

namespace korvale {
namespace {

constexpr const char* key = "founding";

ClubFounding read() {
    const nlohmann::json& all = jsonMember(AppDataManager::instance().settings, key);
    const auto number = [&](const char* name) { return jsonInt(jsonMember(all, name)); };
    ClubFounding founding{.scene = ClubFounding::Scene(number("scene")),
                          .provinceId = number("province"),
                          .provinceGold = number("provinceGold"),
                          .badgeId = number("badge"),
                          .playerId = number("player")};
    using Scene = ClubFounding::Scene;
    // A scene needs the choices made before it: from Badge on the province must be in its table,
    // from Name on the player too. A stored Name with an unknown player therefore starts again at
    // Province.
    const bool fits = founding.scene >= Scene::Province && founding.scene <= Scene::Created &&
                      (founding.scene < Scene::Badge || ProvinceConfig::instance().getProvince(founding.provinceId)) &&
                      (founding.scene < Scene::Name || PlayerSignConfig::instance().getPlayerSign(founding.playerId));
    return fits ? founding : ClubFounding{};
}

}  // namespace

bool ClubFounding::isUnderWay(std::int32_t newbieStep) {
    // At FirstHalf the club is registered, but a stored Created means that its presentation hasn't
    // been finished yet.
    return newbieStep == NewbieStepEnum::Plot ||
           (newbieStep == NewbieStepEnum::FirstHalf && read().scene == Scene::Created);
}

// The server's newbie step tells whether the club has been registered. The stored scene may be older or newer.
ClubFounding ClubFounding::saved(std::int32_t newbieStep) {
    ClubFounding founding = read();
    // Without a registration there is nothing to present, so the manager returns to naming and
    // keeps his other choices.
    if (newbieStep == NewbieStepEnum::Plot && founding.scene == Scene::Created) founding.scene = Scene::Name;
    return founding;
}

void ClubFounding::save() const {
    AppDataManager::instance().settings[key] = {{"scene", int(scene)},
                                                {"province", provinceId},
                                                {"provinceGold", provinceGold},
                                                {"badge", badgeId},
                                                {"player", playerId}};
    AppDataManager::instance().save();
}

void ClubFounding::forget() {
    AppDataManager::instance().settings[key] = nullptr;  // a key that is merely erased would be restored from the file
    AppDataManager::instance().save();
}

}  // namespace korvale
