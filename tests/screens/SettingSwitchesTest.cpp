/*
 * Clicks the two setting switches on a made-up object and compares the stored settings, the mark,
 * the played clip and the log.
 */
#include "screens/SettingSwitches.h"

#include <gmock/gmock.h>

#include "app/UISoundManager.h"
#include "runtime/Probe.h"

using namespace varnholt;
using testing::HasSubstr;

TEST_F(RuntimeTest, ASettingSwitchFlipsItsSettingAfterTheClick) {
    SceneObject::Copy(Template::Load("Services/PlatformSpecificServices"));
    SceneObject& object = SceneObject::Copy(
        Template::FromText("Switches", R"({"children": {"Off": {}, "Silent": {}}, "components": {
        "SoundButtonController": {"imageOff": "Off"}, "NotificationButtonController": {"imageOff": "Silent"}}})"));
    Config& config = Config::Instance();
    AudioClip& played = UISoundManager::Instance().audioSource_UI->clip;
    config.SetSound(true);
    // Sound starts on, so the first click has to turn it off and the second on again.
    for (const bool on : {false, true}) {
        // `played` is a reference to the source's own clip, so emptying it here proves that a clip
        // found later came from this click.
        played = {};
        Logged();
        object.GetComponent<SoundButtonController>()->OnClick();
        EXPECT_EQ(config.Sound(), on);
        EXPECT_EQ(object.FindChild("Off")->IsActive(), !on);
        EXPECT_TRUE(played) << "the last sound, or the first";
        EXPECT_THAT(Logged(), HasSubstr("User Setting Sound: " + std::to_string(on)));
        config.SetSound(!on);
        // The setting was changed past the switch, so a frame has to run before the mark follows.
        App::Frame(0);
        EXPECT_EQ(object.FindChild("Off")->IsActive(), on) << "shown as it is, whoever changed it";
        config.SetSound(on);
    }
    const bool wasAllowed = config.AllowPushNoti();
    object.GetComponent<NotificationButtonController>()->OnClick();
    EXPECT_EQ(config.AllowPushNoti(), !wasAllowed);
    EXPECT_EQ(Logged(), "") << "nobody is told of reminders";
    config.SetAllowPushNoti(wasAllowed);
}
