#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>

namespace engine {

// Base of everything that others refer to but do not own: objects, components, textures, sprites, fonts.
// Its id is unique in the process and never used again.
class Managed {
public:
    Managed();
    virtual ~Managed();
    Managed(const Managed&) = delete;
    Managed& operator=(const Managed&) = delete;

    int32_t InstanceId() const { return id; }

protected:
    // From here on every reference reads as empty, although the memory lives on for a while: the code that
    // asked for the destruction may be running inside it.
    void Expire();

private:
    template <class T>
    friend class Ref;
    int32_t id;
    uint32_t slot, generation;
};

namespace detail {
struct LifeSlot {
    uint32_t generation;
    bool alive;
};
extern LifeSlot* lifeSlots;
inline bool IsAlive(uint32_t slot, uint32_t generation)
{
    return lifeSlots[slot].generation == generation && lifeSlots[slot].alive;
}
} // namespace detail

// A handle that reads as empty the moment its target is destroyed. Copying costs nothing.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* t) : target(t)
    {
        if (t) {
            slot = t->slot;
            generation = t->generation;
        }
    }
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other)
        : target(other.Raw()), slot(other.slot), generation(other.generation)
    {
    }

    T* Get() const { return target && detail::IsAlive(slot, generation) ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    // Two empty references are equal, whatever they pointed to.
    template <class U>
    bool operator==(const Ref<U>& other) const
    {
        return static_cast<const void*>(Get()) == static_cast<const void*>(other.Get());
    }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }

private:
    template <class U>
    friend class Ref;
    T* Raw() const { return target; }

    T* target = nullptr;
    uint32_t slot = 0, generation = 0;
};

} // namespace engine
