#pragma once

#include "engine/net/http.h"
#include "engine/platform/video_player.h"
#include "match/core/match_types.h"

#include <memory>
#include <string>

// A film of the player's own in the cloth, silently and only while it is his turn. It is fetched once and then kept on
// the device; each film takes the last one's place.
class VRXVipVideoPrint final : public engine::Component {
public:
    explicit VRXVipVideoPrint(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    // Of the match that is being played.
    static inline std::string Status = "Ready"; // how far it is, as players read it
    static void RetryCurrent();                 // the link was changed, or shall be tried once more
    static float Share();                       // 1: the film has taken the still print's place
    static Ref<Sprite> Still();                 // what it shows now; none before it has begun

private:
    void TakeLink();
    void Forget();
    void Fetch();
    void PlayFile(const std::string& path);
    void Fail();
    void Weave(); // into the cloth

    GameRebuildBootstrap& match;
    static inline VRXVipVideoPrint* current = nullptr;
    std::string loadedUrl;
    bool isEnabled = false, hasFailed = false;
    float nextLookAt = 0, share = 0;
    engine::HttpTransfer transfer;
    std::unique_ptr<engine::platform::VideoPlayer> player;
    Ref<engine::Material> material;
    Ref<Sprite> still; // of the player's picture
};

// What hides a falling ball is cloth like all around it, the film in it included.
class VRXVipVideoPocketCover final : public engine::Component {
public:
    VRXVipVideoPocketCover(Ref<SpriteRenderer> cover, Ref<SpriteRenderer> cloth) : cover(cover), cloth(cloth) {}
    void LateUpdate() override
    {
        if (cloth) cover->material = cloth->material;
    }

private:
    Ref<SpriteRenderer> cover, cloth;
};
