#include "client/frame/AssetNames.h"
#include "client/models/PuppetController.h"
#include "client/models/PuppetManager.h"
#include "client/models/PuppetPlacement.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <array>
#include <map>
#include <tuple>

namespace k7n::DebugMode {

namespace {

/// A sort of screens that show models.
struct Layout
{
    const char* caption;
    PuppetScene scene;
    bool isSideways = false;
};
constexpr Layout Layouts[] = {
    {"ストーリー", PuppetScene::Story},        {"ホーム", PuppetScene::Home},
    {"パズル", PuppetScene::Puzzle},           {"パズルのターミナル", PuppetScene::PuzzleTerminal},
    {"横向き", PuppetScene::Sideways, true},   {"ガチャ", PuppetScene::Gacha},
    {"誕生日", PuppetScene::Campaign_BirthDay}};
constexpr int MostModels = 3;

struct Placement
{
    engine::Vec2 position;
    int percent = 100;
};

std::string Written(const Placement& placement)
{
    const auto number = [](float value) { return std::to_string(static_cast<int>(value)); };
    const std::string hundredths = std::to_string(100 + placement.percent % 100).substr(1);
    return "Postion=\"" + number(placement.position.x) + " " + number(placement.position.y) + "\" Scale=\"" +
           std::to_string(placement.percent / 100) + "." + hundredths + "\"";
}

} // namespace

/// Finds the places and sizes of models on the game's screens. What is saved can be put into a scene file.
class DebugPuppetAdjustmentSceneView : public DebugScreen
{
    COMPONENT(DebugPuppetAdjustmentSceneView)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        ShowLayout();
    }

protected:
    void Build() override;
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

    Slot& At(int place) { return slots.at(static_cast<std::size_t>(place)); }
    Key KeyOf(int place) { return {layout->Value(), place, At(place).character->Value()}; }
    Placement Current(int place)
    {
        const Slot& slot = At(place);
        return {{static_cast<float>(slot.x->Value()), static_cast<float>(slot.y->Value())},
                slot.percent->Value()};
    }
    void ShowLayout();
    /// The saved place, or the one that such a layout begins with.
    Placement StartOf(int place);
    Task<> ShowModel(int place, CancellationToken token);
    void Place(int place);
    void Save(int place);
    Task<> PlayResultZoom();

    Inject<ITable> table;
    Ref<engine::Node> stage;
    Ref<MainButton> hideButton;
    std::vector<Ref<engine::Node>> controls;
    DebugChoice* layout = nullptr;
    DebugChoice* count = nullptr;
    std::array<Slot, MostModels> slots;
    std::map<Key, Placement> saved;
};
REGISTER_COMPONENT(DebugPuppetAdjustmentSceneView, DebugScreen, stage, hideButton, controls)

void DebugPuppetAdjustmentSceneView::Build()
{
    std::vector<std::string> captions;
    for (const Layout& entry : Layouts)
        captions.emplace_back(entry.caption);
    layout = &AddChoice("画面", captions);
    count = &AddChoice("モデル数", {"1", "2", "3"});
    std::vector<std::string> names;
    for (const MstCharacter& row : table->MstCharacterTable->All())
        names.push_back(row.CharacterNameJpn);
    for (int place = 0; place < MostModels; ++place) {
        Slot& slot = At(place);
        AddTitle("Model : " + std::to_string(place + 1));
        slot.character = &AddChoice("キャラクター", names);
        slot.x = &AddNumber("X", 0, 10);
        slot.y = &AddNumber("Y", 0, 10);
        slot.percent = &AddNumber("大きさ %", 100);
        slot.character->onValueChanged =
            Bind(this, [this, place] { ShowModel(place, At(place).source.Renew()).Forget(); });
        for (IncrementalInputField* field : {slot.x, slot.y, slot.percent})
            field->onValueChanged = Bind(this, [this, place] { Place(place); });
        AddButton("保存 " + std::to_string(place + 1), [this, place] { Save(place); });
    }
    AddTitle("リザルト");
    AddButton("ズームを再生", [this] { PlayResultZoom().Forget(); });
    layout->onValueChanged = count->onValueChanged = Bind(this, [this] { ShowLayout(); });
    hideButton->OnClick.Set(Bind(this, [this] {
        for (const auto& control : controls)
            control->SetActive(!control->IsActive());
    }));
}

