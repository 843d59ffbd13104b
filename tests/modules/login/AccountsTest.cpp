/*
 * Checks the list of remembered accounts: its order, when a password is kept or cleared, and how
 * it is stored. The expectations read the list through a newly made object, so they see what has
 * gone through the device's storage and not what the changed object holds in memory.
 */
#include "data/device/TestDevice.h"
#include "modules/login/RememberedAccounts.h"
#include "runtime/system/Vault.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

class RememberedAccountsTest : public testing::Test {
protected:
    static std::string names() {
        const RememberedAccounts accounts;
        std::string all;
        for (const AccountInfo& info : accounts.list()) all += info.account + ":" + info.password + " ";
        return all;
    }
    std::string stored() const { return device.files.getValue(RememberedAccounts::storeKey, true).value_or(""); }
    void store(std::string_view list) { device.files.setValue(RememberedAccounts::storeKey, list, true); }

    TestDevice device;
    // Declared after the device, whose storage holds the key file.
    rt::Vault vault{rt::keyFile(device.storage)};
};

TEST_F(RememberedAccountsTest, LatestAccountComesFirstAndKeepsItsPassword) {
    RememberedAccounts accounts;
    accounts.remember("anna", "a1");
    accounts.remember("ben", "b1");
    // A known account moves to the front, but its saved password wins over the new one. Only a
    // refusal of exactly that password clears it, after which the next one is accepted.
    accounts.remember("anna", "other");
    EXPECT_EQ(names(), "anna:a1 ben:b1 ");
    accounts.refuse("anna", "typed wrong");
    EXPECT_EQ(names(), "anna:a1 ben:b1 ");
    accounts.refuse("anna", "a1");
    EXPECT_EQ(names(), "anna: ben:b1 ");
    accounts.remember("anna", "changed");
    EXPECT_EQ(names(), "anna:changed ben:b1 ");
    EXPECT_EQ(stored().find("changed"), std::string::npos);
}

TEST_F(RememberedAccountsTest, PlainTextPasswordsAreEncryptedWhenLoaded) {
    // Entries that aren't objects or have no account are dropped, and an account without a
    // password gets an empty one.
    store(R"([{"account":"anna","password":"secret"},7,{"password":"lost"},{"account":"ben"}])");
    EXPECT_EQ(names(), "anna:secret ben: ");
    EXPECT_EQ(stored().find("secret"), std::string::npos);
    // This time the password is read back from its encrypted form.
    EXPECT_EQ(names(), "anna:secret ben: ");
    for (const char* broken : {"", "{", "[[1]]", "null"}) {
        store(broken);
        EXPECT_EQ(names(), "") << broken;
    }
}

TEST_F(RememberedAccountsTest, WithoutAKeyPasswordsAreNotStored) {
    // This vault's key source returns no key. The account is still remembered, with an empty
    // password.
    const rt::Vault none([] { return std::nullopt; });
    RememberedAccounts().remember("anna", "a1");
    EXPECT_EQ(names(), "anna: ");
}

}  // namespace
}  // namespace korvale
