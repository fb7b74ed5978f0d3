#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace Engine {

// Writes down what the person says.
class SpeechRecognizer {
public:
    virtual bool IsAvailable() const = 0;
    virtual void Start(const std::string& locale) = 0;  // "en-US"
    // What was said until then is the result.
    virtual void Stop() = 0;

    // Raised on the main thread. The most likely text comes first.
    Event<const std::vector<std::string>&> HeardSoFar;
    Event<const std::vector<std::string>&> Heard;
    Event<int /*code*/, const std::string& /*message*/> Failed;

protected:
    ~SpeechRecognizer() = default;
};

// Reads texts aloud, one voice for the whole application.
class SpeechSynthesizer {
public:
    virtual void SetPreferredEngine(const std::string& packageName) = 0;
    virtual void Start() = 0;
    virtual void Speak(const std::string& text) = 0;
    virtual void Stop() = 0;

    struct Voice {
        float rate = 1;
        float pitch = 1;
        float volume = 1;
    };
    Voice voice;

protected:
    ~SpeechSynthesizer() = default;
};

}  // namespace Engine
