#pragma once

#include <string>

namespace korvale::server {

class Game;

// Orders are lines of text, the same on the command line and over HTTP. IDs are command ids, JSON names fields as
// the client does and has no line breaks.
inline constexpr const char* orderHelp = R"(  refuse ID CODE    answer command ID with this error code
  delay ID MS       answer it so much later, by the world's clock
  drop ID           don't answer it
  close ID          close the connection instead of answering, or behind a refusal
  answer ID JSON    let its answer say this
  push ID JSON      send this message now
  down, up          cut all clients off and let nobody in, until up
  clock TIME        set the clock: 2024-05-01T20:30:00 (UTC), +SECONDS, or on to where the next club fight is
                    at: fight.signup, fight.closed, fight.on, fight.over
  luck PERCENT      what may fail succeeds so often
  segments HOW      of matches arrive whole, late, gone, cut or garbled
  pictures HOW      the same; late ones are held back until the next such order
  newbie STEP       new accounts begin at this step
  rich              full purses, all functions open, a trained eleven, some of everything
  train LEVEL       bring the eleven to this level
  give ID COUNT     hand over goods; 9000006 is the manager's experience
  pay ID            a payment for this entry of the recharge list has come in
  do ID JSON        what this command does, sent by an account that isn't online
  clear             forget what was ordered for answers
Before the first five, "once" makes an order hold for one answer. "for NAME" makes those and push hold for one
account; rich, train, give, pay and do need it, and found the account where there is none. "quietly" lets give open no
panel. Who is online when he gets rich or trained has to log in again.
)";

// Throws std::invalid_argument for a line that is no order.
void carryOut(const std::string& line, Game& game);

}  // namespace korvale::server
