// Short texts by key, in the player's language. Longer ones stand in tables: see data/Texts.h.
#pragma once

#include <string>
#include <string_view>

#include "runtime/base/DateTime.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

namespace GameTools {

// Empty for a key that the sheet does not have.
const std::string& GetLocalization(std::string_view key);
// "2 d 4 h", "58 min", and seconds only in the last minute.
std::string GetTimeText(runtime::TimeSpan time);
void SetCurrentLanguage(std::string_view code);  // one of Config's keys; English for any other

}  // namespace GameTools

// Shows the text of a key in a text of the screen: in its own object's, unless another is named.
class LocalizeComponent : public runtime::Component {
public:
    runtime::Ref<runtime::Text> localText;
    std::string localizeKey;
    bool setOnUpdate = false;  // where the language can change while it is seen

    void SetLocalizeContent();

protected:
    void OnCreate() override { SetLocalizeContent(); }  // before anybody sees it
    void OnFrame() override;
};

}  // namespace varnholt
