#include "match/presentation/carom_ball.h"

#include "engine/storage/assets.h"
#include "match/presentation/ball_visual.h"

std::string CaromBallVisual::PictureOf(int number) { return "RariviZavevivarav/CaromBall" + std::to_string(number); }

void CaromBallVisual::Awake()
{
    const auto add = [&](const char* name, const std::string& path, float diameter, engine::Vec2 place, int order) {
        const auto picture = engine::Object::Create(name, &Owner())->Add<SpriteRenderer>();
        picture->sprite = engine::Assets::Sprite(path);
        picture->SetSortingOrder(order);
        picture->Pose().SetLocalPosition(Vec3(place * radius, 0));
        if (picture->sprite) picture->Pose().SetLocalScale(diameter / picture->sprite->Size().x);
        return picture;
    };
    add("Original Carom contact shadow", Shadow, 2 * radius * ShadowSize, {0.08f, -0.12f}, BallVisual::ShadowOrder)
        ->color.a = ShadowAlpha;
    add("Carom ball", PictureOf(number), 2 * radius, {0, 0}, BallVisual::BallOrder);
}
