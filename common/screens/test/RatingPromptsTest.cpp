/*
 * Plays ratings, rule files and server messages through RatingPrompts and checks the outcome
 * twice: in the calls the simulated device has recorded and in the active rule of the rate center.
 * Start writes the rules to the persistent folder, creates the component beside an AlertManager
 * and runs two frames, so a test chooses its rules first and uses prompts only afterwards. Tests
 * that go through several cases restart the fixture themselves between them.
 */
#include "common/screens/alerts/RatingPrompts.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/test/InterfaceFixture.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;

class RatingPromptsTest : public InterfaceTest {
protected:
    // Also runs in the middle of a test, when a loop restarts the fixture. The temporary folder is
    // a member and outlives such a restart, together with the files in it.
    void SetUp() override {
        InterfaceTest::SetUp();
        auto& folders = Global<Engine::Folders>();
        folders.SetBuiltInResources(Engine::Folders::Shipped());
        folders.SetReadOnlyData(Engine::Folders::Shipped());
        folders.KeepAllIn(folder.Path());
        Global<Engine::Screen>().Set(360, 780, 160, {});
        Dispatcher::Instance();
    }
    // The rules have to be on disk before the component is created. The default "{}" is a rule
    // file that sets nothing.
    void Start(const std::string& rules = "{}") {
        Engine::Files::Write(Engine::Files::Join(Global<Engine::Folders>().Persistent(), "RateRules.json"), rules);
        prompts = root->Object()
                      .Instantiate(
                          [&](Engine::SceneObject& object) {
                              // The manager gets its template and parent before RatingPrompts
                              // joins the same object. Tests reach the open alert through that
                              // shared object.
                              auto& alerts = object.Add<AlertManager>();
                              alerts.okCancelTemplate = MakeOkCancelAlert();
                              alerts.parentTransform = &root->Object();
                              object.Add<RatingPrompts>();
                          },
                          "Alerts")
                      .Get<RatingPrompts>();
        Frame(2);
    }
    // Puts a blank after each name, so one call reads "ShareSheet.Mail " and no call reads "".
    // Calls whose names start with "ServiceKits" are left out, and expectations need not list
    // them.
    std::string Calls() const {
        std::string names;
        for (const auto& call : Global<Engine::SimulatedDevice>().Calls()) {
            if (!call.name.starts_with("ServiceKits")) names += call.name + " ";
        }
        return names;
    }

    Engine::TemporaryFolder folder;
    RatingPrompts* prompts = nullptr;
    const LogCapture log;
};

TEST_F(RatingPromptsTest, GoodRatingsGoToTheStoreAndOthersToTheSupport) {
    struct Case {
        int rating;
        bool filtering;
        const char* call;
        const char* rule;
    };
    // Ratings outside 1 to 5 are ignored without a call. The line runs between 3 and 4: a 3 goes
    // to the mail or, unfiltered, to the link under another rule, while 4 and 5 open the link as
    // "Like".
    const Case cases[] = {{0, true, "", "Ignore"},
                          {-1, true, "", "Ignore"},
                          {6, true, "", "Ignore"},
                          {3, true, "ShareSheet.Mail ", "Feedback"},
                          {3, false, "SystemActions.OpenLink ", "NoFeedback"},
                          {4, true, "SystemActions.OpenLink ", "Like"},
                          {5, false, "SystemActions.OpenLink ", "Like"}};
    for (const Case& c : cases) {
        // The framework has already called SetUp once, so each case first tears that down. The
        // last SetUp is matched by the framework's own TearDown.
        TearDown();
        SetUp();
        Start();
        prompts->RateResultWithValue(c.rating, c.filtering);
        Frame(2);
        EXPECT_EQ(Calls(), c.call) << c.rating;
        EXPECT_EQ(prompts->RateCenter().ActiveRuleString(), c.rule) << c.rating;
    }
}

TEST_F(RatingPromptsTest, AMailCarriesTheRating) {
    Start();
    prompts->RateResultWithValue(2);
    // No frame passes between the rating and this check, so the mail has to go out within the call
    // itself.
    const auto mail = Global<Engine::SimulatedDevice>().Calls().back();
    ASSERT_EQ(mail.name, "ShareSheet.Mail");
    EXPECT_EQ(mail.arguments[0], "Quenvar: my rating is 2/5");
}

