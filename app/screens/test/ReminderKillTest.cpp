/*
 * Runs the reminders in a child process, kills it at a random moment and checks in the next run
 * that nothing was lost or doubled. The child, a Victim, reports over a pipe what it found, what
 * the phone has scheduled, and each change before and after it is made. RunAndKill collects these
 * lines until the process is dead, and the folder with the data stays the same from run to run.
 * The test replays the lines: whatever the next child finds must be the state before or after the
 * change that was under way.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <map>
#include <random>
#include <sstream>

#include "app/screens/reminders/NotificationProvider.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/NotificationCenter.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/places/TimeZoneMap.h"

// Kills the application again and again while it changes its reminders. QUENVAR_KILLS says how often.
namespace Tovu::Quenvar {
namespace {

using Engine::Global;

constexpr Engine::Clock::TimePoint kStart{std::chrono::seconds(1800000000)};
constexpr int kMoments = 12;  // half an hour apart

using Reminders = std::map<int, int>;  // the number in the name by the moment

// The map is sorted, so equal reminders give equal text. Read takes the same pairs of moment and
// name apart again.
std::string Write(const Reminders& reminders) {
    std::ostringstream text;
    for (const auto& [moment, name] : reminders) text << moment << ' ' << name << ' ';
    return text.str();
}

Reminders Read(std::istream&& text) {
    Reminders reminders;
    for (int moment = 0, name = 0; text >> moment >> name;) {
        EXPECT_TRUE(reminders.emplace(moment, name).second) << "the moment " << moment << " has two reminders";
    }
    return reminders;
}

// The application: it tells what it found, and what it is about to do.
class Victim {
public:
    Victim(int pipe, unsigned seed) : pipe_(pipe), random_(seed) {}

    // It never returns, so the child cannot go on into the code of the test that it shares with
    // its parent.
    [[noreturn]] void Run() {
        Tell("found " + Listed());
        Tell("scheduled " + Scheduled());
        while (true) Change();
    }

private:
    void Tell(const std::string& line) const {
        const std::string text = line + "\n";
        // A line goes out in a single write and is far shorter than a pipe takes in one piece, so
        // a kill leaves no half line. _exit ends the child without the exit handlers it inherited
        // from the test program.
        if (write(pipe_, text.data(), text.size()) < 0) _exit(1);
    }
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }

    SkyParams At(int moment) const {
        // The moments lie 20, 50, 80 and so on up to 350 minutes after the start, so none of them
        // is in the past.
        const double jd = Astronomy::AstroDate::Convert(kStart + std::chrono::minutes(30 * moment + 20)).JulianDate();
        return {jd, place_, zone_};
    }
    int MomentOf(const Notification& notification) const {
        // Half an hour is a 48th of a day, and adding 0.5 rounds to the nearest number: a
        // difference of 0.0625 days is moment 3.
        return static_cast<int>((notification.Param().Jd - At(0).Jd) * 48 + 0.5);
    }

    std::string Listed() const {
        std::string text;
        for (const auto& reminder : provider_.Notifications()) {
            text += std::to_string(MomentOf(*reminder)) + " " + reminder->Name() + " ";
        }
        return text;
    }
    // What the person will hear of in time, and nothing when list and phone disagree.
    std::string Scheduled() const {
        std::string text;
        const auto scheduled = NotificationScript::Instance()->ScheduledLocalNotifications();
        // Texts such as this one do not begin with a number, so the test fails when it reads the
        // minutes.
        if (scheduled.size() != Global<Engine::DeviceServices>().notifications.Waiting().size()) return "nothing";
        for (const auto& notification : scheduled) {
            const Notification reminder(0, notification.userInfo);
            const auto moment = Astronomy::TimeOfJulianDate(reminder.Param().Jd);
            if (moment - std::chrono::minutes(provider_.FireDateMinutes()) <= kStart)
                continue;  // comes as it did before
            const auto wait = moment - notification.fireDate;
            if (round<std::chrono::minutes>(wait).count() != provider_.FireDateMinutes()) return "another lead time";
            text += std::to_string(MomentOf(reminder)) + " " + reminder.Name() + " ";
        }
        return std::to_string(provider_.FireDateMinutes()) + " " + text;
    }

    void Change() {
        const auto listed = provider_.Notifications();
        const int moment = Any(kMoments);
        const auto found = provider_.Notification(At(moment));
        // What is listed now is the base of the announced state, to which each branch applies its
        // own change.
        Reminders next = Read(std::istringstream(Listed()));
        const int name = Any(1000);
        // One change in five picks a lead time. It announces the reminders unchanged, because a
        // kill in between must not touch them.
        if (Any(5) == 0) {
            const int state = Any(5);
            Tell("next " + Write(next));
            states_.SetChosenReminder(state);
            states_.Save();
        } else if (!found) {
            next[moment] = name;
            // The new state is announced before the change begins. Otherwise a kill right after
            // the write would leave reminders that the test has never heard of.
            Tell("next " + Write(next));
            provider_.AddNotification(std::to_string(name), At(moment), {});
        } else if (Any(2) == 0) {
            next[moment] = name;
            Tell("next " + Write(next));
            found->SetName(std::to_string(name));
            provider_.UpdateNotification();
        } else {
            next.erase(moment);
            Tell("next " + Write(next));
            provider_.RemoveNotification(found);
        }
        // Done may only be told when the file is written, since from then on the test no longer
        // accepts the old state.
        Global<Engine::FileWriter>().Finish();
        Tell("done");
    }

    int pipe_;
    std::mt19937 random_;
    LocationService::Location place_{32.65, -16.9167, 0};
    // Members are set up in this order: the zone needs the place, and the provider needs the
    // states.
    AstronomyTimeZoneInfo zone_ = Sky::TimeZoneOf(place_);
    States states_;
    NotificationProvider provider_{states_, nullptr};
};

// What it told until it was killed so long after it had begun to change things.
std::string RunAndKill(const std::string& folder, unsigned seed, std::chrono::microseconds time) {
    int ends[2];
    if (pipe(ends) != 0) return "";
    const pid_t process = fork();
    if (process == 0) {
        close(ends[0]);
        // What the fork copied from the parent is dropped first. Folder and clock have to be set
        // before the Victim exists, as its members already read the stored reminders.
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(folder);
        Global<Engine::Clock>().SetUtc(kStart);
        Victim(ends[1], seed).Run();
    }
    // The parent has to close its copy of the writing end, or reading would never come to an end
    // after the child's death.
    close(ends[1]);
    std::string told;
    char part[4096];
    for (bool isKilled = false;;) {
        const ssize_t size = read(ends[0], part, sizeof part);
        if (size <= 0) break;
        told.append(part, static_cast<std::size_t>(size));
        // The time runs from the first announced change, so a child always gets through its start
        // and reports what it found. The whole text is searched because a line may arrive in two
        // parts.
        if (isKilled || told.find("\nnext") == told.npos) continue;
        usleep(static_cast<useconds_t>(time.count()));
        // The loop goes on after the kill, so lines still in the pipe are read up to the end.
        kill(process, SIGKILL);
        isKilled = true;
    }
    close(ends[0]);
    // Collects the dead process, which would otherwise stay behind as a zombie with each round.
    waitpid(process, nullptr, 0);
    return told;
}

TEST(ReminderKillTest, NoReminderIsLostOrDoubled) {
    const char* wish = std::getenv("QUENVAR_KILLS");
    // Text that is no number counts as 0 rounds, and then the expectation at the end fails.
    const int kills = wish ? std::atoi(wish) : 20;
    const Engine::TemporaryFolder folder;
    // The fixed seed repeats the same changes and delays in each run of the test, though not the
    // exact point at which a kill strikes.
    std::mt19937 random(7);
    Reminders before;
    Reminders after;
    int changes = 0;
    int caught = 0;
    for (int i = 0; i < kills; ++i) {
        const std::chrono::microseconds time(std::uniform_int_distribution(0, 60000)(random));
        std::istringstream told(RunAndKill(folder.Path(), random(), time));
        std::string word;
        std::string rest;
        Reminders found;
        while (told >> word && std::getline(told, rest)) {
            if (word == "found") {
                found = Read(std::istringstream(rest));
                ASSERT_TRUE(found == before || found == after)
                    << i << ": there are " << Write(found) << "instead of " << Write(before) << "or " << Write(after);
                // From here on the state that was found is the only valid one, whichever of the
                // two it was.
                before = after = found;
            } else if (word == "scheduled") {
                std::istringstream text(rest);
                int minutes = 0;
                ASSERT_TRUE(text >> minutes) << i << ":" << rest;
                // Reminders whose alert would have been due at the start are left out, as the
                // child does too. With 30 minutes of lead the one at 20 is dropped and the one at
                // 50 stays.
                std::erase_if(found, [&](const auto& entry) { return 30 * entry.first + 20 <= minutes; });
                ASSERT_EQ(Write(Read(std::move(text))), Write(found)) << i << ": the phone reminds of others";
            } else if (word == "next") {
                after = Read(std::istringstream(rest));
            } else if (word == "done") {
                before = after;
                ++changes;
            }
        }
        // Adds one when the kill came between next and done. Changes of the lead time do not
        // count, since both states are equal then.
        caught += before != after;
    }
    // A child that never got to a change would make all the checks above pass for nothing.
    EXPECT_GT(changes + caught, 0);
    RecordProperty("changes", changes);
    RecordProperty("killed in the middle of a change", caught);
}

}  // namespace
}  // namespace Tovu::Quenvar
