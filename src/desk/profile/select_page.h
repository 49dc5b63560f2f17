#pragma once

#include "desk/profile/avatar_page.h"
#include "desk/profile/face.h"
#include "engine/ui/build.h"

#include <functional>
#include <string>

// Whose face the avatar has: one of the packaged ones, a photo from this device or that of the account.
class SelectPage final : public engine::Component {
public:
    explicit SelectPage(AvatarPage& page) : page(page) {}
    void Awake() override;
    void Update() override;

private:
    struct TypeCard {
        engine::Ref<engine::Object> card;
        engine::Ref<ui::Image> picture;
    };
    TypeCard AddTypeCard(avatar_face::AvatarType type);
    void AddFaces();
    void AddFace(const std::string& face, int place);
    void Refresh();

    void SelectType(avatar_face::AvatarType type);
    void SetAvatarGender(avatar_face::Gender next);
    void SelectBaseCartoonAvatar(const std::string& face);
    void ToggleAvatarGenderMenu();
    void OpenPhotoSourcePicker();
    void ChoosePhotoFromComputer();
    void RemovePhoto();

    AvatarPage& page;
    std::array<TypeCard, 3> types;
    engine::Ref<engine::Object> faces, gender, menu, picker, upload, remove;
    engine::Ref<ui::Text> speech;
    avatar_face::Gender shown = avatar_face::Gender::Male;
    int seenData = -1;
};
