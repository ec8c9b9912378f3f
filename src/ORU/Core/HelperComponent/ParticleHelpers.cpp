#include "ORU/Core/HelperComponent/ParticleHelpers.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::HelperComponent {

void ParticleManipulator::OnPlaced() {
    if (!targetParticleSystem) targetParticleSystem = GetComponent<ParticleSystem>();
}

void ParticleManipulator::OnFrame() {
    InitializeNewUpdate();
    for (Particle& particle : targetParticleSystem->particles) ManipulateParticle(particle);
}

void ParticleConvergence::ManipulateParticle(Particle& particle) {
    particle.position =
        MoveToward(particle.position, Vector2(currentTargetPosition), speed * Clock::DeltaTime());
}

static ParticleSystemManipulator::SystemState StateOf(const ParticleSystem& system) {
    using enum ParticleSystemManipulator::SystemState;
    switch (system.CurrentState()) {
        case ParticleSystem::State::Stopped:
            return Stop;
        case ParticleSystem::State::Playing:
            return Play;
        case ParticleSystem::State::Paused:
            return Pause;
    }
    return Unkown;
}

void ParticleSystemManipulator::OnPlaced() {
    if (!targetParticleSystem) targetParticleSystem = GetComponent<ParticleSystem>();
}

void ParticleSystemManipulator::OnCreate() { currentState = StateOf(*targetParticleSystem); }

void ParticleSystemManipulator::OnFrame() {
    const SystemState state = StateOf(*targetParticleSystem);
    if (state != currentState) {
        if (state == SystemState::Stop) OnStop();
        if (state == SystemState::Play) OnPlay();
        if (state == SystemState::Pause) OnPause();
        currentState = state;
    }
    if (state == SystemState::Play) UpdateParticleSystem();
}

void ParticleSystemStartSizeController::UpdateParticleSystem() {
    targetParticleSystem->startSize =
        Lerp(minStartSize, maxStartSize, targetParticleSystem->Time() / lifeTimeToReachMax);
}

COMPONENT(ParticleManipulator) { FIELDS(targetParticleSystem); }
COMPONENT(ParticleConvergence, ParticleManipulator) { FIELDS(convergencePoint, speed); }
COMPONENT(ParticleSystemManipulator) { FIELDS(targetParticleSystem); }
COMPONENT(ParticleSystemStartSizeController, ParticleSystemManipulator) {
    FIELDS(minStartSize, maxStartSize, lifeTimeToReachMax);
}

}  // namespace varnholt::ORU::Core::HelperComponent
