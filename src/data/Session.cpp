/*
 * Starts the parts of a player's state from one account snapshot and clears what outlives them.
 */
#include "data/Session.h"

#include "data/UserData.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/bags/EquipResultTips.h"
#include "data/bags/Gains.h"
#include "data/squad/FormationData.h"
#include "data/tables/GameTables.h"
#include "sdk/UsageReports.h"

#include "account.pb.h"

namespace korvale {

Session::Session(const wire::EnterGameRspMsg& state) {
    // The tables exist before the session, so earlier progress is cleared before any part starts.
    GameTables::current().forgetProgress();
    // The bags come before UserData, whose levels are calculated from them.
    begin<BagData>(state);
    begin<UserData>(state);
    begin<FormationData>(state);
    begin<Gains>(state);
    begin<EnergyReserve>(state);
    begin<UsageReports>(state);
    begin<EquipResultTips>(state);
}

Session::~Session() {
    Booking::forget();
}

}  // namespace korvale
