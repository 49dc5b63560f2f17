#pragma once

#include <string>
#include <string_view>

// The film that a player has chosen for the cloth. Each account of this device has its own, and nobody else ever sees
// it: the server knows only that the print is owned.
struct VRXVipVideoPrintSettings {
    static constexpr const char* ProductId = "vip_video_print";

    static bool IsOwned();
    static std::string Url(); // empty: none
    static bool Enabled();    // owned, and to be played
    // Each gives the reason why not, as players read it; empty when all is well.
    static std::string TryValidateUrl(std::string_view raw, std::string& normalised);
    static std::string SaveAndEnable(std::string_view raw);
    static void Disable(); // the link stays
    static void Clear();

    // On a computer a film may also be a file of its own; a game packaged for phones takes links alone.
#ifdef VANTREL_PHONE_ONLY
    static constexpr bool TakesFiles = false;
#else
    static constexpr bool TakesFiles = true;
#endif
    static std::string FileOf(std::string_view url); // none for a link into the web
};
