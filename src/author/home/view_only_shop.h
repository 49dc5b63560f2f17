#pragma once

void AddViewOnlyShop(); // to F12 at the phone's home
