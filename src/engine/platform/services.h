#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine::platform {

// What the phone's system does for the game. Each has a working desktop version; results come on the main thread.

struct SignInResult {
    enum class Kind { Signed, Cancelled, Failed } kind = Kind::Failed;
    std::string idToken, error;
};
class SignIn {
public:
    virtual ~SignIn() = default;
    // On a desktop a picker of test names appears; its tokens read "test:<name>".
    virtual void Begin(std::string_view clientId, std::string_view nonce, std::function<void(SignInResult)> done) = 0;
    virtual void Cancel() = 0;
};

class SecureStore { // keeps one text, never among the preferences
public:
    virtual ~SecureStore() = default;
    virtual bool Save(std::string_view text) = 0;
    virtual std::optional<std::string> Load() = 0;
    virtual void Clear() = 0;
};

class PhotoPicker {
public:
    virtual ~PhotoPicker() = default;
    virtual bool Open(std::string_view id, int mostBytes) = 0;
    virtual std::optional<std::string>
    TakeResult(std::string_view id) = 0; // "CANCELLED", "UNAVAILABLE", "INVALID" or Base64
};

class VideoWriter { // frames of RGBA, bottom row first
public:
    virtual ~VideoWriter() = default;
    virtual bool AddFrame(std::string_view pixels) = 0;
    virtual std::string Finish() = 0; // where the video went, or empty
    virtual void Close() = 0;
};

SignIn& SignInService();
SecureStore& SecureStoreService();
PhotoPicker& PhotoPickerService();
std::unique_ptr<VideoWriter> OpenVideoWriter(const std::string& path, int width, int height, int framesPerSecond);
void OpenBrowser(std::string_view address);
std::string Clipboard();
void SetClipboard(std::string_view text);
bool InstallPackage(const std::string& file); // false on a desktop
std::string DeviceModel();
std::string SystemName();
std::string Region(); // two letters

// Constant answers on which the game decides: a desktop build behaves as the phone does.
inline constexpr bool IsAndroid = true;

// For tests and scripts: the next sign-in answers this at once.
void PresetSignIn(SignInResult result);

} // namespace engine::platform
