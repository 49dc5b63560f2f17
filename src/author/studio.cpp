/*
 * Reads a product id and a hexadecimal ground colour from the launch link and plays that
 * celebration before a camera with this background; without a colour the ground stays grey.
 */
#include "author/studio.h"

#include "device/doors.h"
#include "engine/graphics/camera.h"
#include "match/cosmetics/celebration_player.h"

#include <sstream>

void OpenStudio()
{
    std::istringstream link(Launch::link);
    ShopProduct product{.group = "celebration"};
    uint32_t ground = 0x808080;
    link >> product.id >> std::hex >> ground;
    engine::Object::Create("STUDIO CAMERA")->Add<engine::Camera>()->background = engine::Color::Hex(ground);
    CelebrationPlayer::Play(product);
}
