#pragma once
#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>

namespace engine {

class Text;

// What wireframes are put together from. All of it lies in columns that place their children below each other.

/// An object with a rectangle at the end of a column.
SceneObject& AddToColumn(SceneObject& column, std::string_view name, float height);

/// Turns an object into a column that grows with its content.
void MakeColumn(SceneObject& object, float margin);
/// Tells a column how high its content is, for those who ask before it is ever laid out.
void SettleColumn(SceneObject& column);

/// A whole page below a header; returns its scrolling column.
SceneObject& MakePage(SceneObject& root, const std::string& title, SceneObject*& header);
/// A window in the middle of the screen.
SceneObject& MakeDialog(SceneObject& root, const std::string& title, SceneObject*& header);
void SettleDialog(SceneObject& root, SceneObject& column);

/// Gives a widget of the toolkit its usual size and look, and a label; false for other components.
bool DressWidget(Component& component, const std::string& label, SceneObject& column, SceneObject* header);

/// Places a widget that has a layout of its own: buttons side by side, small ones behind their caption.
void PlacePart(SceneObject& part, const std::string& label, SceneObject& column);

/// In cells and the like, everything else stands beside the only picture.
void PutPictureAside(SceneObject& part);

Text& TitleOf(const SceneObject& header);

void AddCaption(SceneObject& column, const std::string& text);

} // namespace engine
