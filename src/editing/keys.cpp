#include "editing/keys.h"

#include "device/prefs.h"
#include "editing/editor.h"
#include "engine/core/frame.h"
#include "engine/core/object.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "engine/gui/controls.h"
#include "engine/storage/preferences.h"
#include "home/home_bootstrap.h"
#include "home/login_page.h"
#include "match/core/game_rebuild_bootstrap.h"

using engine::Input;
using engine::Key;

namespace {

std::vector<AuthorKey> keys;

struct Opened {
    engine::Ref<engine::Component> tool;
    std::string name;
};
std::vector<Opened> windows; // by the number of their key
Opened editor;

std::string Name(const AuthorKey& key) { return (key.shift ? "Shift+" : "") + NameOf(key.key) + " (" + key.name + ")"; }

Editor* OpenEditor() { return dynamic_cast<Editor*>(editor.tool.Get()); }

// Many editors keep their work in the settings, which are written later: an author hears at once when that fails.
bool SettingsReachDisk(Editor& tool)
{
    VRXPrefsV1::Flush();
    if (!VRXPrefsV1::HasUnsavedChanges()) return true;
    tool.TellDiskIsFull();
    return false;
}

// Who has changed nothing may leave, however full the disk is.
bool KeepWork()
{
    Editor* tool = OpenEditor();
    const unsigned before = engine::Preferences::Version();
    return !tool || (tool->KeepWork() && (engine::Preferences::Version() == before || SettingsReachDisk(*tool)));
}

const AuthorKey* Find(Key pressed, bool shift)
{
    const AuthorKey* found = nullptr;
    for (const AuthorKey& key : keys)
        if (key.key == pressed && key.shift == shift && (!found || key.front > found->front) && key.isHere())
            found = &key;
    return found;
}

// Hears the keys before the screens do, and takes those that mean something to the open editor.
class KeyListener final : public engine::Component {
public:
    static constexpr int Order = -900;
    void Awake() override
    {
        // A match may end while its editor is open, and a window close that nobody has closed.
        leaving = engine::Scenes::Leaving.Subscribe(this, [this] { KeepWhatGoes(); });
        destroying = engine::FrameEvents::Destroying.Subscribe(this, [this](const engine::Object& screen) {
            if (const Editor* tool = OpenEditor(); tool && tool->WorksOn(screen)) KeepWhatGoes();
        });
    }
    void Update() override
    {
        // What stands in a field just now belongs to what is saved, and counts as soon as the typing has ended.
        const bool saves = Input::WentDown(Key::S) && Input::CtrlIsHeld();
        if (Input::SomebodyTypes()) {
            if (saves && editor.tool) {
                gui::EndTyping();
                savesAfterTyping = true;
            }
            return;
        }
        for (int key = int(Key::F1); key <= int(Key::F12); ++key)
            if (Input::WentDown(Key(key))) AuthorKeys::Press(Key(key), Input::ShiftIsHeld());
        for (const AuthorKey& key : keys)
            if (key.also != Key::Count && Input::WentDown(key.also)) AuthorKeys::Press(key.key, key.shift);
        if (!editor.tool) return;
        Editor* tool = OpenEditor();
        if (Input::TakeBack(editor.tool.Get()) && !(tool && tool->ClosesPart())) return AuthorKeys::CloseEditor();
        if (!tool) return;
        if (Input::WentDown(Key::Tab)) tool->panelsHidden = !tool->panelsHidden;
        if (saves || std::exchange(savesAfterTyping, false)) AuthorKeys::SaveWork();
    }
    void OnApplicationQuit() override { KeepWork(); }

private:
    void KeepWhatGoes()
    {
        if (std::exchange(isKeeping, true)) return; // saving may itself remove something
        if (!KeepWork()) engine::LogWarning("What was changed in " + editor.name + " could not be saved.");
        isKeeping = false;
    }
    engine::Subscription leaving, destroying;
    bool isKeeping = false, savesAfterTyping = false;
};

} // namespace

void AuthorKeys::Add(AuthorKey key) { keys.push_back(std::move(key)); }
const std::vector<AuthorKey>& AuthorKeys::All() { return keys; }

void AuthorKeys::Listen()
{
    const auto object = engine::Object::Create("AUTHOR KEYS");
    object->KeepAcrossLoads();
    object->Add<KeyListener>();
}

bool AuthorKeys::IsEditorOpen() { return bool(editor.tool); }

bool AuthorKeys::SaveWork()
{
    Editor* tool = OpenEditor();
    return !tool || (tool->Save() && SettingsReachDisk(*tool));
}

void AuthorKeys::CloseEditor()
{
    if (!editor.tool || !KeepWork()) return;
    Input::CloseScreen(editor.tool.Get());
    engine::Destroy(editor.tool);
}

void AuthorKeys::Press(Key pressed, bool shift)
{
    const AuthorKey* key = Find(pressed, shift);
    if (!key) return;
    const std::string name = Name(*key);
    if (!key->isEditor) {
        for (const Opened& window : windows)
            if (window.tool && window.name == name) return engine::Destroy(window.tool);
        std::erase_if(windows, [](const Opened& window) { return !window.tool; });
        windows.push_back({key->open(), name});
        return;
    }
    if (editor.tool) {
        if (editor.name == name) return CloseEditor();
        return engine::LogInfo(name + " stays closed while " + editor.name + " is open.");
    }
    editor = {key->open(), name};
    if (!editor.tool) return;
    Input::OpenScreen(editor.tool.Get()); // Escape is for the editor now
    engine::LogInfo(name + " is open.");
}

bool IsAtMatch() { return bool(engine::FindFirst<GameRebuildBootstrap>()); }
bool IsAtHome() { return engine::FindFirst<PoolAppBootstrap>() && !engine::FindFirst<LoginPage>(); }