std::string DebugPuppetAdjustmentSceneView::Status()
{
    std::string text;
    for (const auto& [key, placement] : saved) {
        const auto [ofLayout, place, character] = key;
        if (ofLayout == layout->Value())
            text += std::to_string(place + 1) + "番 CharacterId=" + std::to_string(character + 1) + " " +
                    Written(placement) + "\n";
    }
    return text.empty() ? "保存した配置はまだありません" : text;
}

void DebugPuppetAdjustmentSceneView::ShowLayout()
{
    for (int place = 0; place < MostModels; ++place)
        ShowModel(place, At(place).source.Renew()).Forget();
    Refresh();
}

Placement DebugPuppetAdjustmentSceneView::StartOf(int place)
{
    constexpr float Width = 1600;
    const auto found = saved.find(KeyOf(place));
    if (found != saved.end())
        return found->second;
    // They stand side by side around the middle.
    const float share = Width / static_cast<float>(count->Value() + 1);
    return {{share * static_cast<float>(place) - share * 0.5F * static_cast<float>(count->Value()), 0}};
}

Task<> DebugPuppetAdjustmentSceneView::ShowModel(int place, CancellationToken token)
{
    Slot& slot = At(place);
    if (slot.puppet)
        slot.puppet->GetNode().Destroy();
    const auto costumes = table->MstCostumeModelTable->FindByCharacterId(
        table->MstCharacterTable->All()[static_cast<std::size_t>(slot.character->Value())].CharacterId);
    if (place > count->Value() || !costumes.Any())
        co_return;
    const Placement start = StartOf(place);
    slot.x->SetValue(static_cast<int>(start.position.x));
    slot.y->SetValue(static_cast<int>(start.position.y));
    slot.percent->SetValue(start.percent);
    const Layout& shown = Layouts[static_cast<std::size_t>(layout->Value())];
    const Ref<DebugPuppetAdjustmentSceneView> self = this;
    PuppetController* made = co_await PuppetManager::Instance()->GeneratePuppetAsync(
        costumes.First().CostumeModelFileName, stage, start.position, shown.scene, shown.isSideways, true,
        engine::CancellationSource::Linked({token, DestroyToken()}).Token());
    if (!self || !made)
        co_return;
    slot.puppet = made;
    made->Fade(1, 0);
    Place(place);
}

void DebugPuppetAdjustmentSceneView::Place(int place)
{
    if (PuppetController* puppet = At(place).puppet.Get()) {
        const Placement wanted = Current(place);
        puppet->Move(wanted.position, 0);
        puppet->SetScale(static_cast<float>(wanted.percent) / 100, 0);
    }
}

/// All that is known of this place goes into one file.
void DebugPuppetAdjustmentSceneView::Save(int place)
{
    saved[KeyOf(place)] = Current(place);
    std::string text = "<PuppetCharacterPosAndScaleData>\n";
    for (const auto& [key, placement] : saved) {
        const auto [ofLayout, ofPlace, character] = key;
        if (ofLayout == layout->Value() && ofPlace == place)
            text += "    <posDataList CharacterId=\"" + std::to_string(character + 1) + "\" " +
                    Written(placement) + "/>\n";
    }
    const auto file =
        engine::Folders::Get().data / "debug" /
        ("placement-" + std::to_string(layout->Value() + 1) + "-" + std::to_string(place + 1) + ".xml");
    engine::WriteFile(file, text + "</PuppetCharacterPosAndScaleData>\n");
    Say(file.string());
}

/// As a won puzzle does it.
Task<> DebugPuppetAdjustmentSceneView::PlayResultZoom()
{
    constexpr float Start = 1.2F;
    constexpr float End = 1.05F;
    const Ref<PuppetController> puppet = At(0).puppet;
    if (!puppet)
        co_return;
    puppet->SetScale(Start, 0);
    co_await engine::DelayFrames(20, DestroyToken());
    if (puppet)
        puppet->SetScale(End, 0.5F);
}

} // namespace k7n::DebugMode
