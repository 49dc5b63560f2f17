#include "GameRebuild/panels/chat_window.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/panels/match_chat.h"
#include "GameRebuild/presentation/match_page.h"
#include "Localization/language_selector.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "home/home_audio.h"

#include <algorithm>

using engine::Assets;
using engine::Input;
using engine::TouchKeyboard;
using Language = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr int Depth = -2000;
constexpr size_t LongestInput = 150, ShortestForEnter = 3;
const std::string Art = "OriginalSourceUtility/DonorChatV1063/", Classic = "VRXMatchHudClassicV1/";
constexpr Color Ground{0.035f, 0.045f, 0.06f, 0.93f}, Ink = Color::Hex(0xe8edf2), OwnName = Color::Hex(0x16c21f),
                                                      OpponentName = Color::Hex(0xe9c318), Field{0.12f, 0.14f, 0.17f};

// Places on the match's page. The window lies over the lower left of the table, away from both sides' buttons.
constexpr Rect Toggle{-133, 143, 84, 82}, Mute{-230, 143, 84, 82};
constexpr float ButtonInset = 37, BarInset = 98;
constexpr Rect Panel{370, 800, 800, 260}, List{390, 818, 760, 152}, TextField{390, 986, 520, 58},
    SendButton{926, 986, 92, 58}, QuickButton{1034, 986, 116, 58}, QuickPanel{1190, 440, 620, 620};
constexpr float RowHeight = 54, QuickTop = 74, Letters = 27;

Rect Place(const Rect& r) { return MatchPage().Place(r, r.x < 0 ? ButtonInset : BarInset); }
Rect QuickRow(size_t i)
{
    return Place({QuickPanel.x + 20, QuickPanel.y + QuickTop + RowHeight * float(i), QuickPanel.w - 40, RowHeight});
}

engine::TextStyle Style(float size, const Color& color = Ink, int column = -1)
{
    engine::TextStyle style;
    style.size = size * MatchPage().scale;
    style.color = color;
    style.bold = true;
    style.column = column;
    return style;
}

Rect Inside(const Rect& r, float margin) { return {r.x + margin, r.y + margin, r.w - 2 * margin, r.h - 2 * margin}; }

} // namespace

bool ChatWindow::IsShown() const
{
    return match.OnlineGameplaySessionActiveV1() && !match.IsMatchFinished() && !match.IsExclusiveGameplayUiOpen();
}

void ChatWindow::OnGui()
{
    gui::SetDepth(Depth);
    if (gui::Current() != gui::Event::Repaint || !IsShown()) return;
    const Rect toggle = Place(Toggle);
    gui::Draw(toggle, Assets::Texture(Classic + "ChatMute"));
    if (chat.Unread() > 0) {
        const float side = 40 * MatchPage().scale;
        const Rect badge{toggle.x + toggle.w - side * 0.7f, toggle.y - side * 0.3f, side, side};
        gui::Rounded(badge, {0.89f, 0.12f, 0.15f}, 20);
        gui::Label(badge, chat.Unread() >= 99 ? "99+" : std::to_string(chat.Unread()), Style(22, engine::White, 0));
    }
    if (!chat.IsOpen()) return;

    const Rect mute = Place(Mute);
    gui::Draw(mute, Assets::Texture(Classic + (chat.IsMuted() ? "ChatMuteSelected" : "ChatMute")));
    const float middle = float(engine::Screen::Width()) / 2, unit = MatchPage().scale, top = Place({0, 178, 0, 0}).y;
    if (!chat.own.message.empty()) DrawBubble(chat.own.message, {middle - 640 * unit, top}, false);
    if (!chat.opponents.message.empty()) DrawBubble(chat.opponents.message, {middle + 640 * unit, top}, true);
    DrawPanel();
    if (quickOpen) DrawQuickMessages();
}

void ChatWindow::DrawBubble(const std::string& text, Vec2 corner, bool toTheLeft) const
{
    constexpr float Widest = 480, Margin = 20;
    const float unit = MatchPage().scale;
    const std::string shown = PoolDonorChatV1063::InPlayersLanguage(text);
    const engine::TextStyle style = Style(30, Color::Hex(0x11161c));
    Vec2 size = gui::Measure(shown, style);
    if (size.x > Widest * unit) size = {Widest * unit, gui::Measure(shown, style, Widest * unit).y};
    const Vec2 body = size + Vec2(2, 2) * Margin * unit;
    const Rect place{toTheLeft ? corner.x - body.x : corner.x, corner.y, body.x + 2, body.y};
    gui::DrawSliced(place, Assets::Texture(Art + "Chat bubble"), {12, 14, 14, 14});
    gui::Label(Inside(place, Margin * unit), shown, style);
}

