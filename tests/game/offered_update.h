#pragma once

#include "app/updates/update_client.h"
#include "engine/data/digest.h"
#include "engine/platform/services.h"
#include "engine/storage/files.h"
#include "engine/storage/replace_file.h"
#include "engine/ui/events.h"
#include "server/program.h"

#include <filesystem>
#include <openssl/bn.h>
#include <openssl/core_names.h>
#include <openssl/pem.h>
#include <random>
#include <set>
#include <string>
#include <vector>
#include <zlib.h>

inline std::string Noise(size_t bytes)
{
    std::mt19937 random(7);
    std::string text(bytes, '\0');
    for (char& c : text) c = char(random());
    return text;
}

inline std::vector<PackageRegion> Cut(const std::string& package, bool fixed = false)
{
    VRXAndroidUpdateChunksV180 cutter(fixed);
    std::vector<PackageRegion> all;
    for (size_t from = 0; from < package.size(); from += 65'536)
        for (const PackageRegion& region : cutter.Add(std::string_view(package).substr(from, 65'536)))
            all.push_back(region);
    for (const PackageRegion& region : cutter.Finish()) all.push_back(region);
    return all;
}

inline std::string Gzip(const std::string& bytes)
{
    std::string packed(bytes.size() + 1000, '\0');
    z_stream stream{};
    deflateInit2(&stream, 6, Z_DEFLATED, 16 + MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

// Who publishes releases.
class Channel {
public:
    std::string PublicKey() const
    {
        BIO* pem = BIO_new(BIO_s_mem());
        PEM_write_bio_PUBKEY(pem, key);
        char* text = nullptr;
        const long length = BIO_get_mem_data(pem, &text);
        const std::string copy(text, size_t(length));
        BIO_free(pem);
        return copy;
    }
    // The other way to write it.
    std::string PublicKeyElement() const
    {
        const auto part = [this](const char* name) {
            BIGNUM* number = nullptr;
            EVP_PKEY_get_bn_param(key, name, &number);
            std::string bytes(size_t(BN_num_bytes(number)), '\0');
            BN_bn2bin(number, reinterpret_cast<unsigned char*>(bytes.data()));
            BN_free(number);
            return engine::Base64(bytes);
        };
        return engine::Base64("<RSAKeyValue><Modulus>" + part(OSSL_PKEY_PARAM_RSA_N) + "</Modulus><Exponent>" +
                              part(OSSL_PKEY_PARAM_RSA_E) + "</Exponent></RSAKeyValue>");
    }
    std::string Manifest(const Release& release) const
    {
        const std::string payload = engine::ToJson(release);
        std::string signature(384, '\0');
        size_t length = signature.size();
        EVP_MD_CTX* sign = EVP_MD_CTX_new();
        EVP_DigestSignInit(sign, nullptr, EVP_sha256(), nullptr, key);
        EVP_DigestSign(sign, reinterpret_cast<unsigned char*>(signature.data()), &length,
                       reinterpret_cast<const unsigned char*>(payload.data()), payload.size());
        EVP_MD_CTX_free(sign);
        return engine::ToJson(ReleaseEnvelope{engine::Base64(payload), engine::Base64(signature)});
    }
    ~Channel() { EVP_PKEY_free(key); }

private:
    EVP_PKEY* key = EVP_RSA_gen(3072);
};

inline Release Describe(const std::string& package)
{
    Release release{.schema = 3,
                    .versionCode = 2,
                    .platform = "android-arm64",
                    .packageName = "game",
                    .versionName = "2.0",
                    .sha256 = engine::Sha256::HexOf(package),
                    .chunking = VRXAndroidUpdateChunksV180::Algorithm,
                    .length = int64_t(package.size())};
    for (const PackageRegion& region : Cut(package))
        release.chunks.push_back({region.sha256, region.length,
                                  int(Gzip(package.substr(size_t(region.offset), size_t(region.length))).size())});
    return release;
}

// A release that changes little of the installed package.
class OfferedUpdate {
public:
    explicit OfferedUpdate(const Program& server)
    {
        const std::string old = Noise(3'000'000);
        package = old;
        package.insert(1'000'000, "one more level");
        engine::Files::Write("game.apk", old);
        std::set<std::string> known;
        for (const PackageRegion& region : Cut(old)) known.insert(region.sha256);
        const Channel channel;
        const auto publish = [&](const std::string& name, std::string_view content) {
            const std::filesystem::path path = server.folder + "/updates/" + name;
            std::filesystem::create_directories(path.parent_path());
            engine::ReplaceFile(path, content);
        };
        publish("channels/stable.json", channel.Manifest(Describe(package)));
        for (const PackageRegion& region : Cut(package))
            if (!known.contains(region.sha256))
                publish("blobs/" + region.sha256 + ".gz",
                        Gzip(package.substr(size_t(region.offset), size_t(region.length))));
        engine::platform::PresetPackage(engine::platform::Package{"game", engine::Files::FullPath("game.apk"), 1});
        VRXNativeUpdateClientV178::channelKey = channel.PublicKey();
        VRXNativeUpdateClientV178::Boot();
    }
    ~OfferedUpdate()
    {
        engine::platform::PresetPackage({});
        VRXNativeUpdateClientV178::channelKey.clear();
    }
    bool IsInstalled() const { return engine::Files::Read("game.apk") == package; }
    static std::string Says()
    {
        const auto text = engine::FindObject("UPDATE MESSAGE");
        return text ? text->Get<ui::Text>()->Value() : "";
    }
    static bool IsMade() { return Says().starts_with("Game update 2.0 (2)"); }
    static void Accept() { ui::EventSystem::Click(*engine::FindObject("UPDATE NOW")); }

private:
    std::string package;
};
