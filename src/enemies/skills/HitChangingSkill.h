#pragma once

#include "app/GameEventCenter.h"
#include "enemies/EnemyModel.h"

namespace varnholt {

// Some hits harm its enemy more than others, or not at all: it hears of each before it counts and may change it.
class HitChangingSkill : public EnemyController {
public:
    void OnReturnPool() override {
        for (const int id : subscriptions) GameEventCenter::Instance().Unsubscribe(id);
        subscriptions.clear();
    }

protected:
    // For this life. `change` is told of the hits on all enemies.
    template <class T>
    void Listen(GameEventType moment, void (T::*change)(CommonAttackDamage*)) {
        subscriptions.push_back(Subscribe(moment, static_cast<T&>(*this), change));
    }
    bool IsOnThisEnemy(const CommonAttackDamage& damage) const {
        return damage.targetInstanceId == enemyModel->object().InstanceId();
    }

private:
    std::vector<int> subscriptions;
};

}  // namespace varnholt
