#pragma once

namespace game {

class ContentDataStorage;
struct ContentFindings;

/// Finds the scripts, tree tasks and monsters to which no dungeon, hero or item leads. After `CheckRows`.
void FindUnusedContent(const ContentDataStorage& storage, ContentFindings& findings);

} // namespace game
