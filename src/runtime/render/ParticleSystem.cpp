/*
 * Makes, moves and draws the particles of one object. OnFrame first moves and ages those alive,
 * then, while playing, has Emit make new ones, at a steady rate and as a burst when a round
 * begins. Draw works out size, turn and fading from what remains of each life. A stopped system
 * still moves its living particles, a paused one holds them still.
 */
#include "runtime/render/ParticleSystem.h"

#include <algorithm>

#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"

namespace runtime {

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (playOnEnable) Play();
}

// Unlike Stop, this also takes away the living particles. The state is now Stopped, so the next
// Play begins a new round.
void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    state = State::Stopped;
    Clear();
}

void ParticleSystem::Play() {
    if (state == State::Stopped) {
        time = owed = 0;
        Emit(burst);
    }
    state = State::Playing;
}

void ParticleSystem::Stop() { state = State::Stopped; }

void ParticleSystem::Pause() {
    if (state == State::Playing) state = State::Paused;
}

void ParticleSystem::OnFrame() {
    if (state == State::Paused) return;
    const float seconds = Clock::DeltaTime();
    Move(seconds);
    if (state != State::Playing) return;
    // Only whole particles can be made, so the rest is carried over: at a rate of 10 and frames of
    // 0.04 seconds `owed` grows to 0.4, 0.8 and 1.2; the third frame makes one and keeps 0.2.
    owed += rate * seconds;
    Emit(int(owed));
    owed -= std::floor(owed);
    time += seconds;
    if (time < duration) return;
    if (!loops) return Stop();
    // What ran past the end counts for the next round. A duration of 0 must not reach fmod, which
    // would answer NaN.
    time = duration > 0 ? std::fmod(time, duration) : 0;
    Emit(burst);
}

void ParticleSystem::Emit(int count) {
    // `particles` is open to others and may hold more than `maximum`; the count is then negative
    // and the loop makes none.
    count = std::min(count, maximum - int(particles.size()));
    const auto vary = [&](float value) { return value * Random::Range(1 - variety, 1 + variety); };
    for (int i = 0; i < count; ++i) {
        Particle particle;
        const float angle = (direction + Random::Range(-spread / 2, spread / 2)) * kRadians;
        particle.position = {Random::Range(-area.x / 2, area.x / 2), Random::Range(-area.y / 2, area.y / 2)};
        particle.velocity = Vector2{std::cos(angle), std::sin(angle)} * vary(startSpeed);
        particle.startLifetime = particle.lifetime = vary(startLifetime);
        particle.size = vary(startSize);
        particle.rotation = -startRotation / kRadians + (spin > 0 ? Random::Range(0.f, 360.f) : 0);
        particle.spin = Random::Range(-spin, spin);
        particle.picture = Random::Range(0, int(pictures.size()));
        if (inWorld) {
            const Matrix& place = transform().LocalToWorld();
            particle.position = place * particle.position;
            // A velocity is turned and scaled but must not be shifted, so the object's position is
            // taken off again.
            particle.velocity = place * particle.velocity - Vector2{place.tx, place.ty};
            particle.size *= transform().WorldScale().y;
        }
        particles.push_back(particle);
    }
}

void ParticleSystem::Move(float seconds) {
    for (Particle& particle : particles) {
        particle.lifetime -= seconds;
        particle.velocity += gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.lifetime <= 0; });
}

void ParticleSystem::Draw(Painter& painter) {
    if (pictures.empty()) return;
    const Matrix place = inWorld ? Matrix{} : transform().LocalToWorld();
    for (const Particle& particle : particles) {
        const float age = 1 - particle.lifetime / particle.startLifetime;
        Color tint = color;
        if (age < fadeIn) tint.a *= age / fadeIn;
        // With `fadeOut` at 0.3, an age of 0.85 gives 0.15 / 0.3, half of the opacity.
        if (age > 1 - fadeOut) tint.a *= (1 - age) / fadeOut;
        const float size = particle.size * Lerp(1, endSize, age), angle = particle.rotation * kRadians;
        const float c = std::cos(angle) * size, s = std::sin(angle) * size;
        // The remainder keeps the index valid when `pictures` has become shorter since the
        // particle was made.
        painter.Draw(pictures[size_t(particle.picture) % pictures.size()],
                     place * Matrix{c, s, -s, c, particle.position.x, particle.position.y}, tint);
    }
}

COMPONENT(ParticleSystem, Renderer) {
    FIELDS(pictures, maximum, playOnEnable, loops, duration, rate, burst, inWorld, startLifetime, startSpeed,
           startSize, startRotation, variety, direction, spread, area, spin, gravity, endSize, fadeIn,
           fadeOut);
    CALLS(Play, Stop, Pause, Clear);
}

}  // namespace runtime
