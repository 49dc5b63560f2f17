#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine::platform {

// What the phone's system does for the game. Each has a working desktop version; results come on the main thread.

struct SignInResult {
    // Missing: this device has no picker, and another way must be found.
    enum class Kind { Signed, Cancelled, Failed, Missing } kind = Kind::Failed;
    std::string idToken, error;
};
// On a desktop a picker of test names appears; its tokens read "test:<name>", and only a server that was told to takes
// them.
void BeginSignIn(std::string_view nonce, std::function<void(SignInResult)> done);
// For tests and scripts: sign-ins answer this at once from now on.
void PresetSignIn(SignInResult result);

// Keeps one text, never among the preferences and readable by nobody else.
struct SecureStore {
    static bool Save(std::string_view text);
    static std::optional<std::string> Load();
    static void Clear();
};

// The package that this game was installed from. None on a desktop, unless a test says otherwise.
struct Package {
    std::string name, path;
    int versionCode = 0;
};
std::optional<Package> InstalledPackage();
void PresetPackage(std::optional<Package> package);
// Hands a newer package to the system, which asks the player. False: the player must first allow it in the settings.
// On a desktop the file takes the place of the installed one.
bool InstallPackage(const std::string& path);

struct PickedPhoto {
    enum class Kind { Picked, Cancelled, Unreadable } kind = Kind::Unreadable;
    std::string file; // a PNG or JPEG
};
// The phone's gallery; on a desktop a list of the newest pictures in the owner's folder. One that takes up more bytes,
// or has a longer side, is made smaller.
void PickPhoto(size_t mostBytes, int longestSide, std::function<void(PickedPhoto)> done);

// The path of a film on this computer, chosen in the same way; none when nothing was chosen. For a desk alone.
void PickFilm(std::function<void(std::string path)> done);

std::string Clipboard();
void SetClipboard(std::string_view text);
void OpenBrowser(const std::string& address);
// So many pictures a second are drawn from now on, and the display should show as many. The system may decide
// otherwise. A desktop's display keeps the rate that its owner chose: other programs show there, too.
void AskDisplayFor(int picturesPerSecond);
std::string DeviceModel();
std::string SystemName();
std::string Region();     // two letters of the country that the device is set to; none when it doesn't tell
double MemoryMegabytes(); // that this game takes up
std::optional<double> BatteryCelsius(); // none where nobody measures it

} // namespace engine::platform
