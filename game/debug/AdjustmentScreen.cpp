/*
 * Lines up as many as three character models the way a chosen game screen would show them, by
 * typed numbers or by dragging, and writes the result as XML. The number fields are the working
 * state: loading and dragging write into them, Place applies them to a model and Save reads them.
 * A change of layout, model count or scene offset makes the models anew through ShowModel, which
 * starts from a saved placement or a default row. Build has to run first, because it makes the
 * fields and copies the shared offsets that OnDestroy puts back.
 */
#include "client/frame/AssetNames.h"
#include "client/frame/services/Puzzle.h"
#include "client/models/PuppetController.h"
#include "client/models/PuppetManager.h"
#include "client/models/PuppetPlacement.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/PuppetDragger.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <ranges>
#include <tuple>

namespace k7n::DebugMode {

namespace {

/// A sort of screens that show models.
struct Layout
{
    const char* caption;
    PuppetScene scene;
    const char* sceneName;
    bool isSideways = false;
};
// Build makes one caption per entry and Shown uses the chosen option as an index, so this order is
// also the order on the screen. The same option number is part of the keys of saved placements.
constexpr Layout Layouts[] = {{"ストーリー", PuppetScene::Story, "Story"},
                              {"ホーム", PuppetScene::Home, "Home"},
                              {"パズルとリザルト", PuppetScene::Puzzle, "Puzzle"},
                              {"パズルのターミナル", PuppetScene::PuzzleTerminal, "PuzzleTerminal"},
                              {"横向き", PuppetScene::Sideways, "Sideways", true},
                              {"ガチャ", PuppetScene::Gacha, "Gacha"},
                              {"プロフィール", PuppetScene::StaffData, "StaffData"},
                              {"誕生日", PuppetScene::Campaign_BirthDay, "Campaign_BirthDay"}};
// Sizes the slots and bounds the loops over places. The options of the model count run from 1 to
// this number, so they have to change together with it.
constexpr int MostModels = 3;

struct Placement
{
    engine::Vec2 position;
    // In hundredths of the scale, so 105 means 1.05. Place divides by 100 when it applies it.
    int percent = 100;
};

// Writes hundredths as a decimal with two digits, using whole numbers only. The sign is handled
// apart, since -7 / 100 is 0 and would lose it. Adding 100 to the remainder and dropping the first
// digit keeps a leading zero: 105 becomes 1 and 05, so 1.05, and -7 becomes -0.07.
std::string Hundredths(int value)
{
    const int size = std::abs(value);
    return (value < 0 ? "-" : "") + std::to_string(size / 100) + "." +
           std::to_string(100 + size % 100).substr(1);
}

// The attributes shared by the status text and the saved file. Coordinates are cut to whole
// numbers: x -533, y 0 and 100 percent give "-533 0" and "1.00".
std::string Written(const Placement& placement)
{
    const auto number = [](float value) { return std::to_string(static_cast<int>(value)); };
    return "Postion=\"" + number(placement.position.x) + " " + number(placement.position.y) + "\" Scale=\"" +
           Hundredths(placement.percent) + "\"";
}

} // namespace

/// Finds the places and sizes of models on the game's screens. What is saved can be put into the game's
/// files.
class DebugPuppetAdjustmentSceneView : public DebugScreen
{
    COMPONENT(DebugPuppetAdjustmentSceneView)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        // Reads the choices and fields that Build makes, so it can't come before them.
        ShowLayout();
    }

protected:
    void Build() override;
    void OnDestroy() override;
    std::string Status() override;

private:
    /// Layout, place and character.
    using Key = std::tuple<int, int, int>;
    struct Slot
    {
        DebugChoice* character = nullptr;
        IncrementalInputField* x = nullptr;
        IncrementalInputField* y = nullptr;
        IncrementalInputField* percent = nullptr;
        Ref<PuppetController> puppet;
        engine::CancellationSource source;
    };

