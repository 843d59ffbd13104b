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
    kAtTheTop = 112,
    kNoChallengeLeft = 117,
    kNotReachedYet = 118,
    kTakenAlready = 119,
    kNotEarnedYet = 120,
    kNotOpenYet = 121,
    kNameTaken = 125,
    kNameUnfit = 127,
    kLineupIncomplete = 128,
    kRankHasMoved = 129,
    kNoSuchUser = 150,
    kFriendsFull = 151,
    kOwnFriend = 153,
    kGivenAlready = 155,
    kFriendAlready = 156,
    kMailGone = 157,
    kRecordGone = 173,
};

}  // namespace korvale::server
