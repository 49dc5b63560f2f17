#pragma once

#include "match/fan/cue_fan.h"

#include <string>
#include <string_view>

// The older list of a side's cues, in place of the fan: eight on a page, each above its name.
class CuePages final : public engine::Component {
public:
    explicit CuePages(GameRebuildBootstrap&) {}
    void Update() override;
    void OnDestroy() override;

    static size_t PagesFor(size_t cues);
    static size_t Turned(size_t page, int by, size_t pages);        // behind the last comes the first
    static std::string FormatCuePickerName(std::string_view cueId); // "cue_cornerPub" reads Corner Pub

private:
    void Show();
    void AddCue(size_t slot, const std::string& id);

    Ref<CueFan> fan; // whose cues are shown
    Ref<Object> screen;
    size_t page = 0;
};
