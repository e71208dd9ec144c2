/*
 * Encrypts content under a password and gives it back only when password and bytes are unchanged.
 * Both directions use Begin to derive key and nonce from password and salt, and Run to push the
 * bytes through. Encrypt draws the salt from the content and stores it with the tag in the header,
 * where Decrypt finds them.
 */
#include "engine/files/Cipher.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

namespace engine {

namespace {

// magic, salt, tag, content encrypted with AES-256-GCM. The salt is drawn from the content; key and nonce follow from
// it and the password, so no pair of them ever protects two different contents.
constexpr std::string_view kMagic = "FGAES1\r\n";
constexpr size_t kSaltSize = 16;
constexpr size_t kTagSize = 16;
// 8 + 16 + 16 = 40 bytes; the encrypted content follows.
constexpr size_t kHeaderSize = kMagic.size() + kSaltSize + kTagSize;
constexpr size_t kKeySize = 32;
// The length that GCM expects by default, so Begin needn't set it.
constexpr size_t kNonceSize = 12;
// Part of the format: another count derives another key, and files made before could no longer be
// decrypted.
constexpr int kRounds = 1000;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

// For failures of the library itself, which throw; unsuitable input makes Decrypt return nothing
// instead.
void Require(bool condition) {
    if (!condition) throw std::runtime_error("the encryption library refuses to work");
}

// HMAC-SHA256 with the password as its key; the first 16 of the 32 digest bytes become the salt.
std::string SaltOf(std::string_view content, std::string_view password) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned size = 0;
    Require(HMAC(EVP_sha256(), password.data(), static_cast<int>(password.size()), Bytes(content), content.size(),
                 Bytes(digest), &size) != nullptr);
    return digest.substr(0, kSaltSize);
}

// One derivation yields 32 + 12 = 44 bytes: first the key, then the nonce. `salt` must hold at
// least 16 bytes, as that many are read.
Context Begin(std::string_view salt, std::string_view password, bool encrypt) {
    std::string secret(kKeySize + kNonceSize, '\0');
    Require(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), Bytes(salt), kSaltSize, kRounds,
                              EVP_sha256(), static_cast<int>(secret.size()), Bytes(secret)) == 1);
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Require(EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(secret), Bytes(secret) + kKeySize,
                              encrypt) == 1);
    return context;
}

// GCM gives as many bytes as it gets, so `output` needs no room for padding.
std::string Run(const Context& context, std::string_view input) {
    std::string output(input.size(), '\0');
    int size = 0;
    Require(EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), static_cast<int>(input.size())) == 1);
    return output;
}

}  // namespace

std::string Encrypt(std::string_view content, std::string_view password) {
    std::string salt = SaltOf(content, password);
    Context context = Begin(salt, password, true);
    std::string encrypted = Run(context, content);
    std::string tag(kTagSize, '\0');
    unsigned char rest[EVP_MAX_BLOCK_LENGTH];
    int size = 0;
    // The tag covers the whole content and can be fetched only after the final step.
    Require(EVP_CipherFinal_ex(context.get(), rest, &size) == 1 &&
            EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()) == 1);
    return std::string(kMagic) + salt + tag + encrypted;
}

std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view password) {
    // Must come first: the cuts below rely on a complete header.
    if (encrypted.size() < kHeaderSize || !encrypted.starts_with(kMagic)) return std::nullopt;
    Context context = Begin(encrypted.substr(kMagic.size(), kSaltSize), password, false);
    std::string content = Run(context, encrypted.substr(kHeaderSize));
    std::string tag(encrypted.substr(kMagic.size() + kSaltSize, kTagSize));
    unsigned char rest[EVP_MAX_BLOCK_LENGTH];
    int size = 0;
    // The final step compares the tags, so the expected one has to be set before it. Until then
    // `content` is unproven and must not leave this function.
    bool genuine = EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1 &&
                   EVP_CipherFinal_ex(context.get(), rest, &size) == 1;
    return genuine ? std::optional(std::move(content)) : std::nullopt;
}

}  // namespace engine
