/*
 * Encrypts and decrypts strings in memory, and expects no result at all, rather than wrong
 * content, for another password or altered data.
 */
#include "engine/files/Cipher.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Cipher, GivesTheContentBackToTheRightPasswordAlone) {
    for (const std::string& content : {std::string(), std::string("a\0b", 3), std::string(100'000, 'x')}) {
        std::string encrypted = Encrypt(content, "secret");
        // The same content and password must give the same bytes each time.
        EXPECT_EQ(encrypted, Encrypt(content, "secret"));
        EXPECT_EQ(Decrypt(encrypted, "secret"), content);
        EXPECT_FALSE(Decrypt(encrypted, "Secret"));
        EXPECT_FALSE(Decrypt(encrypted, ""));
    }
}

TEST(Cipher, NoticesEveryDamage) {
    std::string encrypted = Encrypt("content", "secret");
    for (size_t i = 0; i < encrypted.size(); ++i) {
        std::string damaged = encrypted;
        // One flipped bit is enough, wherever it lies.
        damaged[i] ^= 1;
        EXPECT_FALSE(Decrypt(damaged, "secret")) << "byte " << i;
        // The cuts run from nothing at all up to one byte short of the whole.
        EXPECT_FALSE(Decrypt(encrypted.substr(0, i), "secret")) << "cut at " << i;
    }
    EXPECT_FALSE(Decrypt(encrypted + "x", "secret"));
}

}  // namespace
}  // namespace engine
