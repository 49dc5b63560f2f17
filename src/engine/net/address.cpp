#include "engine/net/address.h"

#include "engine/data/text.h"

#include <curl/curl.h>
#include <netinet/in.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <span>

namespace engine {

namespace {

bool IsPublic4(std::span<const uint8_t> a)
{
    const uint32_t address = uint32_t(a[0]) << 24 | uint32_t(a[1]) << 16 | uint32_t(a[2]) << 8 | a[3];
    constexpr struct {
        uint32_t first;
        int bits;
    } Others[] = {{0x00000000, 8},  {0x0a000000, 8},  {0x64400000, 10}, {0x7f000000, 8},  {0xa9fe0000, 16},
                  {0xac100000, 12}, {0xc0000000, 24}, {0xc0a80000, 16}, {0xc6120000, 15}, {0xe0000000, 3}};
    return std::ranges::none_of(Others, [=](auto other) { return (address ^ other.first) >> (32 - other.bits) == 0; });
}

bool IsPublic6(std::span<const uint8_t> a)
{
    // Some carry an older address, and lead to it.
    constexpr uint8_t Mapped[12] = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0xff}, Translated[12] = {0, 0x64, 0xff, 0x9b};
    for (const auto& beginning : {Mapped, Translated})
        if (std::memcmp(a.data(), beginning, 12) == 0) return IsPublic4(a.subspan(12));
    if (a[0] == 0x20 && a[1] == 0x02) return IsPublic4(a.subspan(2));
    return a[0] >> 5 == 1;
}

} // namespace

std::optional<WebAddress> ReadAddress(std::string_view text)
{
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, std::string(text).c_str(), 0) != CURLUE_OK) return {};
    const auto part = [&](CURLUPart which) {
        char* found = nullptr;
        curl_url_get(url.get(), which, &found, 0);
        std::string copy = found ? found : "";
        curl_free(found);
        return copy;
    };
    return WebAddress{part(CURLUPART_URL), ToLower(part(CURLUPART_SCHEME)),
                      part(CURLUPART_USER) + part(CURLUPART_PASSWORD), ToLower(part(CURLUPART_HOST)),
                      part(CURLUPART_PATH)};
}

std::string EscapedForAddress(std::string_view text)
{
    if (text.empty()) return {}; // the library would take the length 0 for "until a zero"
    char* escaped = curl_easy_escape(nullptr, text.data(), int(text.size()));
    std::string copy = escaped ? escaped : "";
    curl_free(escaped);
    return copy;
}

bool IsPublic(const sockaddr& address)
{
    if (address.sa_family == AF_INET)
        return IsPublic4(
            {reinterpret_cast<const uint8_t*>(&reinterpret_cast<const sockaddr_in&>(address).sin_addr), 4});
    if (address.sa_family == AF_INET6)
        return IsPublic6(reinterpret_cast<const sockaddr_in6&>(address).sin6_addr.s6_addr);
    return false;
}

} // namespace engine
