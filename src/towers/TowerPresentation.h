// What is seen and heard of towers.
#pragma once

#include "app/SingletonComponent.h"
#include "runtime/audio/AudioSource.h"
#include "towers/TowerController.h"

namespace runtime {
class Animator;
class FigureRenderer;
}  // namespace runtime

namespace varnholt {

class BulletModel;
class EnemyModel;
class TowerAttackSingleTargetCommonController;

// Turns the tower to its first target and lets it recoil.
class TowerAnimationController : public TowerController {
public:
    std::vector<Ref<Animator>> listAnim;
    std::vector<Ref<Transform>> listSprite;  // what TurnAround mirrors; drawn facing left
    float aimAbove = 0;  // how far above its target the gun points: lobbed shots leave steeply

    void TurnAround();
    void PlayAnimAttack(int index);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<FigureRenderer> figure;
    Ref<EnemyModel> target;  // faced last
};

// Whoever fights behind a tower shows through it.
class ShowsFighters : public Component {
protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    bool HidesSomebody() const;

    Ref<FigureRenderer> figure;
    bool isHiding = false;
};

class TowerSoundController : public TowerController {
public:
    // Whose shots are heard.
    Ref<TowerAttackSingleTargetCommonController> towerAttackSingleTargetCommonController;
    AudioClip attack, hitEnemyWithArmor, hitEnemyWithoutArmor, explosion;
    std::vector<AudioClip> castSkill;  // by the number of the skill

    void PlayAttack() { Play(attack); }
    void PlayHitEnemyWithArmor() { Play(hitEnemyWithArmor); }
    void PlayHitEnemyWithoutArmor() { Play(hitEnemyWithoutArmor); }
    void PlayExplosion() { Play(explosion); }
    void PlayCastSkillSound(int skill);

protected:
    void OnCreate() override;

private:
    void Play(const AudioClip& clip);

    Ref<AudioSource> audioSourceNormal, audioSourceSkill;
};

// Sounds that templates ask for.
class TowerSkillsSoundController : public TowerController {
public:
    std::vector<AudioClip> castSkill;

    void PlayCastSkillSound(int skill);

protected:
    void OnCreate() override { audioSource = GetComponent<AudioSource>(); }

private:
    Ref<AudioSource> audioSource;
};

// The sounds of building, one player for the battle.
class TowerControlSoundController : public SingletonComponent<TowerControlSoundController> {
public:
    std::vector<AudioClip> buildTowers, upgradeNormals;  // by the tower's id
    AudioClip upgradeUltimate, sell;

    void PlayBuild(int towerID) { Play(buildTowers, towerID); }
    void PlayUpgradeNormal(int towerID) { Play(upgradeNormals, towerID); }
    void PlayUpgradeUltimate();
    void PlaySell();

protected:
    void OnCreate() override { audioSource = object().AddComponent<AudioSource>(); }

private:
    void Play(const std::vector<AudioClip>& clips, int towerID);

    Ref<AudioSource> audioSource;
};

}  // namespace varnholt
