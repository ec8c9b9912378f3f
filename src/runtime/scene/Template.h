// Authored objects: templates and scenes, written as JSON with comments below Resources/.
//
//     // Towers/tower_0_1.json
//     {
//         "extends": "Towers/tower",                   // takes all from there; what follows is added or replaces it
//         "values": {"id": 0, "level": 1},             // "${id}" in a text stands for the value
//         "tag": "Tower", "position": [0, 1], "scale": 0.8, "rotation": 10, "active": false,
//         "components": {
//             "TowerModel": {"id": "${id}"},           // class and its fields
//             "TowerSkill 2": {}                       // a second one of a class: any word behind a space
//         },
//         "children": {
//             "Body": {"components": {"SpriteRenderer": {"sprite": "tower"}}},
//             "Flag": null                             // takes away what was inherited
//         }
//     }
//
// A list takes the place of the inherited one, or joins it: "+onClick": "Dot: SetActive(false)".
//
// One that is only there to be extended says which values it needs for that: "needs": ["id", "level"].
//
// A field's value can stand in a file of its own, so that a long list does not hide the object:
// "=Parameters/Sheets/pets". So can all fields of a component.
//
// A template is read once and kept as a tree of objects that never live. Copies take the fields that the data set;
// references to objects of the same template point into the copy.
#pragma once

#include <string_view>

#include "runtime/base/Data.h"
#include "runtime/scene/SceneObject.h"

namespace runtime {

class Field;

class Template {
public:
    // The authored object at `path`, for example "Enemies/enemy_3". It may be kept, read and copied.
    // What is wrong in it is logged once, with file, object and field. One that can't be read at all is an empty
    // object: whoever copies it gets nothing to see, but something to work with (see SceneObject::Ensure).
    static SceneObject& Load(std::string_view path);
    static bool Exists(std::string_view path);
    // For tests and for objects that code makes up: a template from text instead of a file.
    static SceneObject& FromText(std::string_view name, std::string_view text);

    // Loads every template and scene; answers the number of faults, each of which has been logged.
    static int CheckAll();
    // For others who read what templates name: logs a fault, which then counts as one of the template's.
    static void Fault(const std::string& message);

private:
    friend class Copying;
    friend class Pool;
    friend class SceneObject;
    friend class Scenes;
    // The place of `object` in the list of copies; beyond its end if it is not among them.
    static size_t IndexBelow(const SceneObject& source, const SceneObject& object);
    static SceneObject& Copy(const SceneObject& source, Transform* parent, const Vector3* localPosition,
                             Pool* pool = nullptr);
    static SceneObject& DormantCopy(const SceneObject& source);  // complete, but in no scene
    static void BuildCopy(const SceneObject& source, SceneObject& copy, std::vector<SceneObject*>& copies);
};

// What only authored objects have.
struct SceneObject::Authored {
    int index = 0;  // in its template, depth first
    int count = 1;  // with all below
    const SceneObject* root = nullptr;
    std::vector<std::vector<const Field*>> fields;  // that the data set, for each component
};

}  // namespace runtime
