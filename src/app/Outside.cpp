#include "app/Outside.h"

#include <array>

#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

using namespace runtime;

// clang-format off
static constexpr struct { std::string_view text, instead; Outside thing; } kTexts[] = {
    {"WATCH", "TAKE_IT", Outside::Films},
    {"BONUS_READY", "BONUS_READY_PRESENT", Outside::Films},
    {"TutorialGetFreeLuckyChest_0", "TutorialGetFreeLuckyChest_Present", Outside::Films},
    {"RULE_CONTENT_2", "RULE_CONTENT_2_VILLAGE", Outside::Friends},
    {"BACKUP_FAILED", "BACKUP_FAILED_HERE", Outside::Cloud},
    {"PRIVACY_TEXT", "PRIVACY_TEXT_HERE", Outside::Cloud},
};
static constexpr struct { int message, instead; Outside thing; } kMessages[] = {
    {10, 154, Outside::Cloud},    // saving asks first
    {11, 155, Outside::Cloud},    // so does fetching
    {132, 156, Outside::Cloud},   // saved
    {149, 157, Outside::Cloud},   // nothing to fetch
    {142, 158, Outside::Films},   // one more level
    {123, 159, Outside::Films},   // where gems come from
    {129, 162, Outside::Films},   // the bees' card
};
// clang-format on

bool IsThere(Outside thing) {
    const Surroundings* known = Surroundings::Existing();
    return known && known->Has(thing);
}

std::string_view TrueText(std::string_view key) {
    for (const auto& [text, instead, thing] : kTexts)
        if (text == key) return IsThere(thing) ? text : instead;
    return key;
}
int TrueMessage(int asked) {
    for (const auto& [message, instead, thing] : kMessages)
        if (message == asked) return IsThere(thing) ? message : instead;
    return asked;
}

void OnlyWith::OnCreate() {
    if (IsThere(thing)) return;
    if (otherwise)
        GetComponent<Image>()->sprite = otherwise;
    else
        object().SetActive(false);
}

constexpr auto NamesOf(Outside) {
    using Name = std::pair<std::string_view, Outside>;
    return std::array{Name("Films", Outside::Films), Name("Friends", Outside::Friends),
                      Name("Accounts", Outside::Accounts), Name("Cloud", Outside::Cloud),
                      Name("Reminders", Outside::Reminders)};
}

COMPONENT(OnlyWith) { FIELDS(thing, otherwise); }

}  // namespace varnholt
