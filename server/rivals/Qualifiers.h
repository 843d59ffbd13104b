#pragma once

#include "server/world/Game.h"

#include "league.pb.h"

namespace korvale::server {

// All managers in the qualifiers of the super league, who has won most first. They are for those who came too late.
google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game);

}  // namespace korvale::server
