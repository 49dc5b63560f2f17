/*
 * Edits a working copy of the worn layers and shows it in a preview, with sliders and a frame
 * around the chosen part. Pointer, keys and sliders change the chosen layer, mostly by way of
 * MoveBy or KeepOnStage, and Show then redraws the preview and controls from that copy. Save hands
 * the whole stack to worn, whose revision number tells Update when somebody else changed it and
 * the copy must be loaded again. Layers count y down, while the frame and the arrow keys count y
 * up, so signs change between them.
 */
#include "desk/profile/edit_page.h"

#include "avatars/avatar_art.h"
#include "desk/home/places.h"
#include "desk/profile/face.h"
#include "desk/profile/parts.h"
#include "desk/profile/visible_part.h"
#include "desk/profile/wear.h"
#include "desk/profile/worn.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/platform/services.h"
#include "kit/plate.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

using desk::Place;
using engine::Anchor;
using engine::Color;
using engine::Input;
using engine::Key;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using profile_desk::Plate;
using profile_desk::Words;
using Data = VRXAvatarPlusData;

namespace {

// The stage is square, so one Zoom from layer units to pixels serves both axes.
constexpr Place Preview{513, 488, 390, 390};
constexpr float UnitsSeen = VRXAvatarPlusView::WindowSize, Zoom = Preview.w / UnitsSeen;
// Ends of the scale sliders, as multiples of the part's usual scale. The usual size itself stands
// at (1 - 0.2) / 2.8, about 29 percent of the way.
constexpr float Least = 0.2f, Most = 3;
constexpr Color Blue = Color::Hex(0x5aa8f0), Line = engine::White;
constexpr const char* Rows[] = {"Size", "Width", "Height", "Angle", "Depth"};
// The wide step from 696 to 800 leaves room for the FlipX row at 748.
constexpr float RowY[] = {542, 592, 644, 696, 800};

std::string Short(float value)
{
    char text[16];
    std::snprintf(text, sizeof text, "%.2f", double(value));
    return text;
}

// Today's avatar may still have a picture with a ground, which has no room for a hat.
VRXAvatarPlusView::Photo PictureBelow() { return worn::isApart ? avatar_face::Picture : Data::LocalPhoto; }

// What a part has when nobody has sized it: the sliders count from there.
float UsualScale(const VRXAvatarPlusLayer& layer) { return layer.IsBase() ? 2 : avatar_wear::DefaultLayer(layer.n).s; }

// Hands pointer events on in screen positions; EditPage turns them into layer units through the
// view, so this needs to know nothing of Zoom.
class Canvas final : public engine::Component, public ui::PointerTarget {
public:
    explicit Canvas(EditPage& page) : page(page) {}
    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override { page.Grab(event.position); }
    void Drag(const ui::PointerEvent& event) override { page.Drag(event.position); }
    void EndDrag(const ui::PointerEvent&) override { page.Release(); }

private:
    EditPage& page;
};

} // namespace

void EditPage::Awake()
{
    const Ref<Object> content(&Owner());
    ui::Build(content, profile_desk::Ground("EDIT PAGE", Plate::Panel, 16, Place{418, 406, 1086, 536}));
    title =
        ui::Build(content, {"EDIT TITLE", Words("", 32, engine::White, Anchor::MiddleLeft), Place{487, 340, 420, 48}})
            ->Get<ui::Text>();
    // Without a picture apart there is nothing to upload, and removePicture stays null; Show
    // checks for that.
    if (worn::isApart) {
        profile_desk::AddKey(content, "EDIT UPLOAD IMAGE", "UPLOAD IMAGE", Plate::Owned, Place{487, 300, 150, 34}, 18,
                             [this] { AddOwnPicture(); });
        removePicture = profile_desk::AddKey(content, "EDIT REMOVE IMAGE", "REMOVE IMAGE", Plate::Leave,
                                             Place{645, 300, 150, 34}, 18, [] { worn::RemoveOwnPicture(); });
    }
    wearing =
        ui::Build(content, {"WORN", Words("", 18, profile_desk::Quiet, Anchor::MiddleRight), Place{820, 354, 448, 28}})
            ->Get<ui::Text>();
    title->keepsSide = wearing->keepsSide = true; // side by side in every language
    profile_desk::AddAvatarMedal(content, "WHOLE AVATAR", Place{1285.5f, 197.5f, 205, 205});
    BuildPreview();
    BuildRows();
    BuildQuickEdit();
    const auto round = [&](const char* picture, float x, float y, std::function<void()> press) {
        profile_desk::AddRoundKey(content, picture, Place{x - 21, y - 21, 42, 42}, std::move(press));
    };
    round("One Up", 469, 560, [this] { MoveUp(1); });
    round("One Down", 469, 612, [this] { MoveUp(-1); });
    round("Reset", 469, 806, [this] { Reset(); });
    // Last, because Reload ends in Show, which writes to the texts, sliders, pictures and frame
    // made above.
    Reload();
}

