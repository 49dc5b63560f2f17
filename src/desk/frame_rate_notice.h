#pragma once

// Tells a player on an iPhone how to get 120 frames a second there. A tap anywhere closes it.
struct VRXFpsBrowserLimitNoticeV1 {
    static void Show(int kind);
};
