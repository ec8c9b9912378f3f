// Many small pictures that fly and fade: snow, sparks, smoke.
#pragma once

#include "runtime/render/Renderer.h"

namespace runtime {

struct Particle {
    Vector2 position;  // in the system's space
    Vector2 velocity;
    float startLifetime = 1, lifetime = 1;  // seconds; `lifetime` is what remains
    float size = 1;                         // of its picture
    float rotation = 0, spin = 0;           // degrees, and degrees a second
    int picture = 0;
};

class ParticleSystem : public Renderer {
public:
    enum class State { Stopped, Playing, Paused };

    std::vector<Sprite> pictures;  // each particle has one of them
    int maximum = 100;             // of particles alive at once
    bool playOnEnable = true;
    bool loops = true;
    float duration = 1;   // seconds for which it makes particles, or of a round
    float rate = 10;      // particles a second
    int burst = 0;        // made at once when a round begins
    bool inWorld = true;  // particles stay where they are when the object moves on

    // How a new particle begins. Lifetime, speed and size differ by up to `variety` of themselves.
    float startLifetime = 1, startSpeed = 1, startSize = 1;
    float startRotation = 0;  // radians, clockwise
    float variety = 0.2f;
    float direction = 90;  // degrees; up
    float spread = 360;    // the angle within which they fly off
    Vector2 area;          // the box around the object in which they begin
    float spin = 0;        // degrees a second, to either side; then they also begin turned anyhow

    Vector2 gravity;                   // units a second, each second
    float endSize = 1;                 // factor that is reached at the end of a life
    float fadeIn = 0, fadeOut = 0.3f;  // parts of the lifetime

    // Those alive; they may be changed, taken away and added to.
    std::vector<Particle> particles;

    void Play();  // from the beginning, or on from where it was paused
    void Stop();  // makes no more; those alive live on
    void Pause();
    void Clear() { particles.clear(); }
    State CurrentState() const { return state; }
    bool IsAlive() const { return state != State::Stopped || !particles.empty(); }
    float Time() const { return time; }  // seconds since the round began

    void Draw(Painter& painter) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    void Emit(int count);
    void Move(float seconds);
    State state = State::Stopped;
    float time = 0;
    float owed = 0;  // part of the next particle
};

}  // namespace runtime
