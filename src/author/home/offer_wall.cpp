#include "author/home/offer_wall.h"

#include "device/account_session.h"
#include "device/pref_keys.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"

#include <algorithm>

using Accounts = VantrelSocialAuthRuntime;

namespace {

// Offers that pay coins are shown by the page around a browser's game, never here. What it needs to know is decided
// here: whether the player agrees, and under which number the coins come. Both belong to one account and go with it.
class VRXOfferwallWebV1 {
public:
    static void ApplyPrivacyDecision(bool allows)
    {
        if (!Accounts::HasAuthenticatedSession()) return;
        privacyOwnerUid = allows ? Accounts::Current().userId : "";
    }
    static bool IsAllowed()
    {
        return Accounts::HasAuthenticatedSession() && privacyOwnerUid == Accounts::Current().userId;
    }

    // Coins for a damaged number would go to nobody, or to somebody else.
    static std::string PublisherRewardId()
    {
        const std::string id = engine::Preferences::GetString(prefs::AccountId);
        const bool isNumber = std::ranges::all_of(id, [](char c) { return c >= '0' && c <= '9'; });
        return IsAllowed() && !id.empty() && isNumber && id[0] != '0' ? id : "";
    }

    static std::string OpenFromButton()
    {
        const std::string id = PublisherRewardId();
        if (id.empty()) return "Login and privacy approval required.";
        engine::LogInfo("[Offerwall] Reward id " + id + ", but this is no browser.");
        return "Reward id " + id + ". Offers open in a browser's game only.";
    }

private:
    static inline std::string privacyOwnerUid;
};

void OpenOfferWall()
{
    const auto window = kit::BuildWindow(kit::NewScreen("OFFER WALL", kit::layer::AuthorsPage),
                                         {.title = "OFFER WALL", .place = {0, 0, 760, 420}});
    const auto answer = ui::Build(window, {"ANSWER", ui::Label{"", 26}, ui::Centre{0, 70, 680, 90}})->Get<ui::Text>();
    const auto show = [window] { kit::SetChosen(*window->Find("OFFER CONSENT"), VRXOfferwallWebV1::IsAllowed()); };
    kit::AddKey(window, "OFFER CONSENT", "I agree to offers", {0, -40, 420, 64}, 26, [show] {
        VRXOfferwallWebV1::ApplyPrivacyDecision(!VRXOfferwallWebV1::IsAllowed());
        show();
    });
    show();
    kit::AddKey(window, "OPEN OFFERS", "Open offers", {0, -130, 420, 64}, 26,
                [answer] { answer->SetValue(VRXOfferwallWebV1::OpenFromButton()); });
}

} // namespace

void AddOfferWall()
{
    Choices::Looks().AddOpener(
        "Offer wall", [] { return !IsAtMatch(); }, OpenOfferWall);
}
