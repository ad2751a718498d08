#pragma once
#include <string>

namespace game {

struct ContentFindings;

/// Names the pictures and icons that the layout asks for and that don't exist. They would stay blank.
void CheckPictures(const std::string& layout, ContentFindings& findings);
/// The same for all layouts that ship with the game.
void CheckPictures(ContentFindings& findings);

} // namespace game
