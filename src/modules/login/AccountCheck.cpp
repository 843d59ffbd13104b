#include "modules/login/AccountCheck.h"

#include "data/Json.h"
#include "runtime/base/Base64.h"

namespace korvale {

AccountCheck AccountCheck::read(std::string_view body) {
    const auto text = rt::fromBase64(body);
    const auto answer = nlohmann::json::parse(text.value_or(""), nullptr, false);
    const auto& errCode = jsonMember(answer, "errCode");
    if (!errCode.is_number() && !errCode.is_string()) return {};
    AccountCheck check{jsonInt(errCode), jsonText(jsonMember(answer, "account"))};
    if (check.errCode == 0 && check.account.empty()) return {};
    return check;
}

}  // namespace korvale
