#include "match/cosmetics/films/film_set.h"

#include "engine/graphics/screen.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "match/cosmetics/films/solids.h"
#include "match/presentation/match_page.h"

#include <utility>

using engine::Object;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int StageLayer = 30;
constexpr Vec3 SceneOrigin{5100, 5100, 5100}, ToNext{0, 100, 0}; // so far apart that no camera sees two sets
constexpr int MostSets = 8;
constexpr float Tilt = 5.9f, Distance = 9; // the camera looks down a little
// Most bodies carry no picture, and no fire burns beside them: that spares a third of the work.
constexpr const char *Bare = "Vantrel/Cinematic Soft Metallic V2", *FireLit = "Vantrel/Cinematic Fire Lit V2",
                     *WithPicture = "VRXCinematicsV2/VRXCinematicLitV2";

const Vec2 Upright(std::cos(Tilt* engine::DegToRad), std::sin(Tilt* engine::DegToRad)); // what y and z add to height

// Pixels of the screen to a unit of the page. What is drawn in smaller ones has smooth edges when it is shown, for far
// less work than samples within each pixel.
constexpr float Finer = 1.5f;
float Density() { return MatchPage().scale * float(engine::Surface()->Height()) / float(engine::Screen::Height()); }

glm::ivec2 PixelsFor(Vec2 size)
{
    const Vec2 pixels = glm::ceil(size * (Density() * Finer));
    constexpr int Odd = 1; // some drivers build another program for powers of two
    return {int(pixels.x) | Odd, int(pixels.y) | Odd};
}

Ref<engine::RenderTarget> CreatePicture(Vec2 size)
{
    const glm::ivec2 pixels = PixelsFor(size);
    return engine::RenderTarget::CreateForBodies(pixels.x, pixels.y);
}

// After all bodies have been moved.
struct Framing final : engine::Component {
    explicit Framing(FilmSet& set) : set(set) {}
    void LateUpdate() override { set.Frame(); }
    FilmSet& set;
};

} // namespace

FilmSet::FilmSet(EffectStage& stage, Vec2 floor, Vec2 most)
    : origin(SceneOrigin + ToNext * float(count++ % MostSets)), most(most), density(Density() * Finer), floor(floor)
{
    Solids::density = Density() * UnitsHigh;
    root = Object::Create("VRX 3D CINEMATIC SCENE (ISOLATED) V2");
    world = Node("3D models - camera layer only", root);
    world->transform.SetPosition(origin);
    looks.push_back(engine::Material::Create(Bare));

    const auto eye = Object::Create("VRX CINEMATIC CAMERA - local RT only", root);
    eye->transform.SetAngles({Tilt, 0, 0});
    camera = eye->Add<engine::Camera>();
    camera->near = 0.1f;
    camera->far = 55;
    camera->layers = 1u << StageLayer;
    camera->background = engine::Clear;
    camera->depth = 50; // after the match, whose picture of what stands still would have to wait for it
    camera->isSolid = true;

    picture = ui::Build(stage.Page(), {"VRX CINEMATIC 3D V2", ui::Empty{}, ui::Centre{}})->Add<ui::RawImage>();
    picture->isTarget = false;
    camera->SetEnabled(false); // until there is something to see
    picture->SetEnabled(false);
    root->Add<Framing>(*this);
}

void FilmSet::MakeSparePicture()
{
    keepsPictures = true;
    spare.push_back(CreatePicture(Largest));
}

void FilmSet::ForgetPictures()
{
    keepsPictures = false;
    for (const auto& each : std::exchange(spare, {})) engine::RenderTarget::Destroy(each);
}

Ref<engine::RenderTarget> FilmSet::TakePicture() const
{
    const glm::ivec2 pixels = PixelsFor(most); // a window may have changed its size since the last film
    const auto fits = std::ranges::find_if(
        spare, [&](const auto& each) { return each->Width() == pixels.x && each->Height() == pixels.y; });
    if (fits == spare.end()) return CreatePicture(most);
    const auto picture = *fits;
    spare.erase(fits);
    return picture;
}

FilmSet::~FilmSet()
{
    if (picture) engine::Destroy(Ref<Object>(&picture->Owner()));
    const auto target = camera ? camera->target : Ref<engine::RenderTarget>{};
    if (root) engine::Destroy(root);
    if (target && keepsPictures)
        spare.push_back(target);
    else if (target)
        engine::RenderTarget::Destroy(target);
    for (const auto& look : looks) engine::Material::Destroy(look);
    for (const auto& mesh : meshes)
        if (mesh) engine::Mesh::Destroy(mesh);
}

Ref<Object> FilmSet::Node(const char* name, Ref<Object> parent, Vec3 at)
{
    const auto node = Object::Create(name, parent);
    node->SetLayer(StageLayer);
    node->transform.SetLocalPosition(at);
    return node;
}

