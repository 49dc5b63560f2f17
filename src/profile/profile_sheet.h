#pragma once

#include "kit/sheet.h"

// The profile's window and all its pages are measured on the same sheet.
namespace profile {

constexpr float Width = 1106, Height = 810, Pixel = Height / 0.96f / 1080; // in units of its canvas
constexpr kit::Sheet On{Pixel, 492, 22};

} // namespace profile
