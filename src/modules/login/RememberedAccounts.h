#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

struct AccountInfo {
    std::string account, password;  // empty password: it couldn't be stored, or was wrong
};

// The accounts that have logged in on this device, the latest first. Passwords are stored encrypted, or not at all.
class RememberedAccounts {
public:
    static constexpr std::string_view storeKey = "accAndPass";

    RememberedAccounts();

    const std::vector<AccountInfo>& list() const { return accounts_; }
    const AccountInfo* find(std::string_view account) const;

    // Moves the account to the front. A known account keeps its password.
    void remember(const std::string& account, const std::string& password);
    // Deletes a password that the server has refused.
    void refuse(const std::string& account, const std::string& password);

private:
    void read();  // also before each change, because another client may run on this device
    void save() const;

    std::vector<AccountInfo> accounts_;
};

}  // namespace korvale
