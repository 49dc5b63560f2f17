#include "engine/core/living.h"

#include <cstdlib>
#include <new>
#include <vector>

namespace engine {

namespace detail {
LifeSlot* lifeSlots = nullptr;
}

namespace {

std::vector<Managed*>& Owners() // by slot
{
    static auto* owners = new std::vector<Managed*>;
    return *owners;
}

// Slots lie in one block that grows by doubling; handles hold indices, so it may move.
uint32_t slotCount = 0, slotRoom = 0;
int32_t nextId = 1;

std::vector<uint32_t>& FreeSlots()
{
    static auto* free = new std::vector<uint32_t>; // outlives every static that holds something managed
    return *free;
}

uint32_t TakeSlot()
{
    auto& free = FreeSlots();
    if (!free.empty()) {
        const uint32_t slot = free.back();
        free.pop_back();
        return slot;
    }
    if (slotCount == slotRoom) {
        slotRoom = slotRoom ? slotRoom * 2 : 4096;
        auto* grown =
            static_cast<detail::LifeSlot*>(std::realloc(detail::lifeSlots, slotRoom * sizeof(detail::LifeSlot)));
        if (!grown) throw std::bad_alloc();
        detail::lifeSlots = grown;
    }
    detail::lifeSlots[slotCount] = {1, false};
    return slotCount++;
}

} // namespace

Managed::Managed() : id(nextId++), slot(TakeSlot())
{
    detail::lifeSlots[slot].alive = true;
    generation = detail::lifeSlots[slot].generation;
    if (Owners().size() <= slot) Owners().resize(slot + 1);
    Owners()[slot] = this;
}

void Managed::Expire()
{
    if (detail::IsAlive(slot, generation)) detail::lifeSlots[slot].alive = false;
}

Managed::~Managed()
{
    Expire();
    ++detail::lifeSlots[slot].generation;
    Owners()[slot] = nullptr;
    FreeSlots().push_back(slot);
}

void ForEachLiving(const std::function<void(Managed&)>& visit)
{
    for (size_t slot = 0; slot < Owners().size(); ++slot)
        if (detail::lifeSlots[slot].alive) visit(*Owners()[slot]);
}

} // namespace engine
