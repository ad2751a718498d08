#include "game/ui/windows/Toast.h"

#include "engine/tween/UiTweens.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

using namespace engine;

namespace game {
namespace {

constexpr float startPosY = -200; // units
constexpr float endPosY = 0;
constexpr float slideSeconds = 0.3f;
constexpr float shownSeconds = 1.5f;

} // namespace

void Toast::SetText(const std::string& text) {
    KillTweens(*this);
    content->GetObject().SetActive(true);
    txtContentPrefab->text = text;

    float x = content->anchoredPosition.x;
    content->anchoredPosition.y = startPosY;
    TweenAnchoredPosition(*content, {x, endPosY}, slideSeconds).SetTarget(*this).OnComplete([this] {
        CallAfter(*this, shownSeconds, [this] { Release(); }).SetUnscaled();
    });
    content->GetTransform().SetLocalScale({0, 0, 0});
    TweenScale(*content, 1, slideSeconds).SetTarget(*this);
}

void Toast::Release() {
    content->GetObject().SetActive(false);
    Properties().isShow = false;
}

} // namespace game
