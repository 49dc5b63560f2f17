#pragma once

#include "match/core/match_types.h"
#include "match/presentation/aim_settings.h"
#include "match/presentation/aim_shadow.h"

#include <array>
#include <optional>

// Where the shot goes: a line as far as the power carries the cue ball, at most to its first contact, the cue ball as
// it will stand there, the ways of both balls from there on, and a faint dashed line straight ahead. Foretold with the
// formulas that move the balls. A better cue foretells more.
class OriginalCueBallView final : public engine::Component {
public:
    explicit OriginalCueBallView(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;

    struct Ratings {
        int power = 0, spin = 0, aim = 0; // of the cue, 0 to 8
        bool IsBest() const { return aim >= 8 && power >= 8; }
    };
    void SetVisible(bool on);
    bool IsVisible() const { return ghost->Enabled(); }
    void UpdateView(float power, const Ratings& cue, bool assist);

    // What the last update found.
    struct Contact {
        enum class Kind { None, Ball, Cushion, Pocket } kind = Kind::None;
        float travel = 0;
        Vec2 ghost{0, 0}, normal{0, 0};
        Ref<PrototypeBall> ball;
        Vec2 cueAfter{0, 0}, ballAfter{0, 0}; // how both balls leave it
    };
    const Contact& FirstContact() const { return contact; }
    bool ReachesBall() const { return reachesBall; } // by the power, and within the cue's foresight
    static Contact FindFirstContact(const GameRebuildBootstrap& match, Vec2 direction);
    static Contact FindFirstContact(const GameRebuildBootstrap& match, Vec2 direction, Vec2 from); // the cue ball's way

    AimGuideSettings manual; // an author may change it at any time

    // What an author sees besides players: where the collision circle was put, or where it starts as the power is
    // drawn.
    enum class AuthorView : uint8_t { None, Collision, PowerStart } authorView = AuthorView::None;
    enum class Piece : uint8_t { Line, Circle, Dashes, CueStreak, CueArrow, TargetStreak, TargetArrow };
    struct Drawn {
        Vec2 from, to;
        float width;
    };
    std::optional<Drawn> AsDrawn(Piece piece) const; // none: it doesn't show

private:
    // A line with an arrow head at its end, over a soft streak of light.
    struct Path {
        Ref<SpriteRenderer> streak, shaft, head, trail;
    };
    // From where a ball's path is drawn, and how large; see the settings.
    struct PathSize {
        float streakStart, streakLength, streakWidth, arrowStart, arrowLength, arrowWidth;
    };
    PathSize CuePathSize(const Ratings& cue) const;
    PathSize TargetPathSize(const Ratings& cue) const;
    float ForesightOf(const Ratings& cue, float diameter) const;
    Ref<SpriteRenderer> Add(const char* name, const char* picture, float z) const;
    void PlaceLine(SpriteRenderer& line, Vec2 from, Vec2 to, float width, const Color& color) const;
    void PlaceDashes(float from) const;
    void PlaceCircle(float travel) const;
    void PlaceSpinPoint(int rating) const;
    void PlaceContactPaths(const Ratings& cue, float speed, bool assist);
    void PlacePath(const Path& path, Vec2 from, Vec2 velocity, const Color& color, int rating, bool hasArrow,
                   const PathSize& size) const;
    void PlaceTrail(const Path& path, Vec2 start, Vec2 end, const Color& color) const;
    void HidePath(const Path& path) const;
    float ImpactSpeed(float power, int cuePower, float travel) const; // pixels per tick when the cue ball gets there

    GameRebuildBootstrap& match;
    Contact contact;
    bool reachesBall = false;
    Ref<SpriteRenderer> line, ghost, spinPoint;
    std::array<Ref<SpriteRenderer>, 40> dashes;
    Path cuePath, targetPath;
    std::array<Ref<AimSpriteShadow>, 2> cueArrowShadows;
};
