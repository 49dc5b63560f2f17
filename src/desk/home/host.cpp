#include "desk/home/host.h"

#include "desk/home/places.h"
#include "desk/home/rooms.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "home/hidden_levels.h"
#include "kit/plate.h"
#include "kit/typed_text.h"
#include "languages/greetings.h"
#include "languages/language_selector.h"

#include <algorithm>
#include <cmath>
#include <cstring>

using engine::Color;

namespace {

constexpr int Steps = 29, Still = 23, OpenEyes = 28; // between the last two he blinks
constexpr float StepsPerSecond = 24;
// Where his mouth is in his pictures, in their pixels from the upper left. It is drawn open: cut out and pressed
// together it speaks, over a strip of the skin beside it. He hops, so each picture has its own height.
constexpr engine::Vec2 Picture{512, 768}, Mouth{106, 35};
constexpr float MouthLeft = 203, Skin = 3;
constexpr uint16_t MouthTops[Steps] = {475, 471, 467, 464, 461, 460, 444, 428, 414, 402, 393, 386, 383, 383, 387,
                                       393, 402, 414, 429, 445, 460, 461, 464, 467, 471, 475, 477, 478, 477};
constexpr float Largest = 21, Smallest = 13, Margin = 14;
constexpr Color Ink = Color::Hex(0x121212), Paper = Color::Hex(0xedf3fb);
constexpr const char* LeagueGreeting = "Welcome to our Weekly League!\nGood luck — everyone here\nplays hard.";

const char* GreetingAt(int level)
{
    if (level != VRXHiddenTourLevelsV1::LastDestination) return GreetingOf(level);
    return DeskHost::leagueGreeting ? DeskHost::leagueGreeting : LeagueGreeting;
}

} // namespace

void DeskHost::Awake()
{
    for (int i = 0; i < Steps; ++i)
        dance.push_back(engine::Assets::Sprite("VantrelGlobalStart/DonorPreloader/" + std::to_string(i)));
    const auto made =
        ui::Build(&Owner(), {{"HOST", ui::Fitted("VantrelGlobalStart/DonorPreloader/23"), desk::Host.In(desk::Room)},
                             {"BUBBLE", ui::Box{}, desk::HostWords.In(desk::Room)}});
    figure = made[0]->Get<ui::Image>();
    const auto part = [&made](const char* name) {
        const auto image = ui::Build(made[0], {name, ui::Empty{}, ui::TopLeft{}})->Add<ui::RawImage>();
        image->isTarget = false;
        return image;
    };
    chin = part("CHIN");
    mouth = part("MOUTH");
    bubble = made[1];
    kit::Dress(*bubble, {12, {{0, engine::White}, {1, Paper}}});
    const auto tail = ui::Build(bubble, {"TAIL", ui::Empty{}, ui::TopLeft{0, 0, 0, 0}})->Add<ui::Shape>();
    tail->isTarget = false;
    for (const engine::Vec2& corner : {engine::Vec2(14, -100), engine::Vec2(58, -100), engine::Vec2(-8, -136)})
        tail->triangles.push_back({corner, Paper});
    words = ui::Build(bubble, {"WORDS", ui::Label{"", Largest, ui::Bold, Ink, engine::Anchor::UpperLeft}, ui::Fill{}})
                ->Add<TypedText>();
}

// The whole greeting finds its size and its place first, so that no line moves while he speaks.
void DeskHost::Say(const char* greeting)
{
    words->Say(greeting, {std::clamp(layout.layout.dialogueCharactersPerSecond, 8.0f, 80.0f),
                          std::clamp(layout.layout.dialogueStartDelay, 0.0f, 1.5f)});
    const auto text = words->Owner().Get<ui::Text>();
    text->SetValue(words->Message());
    text->wraps = !std::strchr(greeting, '\n'); // lines of its own stay as they are
    float height = 0;
    for (text->fontSize = int(Largest); text->fontSize > Smallest; --text->fontSize) {
        ui::Put(text->Owner(), ui::Fill{Margin, 0, Margin - 4, 0});
        height = text->PreferredHeight();
        if (height <= desk::HostWords.h - 8 &&
            (text->wraps || text->PreferredWidth() <= desk::HostWords.w - 2 * Margin + 4))
            break;
    }
    ui::Put(text->Owner(), ui::Fill{Margin, 0, Margin - 4, (desk::HostWords.h - height) / 2});
    text->SetValue("");
}

PoolTourManualLayout::Piece DeskHost::Words() const
{
    return {"Host's words",
            bubble,
            [level = rooms.Level()](tour::LayoutData& data) -> tour::Element& { return data.Level(level).dialogue; },
            {desk::Room.w, desk::Room.h}};
}

void DeskHost::Update()
{
    const int level = rooms.IsMoving() || !rooms.IsChoosing() ? 0 : rooms.Level();
    const char* const greeting = GreetingAt(level);
    const std::string language = VantrelGlobalLanguageSelectorV172::CurrentLanguageCode();
    if (level != greeted || language != spoken || greeting != said) {
        greeted = level;
        said = greeting;
        spoken = language;
        const bool isLeague = level == VRXHiddenTourLevelsV1::LastDestination;
        const ui::Centre room = desk::Room;
        Owner().transform.SetAnchoredPosition({room.x + (isLeague ? desk::HostInLeague : 0), room.y});
        if (isLeague)
            ui::Put(*bubble, desk::HostWords.In(desk::Room));
        else if (level > 0)
            layout.Put(Words());
        greeting ? Say(greeting) : words->Stop();
    }
    figure->Owner().SetActive(greeting);
    bubble->SetActive(greeting);
    Dance();
}

// He dances as long as he speaks and comes to rest on his feet. There he blinks now and then.
void DeskHost::Dance()
{
    constexpr float LeastBetweenBlinks = 2.5f, More = 3;
    const float now = engine::Time::Unscaled();
    const bool isSpeaking = words->IsSpeaking();
    if (!isSpeaking && step >= OpenEyes) {
        step = Still;
        nextBlink = now + LeastBetweenBlinks + std::fmod(now, More); // never in time
    }
    if (isSpeaking || int(step) != Still || now >= nextBlink)
        step = std::fmod(step + engine::Time::UnscaledDelta() * StepsPerSecond, float(Steps));
    figure->sprite = dance[size_t(step)];
    MoveMouth();
}

// While he speaks it never opens twice alike; a silent host smiles.
void DeskHost::MoveMouth()
{
    constexpr float Speed = 13, Least = 0.18f;
    const float now = engine::Time::Unscaled(), most = engine::Time::UnscaledDelta() * Speed;
    const float spoken = std::abs(std::sin(15.5f * now)) * (0.78f + 0.22f * std::sin(5.7f * now + 0.8f)) + Least;
    mouthOpen += std::clamp((words->IsSpeaking() ? std::min(spoken, 1.0f) : 1) - mouthOpen, -most, most);
    const float top = MouthTops[size_t(step)], scale = desk::Host.w / Picture.x;
    const auto show = [&](ui::RawImage& part, float left, float width, float height) {
        part.texture = figure->sprite->Picture();
        part.uv = {left / Picture.x, 1 - (top + Mouth.y) / Picture.y, width / Picture.x, Mouth.y / Picture.y};
        ui::Put(part.Owner(), ui::TopLeft{MouthLeft * scale, (top + (Mouth.y - height) / 2) * scale, Mouth.x * scale,
                                          height * scale});
    };
    show(*chin, MouthLeft - Skin, Skin, Mouth.y);
    show(*mouth, MouthLeft, Mouth.x, Mouth.y * mouthOpen);
}
