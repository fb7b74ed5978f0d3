/*
 * Forks the application into a child process, lets it make random changes through the screen, and
 * kills it with SIGKILL at a random moment. The child tells through a pipe what it found at its
 * start, what it is about to change and when that is on disk. The parent holds two states that may
 * be found next, the one before the change and the one after it, and compares the next child's
 * finding with both. Files are what links one child to the next, since each is forked from a
 * parent that never starts the application itself.
 */
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <random>

#include "app/screens/main/MainInterface.h"
#include "app/screens/test/ApplicationFixture.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"

// Kills the whole application again and again while somebody uses it. QUENVAR_KILLS says how often in each case.
namespace Tovu::Quenvar {
namespace {

constexpr const char* kNow = "2026-07-17T12:00Z";
constexpr std::size_t kMostReminders = 6;

// What must come back after any start.
struct Kept {
    // The defaults must equal what a run without saved data shows, since NothingIsLost begins with
    // them. The dash stands for no place.
    std::string place = "-";
    int lead = 0;
    std::string grid = "GridAzimuthal";
    std::vector<std::string> reminders;  // their names, the earliest first

    // One line, such as "Quito 2 GridNone R17 R4", which the parent compares as plain text. The
    // order of the reminders therefore counts.
    std::string Text() const {
        std::string text = place + " " + std::to_string(lead) + " " + grid;
        for (const std::string& name : reminders) text += " " + name;
        return text;
    }
};

class KillTest : public ApplicationTest, public testing::WithParamInterface<unsigned> {
protected:
    // The application and its user: they tell what they found, and what they are about to change.
    [[noreturn]] void Use(int pipe, unsigned seed) {
        pipe_ = pipe;
        random_.seed(seed);
        Start(kNow);
        Kept kept;
        // Without a saved city nobody has finished the first start, so it has to be played.
        // Otherwise the state is read from what the last child left.
        if (Global<Engine::Preferences>().GetInt("Location.CityId", -1) == -1) {
            Tell("found " + kept.Text());
            kept.place = "Reykjavik";
            Tell("next " + kept.Text());
            Play("first-start");
            // A failure noted in the child stays in its memory, so it has to go through the pipe
            // to reach the parent's result.
            if (HasFailure()) Tell("error in the first start");
            TellKept();
        } else {
            // Killed after the choice of the place, the first start tells its end once more.
            if (States().ShouldShowIntro) Try("expect This is your sky\nwait 4");
            Try("expect DAYLIGHT\nwait 0.5");
            kept = Found();
            Tell("found " + kept.Text());
        }
        while (true) Change(kept);
    }

    // What it told until it was killed, so long after its start, or after it had kept a change.
    std::string UseAndKill(unsigned seed, std::chrono::microseconds time, bool mustKeep) {
        int ends[2];
        if (pipe(ends) != 0) return "";
        const pid_t process = fork();
        if (process == 0) {
            close(ends[0]);
            Use(ends[1], seed);
        }
        // The parent must give up its writing end. Otherwise read would never report the end of
        // the pipe, and the last listen would wait forever.
        close(ends[1]);
        std::string told;
        char part[4096];
        const auto listen = [&](auto&& isEnough) {
            for (ssize_t size = 0; !isEnough() && (size = read(ends[0], part, sizeof part)) > 0;) {
                told.append(part, static_cast<std::size_t>(size));
            }
        };
        // Without mustKeep this reads nothing, and the time runs from the fork. With it, the time
        // runs from the first change kept. An error ends the wait too, as the child then pauses
        // and keeps nothing more.
        listen([&] { return !mustKeep || told.find("kept") != told.npos || told.find("error") != told.npos; });
        usleep(static_cast<useconds_t>(time.count()));
        kill(process, SIGKILL);
        // What the child wrote before its death is still in the pipe, so it is read up to the end.
        listen([] { return false; });
        close(ends[0]);
        int status = 0;
        // Collects the dead child, which would otherwise stay as a zombie, and tells whether the
        // signal ended it.
        waitpid(process, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "it ended by itself: " << status;
        return told;
    }

private:
    void Tell(const std::string& line) const {
        // The line and its end go out in one write, so no kill can fall between them.
        const std::string text = line + "\n";
        if (write(pipe_, text.data(), text.size()) < 0) _exit(1);
    }
    // A busy disk takes longer than the next kill.
    void TellKept() const {
        // The parent no longer accepts the old state once it reads "kept", so the files have to be
        // written before that word is sent.
        Global<Engine::FileWriter>().Finish();
        Tell("kept all");
    }
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }

    void Try(const std::string& steps) {
        std::string error = Do(steps);
        for (const std::string& logged : log_.Errors()) error += " " + logged;
        if (error.empty()) return;
        // The parent reads line by line, so an error of several lines has to become one.
        std::ranges::replace(error, '\n', '|');
        Tell("error " + error);
        // Waits for the kill. Going on would add changes after the error, and ending would look
        // like a crash.
        pause();
    }

    static Kept Found() {
        // Made anew, so that it reads what was stored and not what the screens hold. Empty values
        // keep the defaults of Kept.
        Quenvar::States states;
        Kept kept;
        const auto* place = ServiceProvider::LocationProvider();
        if (!place->CurrentLocation().Name.empty()) kept.place = place->CurrentLocation().Name;
        kept.lead = states.ChosenReminder();
        if (!states.GridMode.empty()) kept.grid = states.GridMode;
        const NotificationProvider provider(states, nullptr);
        for (const auto& reminder : provider.Notifications()) kept.reminders.push_back(reminder->Name());
        return kept;
    }

