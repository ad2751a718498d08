#pragma once
#include "engine/data/Json.h"

namespace game {

class ExtensionClassProperties {
public:
    /// Chooses among the fields that a type lists.
    using Selection = bool (*)(const engine::Field& field);

    /// The values of a record's fields, by the fields' names in the code.
    template <class T>
    static engine::Json::Members GetPropertiesDataInClass(const T& record, Selection admits = nullptr) {
        return Read(engine::TypeOf<T>(), &record, admits);
    }

private:
    static engine::Json::Members Read(const engine::Type& type, const void* record, Selection admits);
};

} // namespace game
