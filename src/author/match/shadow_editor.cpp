#include "author/match/shadow_editor.h"

#include "editing/frame.h"
#include "editing/keys.h"
#include "editing/value_undo.h"
#include "engine/input/input.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/presentation/ball_tuning.h"
#include "match/presentation/match_scene.h"

#include <cmath>

using engine::Input;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using Settings = HQ2DBallTuningSettings;

namespace {

constexpr float ShadowBaseDiameterMultiplier = 1.15f; // the shadow at size 1, in ball diameters
constexpr float OpacityStep = 0.045f, DarknessStep = 0.08f;
constexpr engine::Color Gold{1, 0.78f, 0.1f, 0.96f};

struct Preset {
    Words name;
    float opacity = 0, darkness = 0, size = 0; // 0: stays as it is
    bool isPlaced = false;
    float offsetY = 0;
    bool isShown = false;
};
const Preset Presets[]{{{"VERY LIGHT", "خفيف جدا"}, 0.18f, 0.65f},
                       {{"NORMAL", "عادي"}, 0.42f, 1.1f},
                       {{"HEAVY", "ثقيل"}, 0.72f, 1.65f},
                       {{"TIGHT", "ضيق"}, 0.5f, 1.35f, 0.7f, true, -0.012f},
                       {{"REALISTIC", "واقعي"}, 0.42f, 1.1f, 0.92f, true, -0.025f},
                       {{"WIDE SOFT", "واسع ناعم"}, 0.26f, 0.78f, 1.35f, true, -0.032f},
                       {{"CENTER", "الوسط"}, 0, 0, 0, true, 0},
                       {{"UNDER BALL", "تحت الكرة"}, 0, 0, 0, true, -0.025f},
                       {{"SHADOW ONLY RESET", "إرجاع الظل"}, 0.42f, 1.1f, 0.92f, true, -0.025f, true}};

// A gold circle around the cue ball stands for every ball's shadow: its edge is dragged, the wheel makes it heavier.
class ShadowEditor final : public EditorFrame {
public:
    ShadowEditor() : EditorFrame({"Ball shadow", "ظل الكرات"}) {}
    bool Save() override
    {
        settings.Save();
        undo.NoteSaved(settings);
        Say({"Saved for all levels", "تم الحفظ لكل المستويات"});
        return true;
    }
    bool HasChanges() const override { return !undo.IsSaved(settings); }
    void Update() override
    {
        undo.Follow(settings);
        const float notches = Input::Wheel().y;
        if (notches == 0 || !match || !IsMouseOverGame()) return;
        if (DistanceTo(MouseInGame()) > Radius() + 2 * Band()) return;
        const float way = notches > 0 ? 1 : -1;
        if (Input::ShiftIsHeld())
            settings.ShadowDarkness += way * DarknessStep;
        else
            settings.ShadowOpacity += way * OpacityStep;
        settings.ClampAll();
    }

protected:
    std::string Badge() const override { return "All levels"; }
    Keys OwnKeys() const override
    {
        return {{"Drag", "the circle's edge: size"}, {"Wheel", "over it: weight, Shift its core"}, {"Ctrl Z", "undo"}};
    }

    void DrawList(Column& column) override
    {
        column.Heading({"Shadows", "أشكال الظل"});
        for (const Preset& preset : Presets)
            if (column.Button(preset.name)) Use(preset);
        column.Heading({"Rolling", "دوران الكرات"});
        if (column.Button({"SET BALLS TO 360 DEG", "دوران واقعي"})) settings.ResetRealisticRoll();
    }

