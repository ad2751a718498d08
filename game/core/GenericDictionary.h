#pragma once
#include "engine/data/OrderedMap.h"

namespace game {

/// A map inside a data asset: an object in the file, in whose order it is walked.
template <class TKey, class TValue>
using GenericDictionary = engine::OrderedMap<TKey, TValue>;

} // namespace game
