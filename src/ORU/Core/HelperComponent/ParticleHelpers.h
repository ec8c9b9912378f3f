// Components that change the particles of a system, or go along with its playing. Each takes the system of its
// own object if its template names none.
#pragma once

#include "ORU/Core/OutsiteTargetTransform.h"
#include "runtime/render/ParticleSystem.h"

namespace varnholt::ORU::Core::HelperComponent {

// Changes each living particle in every frame.
class ParticleManipulator : public Component {
public:
    Ref<ParticleSystem> targetParticleSystem;

protected:
    virtual void InitializeNewUpdate() {}  // before the first one
    virtual void ManipulateParticle(Particle& particle) = 0;

    void OnPlaced() override;
    void OnFrame() override;
};

// Draws particles to a place, which counts in the space of their system.
class ParticleConvergence : public ParticleManipulator {
public:
    Ref<PositionProvider> convergencePoint;
    float speed = 0;

protected:
    void InitializeNewUpdate() override { currentTargetPosition = convergencePoint->Position(); }
    void ManipulateParticle(Particle& particle) override;

private:
    Vector3 currentTargetPosition;
};

// Notices when its system begins, pauses and stops, and does something while it plays.
class ParticleSystemManipulator : public Component {
public:
    enum class SystemState { Stop, Play, Pause, Unkown };

    Ref<ParticleSystem> targetParticleSystem;

    SystemState CurrentState() const { return currentState; }

protected:
    // These still find the state from before.
    virtual void OnStop() {}
    virtual void OnPause() {}
    virtual void OnPlay() {}
    virtual void UpdateParticleSystem() = 0;

    void OnPlaced() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    SystemState currentState = SystemState::Unkown;
};

// Lets the first particles of each round begin small, and those after them larger.
class ParticleSystemStartSizeController : public ParticleSystemManipulator {
public:
    float minStartSize = 0, maxStartSize = 1;
    float lifeTimeToReachMax = 0.4f;  // seconds of playing

protected:
    void UpdateParticleSystem() override;
};

// How far a system or a particle has come, from 0 to 1.
namespace ParticleExtension {

inline float CurrentProgressToSpecificLifeTime(const ParticleSystem& system, float seconds) {
    return system.Time() / seconds;
}
inline float CurrentProgress(const ParticleSystem& system) {
    return CurrentProgressToSpecificLifeTime(system, system.duration);
}
// 1 is reached when that much of its lifetime remains.
inline float CurrentProgressToSpecificLifeTime(const Particle& particle, float remaining) {
    return (particle.startLifetime - particle.lifetime) / (particle.startLifetime - remaining);
}
inline float CurrentProgress(const Particle& particle) {
    return CurrentProgressToSpecificLifeTime(particle, 0);
}

}  // namespace ParticleExtension

}  // namespace varnholt::ORU::Core::HelperComponent
