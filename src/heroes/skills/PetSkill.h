// What the skills of pets have in common. A pet has one. Its numbers stand in the list of its row, each skill knows the
// places: see Parameters/Sheets/petConfig.json.
#pragma once

#include "heroes/HeroSkill.h"

namespace varnholt {

class PetSkill : public HeroSkillCommon {
protected:
    static constexpr float kArrival = 0.1f;  // seconds that a pet stays when it has come to a place

    bool IsFit() const override { return unLock; }  // asleep or awake
    float Value(size_t place) const { return float(heroModel->PetConfigData().skillvalues.at(place)); }
    void BuffOwner(std::string_view key, float value) const;  // for good, so once: from Attach

    // The last to come of those on the ground beside the pet.
    EnemyModel* FindNear(const std::function<bool(const EnemyModel&)>& isRight) const;
    // To be awaited: goes to an enemy, who waits for it, and for so many seconds more.
    Routine RunTo(Ref<EnemyModel> enemy, float seconds = 0);
    static void Hold(EnemyModel& enemy, float seconds);
};

using PetSkillWithCooldown = SkillWithCooldown<WatchfulSkill<PetSkill>>;

// Runs to somebody nearby and does something to him.
class PetRunningSkill : public PetSkillWithCooldown {
public:
    float animationTime = 0.9f;  // seconds

protected:
    virtual void Touch(EnemyModel& enemy) const = 0;

private:
    Routine CastSkill() override;

    Ref<EnemyModel> target;  // who was missed is tried again
};

}  // namespace varnholt
