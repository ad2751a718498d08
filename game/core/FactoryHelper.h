#pragma once
#include <initializer_list>

namespace game {

void AddCoreProducts();

/// Fills the factories once, before anything else starts, and loads the stored models.
///
///     FactoryHelper::Setup({AddCoreProducts, AddUiProducts});
class FactoryHelper {
public:
    static void Setup(std::initializer_list<void (*)()> tables);
};

} // namespace game
