#include "server/features/Feature.h"

#include "activity.pb.h"

// The calendar of daily rewards, and the gifts of a new club's first seven days.
namespace korvale::server {
namespace {

const Feature signIn([](Replies& on) {
    on.start([](Game&, Account&, wire::SignListRspMsg&) {});
    on.newDay([](Game& game, Account& account) {
        auto& calendar = game.part<wire::SignListRspMsg>(account);
        calendar.set_cur_sign_day(0);
        if (calendar.dates_size() >= int(SignConfig::instance().configs().size())) calendar.clear_dates();
    });
    on.request([](Visit& visit, const wire::SignReqMsg& request, wire::SignRspMsg&) {
        auto& calendar = visit.part<wire::SignListRspMsg>();
        const std::int32_t next = calendar.dates_size() + 1;
        if (calendar.cur_sign_day() != 0 || request.date() < next) throw Refusal{errors::SignedToday};
        const SignVo* day = SignConfig::instance().getSignDay(next);
        if (!day || request.date() > next) throw Refusal{errors::SignedTooEarly};
        calendar.add_dates(next);
        calendar.set_cur_sign_day(1);
        Belongings own(visit);
        const bool twice = day->vipLv > 0 && own.vipLevel() >= day->vipLv;
        own.gain(day->itemId, day->itemCount * (twice ? 2 : 1), ObtainSource::SIGN);
    });

    // One character a day: 0 not yet, 1 waits, 2 taken.
    on.start([](Game&, Account&, wire::NewSSignStatusRspMsg& gifts) {
        gifts.set_sign_mark(std::string(GiftConfig::instance().newcomerGifts().size(), '0'));
        gifts.set_now_day(-1);
    });
    on.newDay([](Game& game, Account& account) {
        auto& gifts = game.part<wire::NewSSignStatusRspMsg>(account);
        std::string& marks = *gifts.mutable_sign_mark();
        const std::size_t opened = marks.find('0');
        if (opened == std::string::npos) return;
        marks[opened] = '1';
        gifts.set_now_day(int(opened));
    });
    on.request([](Visit& visit, const wire::NewSSignReqMsg& request, wire::NewSSignRspMsg&) {
        std::string& marks = *visit.part<wire::NewSSignStatusRspMsg>().mutable_sign_mark();
        const SignDayVo* gift = GiftConfig::instance().getNewcomerGift(request.sign_day() + 1);
        if (!gift || request.sign_day() >= int(marks.size())) throw Refusal{errors::NoSuchThing};
        char& mark = marks[std::size_t(request.sign_day())];
        if (mark != '1') throw Refusal{mark == '2' ? errors::TakenAlready : errors::NotEarnedYet};
        mark = '2';
        Belongings(visit).gain(gift->awards, ObtainSource::SIGN);
    });
});

}  // namespace
}  // namespace korvale::server
