// A list from its end, as when whoever is beaten meanwhile leaves it:
//
//     for (EnemyModel* enemy : Backwards(enemies)) Hit(*enemy);
#pragma once

namespace runtime {

template <class List>
class Backwards {
public:
    explicit Backwards(const List& list) : list(list) {}
    auto begin() const { return list.rbegin(); }
    auto end() const { return list.rend(); }

private:
    const List& list;
};

}  // namespace runtime