void ChatWindow::DrawQuickMessages() const
{
    gui::Rounded(Place(QuickPanel), Ground);
    gui::Label(Place({QuickPanel.x, QuickPanel.y + 8, QuickPanel.w, QuickTop - 8}),
               Language::LocalizeForExternalGui("Quick Messages"), Style(32, Color::Hex(0xbdbdbd), 0));
    const auto& messages = PoolDonorChatV1063::QuickMessages();
    for (size_t i = 0; i < messages.size(); ++i) {
        engine::TextStyle style = Style(Letters);
        style.bestFitMin = 7;
        style.bestFitMax = int(style.size);
        gui::Label(QuickRow(i), PoolDonorChatV1063::InPlayersLanguage(messages[i].wire), style);
    }
}

void ChatWindow::DrawPanel() const
{
    gui::Rounded(Place(Panel), Ground);
    DrawHistory();
    const Rect field = Place(TextField);
    gui::Rounded(field, Field, 10);
    const bool caret = typing && engine::Repeat(engine::Time::Unscaled(), 1) < 0.5f;
    gui::Label(Inside(field, 10 * MatchPage().scale), input + (caret ? "|" : ""), Style(Letters));
    const Rect send = Place(SendButton);
    gui::Rounded(send, Color::Hex(0x2a7de1), 10);
    const float side = 30 * MatchPage().scale;
    gui::Draw({send.Center().x - side / 2, send.Center().y - side / 2, side, side},
              Assets::Texture(Art + "Triangle_0"));
    const Rect quick = Place(QuickButton);
    gui::Rounded(quick, Field, 10);
    gui::Label(quick, Language::LocalizeForExternalGui("Hi"), Style(Letters, Ink, 0));
}

// The newest line stands at the bottom.
void ChatWindow::DrawHistory() const
{
    const Rect list = Place(List);
    const gui::Clip clip(list);
    float bottom = list.y + list.h;
    const auto& lines = chat.History();
    for (auto line = lines.rbegin(); line != lines.rend() && bottom > list.y; ++line) {
        const engine::TextStyle name = Style(Letters, line->fromOpponent ? OpponentName : OwnName),
                                words = Style(Letters);
        const std::string who = line->name + ": ", said = PoolDonorChatV1063::InPlayersLanguage(line->message);
        const float indent = gui::Measure(who, name).x + 6;
        const float height = gui::Measure(said, words, list.w - indent).y;
        bottom -= height;
        gui::Label({list.x, bottom, indent, height}, who, name);
        gui::Label({list.x + indent, bottom, list.w - indent, height}, said, words);
    }
}

bool ChatWindow::HandlePointerPress(Vec2 screen)
{
    if (!IsShown()) return false;
    const Vec2 point(screen.x, float(engine::Screen::Height()) - screen.y);
    const auto hits = [&](const Rect& place) { return Place(place).Contains(point); };
    if (hits(Toggle)) {
        chat.SetOpen(!chat.IsOpen());
        typing = quickOpen = false;
    } else if (!chat.IsOpen()) {
        return false;
    } else if (hits(Mute)) {
        chat.SetMuted(!chat.IsMuted());
    } else if (quickOpen && hits(QuickPanel)) {
        const auto& messages = PoolDonorChatV1063::QuickMessages();
        for (size_t i = 0; i < messages.size(); ++i)
            if (QuickRow(i).Contains(point)) quickOpen = !chat.TrySendLocalMessage(messages[i].wire);
    } else if (hits(SendButton)) {
        Send();
    } else if (hits(QuickButton)) {
        quickOpen = !quickOpen;
    } else if (hits(TextField)) {
        typing = true;
        if (TouchKeyboard::IsSupported()) TouchKeyboard::Open({.text = input, .limit = int(LongestInput)});
        return true;
    } else {
        typing = false;
        return hits(Panel);
    }
    HomeAudio::PlayHomeSfxV1043("MouseClick");
    return true;
}

void ChatWindow::Send()
{
    if (!chat.TrySendLocalMessage(input)) return;
    input.clear();
    if (TouchKeyboard::State() == TouchKeyboard::Status::Visible) TouchKeyboard::SetText("");
}

void ChatWindow::Update()
{
    if (!typing || !IsShown()) return;
    if (TouchKeyboard::IsSupported()) {
        input = PoolDonorChatV1063::Sanitize(TouchKeyboard::Text());
        typing = TouchKeyboard::State() == TouchKeyboard::Status::Visible;
    } else {
        Type();
    }
}

// Whole letters come and go, however many units they have.
void ChatWindow::Type()
{
    const std::string& typed = Input::TypedText();
    if (engine::Utf16Length(input) + engine::Utf16Length(typed) <= LongestInput) input += typed;
    if (Input::WentDown(engine::Key::Backspace)) {
        while (!input.empty() && (static_cast<unsigned char>(input.back()) & 0xc0) == 0x80) input.pop_back();
        if (!input.empty()) input.pop_back();
    }
    if (Input::WentDown(engine::Key::Enter) && engine::Utf16Length(input) >= ShortestForEnter) Send();
}
