/*
 * Checks scene objects, routines and scene loading, largely by what components write down: each
 * hook call goes into one shared string with the name of its object, and a test compares that
 * string with the exact order it expects. The fixture gives each test reset globals, a clock that
 * moves half a second a frame and an empty record. Frames are turned by hand, so a test can tell
 * what happens at once from what waits for a frame. Reading the record also empties it, so an
 * expectation covers just what came since the last reading.
 */
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneLoad.h"

namespace Engine {
namespace {

std::string calls;

// Writes down each call with the name of its object.
struct Recorder : Component {
    // Empty unless a test sets them. Adding a recorder to an active object runs OnCreate and
    // OnEnable at once, so inCreate must be set while the object is still inactive, as in a
    // template. OnStart and OnUpdate wait for a frame, so their actions can be set after Add.
    std::function<void(Recorder&)> inCreate;
    std::function<void(Recorder&)> inStart;
    std::function<void(Recorder&)> inUpdate;
    std::function<void(Recorder&)> inDisable;

    // The hooks call this before their action, so a call that throws or destroys its own object is
    // on record all the same.
    void Note(const char* hook) { calls += std::string(hook) + ":" + Name() + " "; }
    void OnCreate() override {
        Note("create");
        if (inCreate) inCreate(*this);
    }
    void OnEnable() override { Note("enable"); }
    void OnStart() override {
        Note("start");
        if (inStart) inStart(*this);
    }
    void OnUpdate() override {
        Note("update");
        if (inUpdate) inUpdate(*this);
    }
    void OnLateUpdate() override { Note("late"); }
    void OnDisable() override {
        Note("disable");
        if (inDisable) inDisable(*this);
    }
    void OnDestroy() override { Note("destroy"); }
    void OnQuit() override { Note("quit"); }
};

struct FirstRecorder : Recorder {
    // Add reads the order from the class it is given, so another place in the frame takes a class
    // of its own.
    static constexpr int kUpdateOrder = UpdateOrder::kTime;
};

class SceneTest : public testing::Test {
protected:
    void SetUp() override {
        // The reset comes first: done later, it could undo the fixed step, and hooks it sets off
        // could write into the emptied record.
        ResetGlobals();
        Global<Clock>().SetFixedStep(0.5);
        calls.clear();
    }
    void TearDown() override { ResetGlobals(); }

