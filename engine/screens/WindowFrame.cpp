#include "engine/screens/WindowFrame.h"

#include "engine/core/Faults.h"
#include "engine/screens/Shade.h"
#include "engine/ui/UiRect.h"

namespace engine {

void WindowFrame::OnCreated() {
    GetLayers();
    BackKey::Listen();
}

const WindowFrame::Layers& WindowFrame::GetLayers() {
    if (layers.windows) return layers;
    layers = {
        .panels = &LayerObject("Panels").GetOrAddComponent<PanelLayer>(),
        .windows = &LayerObject("Windows").GetOrAddComponent<WindowLayer>(),
        .topPanels = &LayerObject("TopPanels"),
        .popups = &LayerObject("Popups"),
    };
    layers.windows->popups = layers.popups;
    layers.windows->shade = &Shade::Create(*layers.popups);
    return layers;
}

SceneObject& WindowFrame::LayerObject(std::string_view name) {
    for (SceneObject* child : GetObject().Children()) {
        if (child->Name() == name) return *child;
    }
    UiRect& rect = UiRect::Create(std::string(name), GetObject());
    rect.Fill();
    return rect.GetObject();
}

void WindowFrame::Register(const std::string& name, ScreenController& screen) {
    GetLayers();
    if (layers.windows->Find(name) || layers.panels->Find(name)) {
        Faults::Report("There is a screen '{}' already; '{}' can't be opened", name, screen.Name());
        return screen.GetObject().SetActive(false);
    }
    if (auto* window = dynamic_cast<WindowScreen*>(&screen)) RegisterWindow(name, *window);
    if (auto* panel = dynamic_cast<PanelScreen*>(&screen)) RegisterPanel(name, *panel);
}

void WindowFrame::RegisterWindow(const std::string& name, WindowScreen& window) {
    SceneObject& object = window.GetObject();
    if (object.IsBelow(*layers.popups)) window.isPopup = true;
    SceneObject& layer = window.isPopup ? *layers.popups : layers.windows->GetObject();
    if (!object.IsBelow(layer)) object.SetParent(&layer, false);
    layers.windows->Register(name, window);
}

void WindowFrame::RegisterPanel(const std::string& name, PanelScreen& panel) {
    SceneObject& object = panel.GetObject();
    SceneObject& layer = layers.panels->GetObject();
    if (!object.IsBelow(layer) && !object.IsBelow(*layers.topPanels)) object.SetParent(&layer, false);
    layers.panels->Register(name, panel);
}

bool WindowFrame::TakeBack() {
    WindowScreen* current = Windows().Current();
    if (!current || !current->IsActive()) return false;
    current->OnBackKey();
    return true;
}

SceneObject* WindowFrame::Frontmost() {
    WindowScreen* current = Windows().Current();
    return current ? &current->GetObject() : nullptr;
}

// Panels

void PanelLayer::Register(const std::string& name, PanelScreen& panel) {
    panel.screenName = name;
    panel.BeginHidden();
    panels.emplace_back(&panel);
}

PanelScreen* PanelLayer::Find(const std::string& name) const {
    for (auto& panel : panels) {
        if (panel && panel->ScreenName() == name) return panel.Get();
    }
    return nullptr;
}

void PanelLayer::Show(const std::string& name, std::shared_ptr<PanelProperties> properties) {
    PanelScreen* panel = Find(name);
    if (!panel) return;
    if (properties) panel->Check(*properties);
    panel->TakeProperties(std::move(properties));
    if (panel->IsVisible()) return panel->RunPropertiesHook();
    panel->hookIsDue = true;
    panel->Show();
}

void PanelLayer::Hide(const std::string& name) {
    if (PanelScreen* panel = Find(name)) panel->Hide();
}

void PanelLayer::OnEnabled() {
    for (std::size_t i = 0; i < panels.size(); ++i) {
        PanelScreen* panel = panels[i].Get();
        if (panel && panel->hookIsDue && panel->IsVisible()) panel->RunPropertiesHook();
    }
}

} // namespace engine