    void AddOffsets();
    void AddSlot(int place);
    void AddResult();
    const Layout& Shown() const { return Layouts[static_cast<std::size_t>(layout->Value())]; }
    Slot& At(int place) { return slots.at(static_cast<std::size_t>(place)); }
    // Made of option numbers, not ids, so that a key can be compared with the choices directly. It
    // follows what is chosen now: the same place has another key after a change of layout or
    // character.
    Key KeyOf(int place) { return {layout->Value(), place, At(place).character->Value()}; }
    Placement Current(int place)
    {
        const Slot& slot = At(place);
        return {{static_cast<float>(slot.x->Value()), static_cast<float>(slot.y->Value())},
                slot.percent->Value()};
    }
    void ShowLayout();
    void ChangeOffsets();
    /// The saved place, or the one that such a layout begins with.
    Placement StartOf(int place);
    // Turns an option back into an id through the row at the same position, so the option has to
    // be a row number of the character table.
    CharacterId CharacterAt(int option) const
    {
        return table->MstCharacterTable->All()[static_cast<std::size_t>(option)].CharacterId;
    }
    std::string FileOf(CharacterId character) const;
    Task<> ShowModel(int place, CancellationToken token);
    void Place(int place);
    void BeginDrag(engine::Vec2 finger);
    void Drag(engine::Vec2 distance);
    void Save(int place);
    Task<> PlayResultZoom(float from, float to);

    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Ref<engine::Node> stage;
    Ref<PuppetDragger> dragger;
    DebugChoice* layout = nullptr;
    DebugChoice* count = nullptr;
    IncrementalInputField* sizeOffset = nullptr;
    IncrementalInputField* yOffset = nullptr;
    bool isShowingLayout = false;
    int dragged = 0;
    engine::Vec2 dragStart;
    std::array<Slot, MostModels> slots;
    // Lives in memory as long as the view. Saving the same layout, place and character again
    // replaces the entry.
    std::map<Key, Placement> saved;
    // The models of the whole game follow these. They are as before when the screen goes.
    Ref<PuppetSceneSizeOffsetData> sizes;
    Ref<PuppetSceneYOffsetData> heights;
    std::vector<PuppetSceneSizeOffsetData::SizeOffsetData> sizesBefore;
    std::vector<PuppetSceneYOffsetData::SizeOffsetData> heightsBefore;
};
REGISTER_COMPONENT(DebugPuppetAdjustmentSceneView, DebugScreen, stage, dragger)

void DebugPuppetAdjustmentSceneView::Build()
{
    const engine::Node& manager = PuppetManager::GetOrMake().GetNode();
    sizes = manager.Get<PuppetSceneSizeOffsetData>();
    heights = manager.Get<PuppetSceneYOffsetData>();
    // Copies, not references, and taken before the handlers that change the shared lists are
    // bound.
    sizesBefore = sizes->sizeOffsetDataList;
    heightsBefore = heights->sizeOffsetDataList;

    std::vector<std::string> captions;
    for (const Layout& entry : Layouts)
        captions.emplace_back(entry.caption);
    layout = &AddChoice("画面", captions);
    AddOffsets();
    AddTitle("モデル");
    count = &AddChoice("モデル数", {"1", "2", "3"});
    auto* everybody = &AddCharacterChoice("全員のキャラクター");
    // Sets only the choices; loading is left to the handler of each slot. Slots beyond the model
    // count are set too, so they have the character ready when the count rises.
    everybody->onValueChanged = Bind(this, [=, this] {
        for (const Slot& slot : slots)
            slot.character->SetValue(everybody->Value());
    });
    for (int place = 0; place < MostModels; ++place)
        AddSlot(place);
    AddResult();
    layout->onValueChanged = count->onValueChanged = Bind(this, &DebugPuppetAdjustmentSceneView::ShowLayout);
    dragger->onBegan = Bind(this, &DebugPuppetAdjustmentSceneView::BeginDrag);
    dragger->onMoved = Bind(this, &DebugPuppetAdjustmentSceneView::Drag);
}

void DebugPuppetAdjustmentSceneView::OnDestroy()
{
    if (sizes)
        sizes->sizeOffsetDataList = sizesBefore;
    if (heights)
        heights->sizeOffsetDataList = heightsBefore;
    DebugScreen::OnDestroy();
}

void DebugPuppetAdjustmentSceneView::AddOffsets()
{
    sizeOffset = &AddNumber("この画面での大きさ %", 100);
    yOffset = &AddNumber("この画面での高さ（1/100）", 0);
    sizeOffset->onValueChanged = yOffset->onValueChanged =
        Bind(this, &DebugPuppetAdjustmentSceneView::ChangeOffsets);
}

void DebugPuppetAdjustmentSceneView::AddSlot(int place)
{
    Slot& slot = At(place);
    AddTitle("Model : " + std::to_string(place + 1));
    slot.character = &AddCharacterChoice("キャラクター");
    slot.x = &AddNumber("X", 0, 10);
    slot.y = &AddNumber("Y", 0, 10);
    slot.percent = &AddNumber("大きさ %", 100);
    // Keeps the number of the place and looks up the slot when it runs. Each load takes a renewed
    // token from the slot's own source, so the places load independently of each other.
    slot.character->onValueChanged =
        Bind(this, [this, place] { ShowModel(place, At(place).source.Renew()).Forget(); });
    for (IncrementalInputField* field : {slot.x, slot.y, slot.percent})
        field->onValueChanged = Bind(this, [this, place] { Place(place); });
    AddButton("保存 " + std::to_string(place + 1), [this, place] { Save(place); });
}

