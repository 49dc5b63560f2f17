/*
 * Runs the window in which the film's link is typed, pasted or picked. Open makes the window or
 * refills the one that is there; Awake builds it and fills in the saved link. Play and the field's
 * confirmation both end in Save, which stores the link and has the film on the table start over.
 * Update then watches the film's status and passes on a failure.
 */
#include "match/cosmetics/video_link_dialog.h"

#include "device/player_identity.h"
#include "engine/platform/services.h"
#include "kit/button.h"
#include "kit/field.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "match/cosmetics/video_print.h"
#include "shop/video_link.h"

#include <filesystem>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using Settings = VRXVipVideoPrintSettings;

namespace {

constexpr Color Ink = Color::Hex(0x0f2b40), Paper = Color::Hex(0xf0f7fb), Hint = Color::Hex(0x687e8d),
                Quiet = Color::Hex(0x9dbfd9), Refused{1, 0.7f, 0.4f};
// The one window there is. Open, Close and the file picker's answer reach it through this.
Ref<VRXVipVideoPrintDialog> current;

} // namespace

void VRXVipVideoPrintDialog::Open()
{
    if (!Settings::IsOwned()) return;
    if (current) return current->Fill(Settings::Url());
    current = kit::NewScreen("LOCAL VIP VIDEO LINK DIALOG", kit::layer::VideoLink)->Add<VRXVipVideoPrintDialog>();
}

void VRXVipVideoPrintDialog::Close()
{
    if (current) ui::Vanish(Ref<Object>(&current->Owner()));
}

void VRXVipVideoPrintDialog::Awake()
{
    // Kept for Update, which closes the window as soon as another account is in use.
    account = PlayerIdentity::Id();
    // Taken as already seen, so an old failure is not announced when the window opens.
    shownStatus = VRXVipVideoPrint::Status;
    Build();
    Fill(Settings::Url());
    field->Focus();
}

void VRXVipVideoPrintDialog::Build()
{
    // With files allowed, the two lines of text move down to make room for the picker's button.
    // That reaches from -7 to 39, and the playback line, 32 high around -26, ends just below it at
    // -10.
    constexpr bool TakesFiles = Settings::TakesFiles;
    const char* hint = TakesFiles ? "Paste a video link or the path of a file…" : "Paste your MP4 video link…";
    // In the upper half: a phone's keyboard covers the lower one.
    const auto panel = kit::BuildWindow(
        Ref<Object>(&Owner()),
        {.name = "Video link settings", .title = "VIP Video Print", .place = {0, 110, 760, 410}, .close = Close});
    const auto made = ui::Build(
        panel, {{"Video URL",
                 kit::Field({.hint = ui::Label{hint, 24, false, Hint, Anchor::MiddleLeft},
                             .text = ui::Label{"", 24, false, Ink, Anchor::MiddleLeft},
                             .inside = {20, 4, 20, 4},
                             .limit = 4096,
                             .ground = {19.6875f, Paper}}),
                 ui::Centre{0, 76, 680, 60}},
                {"PLAYBACK", ui::Label{"", 22, false, Quiet}.ShrinksTo(14),
                 ui::Centre{0, TakesFiles ? -26.0f : 2.0f, 680, 32}},
                {"MESSAGE", ui::Label{"", 24}.ShrinksTo(14), ui::Centre{0, TakesFiles ? -70.0f : -52.0f, 680, 44}},
                {"PLAY",
                 kit::Button(
                     "Play", [this] { Save(); }, kit::Style::Go),
                 ui::Centre{-210, -146, 250, 66}},
                {"STOP",
                 kit::Button("Stop",
                             [this] {
                                 // The link stays in the field, so Play can start it again; Clear
                                 // empties the field too.
                                 Settings::Disable();
                                 Say("Video stopped.");
                             }),
                 ui::Centre{35, -146, 200, 66}},
                {"CLEAR",
                 kit::Button("Clear",
                             [this] {
                                 Settings::Clear();
                                 Fill("");
                                 Say("");
                             }),
                 ui::Centre{245, -146, 180, 66}}});
    panel->Find("PLAY")->Find("CAPTION")->Get<ui::Text>()->meaning = "Play video"; // not a match
    // These numbers follow the order of the list above: a new entry before MESSAGE shifts them.
    playback = made[1]->Get<ui::Text>();
    message = made[2]->Get<ui::Text>();
    field = made[0]->Get<ui::InputField>();
    field->text->foreign = true;
    // A link is shown letter by letter, even if it holds something that reads as markup.
    field->text->richText = false;
    field->Confirmed.Always([this] { Save(); });
    if (!TakesFiles) return;
    ui::Build(panel, {"CHOOSE",
                      kit::Button(
                          "Choose from device",
                          [] {
                              // The answer can come after the window has closed, so the lambda
                              // holds no pointer to it and asks current instead. An empty path
                              // changes nothing.
                              engine::platform::PickFilm([](const std::string& path) {
                                  if (!current || path.empty()) return;
                                  current->Choose(path);
                              });
                          },
                          kit::Style::Plain, 24),
                      ui::Centre{0, 16, 300, 46}});
}

void VRXVipVideoPrintDialog::Fill(const std::string& link)
{
    // A link that stands for a file is shown as the file's path; others are shown as they are.
    const std::string file = Settings::FileOf(link);
    field->SetValue(file.empty() ? link : file, false);
}

void VRXVipVideoPrintDialog::Choose(const std::string& file)
{
    std::string link;
    // On a problem the field keeps what it had. A good file is only filled in here: nothing is
    // stored until Save.
    if (const std::string problem = Settings::TryValidateUrl(file, link); !problem.empty())
        return Say(problem, Refused);
    Fill(link);
    Say("Video selected. Press Play.");
}

void VRXVipVideoPrintDialog::Say(const std::string& text, const Color& color)
{
    message->SetValue(text);
    // Set every time, or a plain message after a refusal would keep the refusal's colour.
    message->color = color;
}

void VRXVipVideoPrintDialog::Save()
{
    // With a problem the film on the table is left alone, and the window stays open to correct the
    // link.
    const std::string problem = Settings::SaveAndEnable(field->Value());
    if (!problem.empty()) return Say(problem, Refused);
    VRXVipVideoPrint::RetryCurrent();
    // Must follow RetryCurrent, which puts the status back to Ready. With the old failure still
    // noted here, the same words coming again could pass for old news.
    shownStatus = VRXVipVideoPrint::Status;
    Say("Saved. Plays during your turn.");
}

void VRXVipVideoPrintDialog::Update()
{
    // Asked in every frame, since the account or the ownership can change while the window is
    // open.
    if (account != PlayerIdentity::Id() || !Settings::IsOwned()) return Close();
    const std::string& status = VRXVipVideoPrint::Status;
    const bool isLoading = Settings::Enabled() && status.starts_with("Loading");
    playback->SetValue(isLoading ? "Loading video…" : "Silent · Your turn only");
    // Said once: what is said later about another link must stay to be read.
    if (status == shownStatus) return;
    shownStatus = status;
    if (Settings::Enabled() && status.starts_with("Cannot"))
        Say("Unable to play this link. Try another video.", Refused);
}
