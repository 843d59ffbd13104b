/*
 * Tests that a sealed text can be opened again by a vault with the same key file, and by no other.
 * A vault gets its key from a function, here one for a file in a folder that belongs to the
 * process.
 */
#include "runtime/system/Vault.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace rt {
namespace {
namespace fs = std::filesystem;

class VaultTest : public testing::Test {
protected:
    VaultTest() { fs::create_directories(home); }
    ~VaultTest() override { fs::remove_all(home); }

    const fs::path home = fs::path(testing::TempDir()) / ("vault-" + std::to_string(::getpid()));
};

TEST_F(VaultTest, OpensOnlyUnchangedTextsOfItsOwnKey) {
    const std::string password = "密码 p\"1";
    const std::string sealed = Vault(keyFile(Folder(home))).seal(password).value();
    const Vault later(keyFile(Folder(home)));
    // This vault shares nothing with the sealing one but the folder, so the key must have been
    // stored there.
    EXPECT_EQ(later.open(sealed), password);
    EXPECT_EQ(later.open(later.seal("").value()), "");
    EXPECT_EQ(sealed.find("p\"1"), std::string::npos);
    EXPECT_NE(later.seal(password), sealed);  // equal secrets have different sealed texts

    std::string changed = sealed;
    changed[changed.size() - 6] ^= 1;
    const Vault elsewhere(keyFile(Folder(home / "other")));
    for (const std::string& text : {changed, password, std::string("sealed:"), std::string("sealed:???")})
        EXPECT_FALSE(later.open(text)) << text;
    EXPECT_FALSE(elsewhere.open(sealed));
}

TEST_F(VaultTest, OnlyTheUserCanReadTheKeyFile) {
    // Sealing creates the key file; without it the loop would have nothing to check.
    ASSERT_TRUE(Vault(keyFile(Folder(home))).seal("x"));
    for (const auto& file : fs::directory_iterator(home))
        EXPECT_EQ(file.status().permissions(), fs::perms::owner_read | fs::perms::owner_write) << file.path();
}

TEST_F(VaultTest, SealsNothingWithoutAKey) {
    EXPECT_FALSE(Vault([] { return std::optional<Data>(); }).seal("x"));
}

}  // namespace
}  // namespace rt
