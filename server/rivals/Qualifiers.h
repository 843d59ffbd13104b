#pragma once

#include "server/world/Game.h"

#include "league.pb.h"

namespace korvale::server {

// Returns all managers, ranked by their points in the super league's qualifiers. These are for managers who missed the
// sign-up.
google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game);

}  // namespace korvale::server
