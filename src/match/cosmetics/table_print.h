#pragma once

#include "match/cosmetics/woven_print.h"

#include <memory>
#include <string>
#include <vector>

// The picture that a player has chosen for the cloth, faint as if it were woven in. Online each side sees the print of
// whoever is at the table.
class VantrelTablePrintSelectorV1 final : public engine::Component {
public:
    explicit VantrelTablePrintSelectorV1(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    // What lies on the cloth now; none while no print shows.
    Ref<SpriteRenderer> ActivePrintRendererV1() const
    {
        return print && print->Enabled() ? print : Ref<SpriteRenderer>{};
    }

    // Authors move this object on the cloth, and all prints of the level lie as it does.
    static constexpr const char *PlaceName = "SELECTED TABLE PRINT V1", *PrintName = "VRX TABLE PRINT V22 (BAKED)";
    Ref<Object> place;
    float opacity = 1;
    std::string previewed; // where no print is chosen
    void Follow();         // at once
    void SavePlace() const;

private:
    PrintPlace Place() const;
    void LoadPlace();
    std::shared_ptr<Sprite> Woven(const std::string& id) const;

    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> print;
    std::string appliedId;
    PrintPlace appliedPlace;
    std::vector<std::shared_ptr<void>> pixelsForPockets; // of all that lies over a ball there
    float nextLookAt = 0;
};