Ref<Object> FilmSet::Add(const char* name, Ref<Object> parent, Ref<engine::Mesh> mesh, Ref<engine::Material> look)
{
    if (std::ranges::find(meshes, mesh) == meshes.end()) meshes.push_back(mesh);
    return Stand(name, parent, mesh, look);
}

Ref<Object> FilmSet::Add(const char* name, Ref<Object> parent, Prop& prop)
{
    return Stand(name, parent, prop.Mesh(), prop.picture ? LookOf(prop.picture) : Ref<engine::Material>{});
}

Ref<Object> FilmSet::Stand(const char* name, Ref<Object> parent, Ref<engine::Mesh> mesh, Ref<engine::Material> look)
{
    const auto body = Node(name, parent);
    const auto renderer = body->Add<engine::MeshRenderer>();
    renderer->mesh = mesh;
    renderer->material = look ? look : looks.front();
    bodies.push_back(renderer);
    return body;
}

Ref<engine::Material> FilmSet::LookOf(const std::string& name)
{
    const auto look = looks.emplace_back(engine::Material::Create(WithPicture));
    look->SetTexture("_MainTex", engine::Assets::Texture(name));
    return look;
}

Vec2 FilmSet::OnPage(Vec3 inSet) const
{
    return floor + Vec2(inSet.x, glm::dot(Upright, Vec2(inSet.y, inSet.z))) * UnitsHigh;
}

engine::Rect FilmSet::Taken() const
{
    constexpr float Speck = 0.01f; // what is to come, or has gone
    constexpr float Far = 1e6f;
    Vec2 low(Far, Far), high(-Far, -Far);
    for (const auto& body : bodies) {
        if (!body || !body->Owner().IsActiveInHierarchy()) continue;
        const engine::Bounds box = body->Bounds();
        if (box.size.x < Speck && box.size.y < Speck) continue;
        const Vec2 middle = OnPage(box.center - origin) - floor;
        const Vec2 reach = Vec2(box.size.x, glm::dot(Upright, Vec2(box.size.y, box.size.z))) * (UnitsHigh / 2);
        low = glm::min(low, middle - reach);
        high = glm::max(high, middle + reach);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Only as many pixels are drawn as the bodies take. They stay where they are, or the picture would tremble.
void FilmSet::Frame()
{
    if (!picture) return; // the stage has gone
    ShowDrawn();
    if (std::exchange(isNew, false)) return; // making the bodies has taken the time of a frame
    if (!camera->target) camera->target = TakePicture();
    const engine::Rect taken = Taken();
    const Vec2 whole(camera->target->Width(), camera->target->Height());
    const Vec2 from = glm::floor(Vec2(taken.x, taken.y) * density) - 1.0f;
    const Vec2 to = glm::clamp(glm::ceil(Vec2(taken.Right(), taken.Top()) * density) + 1.0f, from, from + whole);
    const Vec2 pixels = to - from, size = pixels / density, corner = from / density;
    const bool isEmpty = pixels.x < 1 || pixels.y < 1;
    camera->SetEnabled(!isEmpty);
    if (isEmpty) return;

    constexpr float Rounded = 0.01f; // or a pixel would be lost
    camera->viewport = {0, 0, (pixels.x + Rounded) / whole.x, (pixels.y + Rounded) / whole.y};
    camera->halfHeight = size.y / 2 / UnitsHigh;
    engine::Transform& eye = camera->Owner().transform;
    eye.SetPosition(origin + eye.Rotation() * Vec3((corner + size * 0.5f) / UnitsHigh, -Distance));
    drawn = {corner.x, corner.y, size.x, size.y};
}

// What stood before the camera in the last frame: nobody waits for it.
void FilmSet::ShowDrawn()
{
    picture->SetEnabled(camera->Enabled());
    if (!camera->Enabled()) return;
    picture->texture = camera->target->TakeFinished();
    const Vec2 part = Vec2(drawn.w, drawn.h) * density / Vec2(camera->target->Width(), camera->target->Height());
    picture->uv = {0, 0, part.x, part.y};
    const Vec2 middle = floor + Vec2(drawn.x + drawn.w / 2, drawn.y + drawn.h / 2);
    ui::Put(picture->Owner(), ui::Centre{middle.x, middle.y, drawn.w, drawn.h});
}

void FilmSet::Light(Vec3 at, const engine::Color& color)
{
    const bool burns = color.r > 0;
    if (burns && !besideFire) besideFire = looks.emplace_back(engine::Material::Create(FireLit));
    const auto usual = looks.front();
    for (const auto& body : bodies)
        if (body && (body->material == usual || body->material == besideFire))
            body->material = burns ? besideFire : usual;
    for (const auto& look : looks) {
        look->SetVector("_FirePlace", engine::Vec4(origin + at, 0));
        look->SetColor("_FireColor", color);
    }
}
