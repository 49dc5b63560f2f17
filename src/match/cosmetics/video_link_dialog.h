#pragma once

#include "engine/core/object.h"
#include "engine/ui/widgets.h"

#include <string>

// Where the owner of the video print says which film lies in the cloth: a link, or at a desk a file of this computer.
class VRXVipVideoPrintDialog final : public engine::Component {
public:
    static void Open(); // nothing happens unless the print is owned
    static void Close();

    void Awake() override;
    void Update() override;

private:
    void Build();
    void Fill(const std::string& link);
    void Choose(const std::string& file);
    void Save();
    void Say(const std::string& text, const engine::Color& color = {});

    engine::Ref<ui::InputField> field;
    engine::Ref<ui::Text> message, playback;
    std::string account, shownStatus;
};
