#pragma once
#include "engine/core/App.h"

#include <map>
#include <memory>
#include <typeindex>
#include <typeinfo>

namespace game {

/// Helpers of which there is one each, made at first use and found by class or by key. Every subsystem lists its own
/// for `FactoryHelper::Setup`:
///
///     void AddCoreProducts() {
///         FactoryStorage::Add<StorageHeroes>(StorageType::Heroes);
///     }
///
///     FactoryStorage::Get<StorageHeroes>()->Save();
template <class TKeyType, class TModel>
class Factory {
public:
    /// The first class of a key keeps it.
    template <class T>
    static void Add(TKeyType type) {
        products->try_emplace(type,
                              Product{typeid(T), []() -> std::unique_ptr<TModel> { return std::make_unique<T>(); }});
    }

    /// None when the class was never added.
    template <class T>
    static T* Get() {
        for (auto& [type, product] : *products) {
            if (product.id == typeid(T)) return static_cast<T*>(product.Get());
        }
        return nullptr;
    }
    /// None when nothing was added for the key.
    static TModel* Get(TKeyType type) {
        auto found = products->find(type);
        return found == products->end() ? nullptr : found->second.Get();
    }
    /// In the order of their keys.
    template <class Visit>
    static void ForEach(Visit visit) {
        for (auto& [type, product] : *products) visit(*product.Get());
    }

    static void CleanUp() { products->clear(); }

private:
    struct Product {
        std::type_index id;
        std::unique_ptr<TModel> (*make)();
        std::unique_ptr<TModel> made = nullptr;

        TModel* Get() {
            if (!made) made = make();
            return made.get();
        }
    };
    inline static const engine::PerApp<std::map<TKeyType, Product>> products;
};

} // namespace game
