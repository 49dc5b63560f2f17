#pragma once

#include "engine/ui/build.h"
#include "shop/shop_product.h"

#include <functional>
#include <string>

// What the pages of the shop for a desk are built of. Places are middles, y up.
namespace classic {

using engine::Object;
using engine::Ref;

inline const std::string Art = "VantrelGlobalV392/Texture2D/", CardArt = "VRXCardRecoveryV1/",
                         FolderArt = "VANTREL_SHOP/CUES_FOLDERS"; // cues that authors try out

// Heavy white letters with a shadow; they shrink down to `fitFrom` where that is set.
ui::Made Words(std::string text, float size, const engine::Color& color = engine::White,
               engine::Anchor alignment = engine::Anchor::MiddleCenter, int fitFrom = 0);
// A soft one below what stands at that place.
ui::Piece Shadow(const ui::Centre& of, float lower = 7);

enum class Plate { Go, Choose, Quiet, Locked };
// A button without words. One that can't do its work now still tells why.
ui::Made Key(Plate plate, std::function<void()> press);
ui::Made Key(Plate plate, std::string caption, float letters, std::function<void()> press);
ui::Made PictureKey(const std::string& picture, std::function<void()> press);
ui::Made Close(std::function<void()> press); // the round one in a page's corner

// A sign and words as one, in the parent's middle; the same with the coin of a price.
void AddPair(Ref<Object> parent, const std::string& picture, const std::string& words, float icon, float letters,
             const engine::Color& tint = engine::White);
void AddPrice(Ref<Object> parent, bool isGold, const std::string& amount, float coin, float letters,
              const engine::Color& tint = engine::White);

// A cue on its own soft shadow, tip upwards; its place is that of its butt. "GLOW" below it is dark until wanted.
Ref<Object> AddCue(Ref<Object> parent, std::string name, const std::string& cueId, engine::Vec2 butt, float length);
// A print on the cloth of a small table.
void AddTable(Ref<Object> parent, const std::string& printId, const ui::Centre& place);

} // namespace classic
