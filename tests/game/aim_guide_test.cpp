#include "GameRebuild/presentation/aim_guide.h"
#include "GameRebuild/presentation/match_page.h"
#include "game/touch_player.h"

#include <gtest/gtest.h>

#include <random>

namespace {

constexpr float Pixel = 1 / MatchPage::UnitsPerWorldUnit; // on a screen of 2400 x 1080

float FromLine(Vec2 point, Vec2 start, Vec2 way)
{
    const Vec2 d = point - start, n = glm::normalize(way);
    return std::abs(d.x * n.y - d.y * n.x);
}

// A pixel more or less decides whether the cue ball touches one at all.
bool PassesByAHair(const GameRebuildBootstrap& match)
{
    for (const auto& ball : match.ballBodies) {
        const float aside = FromLine(ball->Position(), match.cueBallBody->Position(), match.aimDirection);
        if (ball->IsOnTable() && std::abs(aside - 2 * ball->Radius) < Pixel) return true;
    }
    return false;
}

} // namespace

// A thousand strokes at one of three balls that lie somewhere.
TEST(AimGuide, BallsGoWhereItShows)
{
    OpenMatch open(13);
    GameRebuildBootstrap& match = *open.match;
    const auto guide = engine::FindFirst<OriginalCueBallView>(true);
    std::mt19937 dice(7);
    const auto random = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(dice); };
    int judged = 0;
    float worst = 0;
    for (int stroke = 0; stroke < 1000; ++stroke) {
        for (const auto& ball : match.ballBodies) ball->TakeOffTable();
        for (const size_t i : {1, 2, 3, 0}) // each clear of those before
            match.ballBodies[i]->PutOnTable(match.FindClearCueBallPoint({random(-3.2f, 3.2f), random(-1, 2.5f)}));
        const PrototypeBall& target = *match.ballBodies[1];
        const Vec2 way = target.Position() - match.cueBallBody->Position();
        const Vec2 aside = Vec2(-way.y, way.x) / glm::length(way) * random(-1.8f, 1.8f) * target.Radius;
        match.aimDirection = glm::normalize(way + aside);
        match.spinValue = {random(-0.5f, 0.5f), random(-0.5f, 0.5f)};
        match.shotPower = random(0.5f, 1);
        guide->UpdateView(match.shotPower, {match.CueInPlay().power, 8, 8}, true);
        const OriginalCueBallView::Contact foretold = guide->FirstContact();
        if (foretold.kind != OriginalCueBallView::Contact::Kind::Ball || glm::length(foretold.ballAfter) < 1e-3f ||
            PassesByAHair(match))
            continue;

        const Vec2 ballStart = foretold.ball->Position();
        match.ShootCueBall();
        for (int frame = 0; frame < 600 && foretold.ball->Position() == ballStart; ++frame) open.engine->Step();
        ASSERT_EQ(match.firstObjectContact.Get(), foretold.ball.Get()) << "stroke " << stroke;
        if (glm::length(match.cueBallBody->Position() - foretold.ghost) < 0.5f && match.cueBallBody->IsOnTable())
            worst = std::max(worst, FromLine(match.cueBallBody->Position(), foretold.ghost, foretold.cueAfter));
        worst = std::max(worst, FromLine(foretold.ball->Position(), ballStart, foretold.ballAfter));
        EXPECT_LT(worst, Pixel) << "stroke " << stroke;
        ++judged;
        match.shotInProgress = false;
    }
    EXPECT_GT(judged, 900);
}
