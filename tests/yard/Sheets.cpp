/*
 * Renders the game's models, effects, icons, layouts and maps into labelled contact sheets and
 * saves them as PNG files. WriteSheets goes through sheetKinds: for each kind it makes a Sheet,
 * lets the kind's function fill it with cells, and saves the cells in pages. Some functions draw
 * assets straight onto a cell; others put objects into the running app, let its loop run for a
 * while and then take the picture, so they need a current App. The text in `only` narrows the
 * paths for each kind and also unlocks some larger sets of pictures.
 */
#include "tests/yard/Sheets.h"

#include "engine/assets/AssetStore.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/models/FigurePicture.h"
#include "engine/models/ModelPainter.h"
#include "engine/models/Poster.h"
#include "engine/ui/Display.h"
#include "engine/ui/Screen.h"
#include "engine/view/Camera.h"
#include "engine/view/WorldCanvas.h"
#include "tests/yard/Levels.h"
#include "tests/yard/Stage.h"

using namespace engine;

namespace yard {
namespace {

constexpr Color backdrop = Rgb(0x5D6EA6);
constexpr Color paper = Rgb(0xE8ECF8);
constexpr float battleMetre = 84;      // pixels, on a screen 1080 wide
constexpr float battleTilt = 25;       // degrees from which a battle sees leaning figures
constexpr float silhouetteHeight = 60; // pixels
constexpr int sheetWidth = 1600;
constexpr int sheetHeight = 1600;

/// Labelled pictures of one size, row by row.
class Sheet {
public:
    using Draw = std::function<void(Canvas&, const Rect&)>;

    Sheet(PixelSize cell, std::string only) : cell(cell), only(std::move(only)) {}

    /// The paths of the data assets, or else of the templates, below a folder that are asked for.
    std::vector<std::string> Paths(std::string_view folder) const {
        std::vector<std::string> paths = assetStore->GetData().List(folder);
        // Templates are listed only when the folder has no data assets at all, not when the filter
        // has removed them.
        if (paths.empty()) paths = assetStore->ListFiles(folder, templateFile);
        // The text may stand anywhere in the path. An empty one is found at the start of each path
        // and so keeps them all.
        std::erase_if(paths, [&](const std::string& path) { return path.find(only) == path.npos; });
        return paths;
    }
    bool IsFiltered() const { return !only.empty(); }

    void Add(std::string_view label, const Draw& draw) {
        glm::vec2 size(cell.width, cell.height);
        // The callback captures the label, the size and `draw` by reference, so the drawing has to
        // be over before Add returns.
        painter.Draw(
            cells.emplace_back(cell),
            [&](Canvas& canvas) {
                // Two pixels stay free at the right and the bottom, which separates neighbouring
                // cells on the sheet.
                canvas.FillRect({0, 0, size.x - 2, size.y - 2}, backdrop);
                draw(canvas, {0, 0, size.x, size.y});
                // Shows what follows the last slash. Without a slash, npos + 1 wraps to 0 and the
                // whole label is shown.
                canvas.Text({6, 4}, label.substr(label.rfind('/') + 1), {.size = 15});
            },
            size);
    }

    /// A picture of the cell's size.
    void AddWhole(const Picture& picture) {
        // Copies pixel by pixel without scaling, so the picture must have the size of the cell;
        // AddKit sets the display to that size first.
        std::ranges::copy(picture.Pixels(), cells.emplace_back(cell).Edit().data());
    }
    PixelSize CellSize() const { return cell; }

