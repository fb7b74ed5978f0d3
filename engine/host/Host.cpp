#include "engine/host/Host.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/base/ThreadPool.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/host/Script.h"
#include "engine/host/SingleWindow.h"
#include "engine/host/SystemScreen.h"
#include "engine/host/Window.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {
namespace {

constexpr double kFixedStep = 1 / 60.0;
constexpr auto kNapWhilePaused = std::chrono::milliseconds(50);
constexpr double kPunctuality = 0.001;  // seconds by which a frame may end before its time
constexpr float kDegreesPerPixel = 0.1f;

// Frames without a new picture after which the scene counts as settled, and how many a restless one gets.
constexpr int kRest = 30;
constexpr long kMostFramesToRest = 300;

// Runs the script as a part of the scene, so that it moves with the frames.
struct ScriptRunner : Component {
    Script script;
    std::string error = "The script was broken off.";

    Routine Play() {
        try {
            co_await script.Run();
            error.clear();
        } catch (const std::exception& e) {
            error = e.what();
        }
        Global<Host>().Quit();
    }
    void OnStart() override { StartRoutine(Play()); }
};

}  // namespace

Host::Host() = default;
Host::~Host() = default;

int Host::Run(int argumentCount, const char* const* arguments, const Application& application) {
#ifdef __GLIBC__
    // Large pictures come and go: their memory goes back at once, in place of holes between what stays.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
    const auto fail = [](const std::exception& error, int exitCode) {
        std::fprintf(stderr, "%s\n", error.what());
        return exitCode;
    };
    try {
        options_ = ParseOptions(argumentCount, arguments);
        if (options_.help) {
            std::fputs(kOptionsHelp, stdout);
        } else {
            ChooseFolder();
            if (!options_.headless && !SingleWindow::Take(Global<Folders>().Persistent())) {
                std::fputs("It runs already, and its window comes to the front. --data DIR opens another one.\n",
                           stdout);
                return 0;
            }
            Prepare(application);
            Play(options_.scene.empty() ? application.firstScene : options_.scene);
        }
        return 0;
    } catch (const OptionError& error) {
        return fail(error, 2);
    } catch (const std::exception& error) {
        return fail(error, 1);
    }
}

void Host::Play(const std::string& firstScene) {
    Scene& scene = Global<Scene>();
    if (!scene.Open(firstScene)) {
        std::string known;
        for (const std::string& name : Global<Templates>().Below("Scenes/")) known += "\n  " + name;
        throw OptionError("The option --scene does not know \"" + firstScene + "\". There are:" + known);
    }
    const ScriptRunner* runner = nullptr;
    if (!options_.script.empty()) {
        SceneObject& object = scene.Root().Instantiate(
            [&](SceneObject& o) { o.Add<ScriptRunner>().script = Script::FromFile(options_.script); }, "Script");
        runner = object.Get<ScriptRunner>();
    }
    RunFrames();
    SingleWindow::Close();
    if (runner && !runner->error.empty()) throw std::runtime_error(runner->error);
    if (!options_.screenshot.empty()) {
        Global<Graphics>().DrawFrame();  // once shown, a frame may be gone
        SaveScreenshot(options_.screenshot);
    }
    scene.Quit();
    Global<Preferences>().Save();
}

void Host::ChooseFolder() const {
    if (options_.dataFolder.empty()) return;
    // An address of a file has the whole path.
    Global<Folders>().KeepAllIn(std::filesystem::absolute(options_.dataFolder));
    if (Files::FolderExists(options_.dataFolder)) return;
    throw OptionError("The folder of the option --data, " + options_.dataFolder + ", cannot be made.");
}

