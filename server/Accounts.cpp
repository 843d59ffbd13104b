/*
 * Keeps the accounts in memory, checks passwords and stores everything in one JSON file. The
 * constructor loads that file, if there is one, and then adds those of the computer's managers
 * that are lacking. admit() finds or founds an account and hands out a random token, which
 * byToken() later turns back into the account. Changes reach the disk only through save(), which
 * writes the shared world account along with the others.
 */
#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "protocol/MessageJson.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "runtime/base/Utf8.h"

namespace korvale::server {

using nlohmann::json;

namespace {

// From the strongest to the weakest.
constexpr std::array<const char*, kComputers> kNames{
    "北极星",   "铁锚竞技", "蓝鲸城", "赤焰狮",   "银月湾", "青藤学院", "远航者", "风暴角", "橡树谷",   "白塔联",
    "暮色森林", "金雀花",   "磐石堡", "海鸥港",   "雷鸣山", "琥珀河",   "晨雾",   "黑曜石", "红枫镇",   "松针",
    "长街少年", "纸飞机",   "老码头", "铁路工人", "面包房", "灯塔看守", "邮差队", "南瓜田", "小巷尽头", "周末野球"};

std::string hex(const std::string& bytes) {
    std::string text;
    // The unsigned type keeps bytes above 127 from turning negative, and the padding gives every
    // byte two digits.
    for (const unsigned char c : bytes) text += fmt::format("{:02x}", c);
    return text;
}

// The text is twice as long as the number asked for: 16 bytes give 32 digits.
std::string randomHex(std::size_t bytes) {
    std::string data(bytes, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(data.data()), int(bytes)) != 1)
        throw std::runtime_error("no random bytes");
    return hex(data);
}

std::string hashed(const std::string& password, const std::string& salt) {
    std::string key(32, '\0');
    // The salt goes in as its hex text, not decoded. The cost values 4096, 8 and 1 aren't stored
    // with the hash, so changing them would make all kept passwords fail. They take 128 * 4096 * 8
    // bytes, or 4 MiB, for each call.
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), 4096, 8, 1, 0, reinterpret_cast<unsigned char*>(key.data()), key.size()) != 1)
        throw std::runtime_error("password not hashed");
    return hex(key);
}

// Creates an empty message by its name without the package; the caller owns it. An unknown name
// throws.
std::unique_ptr<google::protobuf::Message> newMessage(const std::string& name) {
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName("wire." + name);
    if (!type) throw std::invalid_argument("no message " + name);
    return std::unique_ptr<google::protobuf::Message>(
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
}

}  // namespace

Secret Secret::of(const std::string& password) {
    const std::string salt = randomHex(16);
    return {salt, hashed(password, salt)};
}

bool Secret::matches(const std::string& password) const {
    const std::string other = hashed(password, salt);
    // The sizes are compared first because CRYPTO_memcmp reads hash.size() bytes from both. The
    // computer's accounts have an empty hash, which never equals the 64 digits computed here, so
    // no password opens them.
    return other.size() == hash.size() && CRYPTO_memcmp(other.data(), hash.data(), hash.size()) == 0;
}

std::string Account::newId() {
    // Account 1001 with lastId 4 gives "1001-5". The account's id in front keeps the results of
    // different accounts apart, and lastId is saved so that counting goes on after a restart.
    return fmt::format("{}-{}", id, ++lastId);
}

Accounts::Accounts(std::filesystem::path file) : file_(std::move(file)) {
    if (!file_.empty() && std::filesystem::exists(file_)) load();
    // Runs after load(), so computer accounts from the file keep their state and only the absent
    // ones are created.
    for (std::int32_t id = 1; id <= kComputers; ++id)
        if (!accounts_.contains(id))
            accounts_.emplace(id, new Account{.id = id, .name = kNames[std::size_t(id) - 1], .secret = {}});
}

std::optional<std::string> Accounts::admit(const std::string& name, const std::string& password) {
    // A name must be valid UTF-8, because save() would replace broken bytes and the name would no
    // longer match. The password isn't checked, as only its hash is written.
    if (name.empty() || password.empty() || !rt::utf8::valid(name)) return {};
    Account* account = byName(name);
    if (account) {
        if (!account->secret.matches(password)) return {};
    } else {
        // The map is never empty here, since the constructor puts in ids 1 to 30. The first player
        // gets max(1001, 31) = 1001, the next one 1002.
        const std::int32_t id = std::max(kFirstOfPlayers, accounts_.rbegin()->first + 1);
        account = accounts_.emplace(id, new Account{id, name, Secret::of(password)}).first->second.get();
    }
    const std::string token = randomHex(24);
    // Each login adds a token; earlier ones of the same account stay valid until the program ends.
    tokens_[token] = account->id;
    return token;
}

Account* Accounts::byToken(const std::string& token) {
    const auto at = tokens_.find(token);
    return at == tokens_.end() ? nullptr : byId(at->second);
}

Account* Accounts::byId(std::int32_t id) {
    const auto at = accounts_.find(id);
    return at == accounts_.end() ? nullptr : at->second.get();
}

Account* Accounts::byName(const std::string& name) {
    for (const auto& [id, account] : accounts_)
        if (account->name == name) return account.get();
    return nullptr;
}

void Accounts::load() {
    std::ifstream in(file_, std::ios::binary);
    const json state = json::parse(in);
    for (const json& entry : state.at("accounts")) {
        auto account = std::make_unique<Account>();
        account->id = entry.at("id");
        account->name = entry.at("name");
        account->secret = {entry.at("salt"), entry.at("hash")};
        account->lastId = entry.at("lastId");
        account->lastDay = entry.at("lastDay");
        for (const json& part : entry.at("parts"))
            rt::guarded([&] {  // a part that has changed since begins anew
                auto message = newMessage(part.at("name"));
                fromJson(part.at("says"), *message);
                // Comes last, so a part that can't be read leaves no entry behind.
                account->parts[{part.at("name"), part.at("number")}] = std::move(message);
            });
        // The world account has id 0 and lives outside accounts_, so byId() and byName() don't
        // find it.
        if (account->id == world.id)
            world = std::move(*account);
        else
            accounts_[account->id] = std::move(account);
    }
}

void Accounts::save() const {
    if (file_.empty()) return;
    json list = json::array();
    const auto add = [&](const Account& account) {
        json parts = json::array();
        for (const auto& [key, part] : account.parts)
            parts.push_back({{"name", key.first}, {"number", key.second}, {"says", toJson(*part)}});
        list.push_back({{"id", account.id},
                        {"name", account.name},
                        {"salt", account.secret.salt},
                        {"hash", account.secret.hash},
                        {"lastId", account.lastId},
                        {"lastDay", account.lastDay},
                        {"parts", std::move(parts)}});
    };
    add(world);
    for (const auto& [id, account] : accounts_) add(*account);
    std::filesystem::path side = file_;
    side += ".new";
    std::ofstream out(side, std::ios::binary);
    // The rights are narrowed while the file is still empty, before any hash is written to it.
    std::filesystem::permissions(side, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // A broken text is mended, so that it costs no other account anything.
    out << json{{"accounts", std::move(list)}}.dump(1, ' ', false, json::error_handler_t::replace) << '\n';
    // Closing writes out what is still buffered, so the check below also notices a full disk. Only
    // then does the new file replace the old one, which stays whole if anything fails before.
    out.close();
    if (!out) throw std::runtime_error("state not written to " + side.string());
    std::filesystem::rename(side, file_);
}

}  // namespace korvale::server
