/*
 * Makes the short name of the running build. BuildBadge first looks at the packaged record: when
 * that is there, is not blank and cannot be parsed, the answer is empty and a warning goes to the
 * log. Otherwise LinkedId reads the id that the linker left in the program's own memory, and
 * ShortBuildId cuts it to eight capitals.
 */
#include "author/measure/build_badge.h"

#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <algorithm>
#include <elf.h>
#include <link.h>

namespace {

struct BuildInfoData {
    int buildNumber = 4;
    std::string version = "V004", builtAt = "Not built yet", channel = "TEST", platform = "WEB";
    RECORD(BuildInfoData, buildNumber, version, builtAt, channel, platform)
};

// The linker's fingerprint of this program, in hexadecimal.
std::string LinkedId()
{
    std::string id;
    dl_iterate_phdr(
        [](dl_phdr_info* info, size_t, void* data) {
            for (int i = 0; i < info->dlpi_phnum; ++i) {
                const ElfW(Phdr)& part = info->dlpi_phdr[i];
                if (part.p_type != PT_NOTE) continue;
                const auto* at = reinterpret_cast<const unsigned char*>(info->dlpi_addr + part.p_vaddr);
                const auto* end = at + part.p_memsz;
                // Each note is a header, a name and a content, the last two padded to four bytes:
                // 5 bytes take up 8.
                while (at + sizeof(ElfW(Nhdr)) < end) {
                    const auto& note = *reinterpret_cast<const ElfW(Nhdr)*>(at);
                    const auto* text = at + sizeof note + ((note.n_namesz + 3) & ~3u);
                    if (note.n_type == NT_GNU_BUILD_ID)
                        for (unsigned j = 0; j < note.n_descsz; ++j) {
                            char byte[3];
                            std::snprintf(byte, sizeof byte, "%02x", text[j]);
                            *static_cast<std::string*>(data) += byte;
                        }
                    at = text + ((note.n_descsz + 3) & ~3u);
                }
            }
            // A result other than zero ends the walk, so no ids of shared libraries are appended.
            return 1; // the program itself comes first
        },
        &id);
    return id;
}

} // namespace

std::string ShortBuildId(std::string id)
{
    // Dashes go first, so that they do not count among the eight signs.
    std::erase(id, '-');
    if (engine::IsBlank(id)) return "EDITOR";
    // toupper is undefined for negative values, hence the unsigned char.
    std::ranges::transform(id, id.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    return id.substr(0, 8);
}

std::string BuildBadge()
{
    if (const auto text = engine::Assets::Text("VantrelBuildInfo"); text && !engine::IsBlank(*text))
        if (!engine::FromJson<BuildInfoData>(*text)) {
            engine::LogWarning("VANTREL BUILD BADGE V5: Could not read build info: it is no record of a build.");
            return {};
        }
    return ShortBuildId(LinkedId());
}
