#pragma once

#include "device/prefs.h"
#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/storage/files.h"

// What an author has saved in the player's folder. A damaged file is named in the log and set aside beside its place,
// so that neither the next save nor a later damaged one writes over it.
template <class T, class Reader>
std::optional<T> ReadSaved(const std::string& path, Reader reader)
{
    const auto text = engine::Files::Read(path);
    if (!text) return {};
    auto read = reader(*text);
    if (read || read.error.type.empty()) return std::move(read.record); // an empty file says nothing
    std::string aside = path + ".damaged";
    for (int number = 2; engine::Files::Exists(aside); ++number) aside = path + ".damaged" + std::to_string(number);
    engine::Files::Rename(path, aside);
    engine::LogWarning(path + " can't be read and is now " + aside + ": " + read.error.message);
    return {};
}

// A record that is kept as a setting goes aside likewise. Whoever has read it tells why.
inline void KeepDamaged(const std::string& setting, const std::string& text)
{
    VRXPrefsV1::SetString(setting + "_DAMAGED", text);
    VRXPrefsV1::Save();
}

template <class T>
std::optional<T> ReadSaved(const std::string& path)
{
    return ReadSaved<T>(path, [](const std::string& text) { return engine::FromJson<T>(text); });
}
