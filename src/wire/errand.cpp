#include "wire/errand.h"

std::string BesideEachOther(std::string_view first, std::string_view second)
{
    const bool isEmpty = second.size() < 3 || second.front() != '{';
    return std::string(first.substr(0, first.size() - 1)) + (isEmpty ? "}" : "," + std::string(second.substr(1)));
}