    /// As "figures.png", "figures-2.png" and so on.
    void Save(const std::filesystem::path& folder, std::string_view name) const {
        // Cells of 800 by 190 give 2 columns and 8 rows, so 16 to a page, and a seventeenth opens
        // the page "-2". A cell must not be larger than the sheet, as a perPage of 0 would never
        // advance the loop. Without cells no file is written.
        int perPage = sheetWidth / cell.width * (sheetHeight / cell.height);
        for (int first = 0; first < static_cast<int>(cells.size()); first += perPage) {
            std::string page = first > 0 ? fmt::format("-{}", first / perPage + 1) : "";
            SavePage(folder / fmt::format("{}{}.png", name, page), first, std::min<int>(perPage, cells.size() - first));
        }
    }

private:
    void SavePage(const std::filesystem::path& file, int first, int count) const {
        int columns = std::min(sheetWidth / cell.width, count);
        // Rounds the rows up and leaves out unused columns. Five cells of 400 by 460 take 4
        // columns and 2 rows, which makes 1600 by 920 pixels.
        Picture sheet({columns * cell.width, (count + columns - 1) / columns * cell.height});
        std::uint32_t* pixels = sheet.Edit().data();
        for (int i = 0; i < count; ++i) {
            for (int y = 0; y < cell.height; ++y) {
                // Copies one pixel row of a cell. In 4 columns, cell 5 goes to row 1 and column 1,
                // so each of its rows starts one cell's width into the sheet's row.
                std::ranges::copy(cells[first + i].Pixels().subspan(y * cell.width, cell.width),
                                  pixels + (i / columns * cell.height + y) * sheet.Size().width +
                                      i % columns * cell.width);
            }
        }
        sheet.Save(file);
        fmt::print("{}\n", file.string());
    }

