#include "author/shop/cue_fit.h"

#include "desk/shop/card.h"
#include "desk/shop/overlay.h"
#include "editing/choices.h"

void AddCueFit()
{
    // Whole within its card and above its key, flatter or steeper; today's reaches far beyond it.
    static constexpr classic::CueLay Ways[]{{}, {{-106, -98}, 290, -47}, {{-106, -98}, 300, -42}};
    const auto shop = [] { return engine::FindFirst<PoolClassicShopOverlay>(); };
    Choices::Looks().Add({.text = "Cue pictures",
                          .arabic = "صور العصيان",
                          .values = {"today's", "safe fit", "long fit"},
                          .isHere = [=] { return bool(shop()); },
                          .set =
                              [=](int value) {
                                  classic::cueLay = Ways[value];
                                  if (const auto open = shop()) open->Refresh();
                              }});
}
