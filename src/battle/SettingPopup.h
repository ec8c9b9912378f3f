#pragma once

#include <array>

#include "app/Localization.h"
#include "battle/DroppingPopup.h"
#include "runtime/ui/Control.h"

namespace varnholt {

enum class CancelGameType { Quit, Restart };
constexpr auto NamesOf(CancelGameType) {
    using Name = std::pair<std::string_view, CancelGameType>;
    return std::array{Name("Quit", CancelGameType::Quit), Name("Restart", CancelGameType::Restart)};
}

// Asks whether the player really wants to give the battle up.
class ConfirmGroup : public CustomComponent {
public:
    Ref<Text> warning;
    int warningRestartID = 0;  // message
    Ref<LocalizeComponent> title, yes;

    void Init(CancelGameType type);
    void Click_YES();

private:
    CancelGameType cancelGameType = CancelGameType::Quit;
};

namespace Gameplay {

// The pause: settings, and two ways out of the battle.
class SettingPopupController : public DroppingPopup {
public:
    Ref<ConfirmGroup> confirmGroup;
    Ref<Button> restartButton;
    Ref<Text> message;  // where the battle stands

    void Open() override;
    void Close() override;
    void InitConfirmGroup(CancelGameType type);
};

}  // namespace Gameplay
}  // namespace varnholt
