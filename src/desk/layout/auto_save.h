#pragma once

#include "device/prefs.h"
#include "engine/core/time.h"
#include "engine/data/record.h"

#include <string>
#include <utility>

// Keeps a record in the settings while somebody changes it: it is written only when it is another one than before.
class AutoSave {
public:
    explicit AutoSave(const char* key) : key(key) {}

    template <class Record>
    void TakeAsSaved(const Record& record) // as it is now it needs no writing
    {
        last = engine::ToJson(record);
    }
    template <class Record>
    void Save(const Record& record)
    {
        std::string text = engine::ToJson(record);
        if (text == last) return;
        VRXPrefsV1::SetString(key, text);
        VRXPrefsV1::Save();
        last = std::move(text);
    }
    template <class Record>
    void SaveNowAndThen(const Record& record) // for every frame
    {
        constexpr float Every = 0.35f;
        if (engine::Time::Real() < next) return;
        next = engine::Time::Real() + Every;
        Save(record);
    }

private:
    const char* key;
    std::string last;
    double next = 0;
};
