#pragma once

namespace wire {
class LeagueClubListRspMsg;
}

namespace korvale::LeagueClubData {

// How far the player has come in his career. The server tells it right after the log-in and on each new day; it is kept
// in the tables of the career, which a new Session empties: book it when that stands.
void init(const wire::LeagueClubListRspMsg& message);

}  // namespace korvale::LeagueClubData
