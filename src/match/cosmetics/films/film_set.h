#pragma once

#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "match/cosmetics/effect_stage.h"

class Prop;

// A place of its own, far from the match, where the bodies of a film stand before a camera. What that sees is a picture
// with a clear ground on the celebrations' stage. All of it goes with the set, the memory of the card included.
class FilmSet {
public:
    static constexpr float UnitsHigh = 218; // of the page, for one of the set's
    // What the largest film takes. With one size for all, any film can have the pictures of the last one.
    static constexpr engine::Vec2 Largest{870, 800};

    // `floor` is where the middle of the set's floor lies on the page, and `most` what its bodies take there.
    FilmSet(EffectStage& stage, engine::Vec2 floor, engine::Vec2 most = Largest);
    ~FilmSet();
    FilmSet(const FilmSet&) = delete;

    engine::Ref<engine::Object> World() const { return world; }
    engine::Ref<engine::Object> Node(const char* name, engine::Ref<engine::Object> parent, engine::Vec3 at = {0, 0, 0});
    // A body of one of the set's meshes, which many may share.
    engine::Ref<engine::Object> Add(const char* name, engine::Ref<engine::Object> parent,
                                    engine::Ref<engine::Mesh> mesh, engine::Ref<engine::Material> look = {});
    engine::Ref<engine::Object> Add(const char* name, engine::Ref<engine::Object> parent, Prop& prop);
    engine::Ref<engine::Material> LookOf(const std::string& picture); // the usual one with a picture on it
    void MoveTo(engine::Vec2 newFloor) { floor = newFloor; }          // the picture goes along
    engine::Vec2 OnPage(engine::Vec3 inSet) const;

    // A fire among the bodies shines on them.
    void Light(engine::Vec3 at, const engine::Color& color);

    void Frame(); // once its bodies stand as they shall be seen

    // What a set's camera draws to takes the time of a frame to make. From the first spare one on all are kept for the
    // next sets.
    static void MakeSparePicture();
    static void ForgetPictures();

private:
    engine::Ref<engine::Object> Stand(const char* name, engine::Ref<engine::Object> parent,
                                      engine::Ref<engine::Mesh> mesh, engine::Ref<engine::Material> look);
    engine::Ref<engine::RenderTarget> TakePicture() const;
    void ShowDrawn();
    engine::Rect Taken() const; // by the bodies, in units of the page from the floor

    static inline int count = 0;
    static inline std::vector<engine::Ref<engine::RenderTarget>> spare;
    static inline bool keepsPictures = false;
    const engine::Vec3 origin;
    const engine::Vec2 most;
    const float density; // pixels that are drawn to a unit of the page
    engine::Vec2 floor;  // on the page
    engine::Rect drawn;  // by the camera, in the same units as `Taken`
    bool isNew = true;
    engine::Ref<engine::Object> root, world;
    engine::Ref<engine::Camera> camera;
    engine::Ref<ui::RawImage> picture;
    std::vector<engine::Ref<engine::Material>> looks; // the usual one first
    engine::Ref<engine::Material> besideFire;
    std::vector<engine::Ref<engine::MeshRenderer>> bodies;
    std::vector<engine::Ref<engine::Mesh>> meshes; // that go with the set
};
