/*
 * Checks that services named in JSON groups are created in order, that a failure doesn't stop the
 * ones after it, and that they can be found by class or interface. The fixture ties the names in
 * the data to small classes and templates, and Start() runs an initializer on a new scene object.
 * Plain services are made as objects of their own, while components and templates become children
 * of that scene object.
 */
#include "common/foundation/startup/ServiceInitializer.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu::Initializer {

// No service is registered under this interface by the data; it is found through the classes that
// implement it.
struct ILight {
    virtual ~ILight() = default;
    virtual std::string Color() const = 0;
};
struct Candle : Service, ILight {
    std::string Color() const override { return "yellow"; }
};
// Being a component, it needs a scene object and disappears with it, unlike Candle, which is held
// by a shared pointer.
struct Bulb : Engine::Component, ILight {
    std::string Color() const override { return "white"; }
};
// Fails while it is being made, so there must be an error line and no instance.
struct Fuse : Service {
    Fuse() { throw std::runtime_error("blown"); }
};
struct Switch : Engine::Component {};
struct Cable : Engine::Component {};

namespace {

class ServiceInitializerTest : public ServicesTest {
protected:
    // Ghost and Services/Nothing are not registered here, so the data below also names things that
    // can't be found.
    ServiceInitializerTest() {
        auto& types = Engine::Global<ServiceTypes>();
        types.Add<Candle>("Tovu.Initializer.Candle");
        types.Add<Bulb>("Tovu.Initializer.Bulb");
        types.Add<Fuse>("Tovu.Initializer.Fuse");
        types.Add<Dispatcher>("Tovu.Dispatcher");
        auto& templates = Engine::Global<Engine::Templates>();
        templates.Register("Services/Switch", [](Engine::SceneObject& object) { object.Add<Switch>(); });
        templates.Register("Services/Panel", [](Engine::SceneObject& object) {
            object.Add<Switch>();
            object.Add<Cable>();
        });
        templates.Register("Services/Broken", [](Engine::SceneObject&) { throw std::runtime_error("no light"); });
    }

    // The services exist when Add() returns, so a test can look at them without running a frame.
    static Engine::SceneObject& Start(std::string_view json) {
        Engine::SceneObject& object = Engine::Global<Engine::Scene>().Add("Services");
        object.Add<ServiceInitializer>(ParseInitializerGroups(json));
        return object;
    }
};

TEST_F(ServiceInitializerTest, StartsWhatTheDataNamesAndGoesOnAfterFailures) {
    const std::string data = R"([
        {"classes": ["Tovu.Dispatcher", "Tovu.Initializer.Ghost", "Tovu.Initializer.Fuse", "Tovu.Initializer.Candle"]},
        {"classes": ["Tovu.Initializer.Bulb", "Tovu.Initializer.Bulb"],
         "templates": ["Services/Broken", "Services/Switch", "Services/Panel", "Services/Switch", "Services/Nothing"]}
    ])";
    const Engine::SceneObject& object = Start(data);
    // The errors come in the order of the data. The second Bulb and the second Services/Switch are
    // passed over without a line, whereas Panel is reported because it brings another Switch
    // inside a new template.
    EXPECT_EQ(log_.Errors(), (std::vector<std::string>{
                                 "Class Tovu.Initializer.Ghost not found",
                                 "Class Tovu.Initializer.Fuse can't be initialized: blown",
                                 "SceneObject Services/Broken couldn't be instantiated: no light",
                                 "Component with the same type Tovu.Initializer.Switch already exists. Template: Panel",
                                 "SceneObject Services/Nothing couldn't be instantiated",
                             }));
    EXPECT_TRUE(Dispatcher::HasInstance());
    EXPECT_TRUE(ServiceInitializer::Instance<Candle>());
    // Panel loses its second Switch but keeps its Cable.
    EXPECT_TRUE(ServiceInitializer::Instance<Cable>());
    EXPECT_FALSE(ServiceInitializer::Instance<Fuse>());
    // The three are Bulb, Switch and Panel. Broken and Nothing leave no child behind.
    ASSERT_EQ(object.ChildCount(), 3);
    EXPECT_EQ(object.Child(0)->Name(), "Tovu.Initializer.Bulb");

    // A second initializer makes nothing new.
    const auto* bulb = ServiceInitializer::Instance<Bulb>();
    EXPECT_EQ(Start(data).ChildCount(), 0);
    EXPECT_EQ(ServiceInitializer::Instance<Bulb>(), bulb);
}

TEST_F(ServiceInitializerTest, AnInterfaceGivesTheFirstServiceForEver) {
    // This first question finds nothing, and that must not be remembered as the answer.
    EXPECT_FALSE(ServiceInitializer::Instance<ILight>());
    const auto candle = std::make_shared<Candle>();
    ServiceInitializer::RegisterInstance<Candle>(candle);
    Start(R"([{"classes": ["Tovu.Initializer.Bulb"]}])");
    // Candle was registered before Bulb was made, so it stays the answer for the interface.
    EXPECT_EQ(ServiceInitializer::Instance<ILight>()->Color(), "yellow");
    // Even registering Bulb under the interface itself doesn't push out the service that is in
    // place.
    ServiceInitializer::RegisterInstance<ILight>(ServiceInitializer::Instance<Bulb>());
    EXPECT_EQ(ServiceInitializer::Instance<ILight>()->Color(), "yellow");

    // Candle has to vanish under its class and under the interface, which then passes to Bulb.
    ServiceInitializer::UnregisterInstance(candle);
    EXPECT_FALSE(ServiceInitializer::Instance<Candle>());
    EXPECT_EQ(ServiceInitializer::Instance<ILight>()->Color(), "white");
    // Destroying the scene object is enough; a component needs no call of UnregisterInstance().
    ServiceInitializer::Instance<Bulb>()->Object().Destroy();
    EXPECT_FALSE(ServiceInitializer::Instance<ILight>());
    Start(R"([{"classes": ["Tovu.Initializer.Bulb"]}])");
    EXPECT_TRUE(ServiceInitializer::Instance<ILight>()) << "in place of the one that is gone";
}

}  // namespace
}  // namespace Tovu::Initializer
