#pragma once

#include "engine/core/component.h"
#include "engine/core/transform.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

namespace engine {

struct Scene;

// What a component class overrides, read off its type.
enum Callbacks : uint32_t {
    CallAwake = 1,
    CallOnEnable = 2,
    CallStart = 4,
    CallFixedUpdate = 8,
    CallUpdate = 16,
    CallLateUpdate = 32,
    CallOnGui = 64,
    CallOnDisable = 128,
    CallOnDestroy = 256,
    CallFocus = 512,
    CallPause = 1024,
    CallQuit = 2048,
};
template <class T>
consteval uint32_t CallbacksOf();

// A named thing in a scene: it has a place, children and components, and owns them. Names are not unique, and
// many are looked up letter for letter.
//
// Four switches keep something from being seen, and they are told apart everywhere: the object inactive, the
// component disabled, the renderer forced off, the colour's alpha 0.
class Object final : public Managed {
public:
    // At the end of the parent's children, or among the roots of the active scene.
    static Ref<Object> Create(std::string name, Ref<Object> parent = {});
    // The same with a rectangle, for the interface.
    static Ref<Object> CreateRect(std::string name, Ref<Object> parent = {});

    const std::string& Name() const { return name; }
    void SetName(std::string name);

    Ref<Object> Parent() const { return parent; }
    enum class Keep { WorldPose, LocalPose };
    void SetParent(Ref<Object> parent, Keep keep = Keep::WorldPose);
    // A copy of the list is safe to walk while children come and go: `for (auto child : object->Children())`.
    std::vector<Ref<Object>> Children() const;
    int ChildCount() const { return int(children.size()); }
    Ref<Object> Child(int index) const { return children[size_t(index)]; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MakeLast();                            // free when it is last already
    bool IsBelow(const Object& ancestor) const; // itself included

    bool IsActive() const { return active; }                       // its own switch
    bool IsActiveInHierarchy() const { return activeInHierarchy; } // and all above it
    void SetActive(bool on);

    int Layer() const { return layer; } // 0 to 31, what cameras choose by
    void SetLayer(int layer) { this->layer = layer; }
    void SetLayerBelow(int layer); // this and all children

    template <class T, class... Args>
    Ref<T> Add(Args&&... args)
    {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T* component = made.get();
        Attach(std::move(made), CallbacksOf<T>(), T::Order);
        return component;
    }
    // The first component of that type, or none. Disabled ones count.
    template <class T>
    Ref<T> Get() const
    {
        for (const auto& c : components)
            if (auto* found = Alive(*c) ? c->As<T>() : nullptr) return found;
        return {};
    }
    template <class T>
    Ref<T> GetOrAdd()
    {
        if (auto found = Get<T>()) return found;
        return Add<T>();
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const
    {
        std::vector<Ref<T>> all;
        for (const auto& c : components)
            if (auto* found = Alive(*c) ? c->As<T>() : nullptr) all.push_back(found);
        return all;
    }
    // The same without a list of them. The call adds and removes none.
    template <class T, class Call>
    void Each(Call call) const
    {
        for (const auto& c : components)
            if (auto* found = Alive(*c) ? c->As<T>() : nullptr) call(*found);
    }
    // In the order of the hierarchy, this object first.
    template <class T>
    std::vector<Ref<T>> GetBelow(bool inactiveToo = false) const
    {
        std::vector<Ref<T>> all;
        Walk(
            [&](const Object& o) {
                for (auto& c : o.GetAll<T>()) all.push_back(c);
            },
            inactiveToo);
        return all;
    }
    template <class T>
    Ref<T> GetAbove() const
    {
        for (const Object* o = this; o; o = o->parent)
            if (auto found = o->Get<T>()) return found;
        return {};
    }

    // A direct child by exact name, inactive ones too; "A/B/C" names a path of direct children.
    Ref<Object> Find(std::string_view path) const;
    // Depth first, this object first, inactive ones too.
    Ref<Object> FindBelow(std::string_view name) const;
    Ref<Object> FindBelowByPrefix(std::string_view prefix) const;
    void Walk(const std::function<void(const Object&)>& visit, bool inactiveToo = true) const;

    const Scene& InScene() const { return *scene; }
    void KeepAcrossLoads(); // moves this root object out of its scene; it lives until destroyed

    Transform transform{*this};

private:
    friend class Component;
    friend class Transform;
    friend class Scenes;
    friend class World;
    friend struct WorldState;
    Object(std::string name) : name(std::move(name)) {}
    ~Object() override;
    void Attach(std::unique_ptr<Component> component, uint32_t callbacks, int order);
    static bool Alive(const Component& c) { return !c.destroyed; }
    void Unlink(); // from its parent's or scene's list
    void RefreshActivity();

    std::string name;
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<std::unique_ptr<Component>> components;
    Scene* scene = nullptr;
    int layer = 0;
    bool active = true, activeInHierarchy = false, destroyed = false;
};

inline Transform& Component::Pose() const { return owner->transform; }
inline bool Component::IsActiveAndEnabled() const { return enabled && !destroyed && owner->IsActiveInHierarchy(); }

// Every reference reads as empty at once, and nothing of it is found, drawn or hit any more; its callbacks and the
// removal follow at the end of the frame. Safe for the object whose own code is running.
void Destroy(Ref<Object> object);
// A component alone: its callbacks run at once, because another one often takes its place in the same call.
void Destroy(Ref<Component> component);

// The first active object of exactly that name, over all scenes; a miss costs one look-up.
Ref<Object> FindObject(std::string_view name);
std::vector<Ref<Object>> FindObjects(std::string_view name, bool inactiveToo);

// All components of a type (or derived from it), in the order in which they were made.
std::vector<Component*> FindComponents(std::type_index wanted, bool (*isWanted)(Component&), bool inactiveToo);
template <class T>
std::vector<Ref<T>> FindAll(bool inactiveToo = false)
{
    std::vector<Ref<T>> all;
    for (Component* c : FindComponents(
             typeid(T), [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; }, inactiveToo))
        all.push_back(c->As<T>());
    return all;
}
template <class T>
Ref<T> FindFirst(bool inactiveToo = false)
{
    auto all = FindAll<T>(inactiveToo);
    return all.empty() ? Ref<T>{} : all.front();
}

template <class T>
consteval uint32_t CallbacksOf()
{
    uint32_t set = 0;
    // The type of &T::Update names the class that declares it: another one than Component means it is overridden.
    if (!std::is_same_v<decltype(&T::Awake), void (Component::*)()>) set |= CallAwake;
    if (!std::is_same_v<decltype(&T::OnEnable), void (Component::*)()>) set |= CallOnEnable;
    if (!std::is_same_v<decltype(&T::Start), void (Component::*)()>) set |= CallStart;
    if (!std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>) set |= CallFixedUpdate;
    if (!std::is_same_v<decltype(&T::Update), void (Component::*)()>) set |= CallUpdate;
    if (!std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>) set |= CallLateUpdate;
    if (!std::is_same_v<decltype(&T::OnGui), void (Component::*)()>) set |= CallOnGui;
    if (!std::is_same_v<decltype(&T::OnDisable), void (Component::*)()>) set |= CallOnDisable;
    if (!std::is_same_v<decltype(&T::OnDestroy), void (Component::*)()>) set |= CallOnDestroy;
    if (!std::is_same_v<decltype(&T::OnApplicationFocus), void (Component::*)(bool)>) set |= CallFocus;
    if (!std::is_same_v<decltype(&T::OnApplicationPause), void (Component::*)(bool)>) set |= CallPause;
    if (!std::is_same_v<decltype(&T::OnApplicationQuit), void (Component::*)()>) set |= CallQuit;
    return set;
}

} // namespace engine
