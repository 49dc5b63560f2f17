#include "tournaments/cups/ball_pictures.h"

#include "engine/graphics/camera.h"
#include "match/presentation/ball_visual.h"

#include <map>

using engine::Object;
using engine::Ref;

namespace {

constexpr int Pixels = 96, Layer = 30;

Ref<engine::Sprite> Draw(int level, int number)
{
    const auto camera = Object::Create("Ball picture")->Add<engine::Camera>();
    camera->SetEnabled(false); // drawn once, here
    camera->background = engine::Clear;
    camera->layers = 1u << Layer;
    camera->halfHeight = 0.52f;
    camera->target = engine::RenderTarget::Create(Pixels, Pixels, 4);
    const auto ball = Object::Create("Ball", &camera->Owner());
    ball->SetLayer(Layer);
    ball->transform.SetLocalPosition({0, 0, 4});
    BallVisual::Dress(*ball->Add<engine::MeshRenderer>(), number, level);
    camera->Render();
    const auto picture = engine::Sprite::Create(camera->target->Picture(), {}, "Ball " + std::to_string(number));
    engine::Destroy(Ref<Object>(&camera->Owner()));
    return picture;
}

} // namespace

Ref<engine::Sprite> LegendTournamentBallArt::Get(int level, int number)
{
    static std::map<std::pair<int, int>, Ref<engine::Sprite>> pictures;
    Ref<engine::Sprite>& picture = pictures[{level, number}];
    if (!picture) picture = Draw(level, number);
    return picture;
}
