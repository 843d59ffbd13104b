#pragma once

#include <string>

namespace korvale::server {

class Game;

// Orders are text lines, given on the command line or over HTTP. ID is a command id; JSON uses the client's field names
// and has no line breaks.
inline constexpr const char* orderHelp = R"(  refuse ID CODE    answer command ID with this error code
  delay ID MS       delay its answer by this time of the server's clock
  drop ID           send neither its answer nor the goods that it brings
  drop-answer ID    send only the goods
  lag PERCENT MS    delay this share of all answers
  close ID          close the connection instead of answering, or after a refusal
  answer ID JSON    overwrite these fields of its answer
  push ID JSON      send this message now
  down, up          disconnect all clients and refuse new ones, until "up"
  clock TIME        set the clock: 2024-05-01T20:30:00 (UTC), +SECONDS, or the next phase of a club fight:
                    fight.signup, fight.closed, fight.on or fight.over
  luck PERCENT      success rate of everything that depends on chance
  segments MODE     serve match segments whole, late, gone (404), cut (half a file) or garbled (no valid file)
  pictures MODE     the same for pictures; late ones wait for the next such order
  tables MODE       the same for the game tables of zone 2
  newbie STEP       tutorial step of new accounts
  rich              fill an account: currencies, all functions, a trained team, goods in all bags
  train LEVEL       train the account's team to this level
  give ID COUNT     add goods; 9000006 is the manager's experience
  pay ID            simulate a payment for this entry of the recharge list
  do ID JSON        run this command for an account that is offline
  clear             remove all changes to answers
"once" before an order that changes the answers of one command limits it to one answer. "for NAME" limits changes of
answers and push to one account; rich, train, give, pay and do require it, and create the account if it doesn't exist.
"quietly" keeps give from opening a reward panel. rich and train disconnect the account's client, which has to log in
again.
)";

// Runs an order. Throws std::invalid_argument if it is unknown or fails.
void carryOut(const std::string& line, Game& game);

}  // namespace korvale::server
