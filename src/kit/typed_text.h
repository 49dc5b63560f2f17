#pragma once

#include "engine/ui/widgets.h"

#include <string>

// Writes on the text of its object letter by letter, as somebody speaks.
class TypedText final : public engine::Component {
public:
    struct Pace {
        float lettersPerSecond = 32, firstPause = 0.18f;
    };
    void Say(const char* words, const Pace& pace); // in English; the player reads his own language
    void Say(const char* words) { Say(words, Pace{}); }
    void Stop();
    bool IsSpeaking() const { return typed < message.size(); }
    size_t Typed() const { return typed; } // bytes
    const std::string& Message() const { return message; }
    void Update() override;

private:
    std::string message;
    size_t typed = 0;
    float nextAt = 0, letterSeconds = 0;
};
