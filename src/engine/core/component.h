#pragma once

#include "engine/core/ref.h"
#include "engine/core/routine.h"

#include <type_traits>
#include <vector>

namespace engine {

class Object;
class Transform;

// A behaviour attached to an object. Override only the callbacks you need: the others cost nothing, since the
// engine sees at compile time which ones a class has. Overrides must be public. An exception in one callback is
// logged, and the next component runs.
//
// On an active object `Awake` and `OnEnable` run inside `Object::Add`, before the caller's next statement;
// below an inactive one they wait for the first activation.
class Component : public Managed {
public:
    // Lower runs first, for fixed step, update and late update alike. Redefine it in the class that needs it.
    static constexpr int Order = 0;

    Object& Owner() const { return *owner; }
    Transform& Pose() const;
    bool Enabled() const { return enabled; }
    void SetEnabled(bool on); // runs OnEnable or OnDisable at once
    bool IsActiveAndEnabled() const;
    // This component, if it is such a one. Objects ask that all the time, and `dynamic_cast` takes long: so it is asked
    // once for each class.
    template <class T>
    T* As()
    {
        if constexpr (std::is_same_v<T, Component>) return this;
        constexpr size_t NoneYet = size_t(-1);
        static size_t own = NoneYet; // of a class that no other derives from, its number is the answer
        if (own != NoneYet) return classNumber == own ? static_cast<T*>(this) : nullptr;
        enum class Answer : uint8_t { Unknown, No, Yes };
        static std::vector<Answer> answers; // by the class's number
        if (answers.size() <= classNumber) answers.resize(classNumber + 1);
        Answer& answer = answers[classNumber];
        if (answer == Answer::Unknown) answer = dynamic_cast<T*>(this) ? Answer::Yes : Answer::No;
        if (std::is_final_v<T> && answer == Answer::Yes) own = classNumber;
        return answer == Answer::Yes ? static_cast<T*>(this) : nullptr;
    }

    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {} // before the first update
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnGui() {} // see gui/gui.h
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationFocus(bool) {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationQuit() {}

    // The first step runs inside this call. The routine dies with the component or when its object becomes
    // inactive, not when the component is merely disabled. The handle is empty when it ended in its first step.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

private:
    friend class Object;
    friend class World;
    friend class Routines;
    friend class CallList;
    friend struct WorldState;

    Object* owner = nullptr;
    uint32_t callbacks = 0; // which ones the class overrides
    int order = 0;
    size_t classNumber = 0; // in the order in which classes were first seen
    bool enabled = true;
    bool awake = false, started = false, running = false, destroyed = false;
    int routines = 0; // running ones of its own
};

} // namespace engine
