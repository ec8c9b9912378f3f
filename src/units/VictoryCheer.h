#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// When a battle is won, everybody who leads or follows a hero shows what he can do.
class VictoryCheer : public CustomComponent {
protected:
    void OnFrame() override;

private:
    bool cheered = false;
};

}  // namespace varnholt
