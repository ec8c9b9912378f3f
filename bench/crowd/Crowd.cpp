// A crowd on four roads, towers that shoot at it, and nothing else: what the runtime itself costs in a battle.
// Every walker, tower and shot is an ordinary object with an ordinary component; shots come from a pool.
//
// CROWD_ENEMIES says how many walk, CROWD_PATHS names a file with four roads of eight points. Prints kills, shots
// and the processor time of a frame.
#include <array>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>

#include "runtime/App.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"

using namespace runtime;

namespace {

// Walkers and shots move by this constant and not by the runtime's clock, so main has to pass the
// same step to App::Frame.
constexpr float kStep = 1 / 60.f;

// Eight points make seven legs. Each knows its direction, of length 1, and at what distance along
// the road it starts and ends.
struct Road {
    struct Leg {
        Vector2 from, direction;
        double start = 0, end = 0;
    };
    std::array<Leg, 7> legs;

    // Points (0, 0), (3, 0) and (3, 4) give legs from 0 to 3 and from 3 to 7. Neighbouring points
    // must differ, since each leg is divided by its length.
    void Read(std::istream& in) {
        Vector2 from;
        in >> from.x >> from.y;
        double way = 0;
        for (Leg& leg : legs) {
            Vector2 to;
            in >> to.x >> to.y;
            const float length = (to - from).Length();
            leg = {from, (to - from) / length, way, way + double(length)};
            way = leg.end;
            from = to;
        }
    }
};

std::array<Road, 4> roads;
// In the order of creation, by which towers search. Plain pointers will do, because walkers are
// set back to the start and not destroyed.
std::vector<class Walker*> crowd;
int kills, shots;

class Walker : public Component {
public:
    const Road* road = nullptr;
    double speed = 0, way = 0;
    int health = 60;

    // At 10 a hit, the sixth one kills. The walker then starts again with full health, so the
    // crowd keeps its size; damage beyond 0 is not carried over.
    void Hit(int damage) {
        health -= damage;
        if (health > 0) return;
        ++kills;
        health = 60;
        way = 0;
        leg = 0;
        transform().SetLocalPosition(road->legs[0].from);
    }

protected:
    void OnFrame() override {
        way += speed * double(kStep);
        // Whoever gets to the end starts again without counting as a kill, and keeps his health.
        // Afterwards way lies below the end of the last leg, so the search for the leg stops in
        // time.
        if (way >= road->legs.back().end) {
            way = 0;
            leg = 0;
        }
        while (way >= road->legs[leg].end) ++leg;
        const Road::Leg& on = road->legs[leg];
        // On a leg from 3 to 7, a way of 5 lies 2 beyond the point where the leg starts.
        transform().SetLocalPosition(on.from + on.direction * float(way - on.start));
    }

private:
    // Only moves forward, so it has to go back to 0 whenever way does.
    size_t leg = 0;
};

class Shot : public Component {
public:
    // Used without a check, since walkers are not destroyed. If another shot kills the target
    // first, this one follows it to the start of its road.
    Ref<Walker> target;

protected:
    void OnFrame() override {
        const Vector2 at = transform().LocalPosition();
        const Vector2 way = Vector2(target->transform().LocalPosition()) - at;
        const float distance = way.Length();
        // A step is 6 / 60 = 0.1, less than this reach, so a shot can't jump over its target. It
        // also keeps the distance below from being 0.
        if (distance < 0.15f) {
            target->Hit(10);
            Pool::GiveBack(object());
        } else {
            transform().SetLocalPosition(at + way / distance * (6 * kStep));
        }
    }
};

class Tower : public Component {
public:
    Pool* pool = nullptr;

protected:
    void OnFrame() override {
        // Counts frames: set to 30 by a shot, it is back at 0 thirty frames later, which makes two
        // shots a second.
        if (wait > 0) --wait;
        // A target is kept while it stays in range; only then is the crowd searched, for the first
        // in the list and not the nearest.
        if (!target || target->health <= 0 || !InRange(*target)) target = FirstInRange();
        if (!target || wait > 0) return;
        wait = 30;
        ++shots;
        pool->Take(transform().LocalPosition()).GetComponent<Shot>()->target = target;
    }

private:
    bool InRange(const Walker& walker) const {
        const Vector2 way = walker.transform().LocalPosition() - transform().LocalPosition();
        // Compares squares, which saves a root for each walker looked at.
        return way.SquaredLength() <= 1.6f * 1.6f;
    }
    Walker* FirstInRange() const {
        for (Walker* walker : crowd)
            if (InRange(*walker)) return walker;
        return nullptr;
    }

    Ref<Walker> target;
    int wait = 0;
};

COMPONENT(Walker) { Order(0); }
COMPONENT(Shot) { Order(1); }
COMPONENT(Tower) { Order(2); }

}  // namespace

int main() {
    const char* count = std::getenv("CROWD_ENEMIES");
    const char* file = std::getenv("CROWD_PATHS");
    std::ifstream in(file ? file : "bench/crowd/roads.txt");
    for (Road& road : roads) road.Read(in);
    // A stream that has failed stays so, and one check after all four roads is enough.
    if (!in) {
        std::fputs("crowd: cannot read the roads\n", stderr);
        return 1;
    }

    const int enemies = count ? std::atoi(count) : 400;
    for (int i = 0; i < enemies; ++i) {
        Walker& walker = SceneObject::Create("Walker").AddComponent<Walker>();
        walker.road = &roads[size_t(i % 4)];
        walker.speed = 0.5 + i % 5 * 0.1;
        // Starts are 0.37 apart and wrap around at the end of the road, so the crowd is spread
        // over it from the first frame.
        walker.way = std::fmod(i * 0.37, walker.road->legs.back().end);
        crowd.push_back(&walker);
    }
    Pool& pool = Pool::Register(Template::FromText("Shot", R"({"components": {"Shot": {}}})"), 0);
    for (int j = 0; j < enemies / 8; ++j) {
        // 77 and 200 have no common divisor, so the first 200 towers get different places in 20
        // columns and 10 rows. Tower 3 gets 231 % 200 = 31: column 11, row 1.
        const int place = j * 77 % 200;
        Tower& tower = SceneObject::Create("Tower").AddComponent<Tower>();
        tower.transform().SetLocalPosition(
            {float(0.32 + place % 20 * 0.64), float(0.36 + place / 20 * 0.72)});
        tower.pool = &pool;
    }

    // Processor time, not time on the wall, and without the setup above; 1800 frames are 30
    // seconds of play.
    const std::clock_t start = std::clock();
    for (int frame = 0; frame < 1800; ++frame) App::Frame(kStep);
    const double ms = double(std::clock() - start) * 1000 / CLOCKS_PER_SEC / 1800;
    std::printf("kills %d shots %d ms %.5f\n", kills, shots, ms);
}
