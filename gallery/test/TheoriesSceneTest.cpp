/*
 * Chooses one body after another in the scene of theories and checks that the largest error it
 * reports has the expected unit and lies between two limits. The error is worked out while frames
 * run, so each choice is followed by a wait for a sentence that differs from the last one.
 */
#include "gallery/sky/TheoriesScene.h"

#include "common/interface/buttons/CheckBox.h"
#include "common/interface/display/SpriteText.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class TheoriesSceneTest : public Sky::SkySceneTest {
protected:
    // What it says about the largest error, once that is something else.
    static std::string Wait(const Engine::SceneObject& scene, const std::string& before) {
        // Stays like this if no new sentence comes in time; the unit is then missing and the check
        // fails.
        std::string said = "nothing";
        WaitFor([&] {
            for (const auto* text : scene.GetAllBelow<Interface::SpriteText>()) {
                if (text->Text().starts_with("At most") && text->Text() != before) said = text->Text();
            }
            return said != "nothing";
        });
        return said;
    }
};

// Each of them in its own frame: a wrong one is tens of degrees off, or an arcminute a year.
TEST_F(TheoriesSceneTest, TellsHowFarEachBodyStrays) {
    const Engine::SceneObject& scene =
        Engine::Global<Engine::Scene>().Root().Instantiate(BuildTheoriesScene, "Theories");
    const struct {
        const char* body;
        double least, most;
        const char* unit;
    } cases[] = {{"Venus", 5, 20, "″"},  {"Saturn", 1, 3, "′"}, {"Pluto", 2, 3, "°"},    {"Moon", 60, 100, "″"},
                 {"Phobos", 5, 12, "°"}, {"Deimos", 2, 6, "°"}, {"Triton", 20, 30, "°"}, {"Earth", 5, 20, "″"}};
    std::string said = Wait(scene, "");
    // Each answer is handed to the next wait, so that the sentence of the previous body is not
    // taken for the new one.
    for (const auto& [body, least, most, unit] : cases) {
        auto& choice = *scene.Find("Safe area/Theories/Subjects")->Find(body)->Get<Interface::CheckBox>();
        choice.OnClick({});
        said = Wait(scene, said);
        EXPECT_TRUE(said.find(unit) != std::string::npos) << body << ": " << said;
        // atof stops at the unit: "At most 12″" gives 12.
        const double error = std::atof(said.c_str() + std::string("At most ").size());
        EXPECT_GT(error, least) << body << ": " << said;
        EXPECT_LT(error, most) << body << ": " << said;
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
