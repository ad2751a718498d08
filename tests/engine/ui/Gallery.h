#pragma once

namespace engine {
class SceneObject;
}

/// Every widget in every state, to look at and to play with. Two pages that each fill a screen.
engine::SceneObject& ShowWidgetGallery();
engine::SceneObject& ShowPictureGallery();
