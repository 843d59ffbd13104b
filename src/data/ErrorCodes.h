#pragma once

#include <cstdint>

// The server's reasons to refuse a request: errors::MailGone. errcode.xml has a text for each.
namespace korvale::errors {

enum ErrorCode : std::int32_t {
    Fault = 1,  // the request can't be carried out
    LoggedOut = 2,
    WrongPassword = 3,
    AccountTaken = 7,
    NoSuchThing = 101,
    TooFew = 102,
    StarFailed = 103,
    NoDiamonds = 104,
    NoSuchPlayer = 106,
    InUse = 107,
    PlayerBagFull = 108,
    EquipBagFull = 109,
    AtTheTop = 112,
    TooFewPieces = 113,
    LevelTooLow = 114,
    BoughtAllToday = 116,
    NoChallengeLeft = 117,
    NotReachedYet = 118,
    TakenAlready = 119,
    NotEarnedYet = 120,
    NotOpenYet = 121,
    SignedToday = 122,
    SignedTooEarly = 123,
    VipTooLow = 124,
    NameTaken = 125,
    NameForbidden = 126,
    NameUnfit = 127,
    LineupIncomplete = 128,
    RankHasMoved = 129,
    Protected = 132,
    SoldOut = 133,
    NoSuchClub = 135,
    ClubFull = 136,
    NoRight = 137,
    DonatedToday = 139,
    InClub = 140,
    NoClub = 141,
    ClubNameTaken = 142,
    InOtherClub = 145,
    ClubLevelTooLow = 147,
    VicesFull = 148,
    PlaceTaken = 149,
    NoSuchUser = 150,
    FriendsFull = 151,
    OwnFriend = 153,
    GivenAlready = 155,
    FriendAlready = 156,
    MailGone = 157,
    FightIsOn = 160,
    MatchIsOver = 170,  // the client passes over it
    RecordGone = 173,
    OwnPlace = 175,
    NotBeatenYet = 176,
    UsedElsewhere = 180,  // the client says what the thing is for
    ActivityOver = 200,
    NoSuchCode = 202,
    CodeUsed = 203,
    CodeExpired = 204,
    NoEnvelopeLeft = 206,
    ShopHasMoved = 207,
    SignUpOver = 300,
    SignedUp = 302,
    GroupFull = 306,
};

}  // namespace korvale::errors