/// A won puzzle brings its model closer, and lets it step back a little.
void DebugPuppetAdjustmentSceneView::AddResult()
{
    AddTitle("リザルトのズーム");
    const auto* from = &AddNumber("始まり %", 120);
    const auto* to = &AddNumber("終わり %", 105);
    AddButton("ズームを再生", [=, this] {
        PlayResultZoom(static_cast<float>(from->Value()) / 100, static_cast<float>(to->Value()) / 100)
            .Forget();
    });
    // The zoom scales the model without touching the fields, so applying them again brings back
    // the typed size.
    AddButton("パズルの大きさに戻す", [this] { Place(0); });
}

std::string DebugPuppetAdjustmentSceneView::Status()
{
    std::string text;
    for (const auto& [key, placement] : saved) {
        const auto [ofLayout, place, character] = key;
        // Placements of other layouts stay saved but are not listed. A filled circle marks the
        // character now chosen at that place, a hollow one any other.
        if (ofLayout == layout->Value())
            text += (character == At(place).character->Value() ? "● " : "○ ") + std::to_string(place + 1) +
                    "番 " +
                    table->MstCharacterTable->All()[static_cast<std::size_t>(character)].CharacterNameJpn +
                    "\n    " + Written(placement) + "\n";
    }
    return text.empty() ? "保存した配置はまだありません" : text;
}

// What is seen

void DebugPuppetAdjustmentSceneView::ShowLayout()
{
    // The layout choice already names the new scene here. Without the flag, filling in the size
    // could run ChangeOffsets, which would write the height still shown for the previous layout
    // into the new scene.
    isShowingLayout = true;
    // Rounded, because a product such as 104.9999 would otherwise be cut to 104.
    const auto hundredths = [](float value) { return static_cast<int>(std::lround(value * 100)); };
    sizeOffset->SetFirstValue(hundredths(sizes->GetSizeOffsetByPuppetScene(Shown().scene)));
    yOffset->SetFirstValue(hundredths(heights->GetYOffsetByPuppetScene(Shown().scene)));
    isShowingLayout = false;
    // Places beyond the model count are included, since ShowModel is also what removes their old
    // models.
    for (int place = 0; place < MostModels; ++place)
        ShowModel(place, At(place).source.Renew()).Forget();
    Refresh();
}

void DebugPuppetAdjustmentSceneView::ChangeOffsets()
{
    if (isShowingLayout)
        return;
    sizes->SetSizeOffsetData(Shown().scene, static_cast<float>(sizeOffset->Value()) / 100);
    heights->SetYOffsetData(Shown().scene, static_cast<float>(yOffset->Value()) / 100);
    // The models are made again from StartOf, so coordinates that were not saved go back to the
    // saved or default ones.
    for (int place = 0; place < MostModels; ++place)
        ShowModel(place, At(place).source.Renew()).Forget();
}

Placement DebugPuppetAdjustmentSceneView::StartOf(int place)
{
    constexpr float Width = 1600;
    const auto found = saved.find(KeyOf(place));
    if (found != saved.end())
        return found->second;
    // They stand side by side around the middle.
    const float share = Width / static_cast<float>(count->Value() + 1);
    // The option of the count is one less than the number of models. For three models it is 2: a
    // share is 1600 / 3 = 533.3 and the places are at -533.3, 0 and 533.3. For two, a share is 800
    // and they are at -400 and 400.
    return {{share * static_cast<float>(place) - share * 0.5F * static_cast<float>(count->Value()), 0}};
}

// The puzzle terminal has model names of its own; other layouts take the first costume found for
// the character. Without a costume the name is empty, and ShowModel then leaves the place without
// a model.
std::string DebugPuppetAdjustmentSceneView::FileOf(CharacterId character) const
{
    if (Shown().scene == PuppetScene::PuzzleTerminal)
        return puzzleMapUtil->GetTerminalPuppetName(character);
    const auto costumes = table->MstCostumeModelTable->FindByCharacterId(character);
    return costumes.Any() ? std::string(costumes.First().CostumeModelFileName) : std::string();
}

Task<> DebugPuppetAdjustmentSceneView::ShowModel(int place, CancellationToken token)
{
    Slot& slot = At(place);
    // Comes before the early return, so that a lower count or a character without a file empties
    // the place.
    if (slot.puppet)
        slot.puppet->GetNode().Destroy();
    const std::string file = FileOf(ChosenCharacter(*slot.character));
    // With two models the option is 1, so places 0 and 1 go on and place 2 stops here.
    if (place > count->Value() || file.empty())
        co_return;
    const Placement start = StartOf(place);
    slot.x->SetValue(static_cast<int>(start.position.x));
    slot.y->SetValue(static_cast<int>(start.position.y));
    slot.percent->SetValue(start.percent);
    // The view may be destroyed during the wait. This has to be checked before slot is used again,
    // because slot refers to a member of the view.
    const Ref<DebugPuppetAdjustmentSceneView> self = this;
    PuppetController* made = co_await PuppetManager::Instance()->GeneratePuppetAsync(
        file, stage, start.position, Shown().scene, Shown().isSideways, true,
        engine::CancellationSource::Linked({token, DestroyToken()}).Token());
    if (!self || !made)
        co_return;
    slot.puppet = made;
    made->Fade(1, 0);
    // Applies the scale, which the call above was not given, and any edits made to the fields
    // while the model was loading.
    Place(place);
    Refresh();
}

