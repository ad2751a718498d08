#pragma once
#include "engine/core/App.h"
#include "engine/core/TypeName.h"
#include "engine/data/Letters.h"
#include "engine/data/Reflect.h"

#include <fmt/format.h>
#include <map>
#include <memory>
#include <typeindex>
#include <typeinfo>

namespace game {

/// Helpers that are made when asked for and found by class or by key. Of most there is one each. Every subsystem lists
/// its own for `FactoryHelper::Setup`:
///
///     void AddCoreProducts() {
///         FactoryStorage::Add<StorageHeroes>(StorageType::Heroes);
///     }
///
///     FactoryStorage::Get<StorageHeroes>()->Save();
template <class TKeyType, class TModel>
class Factory {
public:
    /// The first class of a key keeps it. Without `isSingleton` everyone who asks gets a new one.
    template <class T>
    static void Add(TKeyType type, bool isSingleton = true) {
        products->try_emplace(
            type, Product{typeid(T), []() -> std::shared_ptr<TModel> { return std::make_shared<T>(); }, isSingleton});
    }

    /// None when the class was never added.
    template <class T>
    static std::shared_ptr<T> Get() {
        for (auto& [type, product] : *products) {
            if (product.id == typeid(T)) return std::static_pointer_cast<T>(product.Get());
        }
        return nullptr;
    }
    /// None when nothing was added for the key. Throws `std::bad_cast` when something else than a T was.
    template <class T = TModel>
    static std::shared_ptr<T> Get(TKeyType type) {
        auto found = products->find(type);
        if (found == products->end()) return nullptr;
        std::shared_ptr<TModel> product = found->second.Get();
        return std::shared_ptr<T>(product, &dynamic_cast<T&>(*product));
    }
    /// In the order of their keys.
    template <class Visit>
    static void ForEach(Visit visit) {
        for (auto& [type, product] : *products) visit(*product.Get());
    }

    static void CleanUp() { products->clear(); }

    /// A key as text: "istorage_storagetype_heroes".
    static std::string GetKey(std::string_view model, TKeyType type) {
        return engine::ToLower(fmt::format("{}_{}_{}", model, engine::TypeName<TKeyType>(), engine::EnumName(type)));
    }

private:
    struct Product {
        std::type_index id;
        std::shared_ptr<TModel> (*make)();
        bool isSingleton;
        std::shared_ptr<TModel> made = nullptr;

        std::shared_ptr<TModel> Get() {
            if (!isSingleton) return make();
            if (!made) made = make();
            return made;
        }
    };
    inline static const engine::PerApp<std::map<TKeyType, Product>> products;
};

} // namespace game
