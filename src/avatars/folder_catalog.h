#pragma once

#include "engine/core/math.h"

#include <string>
#include <string_view>
#include <vector>

// What authors tell of the pictures for avatars. The packaged text "AvatarFolderCatalog" has a line for each: its
// folder, its id and, if there is empty ground around it, the part that is seen, in shares from the lower left:
//
//     Select/Female|Luna
//     Glasses|avatar_blueFlash|0.01|0.1|0.98|0.85
//
// Faces stand in "Select/Male" or "Select/Female", things to wear in their drawer. Another text,
// "VRXAvatarRemoteManifestV3", names those that only the server has: "Glasses/avatar_blueFlash".
class AvatarFolderCatalog {
public:
    static void Read(std::string_view pictures, std::string_view onServer); // both texts, instead of the packaged ones

    static std::string FolderOf(std::string_view id); // empty: nobody tells
    static engine::Rect SeenPartOf(std::string_view id);
    static std::vector<std::string> In(std::string_view folder);
    static std::string RemoteKeyOf(std::string_view id); // empty: not among them
};