    void DrawProperties(Column& column) override
    {
        static constexpr Settings Usual;
        if (column.FootButtons({{"Reset", "إرجاع للأصل"}}) == 0) settings = Usual;
        column.Scroll();
        column.Heading({"Shadow", "الظل"});
        column.Toggle({"Visible", "ظاهر"}, settings.ShadowVisible);
        bool isChanged = column.Value({"Circle Size", "الحجم"}, settings.ShadowSize,
                                      {0.25f, 5000, Usual.ShadowSize, 0.01f, "", true});
        const auto value = [&](const Words& words, float Settings::*of, float least, float most, float step = 0.01f) {
            isChanged |= column.Value(words, settings.*of, {least, most, Usual.*of, step});
        };
        value({"Transparency / Weight", "الشفافية"}, &Settings::ShadowOpacity, 0, 1);
        value({"Core Thickness / Density", "الكثافة"}, &Settings::ShadowDarkness, 0.05f, 2);
        value({"Position X", "أفقي X"}, &Settings::ShadowOffsetX, -0.75f, 0.75f);
        value({"Position Y", "رأسي Y"}, &Settings::ShadowOffsetY, -0.75f, 0.75f);
        column.Heading({"Rolling", "دوران الكرات"});
        value({"Roll Strength", "القوة"}, &Settings::RollSpeed, 0.25f, 1.25f);
        value({"Roll Degrees / Turn", "درجات الدورة"}, &Settings::RollDegreesPerTurn, 60, 360, 1);
        const int pressed = column.Buttons({{"FORWARD", "للأمام"}, {"REVERSE", "للخلف"}}, settings.RollDirection < 0);
        if (pressed >= 0) settings.RollDirection = pressed == 0 ? 1.0f : -1.0f;
        if (isChanged) settings.ClampAll();
    }

    void DrawOverGame() override
    {
        if (!match || !settings.ShadowVisible) return;
        const Vec2 middle = OnPage(match->scene.WorldToScreen(Middle()));
        const float radius = Radius() * match->scene.PixelsPerUnit() * PagePerPixel();
        gui::Ring(middle, radius, isPulled ? 4.0f : 2.5f, Gold);
    }

    void Pressed(Vec2 at) override
    {
        const float distance = match ? DistanceTo(at) : 0;
        isPulled = match && distance >= Radius() - 2.2f * Band() && distance <= Radius() + Band();
    }
    void Dragged(Vec2 at) override
    {
        if (!isPulled) return;
        settings.ShadowSize = 2 * DistanceTo(at) / (ShadowBaseDiameterMultiplier * Diameter());
        settings.ClampAll();
    }
    void Released() override { isPulled = false; }

private:
    void Use(const Preset& preset)
    {
        if (preset.opacity > 0) settings.ShadowOpacity = preset.opacity;
        if (preset.darkness > 0) settings.ShadowDarkness = preset.darkness;
        if (preset.size > 0) settings.ShadowSize = preset.size;
        if (preset.isShown) settings.ShadowVisible = true;
        if (!preset.isPlaced) return;
        settings.ShadowOffsetX = 0;
        settings.ShadowOffsetY = preset.offsetY;
    }

    float Diameter() const { return 2 * match->cueBallBody->Radius; }
    float Radius() const { return Diameter() * ShadowBaseDiameterMultiplier * settings.ShadowSize / 2; }
    float Band() const { return 0.16f * std::max(Diameter(), Radius()); } // that a finger may miss the edge by
    Vec2 Middle() const
    {
        return match->cueBallBody->Position() + Vec2(settings.ShadowOffsetX, settings.ShadowOffsetY) * Diameter();
    }
    float DistanceTo(Vec2 screen) const { return glm::length(match->scene.ScreenToWorld(screen) - Middle()); }

    Settings& settings = Settings::Now();
    ValueUndo<Settings> undo{settings};
    const Ref<GameRebuildBootstrap> match = engine::FindFirst<GameRebuildBootstrap>();
    bool isPulled = false;
};

} // namespace

void AddShadowEditor()
{
    AuthorKeys::Add({.key = engine::Key::F8,
                     .name = "ball shadow",
                     .isHere = IsAtMatch,
                     .open = [] { return Object::Create("SHADOW EDITOR")->Add<ShadowEditor>(); },
                     .also = engine::Key::B});
}
