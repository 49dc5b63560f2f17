#include "engine/core/object.h"

#include "engine/core/world_state.h"

#include <algorithm>

namespace engine {

Ref<Object> Object::Create(std::string name, Ref<Object> parent)
{
    auto* object = new Object(std::move(name));
    Object* above = parent.Get();
    object->parent = above;
    object->scene = above ? above->scene : State().active.get();
    (above ? above->children : object->scene->roots).push_back(object);
    if (above) object->layer = above->layer;
    object->activeInHierarchy = !above || above->activeInHierarchy;
    State().NameObject(*object);
    return object;
}

Ref<Object> Object::CreateRect(std::string name, Ref<Object> parent)
{
    auto object = Create(std::move(name), parent);
    object->transform.MakeRect();
    return object;
}

Object::~Object() = default;

void Object::SetName(std::string value)
{
    if (name == value) return;
    if (!destroyed) State().ForgetName(*this);
    name = std::move(value);
    if (!destroyed) State().NameObject(*this);
}

void Object::SetParent(Ref<Object> to, Keep keep)
{
    Object* above = to.Get();
    if (above == parent || destroyed) return;
    for (Object* o = above; o; o = o->parent)
        if (o == this) return; // nobody hangs below itself
    const Vec3 position = transform.Position();
    const Quat rotation = transform.Rotation();
    const Vec3 scale = transform.LossyScale();

    Unlink();
    parent = above;
    Scene* home = above ? above->scene : State().active.get();
    (above ? above->children : home->roots).push_back(this);
    Walk([&](const Object& o) { const_cast<Object&>(o).scene = home; });
    transform.Changed();
    if (keep == Keep::WorldPose) {
        transform.SetPosition(position);
        transform.SetRotation(rotation);
        const Vec3 around = above ? above->transform.LossyScale() : Vec3(1, 1, 1);
        const auto divide = [](float a, float b) { return b == 0 ? a : a / b; };
        transform.SetLocalScale({divide(scale.x, around.x), divide(scale.y, around.y), divide(scale.z, around.z)});
    }
    RefreshActivity();
}

void Object::Unlink()
{
    auto& list = parent ? parent->children : scene->roots;
    if (!list.empty() && list.back() == this)
        list.pop_back();
    else
        std::erase(list, this);
}

std::vector<Ref<Object>> Object::Children() const { return {children.begin(), children.end()}; }

int Object::SiblingIndex() const
{
    const auto& list = parent ? parent->children : scene->roots;
    return int(std::find(list.begin(), list.end(), this) - list.begin());
}

void Object::SetSiblingIndex(int index)
{
    auto& list = parent ? parent->children : scene->roots;
    const auto now = std::find(list.begin(), list.end(), this);
    if (now == list.end()) return;
    const auto to = list.begin() + std::clamp(index, 0, int(list.size()) - 1);
    if (to < now)
        std::rotate(to, now, now + 1);
    else if (now < to)
        std::rotate(now, now + 1, to + 1);
}

void Object::MakeLast()
{
    const auto& list = parent ? parent->children : scene->roots;
    if (!list.empty() && list.back() != this) SetSiblingIndex(int(list.size()) - 1);
}

bool Object::IsBelow(const Object& ancestor) const
{
    for (const Object* o = this; o; o = o->parent)
        if (o == &ancestor) return true;
    return false;
}

void Object::SetActive(bool on)
{
    if (active == on) return;
    active = on;
    RefreshActivity();
}

void Object::SetLayerBelow(int value)
{
    layer = value;
    for (Object* child : children) child->SetLayerBelow(value);
}

// Callbacks run at once, from the top down. They may change the tree: lists are walked by index, and what is
// destroyed meanwhile stays in memory until the frame's end.
void Object::RefreshActivity()
{
    const bool now = !destroyed && active && (!parent || parent->activeInHierarchy);
    if (now == activeInHierarchy) return;
    activeInHierarchy = now;
    for (size_t i = 0; i < components.size() && activeInHierarchy == now; ++i) {
        Component& c = *components[i];
        if (c.destroyed) continue;
        if (now) {
            if (!c.awake) {
                c.awake = true;
                if (c.callbacks & CallAwake) Guarded([&] { c.Awake(); });
            }
            if (c.enabled && !c.running && !c.destroyed) {
                c.running = true;
                if (c.callbacks & CallOnEnable) Guarded([&] { c.OnEnable(); });
            }
        } else {
            if (c.running) {
                c.running = false;
                if (c.callbacks & CallOnDisable) Guarded([&] { c.OnDisable(); });
            }
            Routines::StopOf(c);
        }
    }
    for (size_t i = 0; i < children.size() && activeInHierarchy == now; ++i) children[i]->RefreshActivity();
}

void Object::Attach(std::unique_ptr<Component> made, uint32_t callbacks, int order)
{
    Component& c = *made;
    c.owner = this;
    c.callbacks = callbacks;
    c.order = order;
    components.push_back(std::move(made));

    WorldState& state = State();
    auto& bucket = state.byType[typeid(c)];
    if (!bucket) {
        bucket = std::make_unique<TypeBucket>(TypeBucket{state.buckets.size(), {}});
        state.buckets.push_back(bucket.get());
    }
    bucket->members.push_back(&c);
    c.classNumber = bucket->number;
    if (callbacks & CallStart)
        state.starts.Add(&c, order);
    else
        c.started = true;
    if (callbacks & CallFixedUpdate) state.fixedUpdates.Add(&c, order);
    if (callbacks & CallUpdate) state.updates.Add(&c, order);
    if (callbacks & CallLateUpdate) state.lateUpdates.Add(&c, order);
    if (callbacks & CallOnGui) state.guis.Add(&c, order);
    if (callbacks & (CallFocus | CallPause | CallQuit)) state.applications.Add(&c, order);

    if (!activeInHierarchy) return;
    c.awake = true;
    if (callbacks & CallAwake) Guarded([&] { c.Awake(); });
    if (!c.enabled || c.destroyed || c.running || !activeInHierarchy) return;
    c.running = true;
    if (callbacks & CallOnEnable) Guarded([&] { c.OnEnable(); });
}

Ref<Object> Object::Find(std::string_view path) const
{
    // An object whose name holds a slash is found by that name before the text is taken for a path.
    for (Object* child : children)
        if (child->name == path) return child;
    const size_t slash = path.find('/');
    if (slash == path.npos) return {};
    for (Object* child : children)
        if (child->name == path.substr(0, slash)) return child->Find(path.substr(slash + 1));
    return {};
}

Ref<Object> Object::FindBelow(std::string_view wanted) const
{
    if (name == wanted) return const_cast<Object*>(this);
    for (Object* child : children)
        if (auto found = child->FindBelow(wanted)) return found;
    return {};
}

Ref<Object> Object::FindBelowByPrefix(std::string_view prefix) const
{
    if (name.starts_with(prefix)) return const_cast<Object*>(this);
    for (Object* child : children)
        if (auto found = child->FindBelowByPrefix(prefix)) return found;
    return {};
}

void Object::Walk(const std::function<void(const Object&)>& visit, bool inactiveToo) const
{
    if (!inactiveToo && !activeInHierarchy) return;
    visit(*this);
    for (size_t i = 0; i < children.size(); ++i) children[i]->Walk(visit, inactiveToo);
}

void Object::KeepAcrossLoads()
{
    Scene& kept = State().kept;
    if (parent || scene == &kept || destroyed) return;
    Unlink();
    kept.roots.push_back(this);
    Walk([&](const Object& o) { const_cast<Object&>(o).scene = &kept; });
}

void Component::SetEnabled(bool on)
{
    if (enabled == on || destroyed) return;
    enabled = on;
    if (!awake || !owner->IsActiveInHierarchy() || running == on) return;
    running = on;
    if (on && callbacks & CallOnEnable) Guarded([&] { OnEnable(); });
    if (!on && callbacks & CallOnDisable) Guarded([&] { OnDisable(); });
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    if (destroyed || !owner->IsActiveInHierarchy()) return {};
    return Routines::Start(std::move(routine), this);
}

void Component::StopRoutines() { Routines::StopOf(*this); }

} // namespace engine
