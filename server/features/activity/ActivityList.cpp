/*
 * Answers with the ids from 1 up to the first that isKnownActivity rejects, so a gap in the known
 * ids would end the list there.
 */
#include "data/activity/ActivityType.h"
#include "server/features/Feature.h"

#include "activity.pb.h"

// Lists all activities as open.
namespace korvale::server {
namespace {

const Feature activityList([](HandlerRegistry& on) {
    on.request([](RequestContext&, const wire::ActivityIdListReqMsg&, wire::ActivityIdListRspMsg& open) {
        for (int id = 1; isKnownActivity(id); ++id) open.add_activity_ids(id);
    });
});

}  // namespace
}  // namespace korvale::server
