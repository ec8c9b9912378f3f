// Components placed by templates, and what their lists call: "Ring(word)".
#pragma once

#include "runtime/base/Format.h"
#include "runtime/Probe.h"
#include "runtime/scene/Describe.h"

class Gong : public runtime::Component {
public:
    static inline std::string rung;
    void Ring(const std::string& word) { rung += word + " "; }
};

struct Stage : runtime::RuntimeTest {
    Stage() { Gong::rung.clear(); }
    ~Stage() override {
        runtime::Clock::SetScale(1);
        EXPECT_EQ(Logged(), "");
    }

    // An object with a gong and a component of class T; `rest` are further members of its template.
    template <class T>
    static T& Make(const std::string& fields = "{}", const std::string& rest = "") {
        const std::string components =
            "\"components\": {\"Gong\": {}, \"" + std::string(runtime::NameOf<T>()) + "\": " + fields + "}";
        return *Place("{" + components + (rest.empty() ? "" : ", ") + rest + "}").template GetComponent<T>();
    }
    static runtime::SceneObject& Place(const std::string& text) {
        return runtime::SceneObject::Copy(runtime::Template::FromText("Stage", text));
    }

    // As a list of calls of that component's object would.
    static void Do(const runtime::Component& component, std::string_view call) {
        runtime::Reading(component.object()).ReadCall(call)();
    }
    static std::string RungIn(int frames, float seconds = 0.25f) {
        Gong::rung.clear();
        for (int i = 0; i < frames; ++i) runtime::App::Frame(seconds);
        return Gong::rung;
    }
};
