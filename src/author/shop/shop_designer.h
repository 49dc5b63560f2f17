#pragma once

void AddShopDesigner(); // of the shop for players at a desk
