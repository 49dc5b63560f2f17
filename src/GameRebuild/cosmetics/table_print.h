#pragma once

#include "GameRebuild/match/match_types.h"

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

private:
    Ref<Sprite> Woven(const std::string& id) const;

    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> print;
    std::string appliedId;
    std::vector<std::shared_ptr<void>> pixelsForPockets; // of all that lies over a ball there
    float nextLookAt = 0;
};
