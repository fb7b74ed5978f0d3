/*
 * Shows the newest lines of the log as rows of text, below a switch that starts and stops writing
 * them to a file. The listener may be called on any thread, so it only puts lines into a queue
 * under a mutex and raises a flag. OnUpdate takes a copy of the queue and sets the texts from it.
 * The listener stays registered from the constructor of LogView to its destructor.
 */
#include <deque>
#include <mutex>

#include "common/foundation/metrics/AnalyticsComponents.h"
#include "common/foundation/metrics/FileLogger.h"
#include "common/interface/buttons/Switcher.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::SceneObject;

constexpr int kRows = 18;
constexpr float kRow = 30;
constexpr float kTop = 76;

// What the process writes to its log, from any thread, the newest line first. Reports of use are among the lines.
class LogView : public Engine::Component {
public:
    LogView()
        : listener_(Engine::Log::AddListener([this](const Engine::Log::Line& line) {
              const std::lock_guard lock(mutex_);
              // Only the part before the first line break is kept, so an entry fills one row.
              // Without a break `find` gives npos, and `substr` takes the whole message.
              lines_.push_front({line.kind, std::string(line.message.substr(0, line.message.find('\n')))});
              // The oldest line goes as soon as there are more than 18, so an index into `lines_`
              // always has its row in `rows_`.
              if (lines_.size() > kRows) lines_.pop_back();
              hasChanged_ = true;
          })) {
        Metrics::Analytics::Instance()->AddAnalytics(std::make_shared<Metrics::DebugAnalyticsComponent>());
    }
    ~LogView() override { Engine::Log::RemoveListener(listener_); }

    void OnCreate() override {
        for (int i = 0; i < kRows; ++i) {
            SceneObject& row = Object().AddChild("Line");
            auto& control = row.Add<Control>();
            control.anchor = {Anchor::BothSides, Anchor::MaxSide};
            // Row 0 stands at 76 and row 17 at 76 + 30 * 17 = 586.
            control.borderMax.y = kTop + kRow * static_cast<float>(i);
            control.designSize.y = kRow;
            rows_.push_back(row.Instantiate(MakeText({.sizeTag = "SizeSmall"}), "Text").Get<SpriteText>());
        }
    }

    void OnUpdate() override {
        std::deque<Line> lines;
        {
            const std::lock_guard lock(mutex_);
            // The flag is read and cleared under the same lock as the copy, so a line that arrives
            // afterwards raises it again and is shown at the next update.
            if (!std::exchange(hasChanged_, false)) return;
            lines = lines_;
        }
        // The texts are set after the lock is released: a line logged from here on this thread
        // would call the listener, which takes the same mutex.
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const auto& [kind, text] = lines[i];
            const char* color = kind == Engine::Log::Kind::Info      ? "TextQuiet"
                                : kind == Engine::Log::Kind::Warning ? "SunColor"
                                                                     : "Invalid";
            rows_[i]->color = Global<Styles>().ColorByKey(color);
            rows_[i]->SetText(text);
        }
    }

private:
    struct Line {
        Engine::Log::Kind kind;
        std::string text;
    };

    std::vector<SpriteText*> rows_;
    std::mutex mutex_;
    std::deque<Line> lines_;
    bool hasChanged_ = false;
    // Declared last, so that mutex, queue and flag exist before the listener is registered and the
    // first line can arrive.
    int listener_;
};

}  // namespace

void BuildLogPage(SceneObject& page) {
    auto& keep = *AddSample(page, MakeSwitcher(), {0, 0}).Object().Get<Switcher>();
    auto& place = *AddCaption(page, "Write it to a file as well", {68, 24}).Object().Get<SpriteText>();
    // Set before the handler is added, so the starting state does not reach the logger.
    keep.SetOn(false, false);
    keep.OnStateChanged.Add([&place](Switcher&, bool on) {
        FileLogger& logger = *FileLogger::Instance();
        on ? logger.StartLog() : logger.StopLog();
        place.SetText(on ? FileLogger::LogPath() : "Write it to a file as well");
    });
    page.Add<LogView>();
}

}  // namespace Tovu::Interface
