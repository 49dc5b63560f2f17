#include "GameRebuild/cosmetics/films/film_set.h"

#include "GameRebuild/presentation/match_page.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"

using engine::Object;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int StageLayer = 30;
constexpr Vec3 SceneOrigin{5100, 5100, 5100};
constexpr float Tilt = 5.9f, Distance = 9; // the camera looks down a little
constexpr const char* Lit = "VRXCinematicsV2/VRXCinematicLitV2";

} // namespace

FilmSet::FilmSet(EffectStage& stage, const engine::Rect& seen, Vec2 floor) : middle(seen.Center() - floor), floor(floor)
{
    root = Object::Create("VRX 3D CINEMATIC SCENE (ISOLATED) V2");
    world = Node("3D models - camera layer only", root);
    world->transform.SetPosition(SceneOrigin);
    looks.push_back(engine::Material::Create(Lit));

    const auto eye = Object::Create("VRX CINEMATIC CAMERA - local RT only", root);
    eye->transform.SetAngles({Tilt, 0, 0});
    const engine::Quat turn = eye->transform.Rotation();
    eye->transform.SetPosition(SceneOrigin + turn * Vec3(middle / UnitsHigh, -Distance));
    camera = eye->Add<engine::Camera>();
    camera->halfHeight = seen.h / 2 / UnitsHigh;
    camera->near = 0.1f;
    camera->far = 55;
    camera->layers = 1u << StageLayer;
    camera->background = engine::Clear;
    camera->depth = -50;
    camera->isSolid = true;
    const float density = MatchPage().scale;
    camera->target = engine::RenderTarget::Create(int(seen.w * density), int(seen.h * density), true, 4);

    const auto shown = ui::Build(stage.Page(), {"VRX CINEMATIC 3D V2", ui::Empty{},
                                                ui::Centre{seen.Center().x, seen.Center().y, seen.w, seen.h}});
    picture = shown->Add<ui::RawImage>();
    picture->texture = camera->target->Picture();
    picture->isTarget = false;
}

FilmSet::~FilmSet()
{
    if (picture) engine::Destroy(Ref<Object>(&picture->Owner()));
    const auto target = camera ? camera->target : Ref<engine::RenderTarget>{};
    if (root) engine::Destroy(root);
    if (target) engine::RenderTarget::Destroy(target);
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
    const auto body = Node(name, parent);
    const auto renderer = body->Add<engine::MeshRenderer>();
    renderer->mesh = mesh;
    renderer->material = look ? look : looks.front();
    if (std::find(meshes.begin(), meshes.end(), mesh) == meshes.end()) meshes.push_back(mesh);
    return body;
}

Ref<engine::Material> FilmSet::LookOf(const std::string& name)
{
    const auto look = looks.emplace_back(engine::Material::Create(Lit));
    look->SetTexture("_MainTex", engine::Assets::Texture(name));
    return look;
}

void FilmSet::MoveTo(Vec2 newFloor)
{
    floor = newFloor;
    picture->Owner().transform.SetAnchoredPosition(middle + floor);
}

Vec2 FilmSet::OnPage(Vec3 inSet) const
{
    const float tilt = Tilt * engine::DegToRad;
    return floor + Vec2(inSet.x, inSet.y * std::cos(tilt) + inSet.z * std::sin(tilt)) * UnitsHigh;
}

void FilmSet::Light(Vec3 at, const engine::Color& color)
{
    for (const auto& look : looks) {
        look->SetVector("_FirePlace", engine::Vec4(SceneOrigin + at, 0));
        look->SetColor("_FireColor", color);
    }
}
