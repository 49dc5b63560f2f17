#pragma once

#include "match/cosmetics/films/film_set.h"

#include <array>

// The black eight ball with the red band: a body of parts that are turned and stretched between its joints. Poses are
// tables of joints, and it moves from one to the next.
class Black {
public:
    struct Pose {
        std::array<engine::Vec3, 3> arms[2], legs[2]; // shoulder, elbow, wrist; hip, knee, ankle; left first
        engine::Vec3 head;
        engine::Vec3 turn; // of the head, degrees: to the right, down, over
        bool fists[2];
        float wind; // 0: the band's tails hang, 1: they lie flat
    };
    static const Pose Stands, HoldsFire, Throws, IsProud, Aims, RaisesBoth, Dances;

    explicit Black(FilmSet& set);
    engine::Ref<engine::Object> Root() const { return root; }
    // `part` of the way from one pose to the other; `time` keeps it breathing.
    void Take(const Pose& from, const Pose& to, float part, float time);
    engine::Vec3 Hand(int side) const { return hands[side]; } // where the last pose has it, in the root's units

private:
    void MoveTails(const engine::Vec3& knot, float wind, float time);

    engine::Ref<engine::Object> root, torso, head;
    struct Limb {
        engine::Ref<engine::Object> upper, lower, fist, open; // fist: a boot on legs
    };
    Limb arms[2], legs[2];
    engine::Vec3 hands[2];
    engine::Ref<engine::Mesh> tails;
};
