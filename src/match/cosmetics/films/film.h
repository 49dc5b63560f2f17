#pragma once

#include <cstdint>
#include <memory>

class EffectStage;

// One film: whatever it shows follows from the time since it began.
class Film {
public:
    virtual ~Film() = default;
    virtual void Show(float time) = 0;
};

std::unique_ptr<Film> SupercarRun(EffectStage& stage);
std::unique_ptr<Film> PoolShot(EffectStage& stage);
std::unique_ptr<Film> FireAttack(EffectStage& stage);
std::unique_ptr<Film> NoobBanner(EffectStage& stage);
std::unique_ptr<Film> PeruDance(EffectStage& stage);

// A number of its own for the nth of many, from 0 to 1, the same at every showing.
inline float Lot(int n, int salt)
{
    uint32_t h = uint32_t(n) * 374761393u + uint32_t(salt) * 668265263u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffff) / 65536;
}
