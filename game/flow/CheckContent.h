#pragma once

namespace game {

/// Loads all content and prints what is wrong with it and what is unfinished. Returns the exit code of
/// `--check-content`, which only mistakes affect.
int CheckContent();

} // namespace game
