/*
 * Wraps OpenSSL for hashing, signature checks and random bytes, and turns bytes into hex or base64
 * and back. The pieces build on each other: FromBase64 also decides which form a public key has
 * and unpacks its numbers, and NewGuid is SecureBytes written by Hex. OpenSSL objects are held by
 * owners that free them on each way out.
 */
#include "engine/data/digest.h"

#include "engine/data/text.h"

#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace engine {

// Defined here so that the header needs nothing of OpenSSL. It owns the running state of one hash.
struct Sha256::Context {
    EVP_MD_CTX* state = EVP_MD_CTX_new();
    ~Context() { EVP_MD_CTX_free(state); }
};

Sha256::Sha256() : context(std::make_unique<Context>()) { EVP_DigestInit_ex(context->state, EVP_sha256(), nullptr); }
// Destructor and moves stand here because unique_ptr needs the complete Context to delete it. A
// moved-from Sha256 has no context: it may only be destroyed or assigned to.
Sha256::~Sha256() = default;
Sha256::Sha256(Sha256&&) noexcept = default;
Sha256& Sha256::operator=(Sha256&&) noexcept = default;

void Sha256::Add(std::string_view data) { EVP_DigestUpdate(context->state, data.data(), data.size()); }
void Sha256::Add(std::span<const std::byte> data) { EVP_DigestUpdate(context->state, data.data(), data.size()); }

Sha256Bytes Sha256::Finish()
{
    Sha256Bytes bytes;
    // This closes the state, so neither Add nor a second Finish may follow.
    EVP_DigestFinal_ex(context->state, bytes.data(), nullptr);
    return bytes;
}

Sha256Bytes Sha256::Of(std::string_view data)
{
    Sha256 hash;
    hash.Add(data);
    return hash.Finish();
}

std::string Sha256::HexOf(std::string_view data) { return Hex(Of(data)); }

std::string Hex(std::span<const uint8_t> bytes)
{
    static constexpr char Digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (uint8_t byte : bytes) {
        // The high half comes first: 175 is 10 and 15, written "af".
        text += Digits[byte >> 4];
        text += Digits[byte & 15];
    }
    return text;
}

std::string Base64(std::string_view data)
{
    // Each started group of three bytes takes four characters: 4 bytes need 8, plus one for the
    // zero, which the resize below cuts off again.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0'); // the library ends its text with a zero
    const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(data.data()), int(data.size()));
    text.resize(size_t(size));
    return text;
}

std::string Base64Url(std::string_view data)
{
    std::string text = Base64(data);
    while (text.ends_with('=')) text.pop_back();
    for (char& c : text) c = c == '+' ? '-' : c == '/' ? '_' : c;
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    for (int padding = 0; padding < 2 && text.ends_with('='); ++padding) text.remove_suffix(1);
    // One digit left over carries 6 bits, too few for a byte, so no valid text has this length.
    if (text.size() % 4 == 1) return std::nullopt;
    std::string data;
    data.reserve(text.size() * 3 / 4);
    uint32_t bits = 0;
    int count = 0;
    for (char c : text) {
        const int digit = c >= 'A' && c <= 'Z'   ? c - 'A'
                          : c >= 'a' && c <= 'z' ? c - 'a' + 26
                          : c >= '0' && c <= '9' ? c - '0' + 52
                          : c == '+' || c == '-' ? 62
                          : c == '/' || c == '_' ? 63
                                                 : -1;
        if (digit < 0) return std::nullopt;
        // Holds up to 7 unused bits between digits; older ones drift off the top and are masked
        // away. "TQ" gives 19, then 19 * 64 + 16 = 1232 with 12 bits; shifted right by 4 that is
        // 77, "M". The 4 bits left at the end are dropped.
        bits = bits << 6 | uint32_t(digit);
        count += 6;
        if (count < 8) continue;
        count -= 8;
        data += char(bits >> count & 255);
    }
    return data;
}

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

Key KeyFromPem(const std::string& text)
{
    const std::unique_ptr<BIO, decltype(&BIO_free)> pem(BIO_new_mem_buf(text.data(), int(text.size())), BIO_free);
    // A text that is no PEM public key gives a null key, which IsSignedBy turns into false.
    return {PEM_read_bio_PUBKEY(pem.get(), nullptr, nullptr, nullptr), EVP_PKEY_free};
}

Key KeyFromElement(const std::string& element)
{
    const auto number = [&](const std::string& name) { // lowest byte first, as this machine has it
        const size_t from = element.find("<" + name + ">"), to = element.find("</" + name + ">");
        // Skips the name and its two brackets: "<Modulus>" is 9 characters for a name of 7. It is
        // used only if both tags were found.
        const size_t begin = from + name.size() + 2;
        const bool isThere = from != element.npos && to != element.npos && to > begin;
        std::string bytes = FromBase64(isThere ? element.substr(begin, to - begin) : "").value_or("");
        return std::string(bytes.rbegin(), bytes.rend());
    };
    std::string modulus = number("Modulus"), exponent = number("Exponent");
    // The parameters point into the two strings, which must therefore live until the key is made.
    OSSL_PARAM parts[] = {OSSL_PARAM_construct_BN(OSSL_PKEY_PARAM_RSA_N,
                                                  reinterpret_cast<unsigned char*>(modulus.data()), modulus.size()),
                          OSSL_PARAM_construct_BN(OSSL_PKEY_PARAM_RSA_E,
                                                  reinterpret_cast<unsigned char*>(exponent.data()), exponent.size()),
                          OSSL_PARAM_construct_end()};
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> maker(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr), EVP_PKEY_CTX_free);
    EVP_PKEY* key = nullptr;
    // A number that is missing, empty or not base64 arrives here as an empty string, and the key
    // stays null.
    if (!modulus.empty() && !exponent.empty() && EVP_PKEY_fromdata_init(maker.get()) == 1)
        EVP_PKEY_fromdata(maker.get(), &key, EVP_PKEY_PUBLIC_KEY, parts);
    return {key, EVP_PKEY_free};
}

} // namespace

bool IsSignedBy(const std::string& publicKey, std::string_view data, std::string_view signature)
{
    // PEM fails as base64 because of the spaces in its BEGIN line, so a successful decoding means
    // the element form.
    const auto element = FromBase64(Trim(publicKey));
    const Key key = element ? KeyFromElement(*element) : KeyFromPem(publicKey);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // The order matters: a null key must stop before it is used, and other kinds of key are
    // refused. Verification can also return negative numbers for errors, so only 1 counts as a
    // match.
    return key && EVP_PKEY_base_id(key.get()) == EVP_PKEY_RSA &&
           EVP_DigestVerifyInit(check.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
           EVP_DigestVerify(check.get(), bytes(signature), signature.size(), bytes(data), data.size()) == 1;
}

bool EqualSecrets(std::string_view a, std::string_view b)
{
    // The comparison reads a.size() bytes from both texts, so the lengths must agree first. Only a
    // difference in length ends early.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string SecureBytes(size_t count)
{
    std::string bytes(count, '\0');
    // Throws on failure, so a caller cannot mistake the zeros of the fresh string for random
    // bytes.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1)
        throw std::runtime_error("no secure random numbers on this system");
    return bytes;
}

std::string NewGuid()
{
    // All 128 bits are random; no version marks or dashes are put in.
    const std::string bytes = SecureBytes(16);
    return Hex({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

} // namespace engine
