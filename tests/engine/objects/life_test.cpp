/*
 * Records the order in which components hear of their life: creation, enabling, frames, disabling
 * and destruction. Actors append each hook to one shared string, and a table of cases changes a
 * family of three nested objects and compares that string. Actions may also run inside a hook, to
 * show what happens when the tree changes while it is being walked. The later tests cover
 * references, failing hooks, copying, searching and placement.
 */
#include <gtest/gtest.h>

#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// Shared by the actors of a test, so whoever wants a clean record has to clear it.
std::string heard;

// Says each hook: "a.Created".
class Actor : public Component {
 public:
  std::string id;
  // Let a case act from inside a hook; an empty one does nothing.
  std::function<void()> whenEnabled, whenFrame, whenDisabled, whenDestroyed;
  Ref<Actor> partner;
  std::vector<Ref<Object>> things;
  std::map<std::string, Ref<Actor>> byName;

  void Created() override { Say("Created"); }
  void Enabled() override { Say("Enabled", whenEnabled); }
  void Started() override { Say("Started"); }
  void Frame() override { Say("Frame", whenFrame); }
  void LateFrame() override { Say("LateFrame"); }
  void Disabled() override { Say("Disabled", whenDisabled); }
  void Destroyed() override { Say("Destroyed", whenDestroyed); }
  void AppPaused(bool paused) override { Say(paused ? "paused" : "back"); }

  FIELDS(Actor, Component, id, partner, things, byName)

 private:
  void Say(const char* hook, const std::function<void()>& act = {}) {
    // Written before the action runs, so hooks that the action sets off appear after this one.
    heard += (heard.empty() ? "" : " ") + id + "." + hook;
    if (act) act();
  }
};
REGISTER(Actor)

class Early : public Component {
 public:
  static constexpr int frameOrder = -10;
  void Frame() override { heard += "early "; }
  FIELDS(Early, Component)
};
REGISTER(Early)

// Three objects below one another, each with an actor of its name.
struct Family {
  World world;
  // Members are built in this order: the world first, then each parent before the child that takes
  // its address.
  Object &a = Add("a", nullptr), &b = Add("b", &a), &c = Add("c", &b);

  // Runs after the three are built, so their Created and Enabled are wiped out and the cases begin
  // with what comes next.
  Family() { heard.clear(); }
  static Object& Add(const char* name, Object* parent) {
    Object& object = Object::Make(name, parent);
    object.Add<Actor>([&](Actor& actor) { actor.id = name; });
    return object;
  }
  static Actor& Of(Object& object) { return *object.Get<Actor>(); }
};

struct Case {
  const char* what;
  // A plain function pointer, so the cases cannot capture anything and get what they need through
  // the family.
  void (*act)(Family&);
  const char* hooks;
};

void Frame(Family& f) { f.world.Frame(0.01f); }

const Case cases[] = {
    {"new ones start in the next frame", Frame,
     "a.Started b.Started c.Started a.Frame b.Frame c.Frame a.LateFrame b.LateFrame c.LateFrame"},
    {"a branch wakes up parents first, all Created before all Enabled",
     [](Family& f) {
       Object& sleeping = Object::Make("s");
       sleeping.SetActive(false);
       Family::Add("x", &sleeping);
       Family::Add("y", &sleeping);
       // The family goes before the record is cleared, so that only the two sleepers are heard.
       f.a.DestroyNow();
       heard.clear();
       sleeping.SetActive(true);
     },
     "x.Created y.Created x.Enabled y.Enabled"},
    {"an inactive child is not created with its parents",
     [](Family& f) {
       f.b.SetActive(false);
       heard.clear();
       f.a.SetActive(false);
       // Wakes the first object only, as the second was switched off by itself. Created does not
       // come again.
       f.a.SetActive(true);
     },
     "a.Disabled a.Enabled"},
    {"destruction: all Disabled, then all Destroyed", [](Family& f) { f.b.DestroyNow(); },
     "b.Disabled c.Disabled b.Destroyed c.Destroyed"},
    {"Destroy waits for the end of the frame",
     [](Family& f) {
       f.b.Destroy();
       // Keeps the first actor out of the record. The second is only marked for destruction and
       // still lives through the whole frame with its child.
       f.a.Get<Actor>()->SetOn(false);
       heard.clear();
       Frame(f);
     },
     "b.Started c.Started b.Frame c.Frame b.LateFrame c.LateFrame b.Disabled c.Disabled b.Destroyed "
     "c.Destroyed"},
    {"a component that is switched off alone", [](Family& f) { Family::Of(f.a).SetOn(false); }, "a.Disabled"},
    {"removing one component", [](Family& f) { f.a.RemoveNow(Family::Of(f.a)); }, "a.Disabled a.Destroyed"},
    {"moving into an inactive branch",
     [](Family& f) {
       Object& sleeping = Object::Make("s");
       sleeping.SetActive(false);
       f.c.SetParent(&sleeping);
     },
     "c.Disabled"},
    {"a hook that destroys its own object",
     [](Family& f) {
       // The child goes too, before its turn in this frame, so it gets neither Frame nor
       // LateFrame.
       Family::Of(f.b).whenFrame = [&] { f.b.DestroyNow(); };
       Frame(f);
     },
     "a.Started b.Started c.Started a.Frame b.Frame b.Disabled c.Disabled b.Destroyed c.Destroyed "
     "a.LateFrame"},
    {"a hook that hides its parent while the branch wakes up",
     [](Family& f) {
       f.a.SetActive(false);
       heard.clear();
       // The third actor has not been reached yet and hears nothing, while the two already enabled
       // are disabled again.
       Family::Of(f.b).whenEnabled = [&] { f.a.SetActive(false); };
       f.a.SetActive(true);
     },
     "a.Enabled b.Enabled a.Disabled b.Disabled"},
    {"a child saved from its dying parent lives on",
     [](Family& f) {
       // The child was disabled with its parent but not yet destroyed. Under the active scene it
       // is enabled again, without another Created.
       Family::Of(f.b).whenDestroyed = [&] { f.c.SetParent(nullptr); };
       f.b.DestroyNow();
     },
     "b.Disabled c.Disabled b.Destroyed c.Enabled"},
    {"a child destroyed by its dying parent is told once",
     [](Family& f) {
       Family::Of(f.b).whenDestroyed = [&] { f.c.DestroyNow(); };
       f.b.DestroyNow();
     },
     "b.Disabled c.Disabled b.Destroyed c.Destroyed"},
    {"one enabled during a frame joins in the next",
     [](Family& f) {
       // Gets Started out of the way, so that the second frame shows the newcomer being enabled
       // but left out of both passes.
       Frame(f);
       f.c.SetActive(false);
       Family::Of(f.a).whenFrame = [&] { f.c.SetActive(true); };
       heard.clear();
       Frame(f);
     },
     "a.Frame c.Enabled b.Frame a.LateFrame b.LateFrame"},
    {"the game goes to the background",
     [](Family& f) {
       Frame(f);
       // Inactive objects are not told, and the child below this one is inactive with it.
       f.b.SetActive(false);
       heard.clear();
       f.world.AppPaused(true);
       f.world.AppPaused(false);
     },
     "a.paused a.back"},
};

