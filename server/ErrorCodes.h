/*
 * Names the numeric reasons for refusing a request. The values are written out because they must
 * agree with the entries in errcode.xml, so a new code takes the number it has there and existing
 * ones keep theirs. The enum is unscoped, so a code converts to int without a cast. None is 0, the
 * err_code that Battles::find() sets in a successful answer.
 */
#pragma once

namespace korvale::server {

// Codes whose texts errcode.xml holds.
enum ErrorCode {
    kFault = 1,  // the request can't be carried out
    kLoggedOut = 2,
    kWrongPassword = 3,
    kNoSuchThing = 101,
    kTooFew = 102,
    kNoSuchPlayer = 106,
    kInUse = 107,
    kPlayerBagFull = 108,
    kEquipBagFull = 109,
    kAtTheTop = 112,
    kTooFewPieces = 113,
    kLevelTooLow = 114,
    kBoughtAllToday = 116,
    kNoChallengeLeft = 117,
    kNotReachedYet = 118,
    kTakenAlready = 119,
    kNotEarnedYet = 120,
    kNotOpenYet = 121,
    kSignedToday = 122,
    kSignedTooEarly = 123,
    kVipTooLow = 124,
    kNameTaken = 125,
    kNameUnfit = 127,
    kLineupIncomplete = 128,
    kRankHasMoved = 129,
    kProtected = 132,
    kSoldOut = 133,
    kNoSuchClub = 135,
    kClubFull = 136,
    kNoRight = 137,
    kDonatedToday = 139,
    kInClub = 140,
    kNoClub = 141,
    kClubNameTaken = 142,
    kInOtherClub = 145,
    kNoSuchUser = 150,
    kFriendsFull = 151,
    kOwnFriend = 153,
    kGivenAlready = 155,
    kFriendAlready = 156,
    kMailGone = 157,
    kMatchIsOver = 170,  // the client passes over it
    kRecordGone = 173,
    kActivityOver = 200,
    kNoSuchCode = 202,
    kCodeUsed = 203,
    kCodeExpired = 204,
    kNoEnvelopeLeft = 206,
    kShopHasMoved = 207,
    kSignedUp = 302,
};

}  // namespace korvale::server
