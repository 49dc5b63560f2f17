#include "GameRebuild/layout/screen_layout.h"

#include "GameRebuild/layout/saved_record.h"
#include "GameRebuild/layout/window_layout.h"

void ScreenLayout::Awake() { file = ReadSaved<UnifiedLayout::LayoutFile>(path).value_or(UnifiedLayout::LayoutFile{}); }

std::vector<ScreenLayout::Piece> ScreenLayout::Pieces() const
{
    std::vector<Piece> pieces;
    for (const WindowLayout::Piece& piece : WindowLayout::Pieces(Owner())) pieces.push_back({piece.object, piece.path});
    return pieces;
}

void ScreenLayout::LateUpdate()
{
    placed.resize(file.elements.size());
    const auto pieces = placed.empty() ? std::vector<Piece>{} : Pieces();
    for (size_t i = 0; i < placed.size(); ++i)
        for (const Piece& piece : pieces) {
            if (piece.key != file.elements[i].key || piece.object == placed[i]) continue;
            placed[i] = piece.object;
            UnifiedLayout::Give(file.elements[i], piece.object, places);
        }
    places.Apply();
}