TEST_F(RatingPromptsTest, TheRulesCanKeepLowRatingsFromTheMail) {
    // The rating is given without a filtering argument here, so the rule file alone turns a 2 from
    // the mail to "NoFeedback".
    Start(R"({"filtering": false})");
    prompts->RateResultWithValue(2);
    EXPECT_EQ(prompts->RateCenter().ActiveRuleString(), "NoFeedback");
}

TEST_F(RatingPromptsTest, AsksItselfOnlyWhereTheStoreDoesNot) {
    const std::string rule = R"({"whereToShow": ["menu"], "conditions": [{"LaunchAfterLastShow": 0}]})";
    for (const bool asks : {false, true}) {
        for (const std::string answer : {Alert::kOk, Alert::kCancel}) {
            TearDown();
            SetUp();
            // The folder survives the restart, so an answer saved in the round before would still
            // count. Each round has to begin without it.
            Engine::Files::Delete(Engine::Files::Join(Global<Engine::Folders>().Persistent(), "RateState.json"));
            // These are the two sides of the limit: at level 20 the prompt asks by itself, at 21
            // ShowServerAlert returns false and there is no alert to answer.
            Global<Engine::SimulatedDevice>().facts.apiLevel = asks ? 20 : 21;
            Start("{\"Update\": " + rule + "}");
            EXPECT_EQ(prompts->ShowServerAlert("menu"), asks);
            if (!asks) continue;
            // Closes the alert as its button would: OK ends in "Like" and opens the link, Cancel
            // ends in "Ignore" and calls nothing.
            prompts->Object().Get<AlertManager>()->OkCancel()->CloseAction(answer);
            EXPECT_EQ(prompts->RateCenter().ActiveRuleString(), answer == Alert::kOk ? "Like" : "Ignore");
            EXPECT_EQ(Calls(), answer == Alert::kOk ? "SystemActions.OpenLink " : "");
        }
    }
}

TEST_F(RatingPromptsTest, AMessageOfTheServerCanBeKeptFromAPlace) {
    Start();
    // Only "menu" is refused by this check. "launch" passes it and is still turned down below,
    // because the alert for "help" is open.
    prompts->shouldShowServerAlert = [](const std::string& place) { return place != "menu"; };
    std::string answers;
    const auto tryToShow = [&](const std::string& place) {
        return prompts->TryShowServerAlertHandler(
            place, {.title = "News", .text = place, .okTitle = "Yes", .cancelTitle = "No"},
            [&](const std::string& answer) { answers += answer; });
    };
    EXPECT_FALSE(tryToShow("menu"));
    EXPECT_TRUE(tryToShow("help"));
    EXPECT_FALSE(tryToShow("launch")) << "one at a time";
    Alert& alert = *prompts->Object().Get<AlertManager>()->OkCancel();
    EXPECT_EQ(alert.Text() + " " + alert.type, "help ServerNotification");
    alert.CloseAction(Alert::kOk);
    // All three requests append to the same string, so a single OK proves that only the shown
    // alert answered, and only once.
    EXPECT_EQ(answers, Alert::kOk);
}

TEST_F(RatingPromptsTest, OthersMayUseTheMoment) {
    Start();
    std::string asked;
    const auto first = prompts->AddListener([&](const std::string& place) {
        asked += "1" + place + " ";
        return place == "menu";
    });
    auto second = prompts->AddListener([&](const std::string& place) {
        asked += "2" + place + " ";
        return true;
    });
    EXPECT_TRUE(prompts->ShowServerAlert("menu"));
    EXPECT_TRUE(prompts->ShowServerAlert("help"));
    // Listeners are asked in the order they were added, until one accepts. For "menu" the first
    // accepts and the second is never asked; for "help" the first declines and the second takes
    // it.
    EXPECT_EQ(asked, "1menu 1help 2help ");
    second.Cancel();
    EXPECT_FALSE(prompts->ShowServerAlert("help"));
    // The first listener would still accept "menu", so the false below shows that ignoreAlert
    // outranks the listeners.
    prompts->ignoreAlert = [](const std::string&) { return true; };
    EXPECT_FALSE(prompts->ShowServerAlert("menu"));
}

}  // namespace
}  // namespace Tovu::Interface::Alerts
