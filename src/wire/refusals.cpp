#include "wire/refusals.h"

std::string InWords(std::string_view told, const char* Refusal::*window, std::string_view otherwise)
{
    const Refusal* const refusal = FindRefusal(told);
    if (refusal && refusal->*window) return refusal->*window;
    return std::string(refusal && refusal->IsSentence() ? told : otherwise);
}