void Host::Prepare(const Application& application) {
    SimulatedDevice& device = Global<SimulatedDevice>();
    if (!options_.language.empty()) {
        const std::size_t separator = options_.language.find_first_of("_-");
        device.facts.language = options_.language.substr(0, separator);
        device.facts.country = separator == options_.language.npos ? "" : options_.language.substr(separator + 1);
    }
    if (options_.place) device.answers.place = {options_.place->first, options_.place->second, 0};

    Clock& clock = Global<Clock>();
    if (options_.headless) clock.SetFixedStep(kFixedStep);
    if (options_.clock) clock.SetUtc(*options_.clock);

    Global<ThreadPool>().Run(TextLayout::Prepare);  // while the window opens
    // In a window the screen shrinks together with its density: what is one centimetre on the phone stays one.
    Vector2 size{static_cast<float>(options_.width), static_cast<float>(options_.height)};
    if (!options_.headless) size = Window::FitToDisplay(options_.width, options_.height);
    // The end of the process closes it. Earlier, that would unload the graphics driver, and reports of leaks could not
    // tell any more that those in the driver are its own.
    static Window& window =
        *new Window({application.name, static_cast<int>(size.x), static_cast<int>(size.y), options_.headless});
    window_ = &window;
    const auto icon = DecodeImage(Global<Resources>().Read(application.icon, "png").value_or(""));
    if (icon && icon->channels == 4) window.SetIcon(*icon);
    // Fine displays have more pixels, and some desktops choose the size of a window.
    const float pixels = static_cast<float>(window_->Height()) / size.y;
    const float scale =
        pixels * std::max(size.x / static_cast<float>(options_.width), size.y / static_cast<float>(options_.height));
    options_.density *= scale;
    options_.insets = {options_.insets.top * scale, options_.insets.right * scale, options_.insets.bottom * scale,
                       options_.insets.left * scale};
    Global<Screen>().Set(window_->Width(), window_->Height(), options_.density, options_.insets);
    HoldDevice(0, 0);
    systemScreen_ = std::make_unique<SystemScreen>(*window_, [this] {
        ComeWhenCalled();
        FollowWindowSize();
    });
    // A run that goes by itself has nobody to answer.
    if (!options_.headless && options_.script.empty() && options_.frames == 0) {
        device.ask = [this](const auto& text, const auto& choices) { return systemScreen_->Ask(text, choices); };
    }
    if (application.prepare) application.prepare();
}

void Host::ComeWhenCalled() {
    if (SingleWindow::IsCalled()) window_->BringForward();
}

void Host::FollowWindowSize() {
    Screen& screen = Global<Screen>();
    if (window_->Width() == screen.Width() && window_->Height() == screen.Height()) return;
    if (window_->Width() == screen.Height() && window_->Height() == screen.Width()) {
        screen.Turn();
    } else {
        screen.Set(window_->Width(), window_->Height(), options_.density, options_.insets);
    }
    HoldDevice(aim_.x, aim_.y);
}

void Host::TurnScreen() {
    if (Global<Screen>().FollowsDevice()) window_->Turn();
}

void Host::SetSmallestScreen(float shortSide, float longSide) {
    if (!options_.headless) window_->SetSmallest(shortSide, longSide);
}

void Host::HoldDevice(float azimuth, float altitude) {
    aim_ = {azimuth, std::clamp(altitude, -90.0f, 90.0f)};
    const float roll = 90 * static_cast<float>(Global<Screen>().Orientation());
    Global<SimulatedDevice>().answers.attitude = SimulatedDevice::Attitude(aim_.x, aim_.y, roll);
}

void Host::RunFrames() {
    const long most = options_.EndsAtRest() ? kMostFramesToRest : options_.frames;
    int rest = 0;
    for (long frame = 0; !quits_ && (most == 0 || frame < most); ++frame) {
        const auto start = std::chrono::steady_clock::now();
        window_->ReadEvents(Global<Input>());
        if (window_->WantsToClose()) return;
        ComeWhenCalled();
        const bool wasPaused = Global<Scene>().IsPaused();
        Global<Scene>().Pause(window_->IsMinimised());
        if (window_->IsMinimised()) {
            Global<SimulatedDevice>().ShowDueNotifications();
            if (!wasPaused) {  // on a full disk each try would fail again
                Global<Preferences>().Save();
                Global<FileWriter>().Finish();
            }
            std::this_thread::sleep_for(kNapWhilePaused);
            continue;
        }
        rest = RunFrame() ? 0 : rest + 1;
        if (options_.EndsAtRest() && rest > 0) {
            if (rest >= kRest && !Global<ThreadPool>().IsBusy()) return;
            // Other threads need time, however fast the frames go.
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (options_.headless) continue;
        // The display waits for its next picture, but not every one does, and not for lower rates.
        std::this_thread::sleep_until(start + std::chrono::duration<double>(1.0 / targetFrameRate_ - kPunctuality));
    }
}

bool Host::RunFrame() {
    FollowWindowSize();
    // The landscape goes with the hand, like a picture that is dragged.
    const Vector2 drag = window_->TakeDeviceDrag() * kDegreesPerPixel;
    if (drag != Vector2{}) HoldDevice(aim_.x - drag.x, aim_.y - drag.y);
    Clock& clock = Global<Clock>();
    clock.NextFrame();
    Global<Input>().NextFrame(clock.FrameTime());
    Scene& scene = Global<Scene>();
    scene.BeginFrame();
    scene.Update();
    const bool isNew = Global<Graphics>().DrawFrame();
    scene.EndFrame();
    if (isNew) window_->Present();
    return isNew;
}

void Host::SaveScreenshot(const std::string& path) {
    if (!Files::Write(path, EncodePng(Global<Graphics>().ReadPixels()))) {
        throw std::runtime_error("The picture " + path + " cannot be written.");
    }
}

}  // namespace Engine
