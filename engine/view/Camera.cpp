#include "engine/view/Camera.h"

#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/PicturePainter.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Renderer.h"
#include "engine/view/SceneLight.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float tallest = 1920.0f / 1080; // longer phones see more of the world, not the same in larger
constexpr float asideWeight = 1e-3f;
constexpr std::size_t usuallySeen = 256; // renderers in one picture, at most

/// Where the window shows the world, in canvas units.
struct WorldWindow {
    Rect area{0, 0, Viewport::screenUnits.x, Viewport::screenUnits.y};
};
const PerApp<WorldWindow> worldWindow;

/// The lowest screen: what the main camera sees.
class WorldPicture final : public Visual, public WorldView {
public:
    void Draw(Canvas& canvas, const Rect& area) override {
        worldWindow->area = area;
        if (Camera* camera = Camera::Main()) camera->Draw(canvas, area);
    }
    std::optional<Point> ToCanvas(const glm::vec3& point) const override {
        const Camera* camera = Camera::Main();
        return camera ? camera->ToCanvas(point) : std::nullopt;
    }
};

void OpenWorldWindow() {
    if (FindFirst<WorldPicture>(true)) return;
    Screen& screen = Screen::Create("World");
    screen.place = Screen::Place::Behind;
    screen.hearsPointers = false;
    screen.GetObject().KeepAcrossScenes();
    UiRect& rect = UiRect::Create("Picture", screen.GetObject());
    rect.Fill();
    rect.fillsWindow = true;
    rect.GetObject().AddComponent<WorldPicture>();
}

struct Seen {
    float distance;
    std::size_t age; // of two at the same distance the younger covers
    std::uint32_t passes;
    Renderer* renderer;
};

} // namespace

Camera* Camera::Main() {
    Camera* main = nullptr;
    ForEach<Camera>([&](Camera& camera) {
        if (!camera.target && (!main || camera.order > main->order)) main = &camera;
    });
    return main;
}

glm::vec3 Camera::Standing() {
    struct Known {
        std::uint64_t frame = ~0ull;
        glm::vec3 standing{0, 1, 0};
    };
    static const PerApp<Known> known; // all figures ask for it in every frame
    if (known->frame != Time::FrameCount()) {
        const Camera* main = Main();
        *known = {Time::FrameCount(), main ? main->GetProjection().Standing() : glm::vec3(0, 1, 0)};
    }
    return known->standing;
}

void Camera::OnEnabled() {
    if (!target && !App::Current().IsServer()) OpenWorldWindow();
}

void Camera::OnLateFrame() {
    if (!target || App::Current().IsServer()) return;
    glm::vec2 units(target->Size().width, target->Size().height);
    picturePainter->Draw(*target, [&](Canvas& canvas) { Draw(canvas, {0, 0, units.x, units.y}); }, units);
}

Rect Camera::Area() const {
    if (!target) return worldWindow->area;
    return {0, 0, static_cast<float>(target->Size().width), static_cast<float>(target->Size().height)};
}

Projection Camera::GetProjection() const {
    return Project(Area());
}

Projection Camera::Project(const Rect& area) const {
    const Transform& place = GetTransform();
    float height = std::min(area.height, area.width * tallest);
    float halfSeen = isOrthographic ? orthographicSize : std::tan(glm::radians(fieldOfView) / 2);
    return {.eye = place.Position(),
            .right = place.Right(),
            .up = place.Up(),
            .forward = place.Forward(),
            .focus = height / 2 / std::max(halfSeen, 1e-3f),
            .isFlat = isOrthographic,
            .center = area.Center()};
}

std::optional<WorldView::Point> Camera::ToCanvas(const glm::vec3& point) const {
    Projection::Spot spot = GetProjection().At(point);
    if (spot.scale <= 0) return std::nullopt;
    return WorldView::Point{spot.at, spot.scale};
}

void Camera::Draw(Canvas& canvas, const Rect& area) const {
    if (background.a > 0) canvas.FillRect(area, background);
    WorldCanvas world(canvas, Project(area), area);
    world.light = SceneLight::FallingOn(layers);

    const Projection& projection = world.GetProjection();
    glm::vec3 away(projection.forward.x, 0, projection.forward.z);
    std::vector<Seen> seen;
    seen.reserve(usuallySeen);
    ForEach<Renderer>([&](Renderer& renderer) {
        if (!(layers >> renderer.GetObject().Layer() & 1)) return;
        const glm::vec3& place = renderer.GetTransform().Position();
        if (!world.Shows(place, renderer.Reach())) return;
        // Of two walls in a row, the one nearer the middle covers the side of the other.
        float aside = asideWeight * std::abs(glm::dot(place - projection.eye, projection.right));
        const float distance = glm::dot(place, away) + aside + renderer.Setback();
        seen.push_back({distance, seen.size(), renderer.Passes(), &renderer});
    });
    std::ranges::sort(seen, [](const Seen& a, const Seen& b) {
        return a.distance != b.distance ? a.distance > b.distance : a.age < b.age;
    });

    for (int pass = 0; pass < static_cast<int>(ViewPass::Count); ++pass) {
        for (const Seen& one : seen) {
            if (one.passes >> pass & 1) one.renderer->Draw(world, static_cast<ViewPass>(pass));
        }
    }
}

} // namespace engine