TEST(Life, HooksComeInOrder) {
  for (auto& each : cases) {
    SCOPED_TRACE(each.what);
    Family family;
    each.act(family);
    EXPECT_EQ(heard, each.hooks);
  }
}

TEST(Life, ClassesWithALowerOrderComeFirst) {
  Family f;
  f.c.Add<Early>();
  // The first frame takes the Started hooks. In the second the early one must lead, although it
  // sits on the deepest object.
  Frame(f);
  heard.clear();
  Frame(f);
  EXPECT_TRUE(heard.starts_with("early")) << heard;
}

TEST(Life, ReferencesReadAsNoneOnceDestroyed) {
  Family f;
  Ref<Actor> actor = Family::Of(f.c);
  Ref<Object> object = f.c;
  // Within Destroyed the reference can still be read; it turns to none only afterwards.
  Family::Of(f.c).whenDestroyed = [&] { EXPECT_TRUE(actor); };
  f.b.DestroyNow();
  EXPECT_FALSE(actor);
  EXPECT_FALSE(object);
  EXPECT_FALSE(Ref<Object>(&f.c)) << "a plain pointer must not bring it back before its memory is freed";
  // Using an empty reference throws, instead of reaching into a destroyed component.
  EXPECT_THROW(actor->SetOn(true), std::runtime_error);
}

TEST(Life, AFailingHookIsLoggedAndTheFrameGoesOn) {
  Family f;
  Family::Of(f.b).whenFrame = [] { throw std::runtime_error("no song"); };
  LogCapture log;
  Frame(f);
  EXPECT_TRUE(log.Has("/Scene/a/b Actor.Frame: no song"));
  // The child comes after the failing actor and must still have its turn.
  EXPECT_NE(heard.find("c.Frame"), heard.npos);
}

TEST(Life, AnObjectCannotStandBelowItself) {
  Family f;
  EXPECT_THROW(f.a.SetParent(&f.c), std::logic_error);
  // The refused move must leave the tree as it was.
  EXPECT_EQ(f.c.Path(), "/Scene/a/b/c");
}

TEST(Copying, TurnsReferencesToTheCopiedParts) {
  Family f;
  Actor& original = Family::Of(f.a);
  original.partner = Family::Of(f.b);
  // One reference points inside the copied branch and one outside it, and only the first may be
  // turned to the copy.
  original.things = {f.c, f.world.ActiveScene()};
  original.byName = {{"c", Family::Of(f.c)}};

  Object& copy = Object::Copy(f.a);
  Actor& copied = Family::Of(copy);
  EXPECT_EQ(copy.name, "a(Clone)");
  EXPECT_EQ(copied.partner, copy.Find("b")->Get<Actor>());
  EXPECT_EQ(copied.things[0], copy.Find("b/c"));
  EXPECT_EQ(copied.things[1], Ref<Object>(f.world.ActiveScene())) << "what stands outside stays";
  EXPECT_EQ(copied.byName["c"], copy.Find("b/c")->Get<Actor>());
  // The original has to keep its own partner.
  EXPECT_EQ(original.partner, f.b.Get<Actor>());
}

TEST(World, FindsInTheSceneButNotAmongPrototypes) {
  World world;
  Family::Add("prototype", &world.Templates());
  // Passing true includes inactive objects, but prototypes stay hidden even then.
  EXPECT_FALSE(world.Find<Actor>(true));
  Object& kept = Family::Add("kept", &world.Kept());
  EXPECT_EQ(world.Find<Actor>(), kept.Get<Actor>());
  kept.SetActive(false);
  EXPECT_FALSE(world.Find<Actor>());
  EXPECT_TRUE(world.Find<Actor>(true));
}

TEST(Object, WorldPlacementFollowsItsParents) {
  World world;
  Object& parent = Object::Make("parent");
  parent.position = {10, 0};
  parent.rotation = 90;
  Object& child = Object::Make("child", &parent);
  child.position = {2, 0};
  // Turning by 90 degrees takes (2, 0) to (0, 2), and the parent's place then adds 10 to x, which
  // gives (10, 2).
  Vec2 at = child.WorldPlacement()({0, 0});
  EXPECT_NEAR(at.x, 10, 1e-4);
  EXPECT_NEAR(at.y, 2, 1e-4);
}

}  // namespace
