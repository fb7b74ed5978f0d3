#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Engine.h"
#include "engine/host/Options.h"
#include "engine/math/Vector.h"

namespace Engine {

// What a program hands to the host. Scenes are the templates "Scenes/<name>".
struct Application {
    std::string name;
    std::string firstScene;
    std::string icon;  // the path of a picture for the desktop, "Textures/Icon"
    // Called once, when everything of the engine works and before the scene is made.
    std::function<void()> prepare;
};

// Opens the window, runs the frames and ends the application: Global<Host>().
class Host {
public:
    Host();
    ~Host();

    // The whole life of the process; returns its exit code.
    int Run(int argumentCount, const char* const* arguments, const Application& application);

    // Ends with the present frame.
    void Quit() { quits_ = true; }

    // Frames a second at the most; a loading screen asks for few.
    int TargetFrameRate() const { return targetFrameRate_; }
    void SetTargetFrameRate(int rate) { targetFrameRate_ = rate; }

    void TurnScreen();
    // The sides in pixels of the smallest screen that the application suits. People cannot make its window smaller.
    void SetSmallestScreen(float shortSide, float longSide);
    // So that the rear camera looks there, with the screen upright: degrees from north over east, and above the
    // horizon.
    void HoldDevice(float azimuth, float altitude);
    // The frame that is drawn last, as PNG. Throws std::runtime_error when the file cannot be written.
    void SaveScreenshot(const std::string& path);

private:
    void ChooseFolder() const;
    void Prepare(const Application& application);
    void Play(const std::string& firstScene);
    void RunFrames();
    // Whether there is a new picture.
    bool RunFrame();
    void ComeWhenCalled();
    void FollowWindowSize();

    Options options_;
    Window* window_ = nullptr;
    std::unique_ptr<SystemScreen> systemScreen_;
    Vector2 aim_;  // azimuth and altitude of the rear camera
    int targetFrameRate_ = 60;
    bool quits_ = false;
};

}  // namespace Engine
