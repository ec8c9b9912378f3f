// A component that writes down its hooks, and does in them what the test wants done.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Template.h"

namespace runtime {

class Probe : public Component {
public:
    static inline std::string heard;                                        // "a.create a.enable ..."
    static inline std::map<std::string, std::function<void(Probe&)>> acts;  // by the same words

    void Note(std::string_view what);
    void Ring() { Note("ring"); }

protected:
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnFixedStep() override { Note("fixed"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void OnAppQuit() override { Note("quit"); }
};

// Each test begins with an empty scene and collects what is logged.
struct RuntimeTest : testing::Test {
    RuntimeTest();
    ~RuntimeTest() override;

    // The hooks heard while `action` runs.
    std::string During(const std::function<void()>& action);
    std::string InFrames(int count, float seconds = 0.01f);
    std::string Logged();  // since the last call, a line each

    // An object "a" with the children "b", which has a child "c", and "d". Each has a probe.
    static const SceneObject& Family();

private:
    std::vector<std::string> lines;
    Log::Listener listener{[this](Log::Level, std::string_view line) { lines.emplace_back(line); }};
};

}  // namespace runtime
