#pragma once

#include "engine/ui/build.h"
#include "kit/looks.h"
#include "kit/sheet.h"

#include <functional>

// Where the player picks the picture that everything else is worn on: a packaged portrait or a photo of the phone.
class FreeAvatarPanel final : public engine::Component {
public:
    static const kit::Look Ground; // of all that the profile shows of avatars
    // Covers the editor in `parent` until a picture is chosen, which then is the player's already.
    static engine::Ref<engine::Object> Open(engine::Ref<engine::Object> parent, std::function<void()> chosen);

    explicit FreeAvatarPanel(std::function<void()> chosen) : chosen(std::move(chosen)) {}
    void Awake() override;

private:
    void AddCards(const kit::Sheet& at);
    void AddCard(engine::Ref<engine::Object> cards, const std::string& path, const ui::TopLeft& place);
    void ChoosePhoto();
    void Finish();

    std::function<void()> chosen;
    engine::Ref<ui::Text> status;
};
