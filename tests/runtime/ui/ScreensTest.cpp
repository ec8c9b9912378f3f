/*
 * Saves six pictures of the settings screen, each for its own pair of screen size and language.
 * Each round opens an unseen screen, swaps the texts, runs two frames and writes a PNG, then tears
 * everything down. No value is compared, so the pictures are the result.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "runtime/App.h"
#include "runtime/base/Data.h"
#include "runtime/render/Screen.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"

using namespace runtime;

TEST(Screens, Shot) {
    struct { int w, h; const char* lang; } shots[] = {{1280, 720, "en"}, {1280, 720, "german"}, {1280,720,"vi"}, {1280,720,"japanese"}, {1600, 720, "en"}, {1024, 768, "en"}};
    for (auto& s : shots) {
        const Data words = Data::Parse(Resources::Text("Parameters/Sheets/tdLocalizationConfig.json"), "words");
        Screen::Open(Screen::Kind::Unseen, s.w, s.h);
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.AddComponent<Canvas>();
        SceneObject& screen = SceneObject::Copy(Template::Load("UI/Settings/screen"), &canvas);
        screen.FindChild("English/Chosen")->SetActive(true);
        // A text that equals a key gets the word of the chosen language; others stay as they are.
        // The break keeps a translated text from being looked up again as a key.
        for (Text* t : screen.GetComponentsInChildren<Text>()) {
            for (const Data& row : words.items)
                if (row.Find("key")->text == t->text) {
                    t->text = row.Find(s.lang)->text;
                    break;
                }
        }
        App::Frame(0.01f);
        App::Frame(0.01f);
        std::filesystem::create_directories("/tmp/shots");
        Screen::SavePicture("/tmp/shots/settings-" + std::to_string(s.w) + s.lang + ".png");
        canvas.Destroy();
        App::Frame(0.01f);
        Screen::Close();
    }
}