    PixelSize cell;
    std::string only;
    Painter painter;
    // A deque leaves its elements in place when it grows at the end, so references to earlier
    // pictures stay valid.
    std::deque<Picture> cells;
};

/// As a battle shows it, with a metre so many pixels long.
void DrawStanding(Canvas& canvas, const Model& model, glm::vec2 feet, float metre, float yaw, const Pose& pose,
                  const Model* held = nullptr) {
    WorldCanvas world(canvas, {.eye = {0, 0, -10}, .focus = metre, .isFlat = true, .center = feet}, {});
    // The yaw is the inner turn and the lean the outer one, so a figure leans the same way
    // whatever its yaw.
    Frame place = Frame::Turned({-battleTilt, 0, 0}) * Frame::Turned({0, yaw, 0});
    const Rig& rig = model.GetRig();
    std::vector<Frame> bones;
    // Fills the bones first, because both the figure and the item it holds are added with them.
    rig.Place(pose, 0, bones);
    ModelPainter painter(world, {}, rig.stance);
    painter.Add(rig, {.place = place, .pose = pose, .bones = bones});
    if (held) painter.AddHeld(held->GetRig(), rig, {.place = place, .bones = bones});
    painter.Draw();
}

Pose PoseOf(const std::string& clip, float moment) {
    return Assets::Load<AnimationClip>(clip)->PoseAt(moment);
}

void AddFigures(Sheet& sheet) {
    for (const std::string& path : sheet.Paths("Models/Figures")) {
        const Model& model = *Assets::Load<Model>(path);
        sheet.Add(path, [&](Canvas& canvas, const Rect& area) {
            // Tall figures are shrunk to 130 pixels so that they fit the cell: a height of 2
            // metres gives 65 pixels per metre, while one of 1.5 metres keeps the battle's 84.
            float metre = std::min(battleMetre, 130 / (model.GetRig().height * model.GetRig().scale));
            float x = 70;
            for (float yaw : {180.0f, 125.0f, 270.0f, 10.0f}) {
                DrawStanding(canvas, model, {x, area.height - 30}, metre, yaw, PoseOf("Animations/Stand", 0));
                x += 135;
            }
            // A light panel to the right of the four standing figures, with the model in plain
            // black from two sides, to judge its outline at a small size.
            canvas.FillRect({560, 50, 230, 100}, paper);
            for (float side : {0.0f, 1.0f}) {
                DrawModel(
                    canvas, model, {570 + 105 * side, 70, 105, silhouetteHeight},
                    {.turn = glm::vec3(10, -80 * side, 0), .stands = true, .tinge = {.color = Rgb(0), .share = 1}});
            }
        });
    }
}

void AddPortraits(Sheet& sheet, std::string_view folder) {
    for (const std::string& path : sheet.Paths(folder)) {
        sheet.Add(path, [&](Canvas& canvas, const Rect& area) {
            DrawModel(canvas, *Assets::Load<Model>(path), area.Inset(20));
        });
    }
}

void AddPortrayals(Sheet& sheet) {
    for (const std::string& path : sheet.Paths("Atlas")) {
        // The atlas folder holds several kinds of assets; paths that give no Portrayal are passed
        // over here, as AddIcons and AddPosters do for theirs.
        if (!Assets::Load<Portrayal>(path)) continue;
        auto picture = Assets::Load<Picture>(path);
        sheet.Add(path, [&](Canvas& canvas, const Rect& area) { canvas.Image(area.Inset(24), *picture); });
    }
}

void AddCloseUps(Sheet& sheet) {
    // Without a filter this adds nothing, and so no file is written; otherwise there would be four
    // pictures of each model.
    for (const std::string& path : sheet.IsFiltered() ? sheet.Paths("Models") : std::vector<std::string>()) {
        for (float yaw : {0.0f, -50.0f, 90.0f, 170.0f}) {
            sheet.Add(path, [&](Canvas& canvas, const Rect& area) {
                DrawModel(canvas, *Assets::Load<Model>(path), area.Inset(20), {.turn = glm::vec3(15, yaw, 0)});
            });
        }
    }
}

void AddMovements(Sheet& sheet) {
    const Model* sword = Assets::Load<Model>("Models/Items/Sword").Get();
    for (const std::string& path : sheet.IsFiltered() ? sheet.Paths("Models/Figures") : std::vector<std::string>()) {
        const Model& model = *Assets::Load<Model>(path);
        // The filter chooses the figures, not the clips, so a figure that is asked for is shown in
        // each animation and labelled with the clip's name.
        for (const std::string& clip : assetStore->GetData().List("Animations")) {
            if (!Assets::Load<AnimationClip>(clip)) continue;
            sheet.Add(clip, [&](Canvas& canvas, const Rect& area) {
                for (float step = 0; step < 4; ++step) {
                    // Four moments of the clip from left to right: 0.1, 0.32, 0.54 and 0.76
                    // seconds. Dividing by the rig's scale cancels it, so figures of different
                    // scales are drawn with the same pixels per unit of the model.
                    DrawStanding(canvas, model, {55 + 95 * step, area.height - 20}, 75 / model.GetRig().scale, 130,
                                 PoseOf(clip, 0.1f + 0.22f * step), model.GetRig().sitting.bust > 0 ? sword : nullptr);
                }
            });
        }
    }
}

/// What a battle's camera sees of each template below a folder, at some shares of its duration.
void AddScenes(Sheet& sheet, std::string_view folder, float metres, std::initializer_list<double> moments) {
    Loop& loop = App::Current().GetLoop();
    Camera& camera = MakeBattleCamera(metres);
    camera.background = Rgb(0x2E4A48);
    for (const std::string& path : sheet.Paths(folder)) {
        SceneObject& shown = PutOnStage(path);
        const auto* particles = shown.GetComponent<ParticleSystem>();
        // Long or endless effects are cut to 2 seconds; a template without particles on its root
        // object counts as 1 second.
        double duration = particles ? std::min(particles->TotalDuration(), 2.0f) : 1;
        double passed = 0;
        for (double moment : moments) {
            // Moments are shares of the duration, and only the time since the last picture is run.
            // With 2 seconds, 0.04 and 0.12 run 0.08 and then 0.16 seconds. They should be given
            // in ascending order, because time can't go back.
            loop.Run(std::max(moment - std::exchange(passed, moment), 0.0) * duration);
            sheet.Add(path, [&](Canvas& canvas, const Rect& area) { camera.Draw(canvas, area); });
        }
        Destroy(&shown);
        loop.RunFrame(0.02);
    }
    Destroy(&camera.GetObject());
}

/// Each map as a player sees it at its entrance and, unless the picture is wide, at its open gate.
void AddLevels(Sheet& sheet) {
    Loop& loop = App::Current().GetLoop();
    LevelStage stage;
    for (const std::string& path : sheet.Paths("Levels")) {
        if (!MapAt(path)) continue;
        auto look = [&](float share) {
            // Gives the light that Build has started, and later the opening gate, a second to get
            // on before the picture is taken.
            loop.Run(1);
            sheet.Add(path, [&](Canvas& canvas, const Rect& area) { stage.LookAt(share).Draw(canvas, area); });
        };
        stage.Build(*MapAt(path));
        // Comes before OpenGate, so that the picture of the entrance is taken while the gate
        // hasn't been opened. Cells that are wider than high skip it.
        if (sheet.CellSize().width < sheet.CellSize().height) look(0);
        stage.OpenGate();
        look(1);
    }
    stage.TakeDown();
    loop.RunFrame(0.02);
}

/// The kit's examples, and those of the game's layouts that are asked for, in a window of the cell's size.
void AddKit(Sheet& sheet) {
    display->SetSize(sheet.CellSize());
    std::vector<std::string> paths = sheet.Paths("Kit");
    if (sheet.IsFiltered()) {
        for (const char* folder : {"UI", "Popups", "Panels"}) {
            std::ranges::copy(sheet.Paths(folder), std::back_inserter(paths));
        }
    }
    for (const std::string& path : paths) {
        SceneObject& screen = Screen::Create("Kit").GetObject();
        Instantiate(*Assets::Load<SceneObject>("Parts/Backdrop"), &screen);
        // Activated explicitly, so that a layout stored as inactive shows up too.
        Instantiate(*Assets::Load<SceneObject>(path), &screen).SetActive(true);
        App::Current().GetLoop().Run(1.6);
        sheet.AddWhole(*display->TakePicture());
        Destroy(&screen);
        App::Current().GetLoop().RunFrame(0.02);
    }
}

void AddIcons(Sheet& sheet) {
    for (const std::string& path : sheet.Paths("Atlas")) {
        Ref<IconPicture> icon = Assets::TryLoad<IconPicture>(path);
        if (!icon || icon->layers.empty()) continue;
        std::shared_ptr<Picture> picture = icon->Paint();
        // The top 24 pixels of the cell are left to the label.
        sheet.Add(path, [&](Canvas& canvas, const Rect&) { canvas.Image({14, 24, 128, 128}, *picture); });
    }
}

void AddPosters(Sheet& sheet) {
    for (const std::string& path : sheet.Paths("Atlas")) {
        Ref<Poster> poster = Assets::TryLoad<Poster>(path);
        if (!poster) continue;
        std::shared_ptr<Picture> picture = poster->Paint();
        sheet.Add(path, [&](Canvas& canvas, const Rect& cell) {
            glm::vec2 size(picture->Size().width, picture->Size().height);
            // Fits the poster below the label and keeps its proportions. In a cell of 640 by 340,
            // a poster of 1280 by 720 is limited by the height and becomes about 562 by 316.
            size *= std::min(cell.width / size.x, (cell.height - 24) / size.y);
            canvas.Image({0, 24, size.x, size.y}, *picture);
        });
    }
}

/// A new kind of sheet is a line here.
const struct {
    // Also the start of the file's name, so it has to be unique among the kinds.
    const char* name;
    PixelSize cell;
    // A plain function pointer, so a lambda in the table can't capture anything; folders and
    // moments are written inside it.
    void (*fill)(Sheet&);
} sheetKinds[]{
    {"figures", {800, 190}, AddFigures},
    {"portraits", {320, 400}, [](Sheet& sheet) { AddPortraits(sheet, "Models/Figures"); }},
    {"portrayals", {200, 200}, AddPortrayals},
    {"close-ups", {400, 460}, AddCloseUps},
    {"movements", {400, 160}, AddMovements},
    {"items", {200, 200}, [](Sheet& sheet) { AddPortraits(sheet, "Models/Items"); }},
    {"props", {200, 200}, [](Sheet& sheet) { AddPortraits(sheet, "Models/Props"); }},
    {"effects", {200, 200}, [](Sheet& sheet) { AddScenes(sheet, "Vfx", 4.5f, {0.04, 0.12, 0.28, 0.6}); }},
    {"icons", {160, 160}, AddIcons},
    {"posters", {640, 340}, AddPosters},
    {"kit", {532, 946}, AddKit},
    {"kit-narrow", {400, 900}, AddKit},
    {"kit-wide", {800, 450}, AddKit},
    {"loot", {260, 260}, [](Sheet& sheet) { AddScenes(sheet, "Loot", 5.5f, {0.3}); }},
    {"levels", {532, 946}, AddLevels},
    {"levels-wide", {800, 450}, AddLevels},
};

} // namespace

void WriteSheets(const std::filesystem::path& folder, const std::string& only) {
    std::filesystem::create_directories(folder);
    for (const auto& kind : sheetKinds) {
        // Each kind gets a fresh sheet, so its pictures are released before the next kind begins.
        // Pages from an earlier run aren't deleted, and a narrower filter can leave old ones in
        // the folder.
        Sheet sheet(kind.cell, only);
        kind.fill(sheet);
        sheet.Save(folder, kind.name);
    }
}

} // namespace yard
