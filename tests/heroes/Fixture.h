// Heroes in a real battle on the first map, before its first wave.
#pragma once

#include "app/CommonData.h"
#include "battle/Fixture.h"
#include "data/HeroSkills.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroControllers.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroSkill.h"
#include "save/Heroes.h"

namespace varnholt {

class HeroTest : public BattleTest {
protected:
    // `skillPoints`: of each of their four skills.
    static void Enter(const std::vector<int>& heroes, int skillPoints = 3) {
        ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
        for (const int id : heroes) {
            if (!progress.IsHeroOwned(id)) progress.UnlockHero(id);
            for (int skill = 0; skill < 4; ++skill)
                while (progress.GetSkillPoint(id, skill) < skillPoints)
                    progress.IncreaseSkillLevel(id, skill);
        }
        Begin(1, heroes);
        Pass(0.1f);
    }
    static HeroesManager& Heroes() { return HeroesManager::Instance(); }
    static HeroModel& Hero(int id) {
        const Ref<HeroModel> hero = Heroes().GetHero(id);
        return *hero;
    }

    // Stands beside the hero, who has nobody else to fight.
    static EnemyModel& Face(HeroModel& hero, Vector2 aside = {0.6f, 0}) {
        EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
        enemy.SetEnabled(false);
        enemy.healthController->OriginHealth = 1'000'000;
        enemy.healthController->SetCurrentHealth(1'000'000);
        enemy.healthController->SetCurrentPhysicsArmor(0);
        enemy.transform().SetPosition(hero.transform().Position() + Vector3(aside));
        hero.AddTarget(&enemy);
        return enemy;
    }
    // What it has lost since it was last asked.
    static int TakeLoss(EnemyModel& enemy) {
        EnemyHealthController& health = *enemy.healthController;
        const int loss = health.OriginHealth - health.CurrentHealth();
        health.SetCurrentHealth(health.OriginHealth);
        return loss;
    }
    // What a hit of so many points takes from an enemy: more than the attacker's table says.
    static int Loss(float damage) { return int(std::lround(damage * 1.64f)); }
    // The numbers in the text that the camp shows for a skill at its level, or for a pet.
    static float Says(int hero, int skill, int number = 0) {
        if (hero >= 1000)
            return float(CommonData::Instance()
                             .petConfig.dataArray.at(size_t(hero % 1000))
                             .desc_values.at(size_t(number)));
        const HeroSkillParameter& texts = HeroSkillParameter::Instance();
        const std::vector<float>& levels =
            number == 0 ? texts.GetMainParams0(hero, skill) : texts.GetMainParams1(hero, skill);
        return levels.at(size_t(GetSkillPoint(hero, skill)) - 1);
    }
    static void Beat(HeroModel& hero) { hero.ChangeHealth(1'000'000, 0, 0); }
};

}  // namespace varnholt
