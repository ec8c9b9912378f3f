// Small companions of building towers.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Describe.h"

namespace runtime {
class Text;
}  // namespace runtime

namespace varnholt {

struct TowerPrebuild {
    int towerID = 0, towerLevel = 0, buildRegionID = 0;
    DESCRIBED_RECORD();
};

// Towers that stand on a map when the battle begins.
class TowerPrebuilder : public Component {
public:
    std::vector<TowerPrebuild> listTowersPrebuild;

protected:
    void OnStart() override;
};

// A bar that fills, then goes.
class BuildTowerAnim : public Component {
public:
    Ref<Transform> statusBar;

    void UpdateFilled(float duration) { Fill(duration); }

protected:
    void OnStart() override { UpdateFilled(1); }

private:
    Routine Fill(float duration);
};

// How many towers stand.
class TowerCounter : public Component {
public:
    Ref<Text> text;

protected:
    void OnFrame() override;

private:
    int shown = -1;
};

}  // namespace varnholt
