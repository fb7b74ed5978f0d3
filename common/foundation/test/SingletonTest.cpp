/*
 * Checks the life of a singleton component: it is made at the first call of Instance() or taken
 * from the scene, and once destroyed it is not made again. Lamp asks for itself while it is being
 * created, and Quiet does not, which leaves the first question to the test.
 */
#include "common/foundation/startup/Singleton.h"

#include "common/foundation/test/Fixture.h"

namespace Tovu {

using Engine::Global;
using Engine::Scene;

struct Lamp : Singleton<Lamp> {
    Lamp* foundWhileMade = nullptr;
    // Instance() must already give this object here; otherwise it would go on to make a second
    // one.
    void OnCreate() override { foundWhileMade = Instance(); }
};

// Two of these can be placed before anyone asks for the instance, so both are there when the
// search begins.
struct Quiet : Singleton<Quiet> {};

namespace {

class SingletonTest : public ServicesTest {};

TEST_F(SingletonTest, IsMadeAtTheFirstQuestion) {
    // HasInstance() just looks: the next line shows that it made no object.
    EXPECT_FALSE(Lamp::HasInstance());
    EXPECT_FALSE(Global<Scene>().FindByName("(singleton) Tovu.Lamp"));

    Lamp* lamp = Lamp::Instance();
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->Name(), "(singleton) Tovu.Lamp");
    EXPECT_EQ(lamp->foundWhileMade, lamp);
    EXPECT_EQ(Lamp::Instance(), lamp);
    EXPECT_TRUE(Lamp::HasInstance());
}

TEST_F(SingletonTest, TakesTheOneThatTheSceneHolds) {
    Lamp& placed = Global<Scene>().Add("House").AddChild("Room").Add<Lamp>();
    // The search also reaches children, and no object of its own is made beside the placed one.
    EXPECT_EQ(Lamp::Instance(), &placed);
    EXPECT_EQ(placed.foundWhileMade, &placed);
}

TEST_F(SingletonTest, ReportsTwoOfAKind) {
    Quiet& first = Global<Scene>().Add("A").AddChild("B").Add<Quiet>();
    Global<Scene>().Add("C").Add<Quiet>();
    EXPECT_EQ(Quiet::Instance(), &first);
    EXPECT_EQ(log_.Errors(),
              std::vector<std::string>{
                  "[Singleton] More than one object of a singleton class is active; the first one found is used."});
}

TEST_F(SingletonTest, NeverComesBack) {
    Lamp::Instance()->Object().Destroy();
    // After the destruction the answer is null, so callers have to be ready for that.
    EXPECT_FALSE(Lamp::Instance());
    EXPECT_FALSE(Lamp::HasInstance());
    EXPECT_TRUE(Lamp::IsDestroyed());
    EXPECT_EQ(log_.Lines().back(),
              "[Singleton] Instance 'Tovu.Lamp' already destroyed on application quit. Won't create again - returning "
              "null.");
}

}  // namespace
}  // namespace Tovu
