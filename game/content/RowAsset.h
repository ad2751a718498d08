#pragma once
#include "engine/assets/DataAsset.h"

namespace game {

/// A row as a data asset of the same name. Only loading knows it; `dynamic_cast<const Row*>(asset)` finds the row.
template <class Row>
class RowAsset final : public engine::DataAsset, public Row {
public:
    using ReflectedSelf = RowAsset;
    template <class = void>
    static const engine::Type& ReflectedType() {
        static constexpr engine::FieldEntry noFurtherFields[1]{};
        static const engine::Type type =
            engine::detail::RecordType<RowAsset>(engine::TypeOf<Row>().name, noFurtherFields, &engine::TypeOf<Row>,
                                                 &engine::detail::BaseOffset<RowAsset, Row>);
        return type;
    }
};

} // namespace game
