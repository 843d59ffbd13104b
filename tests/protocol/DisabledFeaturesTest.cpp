/*
 * Exercises separate parts of the protocol layer: encryption, queues by priority, raw package
 * bodies, reward sources and connection checks. The first tests work in memory alone, on packages
 * that are packed and loaded again without a socket. The last three use the connected fixture, in
 * which a test server sends raw bytes and the condition is checked while the frames run. They
 * depend on its clock and on what arrives together.
 */
#include "protocol/ByteCipher.h"
#include "protocol/CheckNetwork.h"
#include "protocol/CrytoUtils.h"
#include "protocol/ObtainSource.h"
#include "protocol/RawBody.h"
#include "protocol/SocketOut.h"
#include "protocol/TestServer.h"
#include "runtime/base/Base64.h"
#include "runtime/base/SourceFolder.h"

#include <gmock/gmock.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <pugixml.hpp>
#include <zlib.h>

// Features that the current game has switched off, but still supports.
namespace korvale {
namespace {

using namespace std::chrono_literals;

// Both sides use one cipher object for two texts in a row, so whatever the first text changes in
// the sender has to change in the receiver as well.
TEST(ByteCipher, DecipherRestoresThePlainText) {
    const ByteCipher::Key key{1, 2, 3, 4, 5, 250, 251, 252};
    ByteCipher sender(key), receiver(key);
    std::vector<std::uint8_t> first(40, 7), second{1, 2, 3};
    for (auto* text : {&first, &second}) {
        // A copy is needed because both directions work in place.
        const auto plain = *text;
        sender.encipher(*text);
        EXPECT_NE(*text, plain);
        receiver.decipher(*text);
        EXPECT_EQ(*text, plain);
    }
}

TEST(CrytoUtils, OnlyThePrivateKeyDecryptsTheText) {
    EVP_PKEY* pair = EVP_RSA_gen(1024);
    BIGNUM* modulus = nullptr;
    // OpenSSL allocates the number because the pointer is null, and the caller has to free it.
    EVP_PKEY_get_bn_param(pair, "n", &modulus);
    std::string n(std::size_t(BN_num_bytes(modulus)), '\0');
    BN_bn2bin(modulus, reinterpret_cast<unsigned char*>(n.data()));

    // The second argument is the public exponent. It has to match the one of the generated pair,
    // or the decryption below would fail.
    const auto key = CrytoUtils::generateRsaKey(rt::toBase64(n), "AQAB");
    const std::string secret = *rt::fromBase64(CrytoUtils::rsaEncry(key, "hello"));
    EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(pair, nullptr);
    EVP_PKEY_decrypt_init(context);
    std::string plain(200, '\0');
    // Passed in as the room in the buffer and returned as the length of the text.
    std::size_t size = plain.size();
    EVP_PKEY_decrypt(context, reinterpret_cast<unsigned char*>(plain.data()), &size,
                     reinterpret_cast<const unsigned char*>(secret.data()), secret.size());
    // Two bytes with the length, high byte first, precede the text. The expected string needs its
    // explicit length of 7 because it starts with a zero byte.
    EXPECT_EQ(plain.substr(0, size), std::string("\0\5hello", 7));
    // A key of 1024 bits encrypts at most 128 bytes at once, so 200 characters can't fit.
    EXPECT_THROW(CrytoUtils::rsaEncry(key, std::string(200, 'x')), std::runtime_error);

    EVP_PKEY_CTX_free(context);
    BN_free(modulus);
    EVP_PKEY_free(pair);
}

// Code 1 has the most urgent level and 9 the least, while 5 has none assigned. The queue must sort
// them although they are added in reverse.
TEST(PriorityQueue, FramesOfLowPriorityAreSentInTheEnd) {
    PriorityQueue queue;
    queue.setLevel(1, 0);
    queue.setLevel(9, 99);
    for (const int code : {9, 5, 1}) queue.add(PackageIn(code));
    std::vector<int> codes;
    while (!queue.empty()) {
        for (const PackageIn& package : queue.takeBatch(1)) codes.push_back(package.code());
        // Keeps supplying frames that go before code 9. It must still come out among the first
        // ten, so waiting has to raise its rank. After 20 codes the supply stops and the loop can
        // end.
        if (codes.size() < 20) queue.add(PackageIn(5));
    }
    EXPECT_THAT(std::vector(codes.begin(), codes.begin() + 2), testing::ElementsAre(1, 5));
    EXPECT_LT(std::ranges::find(codes, 9) - codes.begin(), 10);
}

TEST(RawBody, ReadsDatesNumbersAndCompressedXml) {
    // Sends a body through packing and loading, so the readers get it as it would arrive from the
    // network.
    const auto arrived = [](auto write) {
        PackageOut out(1);
        write(out);
        out.pack();
        PackageIn in;
        in.load(out.span());
        return in;
    };
    const auto date = std::chrono::local_days(std::chrono::year(2016) / 3 / 5) + 9h + 7min + 42s;
    // Written twice, since each of the two readers consumes one date.
    PackageIn dates = arrived([&](PackageOut& out) { writeDate(out, date), writeDate(out, date); });
    EXPECT_EQ(readDateString(dates), "2016-3-5 9:7:42");
    EXPECT_EQ(readDate(dates), date);

    PackageIn numbers = arrived([](PackageOut& out) {
        for (const int half : {1, -1, -5, 3}) out.writeI32(half);
    });
    // The high half comes first: 1 times 4294967296 plus the low half, -1 read as 4294967295,
    // gives 8589934591. In the second pair the negative high half -5 counts as nothing, which
    // leaves 3.
    EXPECT_EQ(readLong(numbers), 8589934591.0);
    EXPECT_EQ(readLong(numbers), 3.0);

    PackageIn packed = arrived([](PackageOut& out) {
        rt::Bytes text;
        // 30,000 equal characters shrink to fewer than the 1000 bytes reserved below, but unpacked
        // they need far more room than the package that carried them.
        text.writeText16("<a b='" + std::string(30'000, 'x') + "'/>");
        std::vector<std::uint8_t> small(1000);
        uLongf size = small.size();
        compress(small.data(), &size, text.span().data(), text.size());
        out.writeSpan(std::span(small).first(size));
    });
    deCompress(packed);
    // The package is unpacked in place, so its length field has to be brought up to date too.
    EXPECT_EQ(packed.Len(), packed.size());
    EXPECT_EQ(std::string_view(readXml(packed).child("a").attribute("b").value()).size(), 30'000u);
    // The four numbers are no zlib data.
    EXPECT_THROW(deCompress(numbers), std::runtime_error);
}

// The numbers fall into three groups: matches, sources that are neither, and sources with a reward
// panel. No source may be both a match and have a panel, or its goods would be listed twice. 303
// has a panel although its neighbours 302 and 304 are matches, so a range check wouldn't do.
TEST(ObtainSource, GoodsAreListedOnOneScreenOnly) {
    for (const int source : {307, 301, 302, 304, 305, 801, 47})
        EXPECT_TRUE(ObtainSource::isMatch(source) && !ObtainSource::hasRewardPanel(source)) << source;
    for (const int source : {2201, 4, 37, 26, 2403, 50})
        EXPECT_FALSE(ObtainSource::isMatch(source) || ObtainSource::hasRewardPanel(source)) << source;
    for (const int source : {0, 16, 303, 999'999}) EXPECT_TRUE(ObtainSource::hasRewardPanel(source)) << source;
}

TEST_F(ConnectedTest, GuardEndsWithTheNextFrameOrAfterFiveSeconds) {
    SocketOut out(sockets.socket(), frames);
    PackageOut guarded(7), other(8);
    out.sendPackage(other);
    EXPECT_FALSE(out.guardPending());
    out.sendPackage(guarded);
    EXPECT_TRUE(out.guardPending());
    // The frame that ends the guard carries code 8, not the guarded 7, so it need not be the
    // matching answer.
    peer.sendRaw(other.span());
    EXPECT_TRUE(until([&] { return !out.guardPending(); }));
    out.sendPackage(guarded);
    // Skips the five seconds on the test's clock instead of waiting for them.
    clock.leap += 5s;
    EXPECT_TRUE(until([&] { return !out.guardPending(); }));
    EXPECT_THAT(out.makeConnectionKey(), testing::Not(testing::Contains(0)));
}

TEST_F(ConnectedTest, NetworkCheckCanBeRepeatedAfterAFailure) {
    rt::UrlLoader loader(frames);
    CheckNetwork check(host, loader);
    int completed = 0;
    for (const std::string& page : {std::string("/no/such/page"), rt::sourceFolder() + "/CMakeLists.txt"}) {
        check.startCheck(page, [&] { ++completed; });
        // The second call comes while the first check is still running and must not lead to a
        // second callback.
        check.startCheck(page, [&] { ++completed; });
        EXPECT_TRUE(until([&] { return !check.isChecking(); }));
    }
    // The failed page reports nothing, and the one that loads reports once despite two calls. The
    // log counts both attempts, the failure and the success.
    EXPECT_EQ(completed, 1);
    EXPECT_THAT(host.log, testing::Contains("经过2次重连网络恢复正常"));
}

// Code 63 is sent last, behind 12 ordinary frames, but has to be emitted first.
TEST_F(ConnectedTest, PriorityModeEmitsFramesInBatches) {
    ByteSocket& socket = sockets.socket();
    socket.isPriproty = true;
    socket.setPriproty(63, 0);
    std::vector<int> codes;
    socket.received.connect([&](PackageIn& package) { codes.push_back(package.code()); });
    PackageOut normal(84), first(63);
    normal.pack(), first.pack();
    rt::Bytes burst;
    for (int i = 0; i < 12; ++i) burst.writeSpan(normal.span());
    burst.writeSpan(first.span());
    // Sent in one piece, so that the frames are waiting together when the first batch is chosen.
    peer.sendRaw(burst.span());
    EXPECT_TRUE(until([&] { return !codes.empty(); }));
    // A batch holds 10 frames. The other 3 of the 13 follow later.
    EXPECT_EQ(codes.size(), 10u);
    EXPECT_EQ(codes[0], 63);
    EXPECT_TRUE(until([&] { return codes.size() == 13; }));
}

}  // namespace
}  // namespace korvale
