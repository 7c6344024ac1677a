#pragma once

#include "engine/nav/nav_mesh.h"
#include "engine/object/markup.h"
#include "engine/object/matrix.h"

#include <string>
#include <vector>

// A place as it is known without going there: who and what stands where, where one arrives, and where one leaves.
class Place {
public:
    // From its expanded template, and where one can walk (see BakeNavMesh).
    Place(engine::Element expanded, std::string paths);
    Place(const Place&) = delete; // its parts point into its template

    // The text that CSceneData reads. Each entry stands in the line that it has in the template, so that faults are told there.
    std::string Data() const;

    struct WayOut {
        const engine::Element* element; // for faults
        glm::vec2 at;
        float reach; // from how far one can take it
        int place;   // that it leads to
        int arrival; // the number under which one arrives there
    };
    const std::vector<WayOut>& WaysOut() const { return m_waysOut; }
    bool HasArrival(int number) const;

    // Tells where one arrives and can't go on, or at once leaves again, and who and what can't be reached,
    // or stands there twice.
    void Check(engine::Faults& faults) const;

private:
    // A component, and where its object stands.
    struct Part {
        const engine::Element* element;
        const engine::Element* object;
        engine::Matrix place;
        bool isWall;
    };

    void Collect(const engine::Element& object, const engine::Matrix& around, bool isWall);
    void AddWaysOut(const Part& part);

    const engine::Element m_template;
    const std::unique_ptr<engine::NavMesh> m_paths;
    std::vector<Part> m_parts;
    std::vector<WayOut> m_waysOut;
};
