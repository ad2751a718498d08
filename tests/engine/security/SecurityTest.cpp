#include "engine/security/Cipher.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "engine/security/KeyStore.h"
#include "engine/security/Password.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

TEST(Password, IsRecognisedByItsStoredHashAlone) {
    const std::string stored = "scrypt:4:00112233445566778899aabbccddeeff:"
                               "2aa2ddea10c4f461f76659c0299e25ddf13a4925a24dcae70758918b4841297a";
    EXPECT_TRUE(IsPassword("lychee7", stored));
    EXPECT_FALSE(IsPassword("lychee8", stored));
    for (const char* broken : {"", "scrypt:4:", "scrypt:63:00:00"}) EXPECT_FALSE(IsPassword("", broken));
    EXPECT_TRUE(IsPassword("lychee7", HashPassword("lychee7")));
    EXPECT_NE(HashPassword("lychee7", PasswordCost::Least), HashPassword("lychee7", PasswordCost::Least));
}

TEST(Security, HashesAsTheWorldDoes) {
    EXPECT_EQ(ToHex(Md5("0123456789abcdef0123456789ABCDEF")), "5797ae480b1038ed2c2011c44df11ae3");
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToUpperHex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5BDCC146BF60754E6A042426089575C75A003F089D2739839DEC58B964EC3843");
    EXPECT_EQ(ToHex(HmacSha256("", "")), "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST(Security, WritesAndReadsBase64) {
    struct Case {
        std::string bytes, text, forAddresses;
    };
    for (const Case& each : {Case{"", "", ""}, Case{"f", "Zg==", "Zg"}, Case{"fo", "Zm8=", "Zm8"},
                             Case{"foo", "Zm9v", "Zm9v"}, Case{"\xfb\xff\xfe", "+//+", "-__-"}}) {
        EXPECT_EQ(ToBase64(each.bytes), each.text);
        EXPECT_EQ(ToBase64Url(each.bytes), each.forAddresses);
        EXPECT_EQ(FromBase64(each.text), each.bytes);
        EXPECT_EQ(FromBase64(each.forAddresses), each.bytes);
    }
    for (const char* damaged : {"Z", "Zm9v=Zg", "Z===", "Zm 9v"}) EXPECT_EQ(FromBase64(damaged), std::nullopt);
}

TEST(Security, EncryptsAsTheTrackingServiceReadsIt) {
    // From the cipher's published examples; the last block is padding.
    std::string key = *FromHex("2b7e151628aed2a6abf7158809cf4f3c");
    std::string iv = *FromHex("000102030405060708090a0b0c0d0e0f");
    std::string plain = *FromHex("6bc1bee22e409f96e93d7e117393172a");
    std::string secret = EncryptAesCbc(plain, key, iv);
    EXPECT_EQ(ToHex(secret), "7649abac8119b246cee98e9b12e9197d8964e0b149c10b7b682e6e39aaeb731c");
    EXPECT_EQ(DecryptAesCbc(secret, key, iv), plain);
    EXPECT_EQ(DecryptAesCbc(secret.substr(0, 20), key, iv), std::nullopt);
}

TEST(Security, NoticesEveryChangeOfASealedText) {
    std::string key = RandomBytes(32);
    std::string sealed = Seal("energy: 60", key);
    EXPECT_EQ(Unseal(sealed, key), "energy: 60");
    EXPECT_EQ(Unseal(sealed, RandomBytes(32)), std::nullopt);
    for (size_t i = 0; i < sealed.size(); ++i) {
        std::string changed = sealed;
        changed[i] ^= 1;
        EXPECT_EQ(Unseal(changed, key), std::nullopt) << i;
    }
    EXPECT_EQ(Unseal("short", key), std::nullopt);
}

TEST(KeyStore, ProtectsRecordsForOneProfileAndStillReadsPlainOnes) {
    TestFolder profile;
    TestFolder other;
    std::string stored = KeyStore(profile.path).Protect("t0ken");
    EXPECT_EQ(stored.find("t0ken"), std::string::npos);
    EXPECT_EQ(KeyStore(profile.path).Reveal(stored), "t0ken") << "after a restart";
    EXPECT_EQ(KeyStore(other.path).Reveal(stored), std::nullopt);
    EXPECT_EQ(KeyStore(profile.path).Reveal("{\"access_token\":\"old\"}"), "{\"access_token\":\"old\"}");
    EXPECT_EQ(KeyStore(profile.path).Protect(""), "");

    for (auto& file : std::filesystem::directory_iterator(profile.path)) {
        EXPECT_EQ(file.status().permissions() & std::filesystem::perms(0077), std::filesystem::perms::none);
    }

    CaughtLog silence;
    std::filesystem::remove(profile.path / "keystore");
    std::filesystem::create_symlink("/proc/self/mem", profile.path / "keystore"); // every read fails, as on a bad disk
    EXPECT_EQ(KeyStore(profile.path).Reveal(stored), std::nullopt);
    stored = KeyStore(profile.path).Protect("new");
    EXPECT_EQ(KeyStore(profile.path).Reveal(stored), "new");
}

} // namespace
