/*
 * Creates the models of an account at log-in and destroys them at log-out. The constructor's list
 * is an order of dependency: each begin() appends to models_, and the destructor empties that list
 * from the back, so a model outlives the ones that were created after it.
 */
#include "data/session/Session.h"

#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/bags/EquipResultTips.h"
#include "data/bags/Gains.h"
#include "data/club/UnionData.h"
#include "data/club/UnionFightData.h"
#include "data/collection/GatherModel.h"
#include "data/league/CopyData.h"
#include "data/league/EndorsementData.h"
#include "data/league/LadderData.h"
#include "data/league/PVPLeagueData.h"
#include "data/league/RankBoardData.h"
#include "data/league/TransferData.h"
#include "data/session/StateResync.h"
#include "data/shop/QuickBuys.h"
#include "data/shop/ScoutData.h"
#include "data/shop/ShopData.h"
#include "data/social/ChatMessageData.h"
#include "data/social/FriendData.h"
#include "data/social/MailData.h"
#include "data/squad/FormationData.h"
#include "data/squad/Outfits.h"
#include "data/squad/PlayerGrowth.h"
#include "data/squad/Recycling.h"
#include "data/tasks/TaskData.h"
#include "data/user/GuideFlags.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include "account.pb.h"

namespace korvale {

// Put a new model below those that it uses. If a constructor throws, ~Session() doesn't run, but
// the destructor of models_ still removes the models created so far, last one first.
Session::Session(const wire::EnterGameRspMsg& state) {
    begin<BagData>(state);
    begin<UserData>(state);
    begin<FormationData>(state);
    begin<PlayerGrowth>(state);
    begin<Outfits>(state);
    begin<Recycling>(state);
    begin<Gains>(state);
    begin<EnergyReserve>(state);
    begin<ServerClock>(state);
    begin<TaskData>(state);
    begin<FriendData>(state);
    begin<MailData>(state);
    begin<ChatMessageData>(state);
    begin<UnionData>(state);
    begin<UnionFightData>(state);
    begin<GatherModel>(state);
    begin<ShopData>(state);
    begin<ScoutData>(state);
    begin<QuickBuys>(state);
    begin<ActivityData>(state);
    begin<TimedActivities>(state);
    begin<SignData>(state);
    begin<FirstPayData>(state);
    begin<CopyData>(state);
    begin<LadderData>(state);
    begin<EndorsementData>(state);
    begin<PVPLeagueData>(state);
    begin<RankBoardData>(state);
    begin<TransferData>(state);
    begin<EquipResultTips>(state);
    begin<GuideFlags>(state);
    begin<StateResync>(state);
}

// Destroying the models releases their holds on Gains, which applies queued goods. The notifications are discarded.
Session::~Session() {
    // Declared first so that it spans both calls below.
    const NotificationBatch last;
    // Left to the member's own destructor, the models would go only after this body, when the
    // batch has ended and the discarding is over. Companions added by join() come last in the list
    // and go first.
    models_.end();
    // Has to follow end(), so that it includes what the models' destructors caused, and to precede
    // the end of the batch.
    NotificationBatch::discardPending();
}

}  // namespace korvale
