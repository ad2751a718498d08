#pragma once

namespace game {

/// Loads all content and prints what is wrong with it: broken rows, and scripts, screens, pictures and hooks that are
/// named but not there. Returns the exit code of `--check-content`.
int CheckContent();

} // namespace game