void EditPage::BuildPreview()
{
    const Ref<Object> content(&Owner());
    const auto stage =
        ui::Build(content, {"EDIT AVATAR PREVIEW GROUP", ui::Box{engine::White, ui::Touchable}, Preview});
    // Parts may reach beyond the stage, and this cuts them off at its edge. The frame is made
    // outside the mask, so ShowFrame clamps its own points.
    stage->Add<ui::RectMask>();
    stage->Add<Canvas>(*this);
    ui::Build(stage, {"STAGE", ui::Picture{profile_desk::Art + "Stage"}, ui::Fill{}});
    view = ui::Build(stage, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
    view->Pose().SetLocalScale(Zoom);
    ui::Build(content, {"PREVIEW RIM", ui::Sliced(profile_desk::Art + "Rim"),
                        Place{Preview.x - 2, Preview.y - 2, Preview.w + 4, Preview.h + 4}});
    frame = ui::Build(content, {"SELECTED PART", ui::Empty{}, Preview})->Add<ui::Shape>();
    // The frame covers the whole stage; as a target it would stand in the way of presses meant for
    // Canvas.
    frame->isTarget = false;
}

void EditPage::BuildRows()
{
    const Ref<Object> content(&Owner());
    const auto header =
        ui::Build(content, profile_desk::Ground("CHOSEN PART", Plate::Blue, 12, Place{963, 428, 474, 76}));
    chosenPicture = ui::Build(header, {"PICTURE", ui::Fitted(""), ui::Centre{-132, 0, 66, 58}})->Get<ui::Image>();
    chosenName = ui::Build(header, {"NAME", Words("", 26), ui::Centre{44, 0, 262, 50}})->Get<ui::Text>();
    profile_desk::AddRoundKey(header, "Previous", {-202, 0, 42, 42}, [this] { Step(-1); });
    profile_desk::AddRoundKey(header, "Next", {202, 0, 42, 42}, [this] { Step(1); });

    // Row numbers index Rows, RowY, sliders and values here, and the shares and numbers in Show,
    // so all of them must follow the order of the enum.
    for (int row = 0; row < RowCount; ++row) {
        const float y = RowY[row];
        ui::Build(content, {Rows[row], Words(Rows[row], 25), Place{967, y - 18, 100, 36}});
        sliders[size_t(row)] =
            ui::Build(content, {std::string(Rows[row]) + " SLIDER", ui::Empty{}, Place{1076, y - 18, 325, 36}})
                ->Add<DeskSlider>([this, row](float share) { Change(Row(row), share); }, Blue);
        const auto value = ui::Build(content, profile_desk::Ground(std::string(Rows[row]) + " VALUE", Plate::Dark, 8,
                                                                   Place{1424, y - 15, 62, 30}));
        values[size_t(row)] = ui::Build(value, {"NUMBER", Words("", 19), ui::Fill{2, 0, 2, 0}})->Get<ui::Text>();
    }
    constexpr float FlipY = 748;
    ui::Build(content, {"FlipX", Words("FlipX", 25), Place{967, FlipY - 18, 100, 36}});
    // Mirroring changes the working copy alone; it is kept by a later Save.
    flip = profile_desk::AddKey(content, "FLIP", "", Plate::Track, Place{1188, FlipY - 15, 100, 30}, 17, [this] {
        Chosen().fX = !Chosen().fX;
        Show();
    });
    flipWord = flip->Find("CAPTION")->Get<ui::Text>();
    ui::Put(flipWord->Owner(), ui::Centre{0, 0, 64, 28}); // it stands beside the knob
    flipKnob = ui::Build(flip, {"KNOB", ui::Empty{}, ui::Centre{0, 0, 26, 26}});
    kit::Dress(*flipKnob, {13, {{0, engine::White}, {1, Color::Hex(0xc6d2e4)}}});
    profile_desk::AddKey(content, "ORIGINAL SAVE AVATAR", "Save", Plate::Go, Place{1149, 844, 118, 44}, 23,
                         [this] { Save(Chosen().IsBase() ? "AVATAR SAVED" : NameOfChosen() + " POSITION SAVED"); });
}

void EditPage::OnEnable()
{
    // Until Awake has made the view, Reload would have nothing to draw on; Awake calls it by
    // itself at its end.
    if (view) Reload();
}

void EditPage::Reload()
{
    seenData = worn::Revision();
    // The name is copied before the layers are replaced, since an index may mean another part in
    // the new stack. Changes that weren't saved are dropped with the old copy.
    const std::string chosen = layers.empty() ? "" : Chosen().n;
    layers = worn::Shown();
    selected = 0;
    Pick(chosen);
}

void EditPage::Pick(const std::string& part)
{
    // A name that isn't found leaves the selection as it was, and of several matches the topmost
    // wins. A layer that isn't seen is passed over upwards, which counts on a seen one at or above
    // it.
    for (size_t i = 0; i < layers.size(); ++i)
        if (engine::EqualIgnoringCase(layers[i].n, part)) selected = i;
    while (!Data::IsSeen(layers, selected)) ++selected;
    Show();
    SetQuick(quick);
}

std::string EditPage::NameOfChosen() const
{
    return layers[selected].IsBase() ? "Avatar" : avatar_wear::NameOf(layers[selected].n);
}

void EditPage::Show()
{
    view->Show(layers, PictureBelow());
    const VRXAvatarPlusLayer& part = Chosen();
    // Scales are shown relative to the usual one. A base of 3 by 2 has the mean 2.5, and 2.5 / 2
    // gives "1.25" and a share of (1.25 - 0.2) / 2.8 = 0.375.
    const float usual = UsualScale(part), size = (part.sX + part.sY) / 2 / usual;
    const auto share = [](float scale) { return (scale - Least) / (Most - Least); };
    // At least 1, so that a single layer gives the depth share 0 / 1 and not 0 / 0.
    const size_t last = std::max<size_t>(layers.size() - 1, 1);
    // Change turns these shares back into values, so both must use the same ranges. An angle of
    // -90 stands at (-90 + 180) / 360 = 0.25.
    const float shares[] = {share(size), share(part.sX / usual), share(part.sY / usual), (part.a + 180) / 360,
                            float(selected) / float(last)};
    const std::string numbers[] = {Short(size), Short(part.sX / usual), Short(part.sY / usual),
                                   std::to_string(engine::RoundToEven(double(part.a))) + "°",
                                   std::to_string(selected + 1) + " / " + std::to_string(layers.size())};
    for (size_t row = 0; row < RowCount; ++row) {
        sliders[row]->Show(shares[row]);
        values[row]->SetValue(numbers[row]);
    }
    flipWord->SetValue(part.fX ? "ON" : "OFF");
    // The word makes way for the knob: with ON it stands left and the knob right, with OFF the
    // other way round.
    flipWord->Pose().SetAnchoredPosition({part.fX ? -14.0f : 14, 0});
    flipKnob->transform.SetAnchoredPosition({part.fX ? 35.0f : -35, 0});
    // The first call picks the function for the picture, the second one runs it. SeenOfChosen must
    // use the same picture, or the frame wouldn't fit what is shown.
    chosenPicture->sprite = part.IsBase() ? PictureBelow()() : VRXAvatarPlusArt::Item(part.n);
    chosenPicture->color = engine::White;
    chosenName->SetValue("SELECTED: " + engine::ToUpper(NameOfChosen()));
    wearing->SetValue(avatar_wear::Summary(layers));
    title->SetValue(avatar_face::SelectedType() == avatar_face::AvatarType::Photo ? "Edit your photo avatar"
                                                                                  : "Edit your avatar");
    if (removePicture) removePicture->SetActive(worn::Has(worn::OwnPicture));
    ShowFrame();
}

// A dashed line around the part, with eight handles as everybody knows them.
void EditPage::ShowFrame()
{
    constexpr float Dash = 8, Thick = 1.5f, Handle = 5;
    const VRXAvatarPlusLayer& part = Chosen();
    const engine::Rect seen = SeenOfChosen();
    const Vec2 low = Vec2(seen.x, seen.y) * Zoom, high = Vec2(seen.Right(), seen.Top()) * Zoom;
    // From layer units, y down, to pixels from the stage's middle, y up. The angle changes its
    // sign with the axis: a positive one turns the part clockwise on the screen.
    const Vec2 middle =
        Vec2(part.X() - VRXAvatarPlusView::WindowCenter.x, VRXAvatarPlusView::WindowCenter.y - part.Y()) * Zoom;
    const float turn = -part.a * engine::DegToRad, cos = std::cos(turn), sin = std::sin(turn);
    // The whole frame stays in sight, also of a part that reaches beyond.
    const auto at = [&](Vec2 p) {
        const Vec2 turned = middle + Vec2(p.x * cos - p.y * sin, p.x * sin + p.y * cos);
        // Half the stage is 195 pixels, so a corner at 250 is drawn at 195. Each point is clamped
        // by itself, after the turn.
        return glm::clamp(turned, Vec2(-Preview.w / 2), Vec2(Preview.w / 2));
    };
    frame->triangles.clear();
    const auto quad = [&](Vec2 a, Vec2 b, float thick, const Color& color) {
        // The side is half the thickness, square to the way. Two clamped corners can fall
        // together, and the least length of 0.01 keeps that from dividing by zero. Two triangles
        // make up each quad.
        const Vec2 way = b - a, side = Vec2(-way.y, way.x) * (thick / std::max(glm::length(way), 0.01f) / 2);
        for (const Vec2 corner : {a - side, a + side, b + side, a - side, b + side, b - side})
            frame->triangles.push_back({corner, color});
    };
    const Vec2 corners[] = {at({low.x, high.y}), at(high), at({high.x, low.y}), at(low)};
    for (int i = 0; i < 4; ++i) {
        const Vec2 from = corners[i], way = corners[(i + 1) % 4] - from;
        // A dash and its gap take about 16 pixels, stretched so that they fill the edge evenly. An
        // edge of 100 gets 6 dashes, each 8.3 long with a gap as long; a very short edge still
        // gets one.
        const int dashes = std::max(int(glm::length(way) / (2 * Dash)), 1);
        for (int d = 0; d < dashes; ++d)
            quad(from + way * (float(d) / float(dashes)), from + way * ((float(d) + 0.5f) / float(dashes)), Thick,
                 Line);
    }
    // Each turn draws a corner and the middle of the edge after it. The dark square of 12 pixels
    // comes first, so that the light one of 10 leaves it a rim of 1.
    for (int i = 0; i < 4; ++i)
        for (const Vec2 place : {corners[i], (corners[i] + corners[(i + 1) % 4]) / 2.0f}) {
            quad(place - Vec2(Handle + 1, 0), place + Vec2(Handle + 1, 0), 2 * Handle + 2, Color::Hex(0x16305c));
            quad(place - Vec2(Handle, 0), place + Vec2(Handle, 0), 2 * Handle, Line);
        }
}

void EditPage::Change(Row row, float share)
{
    VRXAvatarPlusLayer& part = Chosen();
    // The inverse of the shares in Show: the middle of a slider is 0.2 + 0.5 * 2.8 = 1.6 times the
    // usual scale.
    const float scale = engine::Lerp(Least, Most, share) * UsualScale(part);
    if (row == Size) {
        // Size works on the mean of both scales. For a part of 1 by 3 the mean is 2, so a wanted
        // 1.6 gives the factor 0.8 and, within the limits, 0.8 by 2.4.
        Resize(part, scale / ((part.sX + part.sY) / 2));
    } else if (row == Depth) {
        // The share is rounded to the nearest index: with 5 layers, 0.6 gives 2.4 and so layer 2.
        // From here on "part" may refer to another layer, so MoveBy asks Chosen() anew.
        MoveLayer(size_t(std::lround(share * float(layers.size() - 1))));
    } else {
        (row == Width ? part.sX : row == Height ? part.sY : part.a) = row == Angle ? share * 360 - 180 : scale;
    }
    // A move by nothing still clamps the scales, brings the mean up to date, keeps the part on the
    // stage and redraws.
    MoveBy({0, 0});
    SetQuick(quick);
}

// It keeps its shape, also where it can't grow or shrink any more.
void EditPage::Resize(const VRXAvatarPlusLayer& from, float times)
{
    // The smaller side bounds shrinking and the larger one growing, so both sides get one factor.
    // Both scales must be within the limits beforehand: then the lower bound is at most 1 and the
    // upper at least 1, as std::clamp needs.
    const auto [less, more] = std::minmax({from.sX, from.sY});
    times = std::clamp(times, Data::LeastScale / less, Data::MostScale / more);
    // Change passes the chosen part itself as "from", so each side is worked out from its own old
    // value and the factor is fixed before either is written.
    Chosen().sX = from.sX * times;
    Chosen().sY = from.sY * times;
}

// No part gets larger or smaller than others will see it.
void EditPage::MoveBy(Vec2 units)
{
    VRXAvatarPlusLayer& part = Chosen();
    // Scales come before KeepOnStage, because the room for the position depends on the part's
    // size. The mean in s has to follow sX and sY.
    part.sX = std::clamp(part.sX, Data::LeastScale, Data::MostScale);
    part.sY = std::clamp(part.sY, Data::LeastScale, Data::MostScale);
    part.s = (part.sX + part.sY) / 2;
    // Units come with y up and positions count down, hence the minus.
    part.pos = {part.X() + units.x, part.Y() - units.y};
    KeepOnStage();
    Show();
}

engine::Rect EditPage::SeenOfChosen() const
{
    const VRXAvatarPlusLayer& part = layers[selected];
    const engine::Rect seen = VisiblePart(part.IsBase() ? PictureBelow()() : VRXAvatarPlusArt::Item(part.n));
    const Vec2 size = view->SizeOf(selected) * Vec2(part.sX, part.sY);
    // A mirrored picture has its clear margins swapped. Seen from 0.1 to 0.7, it starts at 1 - 0.7
    // = 0.3 when mirrored; at a size of 100 that spans -20 to 40 from the middle, instead of -40
    // to 20.
    const float left = part.fX ? 1 - seen.Right() : seen.x;
    return {(left - 0.5f) * size.x, (seen.y - 0.5f) * size.y, seen.w * size.x, seen.h * size.y};
}

// What is smaller than the stage stays on it; what is larger covers it.
void EditPage::KeepOnStage()
{
    constexpr Vec2 Middle = VRXAvatarPlusView::WindowCenter;
    VRXAvatarPlusLayer& part = Chosen();
    const engine::Rect seen = SeenOfChosen();
    const float turn = part.a * engine::DegToRad, cos = std::cos(turn), sin = std::sin(turn);
    // The box around the four turned corners, measured from the part's middle, so that adding the
    // position gives its edges on the canvas.
    Vec2 low(1e9f), high(-1e9f);
    for (const Vec2 corner :
         {Vec2(seen.x, seen.y), Vec2(seen.Right(), seen.y), Vec2(seen.x, seen.Top()), Vec2(seen.Right(), seen.Top())}) {
        const Vec2 at(corner.x * cos + corner.y * sin, corner.x * sin - corner.y * cos); // y down, as the canvas counts
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    const auto keep = [](float at, float from, float to, float middle) {
        // "First" puts the low edges of part and stage together, "last" the high ones. On a stage
        // from 0 to 100, a part reaching 10 to each side may stand from 10 to 90. One reaching 80
        // gives 80 and 20; swapped by min and max, they let it move from 20 to 80 and still cover
        // the stage.
        const float first = middle - UnitsSeen / 2 - from, last = middle + UnitsSeen / 2 - to;
        return std::clamp(at, std::min(first, last), std::max(first, last));
    };
    part.pos = {keep(part.X(), low.x, high.x, Middle.x), keep(part.Y(), low.y, high.y, Middle.y)};
}

// Larger files than that are no avatar's pictures; those that are too large are refused with the reason.
void EditPage::AddOwnPicture()
{
    constexpr size_t MostRead = 32 << 20;
    constexpr int AnySide = std::numeric_limits<int>::max();
    // The answer may come when this page is gone, so the callback holds a Ref and checks it rather
    // than keeping "this". Cancelling leaves everything as it was and says nothing.
    engine::platform::PickPhoto(MostRead, AnySide, [editor = Ref<EditPage>(this)](const auto& photo) {
        using Kind = engine::platform::PickedPhoto::Kind;
        if (!editor || photo.kind == Kind::Cancelled) return;
        const std::string refusal =
            photo.kind == Kind::Unreadable ? "UNSUPPORTED IMAGE" : worn::SetOwnPicture(photo.file);
        if (!refusal.empty()) return editor->page.Say(refusal);
        // Reload picks the earlier part again, so the new picture has to be chosen after it.
        editor->Reload();
        editor->Pick(worn::OwnPicture);
        editor->page.Say("CUSTOM IMAGE REPLACED - 1/1");
    });
}

// Others hear of each avatar that is kept: not of one that they know.
void EditPage::Choose(size_t part)
{
    // Layers are compared by their JSON, in order; a different number of layers also counts as a
    // change. Saving stores the whole stack, and its empty text clears the status line.
    const auto isSame = [](const auto& a, const auto& b) { return engine::ToJson(a) == engine::ToJson(b); };
    if (!std::ranges::equal(layers, worn::Shown(), isSame)) Save("");
    selected = part;
    Show();
    SetQuick(quick);
}

void EditPage::Step(int direction)
{
    // Adding the size first keeps a step down from going below zero: from layer 0 of 4, 0 + 4 - 1
    // gives 3. Unseen layers are skipped in the same direction, and the search comes round to the
    // chosen layer at the latest.
    size_t next = selected + layers.size() + size_t(direction);
    while (!Data::IsSeen(layers, next % layers.size())) next += size_t(direction);
    Choose(next % layers.size());
}

void EditPage::MoveUp(int steps)
{
    // Signed numbers, so that a step below the lowest layer shows as -1 and can be refused.
    const int last = int(layers.size()) - 1, to = int(selected) + steps;
    if (last == 0) return page.Say("NO OTHER IMAGE LAYER");
    if (to < 0 || to > last) return page.Say(steps > 0 ? "ALREADY ON TOP" : "ALREADY AT BOTTOM");
    MoveLayer(size_t(to));
    Show();
    Save(NameOfChosen() + (steps > 0 ? " MOVED ABOVE" : " MOVED BELOW"));
}

void EditPage::MoveLayer(size_t to)
{
    // A copy, since erasing shifts the layers that a reference would point into. "To" is the index
    // in the finished stack, whichever way the part goes: B in A B C D moved to 2 leaves A C D and
    // then gives A C B D.
    const VRXAvatarPlusLayer part = Chosen();
    layers.erase(layers.begin() + long(selected));
    layers.insert(layers.begin() + long(to), part);
    selected = to;
}

void EditPage::Reset()
{
    VRXAvatarPlusLayer& part = Chosen();
    // The default replaces the layer's values, but its depth is its index in the stack and stays.
    part = part.IsBase() ? Data::DefaultLayers().front() : avatar_wear::DefaultLayer(part.n);
    Show();
    SetQuick(quick);
    page.Say("TARGET RESET - PRESS SAVE");
}

void EditPage::Save(const std::string& said)
{
    worn::Save(layers);
    // Taking the new revision here keeps Update from treating this save as somebody else's change
    // and loading everything again.
    seenData = worn::Revision();
    page.Say(said);
}

void EditPage::Grab(Vec2 screen)
{
    const int hit = view->LayerAt(screen);
    // A negative hit means no layer there; the chosen part then stays chosen and can be dragged
    // from that spot too.
    if (hit >= 0 && hit != int(selected)) Choose(size_t(hit));
    // After Choose, as it belongs to the part now chosen. With the part at (50, 60) and the
    // pointer at (44, 63) it is (6, -3), and the part doesn't jump to the pointer.
    dragOffset = Vec2(Chosen().X(), Chosen().Y()) - view->ToCanvas(screen);
}

void EditPage::Drag(Vec2 screen)
{
    // Counted from the pointer's place and not summed up in steps, so a part stopped at the edge
    // follows again at the grabbed point once the pointer is back.
    const Vec2 to = view->ToCanvas(screen) + dragOffset;
    Chosen().pos = {to.x, to.y};
    KeepOnStage();
    Show();
}

void EditPage::Release() { Save(Chosen().IsBase() ? "AVATAR POSITION SAVED" : NameOfChosen() + " POSITION SAVED"); }

void EditPage::Update()
{
    if (seenData != worn::Revision()) Reload();
    // Arrow keys belong to a text field while somebody types in it.
    if (Input::SomebodyTypes()) return;
    const auto pressed = [](Key key) { return float(Input::WentDown(key)); };
    // Opposite keys pressed together cancel out. Each press moves by 1 unit, or 10 with Shift, and
    // is not saved by itself.
    const Vec2 by(pressed(Key::Right) - pressed(Key::Left), pressed(Key::Up) - pressed(Key::Down));
    if (by != Vec2(0, 0)) MoveBy(by * (Input::ShiftIsHeld() ? 10.0f : 1.0f));
}
