/*
 * Records signed days as the list 1, 2, 3 and so on, and lets an account add one number per day.
 * cur_sign_day is the lock: sign sets it to 1, and the new-day handler sets it back to 0.
 */
#include "server/features/Feature.h"

// The sign-in calendar with daily rewards.
namespace korvale::server {
namespace {

void turnCalendar(Game& game, Account& account) {
    auto& calendar = game.part<wire::SignListRspMsg>(account);
    calendar.set_cur_sign_day(0);
    // A full calendar is emptied on the next new day, not by the last sign-in, so it stays
    // complete until then.
    if (calendar.dates_size() >= int(SignConfig::instance().configs().size())) calendar.clear_dates();
}

void sign(RequestContext& context, const wire::SignReqMsg& request) {
    auto& calendar = context.part<wire::SignListRspMsg>();
    const std::int32_t next = calendar.dates_size() + 1;
    // With 4 dates next is 5: a request for 4 gets SignedToday, one for 6 gets SignedTooEarly.
    if (calendar.cur_sign_day() != 0 || request.date() < next) throw Refusal{errors::SignedToday};
    const SignVo* day = SignConfig::instance().getSignDay(next);
    if (!day || request.date() > next) throw Refusal{errors::SignedTooEarly};
    calendar.add_dates(next);
    calendar.set_cur_sign_day(1);
    Inventory own(context);
    // A vipLv of 0 means that this day is never doubled.
    const bool twice = day->vipLv > 0 && own.vipLevel() >= day->vipLv;
    own.gain(day->itemId, day->itemCount * (twice ? 2 : 1), ObtainSource::SIGN);
}

const Feature signIn([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::SignListRspMsg&) {});
    on.newDay(turnCalendar);
    on.request(sign);
});

}  // namespace
}  // namespace korvale::server
