// The rows of a list on a screen: copies of a template, as many as there are things to show.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace varnholt {

template <class Row>
class Rows {
public:
    // The first `count` rows are seen; those left over from a longer list wait for the next one.
    void Show(size_t count, const SceneObject& sample, Transform& list) {
        while (rows.size() < count) rows.push_back(SceneObject::Copy(sample, &list).Ensure<Row>());
        for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetActive(i < count);
    }
    Row& operator[](size_t i) const { return *rows[i]; }
    size_t Count() const { return rows.size(); }  // hidden ones, too

private:
    std::vector<Ref<Row>> rows;
};

}  // namespace varnholt
