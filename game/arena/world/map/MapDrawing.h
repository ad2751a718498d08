#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/data/OrderedMap.h"

#include <string>
#include <vector>

namespace arena {

/// A map drawn in letters, one for each square metre, around its object. When it is created, each letter becomes
/// copies of its templates below that object; ground tiles join the same tiles next to them.
///
///     "MapDrawing": {"letters": {"#": ["Props/Wall"], "=": ["Props/Paving"], "c": ["Props/Paving", "Props/Crate"]},
///                    "rows": ["#=#",
///                             ".c."]}
class MapDrawing : public engine::Component {
public:
    using Templates = std::vector<engine::Ref<engine::SceneObject>>;
    static constexpr char emptyCell = '.';

    std::vector<std::string> rows; // the first lies farthest along z
    engine::OrderedMap<std::string, Templates> letters;
    REFLECT(MapDrawing, rows, letters)

    /// Throws for a letter that has no templates.
    void OnCreated() override;

private:
    /// Empty beyond the edges.
    const Templates& TemplatesAt(int column, int row) const;
    void Place(const engine::SceneObject& original, int column, int row);
};

} // namespace arena
