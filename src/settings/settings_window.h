#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <string>
#include <vector>

// The settings, at home and over the table: sound, controls, language, and what each of them adds below. It fills the
// object on which it stands. Every choice belongs to another service; after each press all keys ask again what holds.
class SettingsWindow : public engine::Component {
public:
    // Rows, in pixels of the sheet from the window's top.
    struct Line {
        float y, height;
    };
    struct Lines {
        Line cross, switches, fastStop, setControls, modes, aims, language, metrics;
    };
    SettingsWindow(std::function<void()> close, const Lines& lines) : close(std::move(close)), lines(lines) {}
    void Awake() override;
    void Update() override;

protected:
    struct Row { // how a choice is asked for
        std::string name;
        ui::TopLeft place;
        float letters; // pixels of the sheet
        std::function<std::string()> text;
        std::function<bool()> isChosen;
        std::function<void()> press;
    };
    engine::Ref<engine::Object> Add(engine::Ref<engine::Object> parent, Row row);
    virtual void AddLastRows() = 0; // below the line that tells the frame rate, in `rows`
    // One of so many in a line, which may end `less` pixels earlier.
    ui::TopLeft Cell(const Line& line, int column = 0, int columns = 1, float less = 0) const;
    // Over the others; one at a time.
    engine::Ref<engine::Object> OpenSubPopup(const char* name, const char* title, const ui::Centre& place);
    void CloseSubPopup();
    static constexpr ui::Centre Place{0, 0, 458, 692};
    static void StandAtTheRight(engine::Object& panel);
    void Refresh();

    std::function<void()> close;
    const Lines lines;
    engine::Ref<engine::Object> window, rows, subPopup;

private:
    struct Choice {
        engine::Ref<engine::Object> key;
        std::function<std::string()> text;
        std::function<bool()> isChosen;
    };
    void AddControlModes();
    void AddLanguageKey();
    void OpenMatchLanguagePickerV90();

    engine::Ref<ui::Text> metrics;
    engine::Ref<ui::RawImage> flag;
    std::vector<Choice> choices;
};
