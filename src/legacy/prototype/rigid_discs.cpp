/*
 * Runs the table in a Box2D world without gravity: one static body carries the rails as edges and
 * the pockets as sensors, and each ball is a dynamic disc known by its index. Step empties the
 * list of contacts, moves the world once and hands out what the listener gathered meanwhile, told
 * apart by the tags on the fixtures. Balls are only disabled, never removed, so an index stays
 * good.
 */
#include "legacy/prototype/rigid_discs.h"

#include <box2d/box2d.h>

using engine::Vec2;
using With = RigidDiscs::Contact::With;

namespace {

constexpr float BallMass = 10, Bounce = 0.92f, LinearDamping = 0.62f, AngularDamping = 1;
constexpr float SoftestBounce = 0.05f; // the library's own limit would let soft hits stick
constexpr int VelocityRounds = 8, PositionRounds = 3;

b2Vec2 ToBox(Vec2 v) { return {v.x, v.y}; }
Vec2 FromBox(const b2Vec2& v) { return {v.x, v.y}; }

// What a fixture belongs to, packed into the library's note on it.
struct Tag {
    With kind;
    int index;
    // Rail 5 becomes 5 * 4 + 1 = 21, and Of gets back 21 % 4 = 1 and 21 / 4 = 5. There is room for
    // four kinds.
    uintptr_t Packed() const { return uintptr_t(index) * 4 + uintptr_t(kind); }
    static Tag Of(b2Fixture& fixture)
    {
        const uintptr_t packed = fixture.GetUserData().pointer;
        return {With(packed % 4), int(packed / 4)};
    }
};

b2FixtureDef Solid(const b2Shape& shape, Tag tag)
{
    b2FixtureDef fixture;
    fixture.shape = &shape;
    // Without friction no contact can turn a ball; its turning comes from SetTurning.
    fixture.friction = 0;
    fixture.restitution = Bounce;
    fixture.restitutionThreshold = SoftestBounce;
    fixture.userData.pointer = tag.Packed();
    return fixture;
}

} // namespace

struct RigidDiscs::World final : b2ContactListener {
    b2World world{{0, 0}};
    b2Body* table = nullptr;
    std::vector<b2Body*> balls;
    std::vector<Contact> contacts;

    World() { world.SetContactListener(this); }

    void BeginContact(b2Contact* contact) override
    {
        Tag a = Tag::Of(*contact->GetFixtureA()), b = Tag::Of(*contact->GetFixtureB());
        if (a.kind != With::Ball) std::swap(a, b);
        if (a.kind != With::Ball) return;
        // The collision is not yet answered here, so these are still the speeds they met with. The
        // whole difference counts, not just the part towards each other: (3, 0) against (0, 4)
        // gives 5.
        const b2Vec2 v = balls[size_t(a.index)]->GetLinearVelocity();
        const b2Vec2 other = b.kind == With::Ball ? balls[size_t(b.index)]->GetLinearVelocity() : b2Vec2(0, 0);
        contacts.push_back({b.kind, a.index, b.index, (v - other).Length()});
    }
};

RigidDiscs::RigidDiscs() : world(std::make_unique<World>()) {}
RigidDiscs::~RigidDiscs() = default;

void RigidDiscs::SetTable(const TableBodies& table)
{
    if (world->table) world->world.DestroyBody(world->table);
    b2BodyDef still;
    world->table = world->world.CreateBody(&still);
    for (size_t i = 0; i < table.rails.size(); ++i) {
        const auto& rail = table.rails[i];
        const size_t count = rail.points.size();
        // Four points give four edges if closed, the last from point 3 back to point 0, and three
        // if open. An empty rail gives none.
        for (size_t k = 0; k + 1 < count + (rail.isClosed ? 1 : 0); ++k) {
            const Vec2 from = rail.points[k], to = rail.points[(k + 1) % count];
            if (glm::length(to - from) < b2_linearSlop) continue; // an author has laid one point on another
            b2EdgeShape shape;
            shape.SetTwoSided(ToBox(from), ToBox(to));
            shape.m_radius = rail.radius;
            const auto fixture = Solid(shape, {With::Rail, int(i)});
            world->table->CreateFixture(&fixture);
        }
    }
    for (size_t i = 0; i < table.pockets.size(); ++i) {
        b2CircleShape shape;
        shape.m_p = ToBox(table.pockets[i].center);
        shape.m_radius = table.pockets[i].radius;
        auto fixture = Solid(shape, {With::Pocket, int(i)});
        // A pocket reports the touch but doesn't push the ball away.
        fixture.isSensor = true;
        world->table->CreateFixture(&fixture);
    }
}

int RigidDiscs::AddBall(Vec2 place)
{
    b2BodyDef body;
    body.type = b2_dynamicBody;
    body.position = ToBox(place);
    body.linearDamping = LinearDamping;
    body.angularDamping = AngularDamping;
    body.allowSleep = false;
    // Makes the library look for hits on other moving balls within a step as well; without it a
    // fast ball could pass through one.
    body.bullet = true;
    b2Body* ball = world->world.CreateBody(&body);
    b2CircleShape shape;
    shape.m_radius = BallRadius;
    const int index = int(world->balls.size());
    auto fixture = Solid(shape, {With::Ball, index});
    // Makes the mass 10 whatever the radius, so a push of 61 gives a resting ball a speed of 6.1.
    fixture.density = BallMass / (engine::Pi * BallRadius * BallRadius);
    ball->CreateFixture(&fixture);
    world->balls.push_back(ball);
    return index;
}

// The list is the same one each time, so it must be used up before the next Step. Balls may be put
// or taken off only once Step has returned, as the library locks its world during callbacks.
const std::vector<RigidDiscs::Contact>& RigidDiscs::Step()
{
    world->contacts.clear();
    world->world.Step(StepSeconds, VelocityRounds, PositionRounds);
    return world->contacts;
}

Vec2 RigidDiscs::Place(int ball) const { return FromBox(world->balls[size_t(ball)]->GetPosition()); }
float RigidDiscs::Angle(int ball) const { return world->balls[size_t(ball)]->GetAngle() * engine::RadToDeg; }
Vec2 RigidDiscs::Velocity(int ball) const { return FromBox(world->balls[size_t(ball)]->GetLinearVelocity()); }
void RigidDiscs::SetVelocity(int ball, Vec2 velocity)
{
    world->balls[size_t(ball)]->SetLinearVelocity(ToBox(velocity));
}
float RigidDiscs::Turning(int ball) const
{
    return world->balls[size_t(ball)]->GetAngularVelocity() * engine::RadToDeg;
}
void RigidDiscs::SetTurning(int ball, float degreesPerSecond)
{
    world->balls[size_t(ball)]->SetAngularVelocity(degreesPerSecond * engine::DegToRad);
}
void RigidDiscs::Push(int ball, Vec2 impulse)
{
    world->balls[size_t(ball)]->ApplyLinearImpulseToCenter(ToBox(impulse), true);
}

void RigidDiscs::Put(int ball, Vec2 place, float angle)
{
    b2Body* body = world->balls[size_t(ball)];
    body->SetTransform(ToBox(place), angle * engine::DegToRad);
    body->SetLinearVelocity({0, 0});
    body->SetAngularVelocity(0);
    body->SetEnabled(true);
}

void RigidDiscs::TakeOff(int ball)
{
    SetVelocity(ball, {0, 0});
    world->balls[size_t(ball)]->SetEnabled(false);
}
