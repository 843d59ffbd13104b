#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

struct AccountInfo {
    std::string account, password;  // no password: this device can't keep one, or it was wrong
};

// The accounts that have logged in on this device, the last one first. Their passwords lie on it sealed, or not at all.
class RememberedAccounts {
public:
    static constexpr std::string_view storeKey = "accAndPass";

    RememberedAccounts();

    const std::vector<AccountInfo>& list() const { return accounts_; }
    const AccountInfo* find(std::string_view account) const;

    // Puts the account first. One that is known keeps its password.
    void remember(const std::string& account, const std::string& password);
    // The server has refused this password: it is kept no longer.
    void refuse(const std::string& account, const std::string& password);

private:
    void read();  // also before each change: another client may run on this device
    void save() const;

    std::vector<AccountInfo> accounts_;
};

}  // namespace korvale
