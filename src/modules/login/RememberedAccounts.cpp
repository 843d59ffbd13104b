/*
 * Keeps the remembered accounts in one cache entry, a JSON array with the latest account first.
 * Each change reads the entry again, alters the list in memory and writes all of it back, sealing
 * the passwords on the way.
 */
#include "modules/login/RememberedAccounts.h"

#include "data/Json.h"
#include "data/device/FileCacheUtils.h"
#include "runtime/system/Vault.h"

#include <algorithm>

namespace korvale {

using nlohmann::json;

RememberedAccounts::RememberedAccounts() {
    read();
}

void RememberedAccounts::read() {
    const auto stored = FileCacheUtils::instance().getValue(storeKey, true);
    if (!stored) return;
    accounts_.clear();
    bool clearText = false;
    for (const json& entry : parseJson(*stored)) {
        AccountInfo info{jsonText(jsonMember(entry, "account")), jsonText(jsonMember(entry, "password"))};
        // Of two entries with the same account the first one counts, which is the more recent.
        if (info.account.empty() || find(info.account)) continue;
        // A sealed password that can't be opened becomes empty, but its account stays in the list.
        // One in clear text is used as it is and makes the list be saved again, sealed.
        if (rt::Vault::isSealed(info.password))
            info.password = rt::vault().open(info.password).value_or("");
        else
            clearText |= !info.password.empty();
        accounts_.push_back(std::move(info));
    }
    if (clearText) save();
}

// The pointer leads into the list, so it must not be kept across remember() or refuse().
const AccountInfo* RememberedAccounts::find(std::string_view account) const {
    const auto at = std::ranges::find(accounts_, account, &AccountInfo::account);
    return at == accounts_.end() ? nullptr : &*at;
}

void RememberedAccounts::remember(const std::string& account, const std::string& password) {
    read();
    auto at = std::ranges::find(accounts_, account, &AccountInfo::account);
    if (at == accounts_.end()) at = accounts_.insert(at, {account, ""});
    if (at->password.empty()) at->password = password;
    // Moves one entry and keeps the order of the others: with C chosen, A B C D becomes C A B D.
    std::rotate(accounts_.begin(), at, at + 1);
    save();
}

void RememberedAccounts::refuse(const std::string& account, const std::string& password) {
    read();
    for (AccountInfo& info : accounts_)
        if (info.account == account && info.password == password) {
            info.password.clear();
            save();
        }
}

void RememberedAccounts::save() const {
    json list = json::array();
    for (const AccountInfo& info : accounts_) {
        const auto sealed = info.password.empty() ? std::nullopt : rt::vault().seal(info.password);
        list.push_back({{"account", info.account}, {"password", sealed.value_or("")}});
    }
    FileCacheUtils::instance().setValue(storeKey, list.dump(), true);
}

}  // namespace korvale
