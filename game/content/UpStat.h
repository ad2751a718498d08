#pragma once

namespace game {

/// A raw bonus; `Id` is the row of `StatAddedConfigs` that says what it does.
template <class T>
struct UpStatBase {
    int Id = 0;
    T StatValue{};
};
using UpStat = UpStatBase<int>;
using UpStatFLoat = UpStatBase<float>;

} // namespace game
