/*
 * Looks over a screen for faults a player would notice: words that do not fit, pictures that are
 * missing, and buttons that a finger cannot hit. One form of Faults builds a screen from its
 * template in a given language and width, lets it run for two frames and hands it to the other,
 * which gathers the faults of its texts, images and controls. The result is a text with one line
 * for each fault, led by the path of the object, and is empty if none was found.
 */
#include "screens/ScreenRules.h"

#include "app/Config.h"
#include "runtime/App.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"

using namespace runtime;

namespace screens {

// The template is read once and kept, while each call makes a copy of it. The copy belongs to the
// caller, who has to destroy it.
static SceneObject& ProvideTexts(std::string_view language) {
    static const SceneObject& source = Template::FromText("ScreenTexts", R"({"components": {"CommonData": {
        "tdLocalizationConfig": "=Parameters/Sheets/tdLocalizationConfig"}}})");
    SceneObject& common = SceneObject::Copy(source);
    varnholt::Config::Instance().SetLanguageID(language);
    return common;
}

static std::string FaultsOfText(const Text& text) {
    const RectTransform& box = text.Rectangle();
    const Vector2 size = text.PreferredSize();
    // Only text that wraps is held to the height of its box. For the rest the limit is its own
    // height, so the width alone decides. Half a unit is forgiven: a box 100 wide takes words up
    // to 100.5.
    const float highest = text.style.wrap ? box.Size().y : size.y;
    if (text.text.empty()) return "is empty";
    if (text.text == "--" || text.text == "_") return "has no words";  // as the tables answer without them
    if (size.x <= box.Size().x + 0.5f && size.y <= highest + 0.5f) return "";
    return "\"" + text.text + "\" is too long";
}

static std::string FaultsOfControl(const Control& control) {
    // A control that is out of use is not meant to be tapped, so neither its size nor its place
    // matters. For the others only the first fault is told.
    if (!control.CanBeUsed()) return "";
    const RectTransform& box = *RectTransform::Of(control.object());
    if (box.Size().x < Control::kSmallestTouch || box.Size().y < Control::kSmallestTouch)
        return "is too small for a finger";
    const Vector2 middle = control.transform().TransformPoint(box.LocalRect().Center());
    if (!Camera::View().Contains(middle)) return "lies outside of the screen";
    // Asks what a real tap on the middle would meet. A word or picture inside the control is as
    // good as the control itself, anything else covers it.
    const SceneObject* top = Interface::TopAt(middle);
    return top && top->IsChildOf(control.transform())
               ? ""
               : "is covered by " + (top ? top->Path() : "nothing, but cannot be touched");
}

// What only takes taps is seen through.
static std::string FaultsOfImage(const Image& image) {
    return image.sprite || image.overrideSprite || image.color.a == 0 ? "" : "has no picture";
}

std::string Faults(const SceneObject& screen) {
    std::string faults;
    const auto add = [&](const Component& component, const std::string& fault) {
        if (!fault.empty()) faults += component.object().Path() + " " + fault + "\n";
    };
    for (const Text* text : screen.GetComponentsInChildren<Text>()) add(*text, FaultsOfText(*text));
    for (const Image* image : screen.GetComponentsInChildren<Image>()) add(*image, FaultsOfImage(*image));
    for (const Control* control : screen.GetComponentsInChildren<Control>())
        add(*control, FaultsOfControl(*control));
    return faults;
}

// The language and the size of the screen are set before the copy is made, so that it comes up
// with both. Faults are gathered while the canvas still stands. Afterwards the language goes back
// to English and a last frame runs before the screen is closed, so that the next call starts from
// the same state.
std::string Faults(std::string_view path, std::string_view language, int width) {
    SceneObject& texts = ProvideTexts(language);
    Screen::Open(Screen::Kind::Unseen, width, 720);
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.AddComponent<Canvas>();
    SceneObject& screen = SceneObject::Copy(Template::Load(path), &canvas);
    for (int i = 0; i < 2; ++i) App::Frame(0.01f);

    std::string faults = Faults(screen);
    canvas.Destroy();
    texts.Destroy();
    varnholt::Config::Instance().SetLanguageID(varnholt::Config::LANGUAGE_KEY_ENGLISH);
    App::Frame(0);
    Screen::Close();
    return faults;
}

}  // namespace screens
