#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "engine/screens/AnimatedContainer.h"

namespace game {

/// A card that shows one record. It comes and goes as the `AnimatedContainer` on its object does, if there is one.
template <class T>
class BaseCardItem : public engine::Component {
public:
    REFLECT(BaseCardItem)

    T Data{};
    int IndexItem = 0; // its place in its list

    void SetData(T record, int index) {
        Data = std::move(record);
        IndexItem = index;
        OnSetData();
    }

    virtual void ShowCard() {
        GetObject().SetActive(true);
        if (auto* container = GetComponent<engine::AnimatedContainer>()) container->Show();
    }
    virtual void HideCard() {
        if (auto* container = GetComponent<engine::AnimatedContainer>()) return container->Hide();
        GetObject().SetActive(false);
    }

protected:
    virtual void OnSetData() = 0;
};

} // namespace game
