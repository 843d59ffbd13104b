#pragma once

#include "engine/Notifier.h"
#include "runtime/display/Container.h"

namespace korvale {

// The moments that screens tell the guide, in one line each:
//
//     triggerGuide(GuideTrigger::Scouts, content());
//
// What the guide makes of it stands in modules/guide/GuideSteps.cpp.
enum class GuideTrigger {
    Main,
    Scouts,
    ScoutsCame,  // the cards are turned
    ScoutsSeen,
    ScoutsLeft,
    Eleven,
    BestEleven,  // the player has asked for it
    Star,        // the footballer with whom he has begun
    Formations,
    FieldPlayer,
    Players,
    ExpCards,
    ExpCardChosen,
    Trained,
    TrainingResult,
    Copies,
    CareerClubs,
    MatchTicket,
    MatchEnded,
    MatchControls,  // the bar of a running match
    MatchMenTire,
    MatchMen,  // substitutions
    MatchMenChanged,
    HalfTime,
    HalfTimeMen,  // tactics can be changed beside them
    MatchTactics,
    MatchTacticsChanged,
    Result,
    ResultLeft,
    NewLevel,
    NewFunction,  // its row, with a new level
    Tactics,
    Bench,
    Bag,
    GiftSeen,  // its panel has closed
    StarCards,
    Recovery,
    Talks,  // the pages against other managers
    Ladder,
    Sponsors,
    LadderRival,
    MissingPiece,  // of a contract
    PieceOwner,
    TalksEnd,
    TalksWon,
    CardsDealt,
    CardsTurned,
    TalksOver,      // and the contract isn't whole
    WholeContract,  // it can be signed
    ContractSigned,
    CardPlace,  // of a player whom a contract would help
    GearPieces,
    GearChosen,
    CardWorn,
    Journey,
    JourneyWon,  // its first club is beaten
    EliteCopies,
    LeagueSignUp,
    LeagueClubs,  // that have signed up
    Collection,
    Nothing,  // this part calls for nothing any more
};

struct GuideNotifier : Notifier<GuideNotifier> {
    rt::Signal<GuideTrigger, rt::Container*> onTrigger;  // null: it passes at once
};

// Tells where the player is; the guide finds what it points at by the names in there. That stays true while it is seen.
inline void triggerGuide(GuideTrigger moment, rt::Container& view) {
    GuideNotifier::e().onTrigger.emit(moment, &view);
}
inline void triggerGuide(GuideTrigger moment) {
    GuideNotifier::e().onTrigger.emit(moment, nullptr);
}

}  // namespace korvale