// Does nothing while the place has no model, so the fields can change at any time.
void DebugPuppetAdjustmentSceneView::Place(int place)
{
    if (PuppetController* puppet = At(place).puppet.Get()) {
        const Placement wanted = Current(place);
        puppet->Move(wanted.position, 0);
        puppet->SetScale(static_cast<float>(wanted.percent) / 100, 0);
    }
}

/// The model that stands closest to where the finger went down.
void DebugPuppetAdjustmentSceneView::BeginDrag(engine::Vec2 finger)
{
    // Only the horizontal distance counts, and a place without a model gets a huge one. With
    // models at -533, 0 and 533 and the finger at 300, the distances are 833, 300 and 233, so the
    // third is taken. Among equal distances the first place wins, also when no model is there.
    const auto distance = [&](int place) {
        return At(place).puppet ? std::abs(Current(place).position.x - finger.x) : 1e9F;
    };
    dragged = std::ranges::min(std::views::iota(0, MostModels), {}, distance);
    dragStart = Current(dragged).position;
}

void DebugPuppetAdjustmentSceneView::Drag(engine::Vec2 distance)
{
    // dragStart stays fixed during a drag, so the distance is the whole way since its beginning,
    // not the last step. Moving the model is left to the handlers of the fields, which call Place.
    const engine::Vec2 wanted = dragStart + distance;
    At(dragged).x->SetValue(static_cast<int>(std::lround(wanted.x)));
    At(dragged).y->SetValue(static_cast<int>(std::lround(wanted.y)));
}

/// All that is known of this place goes into one file, and the offsets of all screens into another.
void DebugPuppetAdjustmentSceneView::Save(int place)
{
    // Has to come before the loop, which writes the file from the saved entries alone. For the
    // first place of the Story layout that file is placement-Story-1.xml.
    saved[KeyOf(place)] = Current(place);
    std::string text = "<PuppetCharacterPosAndScaleData>\n";
    for (const auto& [key, placement] : saved) {
        const auto [ofLayout, ofPlace, character] = key;
        if (ofLayout == layout->Value() && ofPlace == place)
            text += "    <posDataList CharacterId=\"" +
                    std::to_string(static_cast<int>(CharacterAt(character))) + "\" " + Written(placement) +
                    "/>\n";
    }
    const auto folder = engine::Folders::Get().data / "debug";
    const std::string name =
        "placement-" + std::string(Shown().sceneName) + "-" + std::to_string(place + 1) + ".xml";
    engine::WriteFile(folder / name, text + "</PuppetCharacterPosAndScaleData>\n");

    text = "<PuppetSceneSizeOffsetData>\n";
    std::string heightText = "<PuppetSceneYOffsetData>\n";
    // Goes through all layouts, as offsets may have been changed on others than the one shown.
    for (const Layout& entry : Layouts) {
        const std::string scene = "    <sizeOffsetDataList PuppetScene=\"" + std::string(entry.sceneName);
        const auto written = [](float value) {
            return Hundredths(static_cast<int>(std::lround(value * 100)));
        };
        text +=
            scene + "\" SizeOffset=\"" + written(sizes->GetSizeOffsetByPuppetScene(entry.scene)) + "\"/>\n";
        heightText +=
            scene + "\" YOffset=\"" + written(heights->GetYOffsetByPuppetScene(entry.scene)) + "\"/>\n";
    }
    engine::WriteFile(folder / "offsets.xml",
                      text + "</PuppetSceneSizeOffsetData>\n" + heightText + "</PuppetSceneYOffsetData>\n");
    Say((folder / name).string());
}

Task<> DebugPuppetAdjustmentSceneView::PlayResultZoom(float from, float to)
{
    // Holds the model, not the slot, so a model that replaces it during the wait is not zoomed by
    // this run.
    const Ref<PuppetController> puppet = At(0).puppet;
    if (!puppet)
        co_return;
    puppet->SetScale(from, 0);
    // The first scale stands for 20 frames before the second one begins. With the numbers first
    // shown, that is 1.2 and then 1.05.
    co_await engine::DelayFrames(20, DestroyToken());
    if (puppet)
        puppet->SetScale(to, 0.5F);
}

} // namespace k7n::DebugMode