    static void Frame() { RunFrames(1); }
    static std::string Take() { return std::exchange(calls, {}); }
};

// A parent "a" with a child "b", both with a recorder.
void Pair(SceneObject& a) {
    a.Add<Recorder>();
    a.AddChild("b").Add<Recorder>();
}

// The cases are steps of one story, not independent: each goes on with the object and the state
// that the one before left in a, so their order matters.
TEST_F(SceneTest, LifeCycle) {
    struct Case {
        const char* what;
        std::function<void(Scene&)> run;
        const char* expected;
    };
    SceneObject* a = nullptr;
    // Puts the action on the parent's recorder inside the template, thus before the activation
    // that makes the first OnCreate call.
    const auto inCreate = [&](auto action) {
        return [action](SceneObject& object) {
            Pair(object);
            object.Get<Recorder>()->inCreate = action;
        };
    };
    const std::vector<Case> cases = {
        {"a template is complete before the first call, parents come first",
         [&](Scene& s) { a = &s.Root().Instantiate(Pair, "a"); }, "create:a enable:a create:b enable:b "},
        {"first frame", [](Scene&) { Frame(); }, "start:a start:b update:a update:b late:a late:b "},
        {"next frame", [](Scene&) { Frame(); }, "update:a update:b late:a late:b "},
        {"deactivated", [&](Scene&) { a->SetActive(false), Frame(); }, "disable:a disable:b "},
        {"active again, without a second start", [&](Scene&) { a->SetActive(true), Frame(); },
         "enable:a enable:b update:a update:b late:a late:b "},
        {"destroyed", [&](Scene&) { a->Destroy(), Frame(); }, "disable:a disable:b destroy:a destroy:b "},
        {"deactivated in its own creation call",
         [&](Scene& s) {
             // Turning itself off in OnCreate costs the object its OnEnable, and b is not even
             // created. The next case makes up for just that: a is enabled without a second
             // create, b gets both calls.
             a = &s.Root().Instantiate(inCreate([](Recorder& r) { r.Object().SetActive(false); }), "a");
             Frame();
         },
         "create:a "},
        {"and activated later", [&](Scene&) { a->SetActive(true), Frame(); },
         "enable:a create:b enable:b start:a start:b update:a update:b late:a late:b "},
        {"destroyed in the middle of a frame",
         [&](Scene&) {
             // The parent updates first, so b goes before its own turn: neither its update nor any
             // late update follows.
             a->Get<Recorder>()->inUpdate = [](Recorder& r) { r.Object().Destroy(); };
             Frame();
         },
         "update:a disable:a disable:b destroy:a destroy:b "},
        {"made inactive: no call at all, not even at its end",
         [&](Scene& s) {
             // Instantiate leaves an object inactive if its template turned it off. What was never
             // created has nothing to end, so Destroy makes no calls either.
             a = &s.Root().Instantiate([](SceneObject& o) { Pair(o), o.SetActive(false); }, "a");
             Frame();
             a->Destroy();
         },
         ""},
        {"a hook that throws does not stop the others",
         [&](Scene& s) {
             Log::SetEcho(false);
             a = &s.Root().Instantiate(inCreate([](Recorder&) { throw std::runtime_error("no"); }), "a");
             Log::SetEcho(true);
             // No frame follows, yet the destroy calls are expected: OnDestroy runs within
             // Destroy, and only the memory waits for the end of the frame.
             a->Destroy();
         },
         "create:a enable:a create:b enable:b disable:a disable:b destroy:a destroy:b "},
    };
    for (const Case& c : cases) {
        c.run(Global<Scene>());
        EXPECT_EQ(Take(), c.expected) << c.what;
    }
}

TEST_F(SceneTest, UpdatesFollowTheDeclaredOrderThenTheOrderOfMaking) {
    Scene& scene = Global<Scene>();
    scene.Add("1").Add<Recorder>();
    scene.Add("2").Add<Recorder>();
    scene.Add("time").Add<FirstRecorder>();
    Frame();
    Take();
    // Going inactive and coming back must not send "1" behind "2": its place depends on when it
    // was made, not on when it was last enabled.
    scene.FindByName("1")->SetActive(false);
    scene.Root().Child(0)->SetActive(true);
    Take();
    Frame();
    EXPECT_EQ(Take(), "update:time update:1 update:2 late:time late:1 late:2 ");
}

TEST_F(SceneTest, WhatAFirstCallMakesGetsAllCallsEvenIfItAskedForThemBefore) {
    Global<Scene>().Add("list").Add<Recorder>().inStart = [](Recorder& r) {
        // A nested run in the middle of the first one. It must neither start the list twice nor
        // use up the turn of the row, which is added only afterwards and still gets its start,
        // update and late update in this frame.
        Global<Scene>().RunStartHooks();
        r.Object().AddChild("row").Add<Recorder>();
    };
    Take();
    Frame();
    EXPECT_EQ(Take(), "start:list create:row enable:row start:row update:list update:row late:list late:row ");
}

TEST_F(SceneTest, WhoGoesOrMovesInItsOwnCallCostsNoOtherItsCalls) {
    SceneObject& parent = Global<Scene>().Add("parent");
    parent.SetActive(false);
    const auto add = [&](const char* name) -> Recorder& { return parent.AddChild(name).Add<Recorder>(); };
    // The order becomes 2, 3, 1 during the walk. Counting on by index would meet "3" next and "1"
    // again, and never create "2".
    add("1").inCreate = [](Recorder& r) { r.Object().SetIndexInParent(2); };
    add("2").inDisable = [](Recorder& r) { r.Object().Destroy(); };
    add("3");
    parent.SetActive(true);
    EXPECT_EQ(Take(), "create:1 enable:1 create:2 enable:2 create:3 enable:3 ");
    // The walk now follows the new order 2, 3, 1. When "2" leaves, "3" slips into its index, so a
    // plain count would pass it over.
    parent.SetActive(false);
    EXPECT_EQ(Take(), "disable:2 destroy:2 disable:3 disable:1 ");
}

TEST_F(SceneTest, RefsReadAsEmptyFromTheMomentOfDestruction) {
    SceneObject& a = Global<Scene>().Root().Instantiate(Pair, "a");
    const Ref<SceneObject> object = &a;
    const Ref<Component> component = a.Child(0)->Get<Recorder>();
    EXPECT_TRUE(component);
    // Only a is destroyed by name; the Ref to the component of b must empty too, because the whole
    // subtree goes.
    a.Destroy();
    EXPECT_FALSE(object);
    EXPECT_FALSE(component);
    EXPECT_EQ(Global<Scene>().Root().ChildCount(), 0);
    const Ref<SceneObject> late = &a;  // still in memory until the end of the frame
    EXPECT_FALSE(late);
}

TEST_F(SceneTest, ParentsMayChangeWithOrWithoutTheWorldPlacement) {
    Scene& scene = Global<Scene>();
    SceneObject& a = scene.Add("a");
    SceneObject& b = scene.Add("b");
    SceneObject& child = a.AddChild("child");
    a.SetLocalPosition({10, 0, 0});
    a.SetLocalScale({2, 2, 2});
    b.SetLocalPosition({0, 50, 0});
    b.SetLocalRotation(Quaternion::AngleAxis(90, {0, 0, 1}));
    child.SetLocalPosition({5, 0, 0});
    // The parent's scale applies to the child's offset: 10 + 2 * 5 = 20.
    EXPECT_EQ(child.Position(), Vector3(20, 0, 0));

    child.SetParent(b, Keep::WorldPlacement);
    // Tests a point beside the origin, so that scale and rotation count as well: 20 + 2 * 1 = 22,
    // although b is turned and not scaled.
    EXPECT_LT(Length(child.LocalToWorld().Point({1, 0, 0}) - Vector3{22, 0, 0}), 1e-4f);
    child.SetParent(a, Keep::LocalPlacement);
    // Keeping the world placement rewrote the local position to about (-50, -20, 0), and the move
    // back to a kept that, so it is set anew. Under b, the quarter turn takes (5, 0, 0) to (0, 5,
    // 0), and 50 is added.
    child.SetLocalPosition({5, 0, 0});
    child.SetParent(b);
    EXPECT_LT(Length(child.Position() - Vector3{0, 55, 0}), 1e-4f);

    b.SetParent(child);  // below itself: refused
    EXPECT_EQ(b.Parent(), &scene.Root());
}

// The name is taken by value, so it lives in the coroutine itself and is still there after the
// wait.
Routine Inner(std::string name) {
    calls += name + "1 ";
    co_await NextFrame{};
    calls += name + "2 ";
}

Routine Outer() {
    calls += "first ";
    co_await Inner("inner");
    co_await Seconds{1};
    calls += "later ";
    co_await EndOfFrame{};
    calls += "end ";
}

TEST_F(SceneTest, RoutinesRunOneStepAFrameAndEndWithTheirOwner) {
    SceneObject& a = Global<Scene>().Add("a");
    Component& owner = a.Add<Component>();
    // Starting runs the routine at once up to its first wait, through the nested routine too. The
    // first frame ends Inner, and Outer goes on in the same frame to its wait of one second.
    RoutineHandle handle = owner.StartRoutine(Outer());
    EXPECT_EQ(Take(), "first inner1 ");
    Frame();
    EXPECT_EQ(Take(), "inner2 ");
    Frame();
    EXPECT_EQ(Take(), "");
    Frame();  // one second is two frames
    EXPECT_EQ(Take(), "later end ");
    EXPECT_FALSE(handle.IsRunning());

    struct Guard {
        ~Guard() { calls += "released "; }
    };
    owner.StartRoutine([]() -> Routine {
        const Guard guard;
        co_await Until{[] { return false; }};
        calls += "never ";
    }());
    Frame();
    // Turning the owner off is enough to end a routine. It never resumes, but its locals are
    // destroyed, which the guard records.
    a.SetActive(false);
    EXPECT_EQ(Take(), "released ");
}

TEST_F(SceneTest, AConditionMayFailOrEndItsOwnRoutine) {
    Log::SetEcho(false);
    SceneObject& a = Global<Scene>().Add("a");
    Component& owner = a.Add<Component>();
    // The condition is a parameter, not a capture: parameters move into the coroutine, while
    // captures would stay in the lambda object.
    const auto wait = [](std::function<bool()> condition) -> Routine {
        try {
            co_await Until{std::move(condition)};
            calls += "never ";
        } catch (const std::runtime_error&) {
            calls += "caught ";
        }
    };
    int asked = 0;
    // The first answer is false, so the routine does wait. The second question throws, and the
    // exception comes out at the co_await, where the routine can catch it.
    owner.StartRoutine(wait([&] { return ++asked > 1 ? throw std::runtime_error("broken") : false; }));
    // Destroying a ends the very routine whose condition is running. The return still reads held,
    // so the condition has to outlive that call; the long string makes a condition freed too early
    // more likely to show.
    owner.StartRoutine(wait([&, held = std::string(100, 'x')] {
        if (asked > 1) a.Destroy();
        return held.empty();
    }));
    Global<Scene>().Add("b").Add<Recorder>();
    Frame();
    Log::SetEcho(true);
    // "caught" stands between update and late: waiting routines go on after the updates. The calls
    // of b show that the frame carries on.
    EXPECT_EQ(Take(), "create:b enable:b start:b update:b caught late:b ");
}

TEST_F(SceneTest, ASceneIsLoadedBesideOthersAndHeldUntilItIsAllowed) {
    Global<Templates>().Register("Scenes/main", Pair);
    Global<Scene>().Add("splash").Add<Recorder>();
    Frame();
    Take();
    SceneLoad load("main");
    EXPECT_EQ(load.Progress(), 0);
    Frame();
    Frame();
    // Loading stops here until it is allowed: main has made no call yet, while the splash keeps
    // updating.
    EXPECT_EQ(load.Progress(), SceneLoad::kHeld);
    EXPECT_EQ(Take(), "update:splash late:splash update:splash late:splash ");

    load.AllowActivation();
    // Permission alone activates nothing. The next frame does, early enough for main to get its
    // start and update in that same frame, after the older splash.
    EXPECT_FALSE(load.IsDone());
    Frame();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(Take(),
              "create:main enable:main create:b enable:b start:main start:b "
              "update:splash update:main update:b late:splash late:main late:b ");
    Frame();
    EXPECT_EQ(Global<Scene>().Root().ChildCount(), 2);
}

TEST_F(SceneTest, ANewSceneMayEndTheOneThatLoadsIt) {
    struct Splash : Component {
        std::unique_ptr<SceneLoad> load = std::make_unique<SceneLoad>("main");
        // Runs while the load is still activating main, whose OnCreate destroys the splash. The
        // load thus goes in the middle of its own work, and main must still get all its calls.
        void OnDisable() override { load.reset(); }
    };
    Global<Templates>().Register("Scenes/main", [](SceneObject& main) {
        main.Add<Recorder>().inCreate = [](Recorder&) { Global<Scene>().FindByName("splash")->Destroy(); };
    });
    auto& splash = Global<Scene>().Add("splash").Add<Splash>();
    splash.load->AllowActivation();
    Frame();
    Frame();
    EXPECT_EQ(Global<Scene>().FindByName("splash"), nullptr);
    EXPECT_EQ(Take(), "create:main enable:main start:main update:main late:main ");
}

TEST_F(SceneTest, TheEndComesToTheNewestFirst) {
    struct Keeper : Component {
        std::shared_ptr<int> kept = std::make_shared<int>();
    };
    for (const char* name : {"service", "screen"}) Global<Scene>().Add(name).Add<Recorder>();
    // A weak pointer watches without keeping alive: it expires only if Quit really destroys the
    // component, not just calls its hooks.
    const std::weak_ptr<int> kept = Global<Scene>().FindByName("screen")->Add<Keeper>().kept;
    Take();
    Global<Scene>().Quit();
    EXPECT_TRUE(kept.expired()) << "destructors use what ends after the scene";
    // All hear OnQuit first, in the order of making, while everything still exists. Only then do
    // they end, in reverse, so the screen can use the service to its last call.
    EXPECT_EQ(Take(), "quit:service quit:screen disable:screen destroy:screen disable:service destroy:service ");
}

TEST_F(SceneTest, TemplatesAreFoundByPath) {
    Global<Templates>().Register("Templates/Pair", Pair);
    SceneObject* made = Global<Templates>().Instantiate("Templates/Pair", Global<Scene>().Root());
    // Stops the test here on null, since the next lines use the object. Its name is the last part
    // of the path.
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Name(), "Pair");
    EXPECT_EQ(made->Find("b"), made->Child(0));
    EXPECT_EQ(Global<Templates>().Instantiate("Templates/None", Global<Scene>().Root()), nullptr);
}

}  // namespace
}  // namespace Engine
