#pragma once

#include "engine/Notifier.h"
#include "runtime/display/Container.h"

namespace korvale {

// Events on screens that the guide reacts to. Screens report them with one line:
//
//     triggerGuide(GuideTrigger::Scouts, content());
//
// The guide's steps are in modules/guide/GuideSteps.cpp.
enum class GuideTrigger {
    Main,
    Scouts,
    ScoutsCame,  // the cards have been turned over
    ScoutsSeen,
    ScoutsLeft,
    Eleven,
    BestEleven,  // the user tapped the button for the best line-up
    Star,        // the user's first player
    Formations,
    FormationUpgrade,
    FieldPlayer,
    Candidate,  // the first of the players offered for a slot of the line-up
    Players,
    ExpCards,
    ExpCardChosen,
    Trained,
    TrainingResult,
    Copies,
    CareerClubs,
    MatchTicket,
    MatchEnded,
    MatchControls,  // the control bar of a running match
    MatchMenTire,
    MatchMen,  // substitutions
    MatchMenChanged,
    HalfTime,
    HalfTimeMen,  // substitutions at half-time, where tactics can be changed, too
    MatchTactics,
    MatchTacticsChanged,
    Result,
    Victory,  // the rewards of a match won
    ResultLeft,
    NewLevel,
    NewFunction,  // the row of a new feature, after a level-up
    Tactics,
    Bench,
    Bag,
    BagPieces,    // the first piece of a player in the bag
    WholePlayer,  // all pieces of a player can be combined
    GiftSeen,     // the reward panel has closed
    StarCards,
    Recovery,
    Talks,  // matches against other users for pieces of endorsement cards
    Ladder,
    Sponsors,
    LadderRival,
    MissingPiece,  // of an endorsement card
    PieceOwner,
    TalksEnd,
    TalksWon,
    CardsDealt,
    CardsTurned,
    TalksOver,      // without all pieces of the endorsement card
    WholeContract,  // the endorsement card is complete and can be signed
    ContractSigned,
    CardPlace,  // the slot of a player who could carry a better endorsement card
    GearPieces,
    GearChosen,
    CardWorn,
    Journey,
    JourneyWon,  // the first club is beaten
    EliteCopies,
    LeagueSignUp,
    LeagueClubs,  // the clubs that have signed up
    Collection,
    Nothing,  // the view no longer shows what it reported before
};

struct GuideNotifier : Notifier<GuideNotifier> {
    rt::Signal<GuideTrigger, rt::Container*> onTrigger;  // null: the event has no view, and only matters at this moment
};

// Reports an event. The guide finds its targets by name in `view`. The event remains valid while the view is visible.
inline void triggerGuide(GuideTrigger moment, rt::Container& view) {
    GuideNotifier::e().onTrigger.emit(moment, &view);
}
inline void triggerGuide(GuideTrigger moment) {
    GuideNotifier::e().onTrigger.emit(moment, nullptr);
}

}  // namespace korvale
