#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

using Sha256Bytes = std::array<uint8_t, 32>;

// SHA-256 of data that comes in slices.
class Sha256 {
public:
    Sha256();
    ~Sha256();
    Sha256(Sha256&&) noexcept;
    Sha256& operator=(Sha256&&) noexcept;

    void Add(std::string_view data);
    void Add(std::span<const std::byte> data);
    Sha256Bytes Finish(); // once

    static Sha256Bytes Of(std::string_view data);
    static std::string HexOf(std::string_view data); // 64 lower-case digits

private:
    struct Context;
    std::unique_ptr<Context> context;
};

std::string Hex(std::span<const uint8_t> bytes); // lower case

std::string Base64(std::string_view data);
std::string Base64Url(std::string_view data); // "-" and "_", without padding
// Reads either alphabet, with or without padding; none when anything else is in it.
std::optional<std::string> FromBase64(std::string_view text);

// RSA with PKCS #1 and SHA-256. The public key comes in PEM, or as the base64 of an "RSAKeyValue" element.
bool IsSignedBy(const std::string& publicKey, std::string_view data, std::string_view signature);

// Takes as long for texts that differ early as for equal ones: nobody learns a secret by timing guesses.
bool EqualSecrets(std::string_view a, std::string_view b);

std::string SecureBytes(size_t count); // for keys, tokens and nonces
std::string NewGuid();                 // 32 lower-case hex digits

} // namespace engine
