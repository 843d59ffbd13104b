/*
 * Keeps one character per gift in a string, and each goes from toCome to waiting to taken. The
 * start handler fills the string, each new day turns the first toCome into waiting, and a request
 * turns waiting into taken and gives the awards. An opened gift stays waiting until it is claimed.
 */
#include "server/features/Feature.h"

#include "activity.pb.h"

// Seven gifts for a new account, one per day online.
namespace korvale::server {
namespace {

using Gifts = wire::NewSSignStatusRspMsg;
constexpr char toCome = '0', waiting = '1', taken = '2';  // one character per day

void beginGifts(Game&, Account&, Gifts& gifts) {
    gifts.set_sign_mark(std::string(GiftConfig::instance().newcomerGifts().size(), toCome));
    gifts.set_now_day(-1);
}

void openNextGift(Game& game, Account& account) {
    Gifts& gifts = game.part<Gifts>(account);
    std::string& marks = *gifts.mutable_sign_mark();
    const std::size_t next = marks.find(toCome);
    // Once the last gift is open no toCome is left, and now_day keeps its last value.
    if (next == std::string::npos) return;
    marks[next] = waiting;
    gifts.set_now_day(int(next));
}

void takeDaysGift(RequestContext& context, const wire::NewSSignReqMsg& request) {
    std::string& marks = *context.part<Gifts>().mutable_sign_mark();
    const std::int32_t day = request.sign_day();
    // sign_day counts from 0 and the config from 1: day 2 is the third mark and gift 3.
    const SignDayVo* gift = day < int(marks.size()) ? GiftConfig::instance().getNewcomerGift(day + 1) : nullptr;
    if (!gift) throw Refusal{errors::NoSuchThing};
    char& mark = marks[std::size_t(day)];
    if (mark != waiting) throw Refusal{mark == taken ? errors::TakenAlready : errors::NotEarnedYet};
    mark = taken;
    Inventory(context).gain(gift->awards, ObtainSource::SIGN);
}

const Feature sevenDays([](HandlerRegistry& on) {
    on.start(beginGifts);
    on.newDay(openNextGift);
    on.request(takeDaysGift);
});

}  // namespace
}  // namespace korvale::server