    // Enters the change in kept first, announces it, then does it by taps and compares. Where a
    // case returns early, nothing was announced or altered, and the loop in Use draws again.
    void Change(Kept& kept) {
        const std::string name = "R" + std::to_string(Any(100000));
        const std::size_t count = kept.reminders.size();
        std::string steps;
        switch (Any(5)) {
            case 0: {
                constexpr const char* kPlaces[][2] = {
                    {"Reykjavik", "Iceland"}, {"Nairobi", "Kenya"}, {"Quito", "Ecuador"}};
                const auto& [city, country] = kPlaces[Any(3)];
                kept.place = city;
                steps = fmt::format(
                    "tap 332,736\nexpect PLACE\nwait 0.6\ntap 200,448\nwait 0.5\ntext {0}\nwait 0.5\n"
                    "expect {0} ({1})\ntap 150,610\nwait 0.5",
                    city, country);
                break;
            }
            case 1:
                kept.lead = Any(5);
                steps =
                    fmt::format("tap 28,736\nwait 0.6\ntap 100,560\nexpect REMIND ME\nwait 0.8\ntap 100,{}\nwait 0.3",
                                680 - 56 * kept.lead);
                break;
            case 2: {
                constexpr const char* kGrids[] = {"GridAzimuthal", "GridEquatorial", "GridNone"};
                const int grid = Any(3);
                kept.grid = kGrids[grid];
                // The three buttons are at 36, 84 and 132, in the order of kGrids.
                steps = fmt::format("tap {},626\nwait 0.3", 36 + 48 * grid);
                break;
            }
            case 3:
                if (count == kMostReminders) return;
                // Appending is right only while the new reminder is the latest. So the drag grows
                // with the count, from 40 to the left (200 to 160) without reminders to 115 (200
                // to 85) with five.
                kept.reminders.push_back(name);
                steps = fmt::format(
                    "tap 204,29\nwait 0.8\ndrag 200,95 {},95 1\nwait 0.5\ntap 325,29\nexpect New reminder\nwait 0.5\n"
                    "tap 150,467\nwait 0.3\ntext {}\nwait 0.2\ntap 251,270\nwait 0.5",
                    160 - 15 * count, name);
                break;
            default:
                if (count == 0) return;
                // Renaming the first leaves its time alone, so the order stays as it was.
                kept.reminders.front() = name;
                steps = fmt::format(
                    "tap 28,736\nwait 0.6\ntap 100,600\nexpect REMINDERS\nwait 0.8\ntap 274,658\n"
                    "wait 0.8\ntap 200,404\nwait 0.3\nkey SelectAll\ntext {}\nwait 0.2\ntap 251,334\nwait 0.5",
                    name);
        }
        // Must be told before the first tap: a kill in the middle of the steps may leave either
        // state.
        Tell("next " + kept.Text());
        Try(steps);
        if (Found().Text() != kept.Text()) Tell("error missed: " + Found().Text() + ", not " + kept.Text());
        TellKept();
        // The taps of the next change expect the main screen, so the panels are closed and given
        // time to go.
        Global<Engine::Scene>().Find<UI::MainInterface>()->panelManager->CloseAll();
        Try("wait 0.8");
    }

    int pipe_ = -1;
    std::mt19937 random_;
};

TEST_P(KillTest, NothingIsLost) {
    const char* wish = std::getenv("QUENVAR_KILLS");
    // Text that is no number gives 0 kills, and the check for starts at the end then fails.
    const int kills = wish ? std::atoi(wish) : 4;
    std::mt19937 random(GetParam());
    std::string before = Kept().Text();
    std::string after = before;
    int starts = 0;
    int changes = 0;
    for (int i = 0; i < kills; ++i) {
        const std::chrono::milliseconds time(std::uniform_int_distribution(0, 2000)(random));
        // Odd rounds wait for a kept change before the time runs, and even ones may be killed as
        // early as during the start.
        std::istringstream told(UseAndKill(random(), time, i % 2 == 1));
        std::string word;
        std::string rest;
        while (told >> word && std::getline(told >> std::ws, rest, '\n')) {
            ASSERT_NE(word, "error") << i << ": " << rest;
            if (word == "found") {
                ASSERT_TRUE(rest == before || rest == after)
                    << i << ": there is " << rest << ", not " << before << " or " << after;
                // What was found is now the single valid state. If "- 0 GridAzimuthal" was
                // followed by "next Reykjavik 0 GridAzimuthal", either may be found, but later
                // starts may not switch to the other.
                before = after = rest;
                ++starts;
            } else if (word == "next") {
                after = rest;
            } else if (word == "kept") {
                // The change is on disk, so from here on the old state would be a loss.
                before = after;
                ++changes;
            }
        }
    }
    EXPECT_GT(starts, 0);
    RecordProperty("starts", starts);
    RecordProperty("changes", changes);
}

// Side by side.
INSTANTIATE_TEST_SUITE_P(Users, KillTest, testing::Range(1u, 7u));

}  // namespace
}  // namespace Tovu::Quenvar
