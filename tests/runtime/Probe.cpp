/*
 * Turns component hooks into words in one shared string and gives each test a clean scene before
 * and after it. Note() appends a word and then runs the action a test stored under it, so a test
 * can step in from inside a hook. During() empties the string, runs an action and hands back what
 * was heard; InFrames() does so for a number of frames.
 */
#include "runtime/Probe.h"

#include "runtime/scene/Describe.h"
#include "runtime/time/Clock.h"

namespace runtime {

void Probe::Note(std::string_view what) {
    const std::string& name = object().name;
    // "a(Clone)" and "a" both give "a.create": without "(Clone)", find() returns npos and substr()
    // keeps the whole name.
    const std::string note = name.substr(0, name.find("(Clone)")) + "." + std::string(what);
    heard += note + " ";
    if (const auto act = acts.find(note); act != acts.end()) {
        // Taken out of the map before it runs, so it runs once and may store a new action under
        // the same word.
        const auto once = std::move(act->second);
        acts.erase(act);
        once(*this);
    }
}

static void ClearScene() {
    const std::vector<SceneObject*> roots = SceneObject::Roots();
    for (SceneObject* root : roots)
        if (!root->IsDestroyed()) root->Destroy();
    App::Frame(0);
}

RuntimeTest::RuntimeTest() {
    ClearScene();  // of what other kinds of tests left there
    const float step = Clock::FixedStep();
    Clock::SetFixedStep(0);  // the last step has just been made
    Clock::SetFixedStep(step);
    Probe::heard.clear();
    Probe::acts.clear();
    lines.clear();
}

RuntimeTest::~RuntimeTest() {
    // Dropped first, so that no action runs from the destroy hooks that ClearScene() sets off.
    Probe::acts.clear();
    ClearScene();
    EXPECT_TRUE(SceneObject::Roots().empty());
}

std::string RuntimeTest::During(const std::function<void()>& action) {
    Probe::heard.clear();
    action();
    return std::exchange(Probe::heard, {});
}

std::string RuntimeTest::InFrames(int count, float seconds) {
    return During([&] {
        for (int i = 0; i < count; ++i) App::Frame(seconds);
    });
}

std::string RuntimeTest::Logged() {
    std::string all;
    for (const std::string& line : lines) all += line + "\n";
    lines.clear();
    return all;
}

const SceneObject& RuntimeTest::Family() {
    static const SceneObject& family = Template::FromText("a", R"({"components": {"Probe": {}}, "children": {
        "b": {"components": {"Probe": {}}, "children": {"c": {"components": {"Probe": {}}}}},
        "d": {"components": {"Probe": {}}}}})");
    return family;
}

COMPONENT(Probe) {}

}  // namespace runtime
