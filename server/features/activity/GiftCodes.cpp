/*
 * Looks up a typed code in a fixed table, refuses unknown, expired and used ones, and pays out the
 * gifts.
 */
#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <string_view>

// Gift codes, valid once per account.
namespace korvale::server {
namespace {

struct Code {
    std::string_view key;
    std::array<ConfigPropVo, 2> gifts;
    bool expired = false;
};
constexpr std::array codes{Code{"HELLO", {{{goods::Diamonds, 100}, {goods::Euro, 50000}}}},
                           Code{"SCOUT8", {{{goods::NormalScoutCard, 5}, {goods::SuperScoutCard, 1}}}},
                           Code{"STARS", {{{goods::StarCard, 30}, {goods::StageCard, 30}}}}, Code{"OLD24", {}, true}};

void redeem(RequestContext& context, const wire::ExchangeReqMsg& request) {
    std::string key = request.key();
    // Lets the input match in either case, so keys in the table must be in capitals. The unsigned
    // char keeps toupper defined for bytes above 127.
    std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    const auto code = std::ranges::find(codes, key, &Code::key);
    if (code == codes.end()) throw Refusal{errors::NoSuchCode};
    if (code->expired) throw Refusal{errors::CodeExpired};
    // The mark is stored under the code's position in the table, so new codes belong at the end;
    // inserting one earlier would shift the marks.
    auto& used = context.part<wire::ExchangeReqMsg>(int(code - codes.begin()));
    if (!used.key().empty()) throw Refusal{errors::CodeUsed};
    used.set_key(key);
    Inventory(context).gain(code->gifts, ObtainSource::ACTIVATION_CODE);
}

const Feature giftCodes([](HandlerRegistry& on) { on.request(redeem); });

}  // namespace
}  // namespace korvale::server
