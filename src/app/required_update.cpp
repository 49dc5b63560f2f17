#include "app/required_update.h"

#include "Online/server_address.h"
#include "Online/wire/client_policy.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/input/input.h"
#include "engine/net/http.h"
#include "engine/platform/services.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "settings/dark_panel.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using Gate = VRXRequiredUpdateV204;

namespace {

constexpr int OverEverything = 32767;
constexpr float TimeoutSeconds = 12;

// Written by whoever packs the game.
struct Identity {
    std::string id;
    RECORD(Identity, id)
};

bool IsBuildId(const std::string& id) { return id.size() == 32 && id.find_first_not_of("0123456789abcdef") == id.npos; }

} // namespace

const std::string& VRXClientBuildV204::BuildId()
{
    static const std::string id = [] {
        const auto text = engine::Assets::Text("VRXClientBuildV204");
        const auto identity = engine::FromJson<Identity>(text.value_or(""));
        return identity && IsBuildId(identity->id) ? identity->id : std::string("unpublished");
    }();
    return id;
}

void Gate::Install()
{
    const auto object = Object::Create("VRX REQUIRED UPDATE V204");
    object->KeepAcrossLoads();
    object->Add<Gate>();
}

void Gate::RequireUpdate() { required = true; }

void Gate::Awake()
{
    required = false;
    StartRoutine(CheckPolicy());
}

engine::Routine Gate::CheckPolicy()
{
    engine::HttpRequest request{"GET", GameServerAddress::Url("/api/public/client-policy")};
    request.timeoutSeconds = TimeoutSeconds;
    const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    if (transfer.Reply().Ok() && RefusesBuild(transfer.Reply().body, VRXClientBuildV204::BuildId())) RequireUpdate();
}

bool Gate::RefusesBuild(const std::string& text, const std::string& build)
{
    const auto policy = engine::FromJson<ClientPolicy>(text);
    if (!policy || !policy->ok || !policy->enabled || policy->allowedBuilds.android == build) return false;
    const auto& tests = policy->androidTestBuilds;
    return !IsBuildId(build) || std::find(tests.begin(), tests.end(), build) == tests.end();
}

void Gate::Update()
{
    if (!required) return;
    if (!isShown) BuildScreen();
    engine::Input::TakeBack(this); // there is no way back
}

void Gate::BuildScreen()
{
    isShown = true;
    engine::Input::OpenScreen(this);
    const auto canvas =
        ui::CreateCanvas("UPDATE REQUIRED", ui::Canvas::Scaling::MatchHeight, {1280, 720}, OverEverything);
    const Ref<Object> root(&canvas->Owner());
    root->KeepAcrossLoads();
    dark::Shield(root, "SHIELD", engine::Black.WithAlpha(0.94f));
    const auto box = dark::Board(root, "BOX", {0, 0, 600, 280}, engine::Color::Hex(0x1c2026), true);
    ui::Build(box, {{"TITLE", ui::Label{"Update required", 34, ui::Bold}, ui::Centre{0, 88, 540, 50}},
                    {"MESSAGE", ui::Label{"Install the latest game version to continue playing.", 22},
                     ui::Centre{0, 18, 520, 70}}});
    dark::AddKey(box, "GET THE LATEST VERSION", "Get the latest version", {0, -80, 440, 66}, 24,
                 [] { engine::platform::OpenBrowser(GameServerAddress::Url("/")); });
}
