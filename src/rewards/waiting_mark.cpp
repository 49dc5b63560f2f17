#include "rewards/waiting_mark.h"

#include "engine/core/time.h"
#include "engine/ui/build.h"

#include <cmath>

void WaitingMark::Awake()
{
    mark = ui::Build(&Owner(), {"Ready badge", ui::Fitted("vantrelglobal/Texture2D/VRXOrig exclamationMark"),
                                ui::Between{{0.66f, 0.66f}, {1.1f, 1.1f}}});
    mark->Get<ui::Image>()->isTarget = true; // it stands out from its key, and is what one taps
    Update();
}

void WaitingMark::Update()
{
    const bool isDue = waits();
    mark->SetActive(isDue);
    Pose().SetLocalScale(isDue ? 1 + 0.05f * std::sin(5 * engine::Time::Unscaled()) : 1);
}
