/*
 * Lets the player choose the two characters at home, their clothes and the background, with one
 * tab for each place and one for the background. The choices live in the scene's data pack, which
 * model and view both read. A change is written there first; Apply then passes it to the home
 * setting screen below, if there is one, and calls OnChange. Unlike a plain list screen, the view
 * here calls the model directly and asks it for fresh lists whenever a tab is shown.
 */
#include "game/home/CharacterModelSettingScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Home.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "game/home/HomeSettingScene.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Player.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(CostumeSelectContent, LoopContent, costumeContent)
REGISTER_COMPONENT(CostumeSelectContentLoop, ContentLoopHorizontal<Own<CostumeData>>)
REGISTER_COMPONENT(BackgroundSelectContent, LoopContent, backgroundContent)
REGISTER_COMPONENT(CharacterBackgroundSettingContentsLoop, ContentLoopHorizontal<Own<BackgroundData>>)
REGISTER_COMPONENT(CharacterModelSettingSceneView, View, defaultCanvasFadeController, backBtn, toggleView,
                   charaIconContent, costumeSelectContentLoop, characterBackgroundSettingContentsLoop,
                   nameText)
REGISTER_COMPONENT(CharacterModelSettingSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Tabs 0 and 1 are also the indices of the two places in modelDic, so 1 - tab is the other place.
// This tab has no entry there and must be ruled out before modelDic or CharacterAt is asked.
constexpr int BackgroundTab = 2;

} // namespace

void CostumeSelectContent::Init(const Callbacks& funcList)
{
    costumeContent->InitClick({this, [this, tell = funcList.front()](CostumeData&) { tell(info); }});
}
void BackgroundSelectContent::Init(const Callbacks& funcList)
{
    backgroundContent->InitClick({this, [this, tell = funcList.front()](BackgroundData&) { tell(info); }});
}

// The model

void CharacterModelSettingSceneModel::Initialize()
{
    // Everything below counts on exactly two places. Ones that the opener didn't give are added
    // with zero ids.
    Pack().modelDic.resize(2);
}

void CharacterModelSettingSceneModel::AfterBind()
{
    const int tab = Pack().startToggleIndex;
    // A place that the player has left empty himself stays in front when he comes back.
    const bool isEmpty =
        !sceneDataPack->hasComeBack && tab != BackgroundTab && CharacterAt(tab) == CharacterId{};
    // If the wanted place is empty, the other one opens: tab 0 becomes 1 and tab 1 becomes 0.
    OnOpen(isEmpty ? 1 - tab : tab);
    StandBack(true);
    Model::AfterBind();
}

std::vector<Own<CostumeData>> CharacterModelSettingSceneModel::GetCostumeList(int place)
{
    const auto [character, worn] = Pack().modelDic.at(static_cast<std::size_t>(place));
    std::vector<Own<CostumeData>> costumes;
    for (const MstCostumeModel& row : table->MstCostumeModelTable->FindByCharacterId(character)) {
        // The table lists the character's whole wardrobe; clothes that the player doesn't own are
        // left out.
        if (!userData->UserCostumeModelTable->FindById(row.CostumeModelId))
            continue;
        auto costume = engine::New<CostumeModelData>(row.CostumeModelId);
        costume->isSelect = row.CostumeModelId == worn;
        costumes.push_back(std::move(costume));
    }
    return costumes;
}

std::vector<Own<BackgroundData>> CharacterModelSettingSceneModel::GetBackgroundList()
{
    std::vector<Own<BackgroundData>> backgrounds;
    for (const auto& info : userData->HomeBackgroundInfos) {
        auto background = engine::New<BackgroundData>(info->BackgroundId);
        background->isSelect = info->BackgroundId == Pack().backgroundId;
        backgrounds.push_back(std::move(background));
    }
    return backgrounds;
}

void CharacterModelSettingSceneModel::SetCostume(int place, CostumeModelId costume)
{
    auto& [character, worn] = Pack().modelDic.at(static_cast<std::size_t>(place));
    // The exchange stores the new costume and compares the old one in one step. Tapping what is
    // already worn therefore ends here, with no new model and no spoken line.
    if (std::exchange(worn, costume) == costume)
        return;
    Apply();
    if (auto* setting = dynamic_cast<HomeSettingScenePresenter*>(ScreenBelow().Get()))
        setting->SpeakOfCostume(character);
}

void CharacterModelSettingSceneModel::SetBackground(BackgroundId background)
{
    if (std::exchange(Pack().backgroundId, background) != background)
        Apply();
}

// Puts a character in a place and returns whether anything changed. On false neither Apply nor
// OnChange has run, so the caller has to redraw by itself.
bool CharacterModelSettingSceneModel::SetCharacter(int place, CharacterId character)
{
    auto& here = Pack().modelDic.at(static_cast<std::size_t>(place));
    auto& other = Pack().modelDic.at(static_cast<std::size_t>(1 - place));
    // Refuses the character who is already there, and also an emptying that would leave nobody in
    // either place.
    if (character == here.first || (character == CharacterId{} && other.first == CharacterId{}))
        return false;
    if (character == other.first) {
        // Choosing the one who stands in the other place trades places, clothes included: with {A,
        // B}, choosing B for place 0 gives {B, A}. Nobody can stand in both.
        std::swap(here, other);
    } else {
        const auto* setting = dynamic_cast<HomeSettingScenePresenter*>(ScreenBelow().Get());
        // A newcomer wears what the home setting screen has for them; without that screen the
        // costume is the zero id.
        here = {character, setting ? setting->CostumeOf(character) : CostumeModelId{}};
    }
    // Who is alone stands in the middle: that is the first place.
    if (Pack().modelDic.front().first == CharacterId{})
        std::ranges::reverse(Pack().modelDic);
    Apply();
    return true;
}

void CharacterModelSettingSceneModel::Apply()
{
    // The screen below gets the new state before OnChange is called here, and OnChange is called
    // even if that screen is another one.
    if (auto* setting = dynamic_cast<HomeSettingScenePresenter*>(ScreenBelow().Get()))
        setting->SetModel(Pack().modelDic, Pack().backgroundId);
    OnChange();
}

void CharacterModelSettingSceneModel::ShowCharacterSelectScene(int place)
{
    // Both characters go along with the index, so the next screen knows who is already placed and
    // where.
    sceneLoaderManager->OpenCharacterModelCharacterSettingScene(
        CharacterModelCharacterSettingSceneDataPack{.characterId = CharacterAt(place),
                                                    .index = place,
                                                    .characterList = {CharacterAt(0), CharacterAt(1)}});
}

/// Clothes are chosen while they are seen.
void CharacterModelSettingSceneModel::StandBack(bool value)
{
    if (auto* setting = dynamic_cast<HomeSettingScenePresenter*>(ScreenBelow().Get()))
        setting->StandBack(value);
}

void CharacterModelSettingSceneModel::ReturnScene()
{
    // Takes back the StandBack(true) of AfterBind. It reaches the home setting through
    // ScreenBelow, so it is done before this screen leaves.
    StandBack(false);
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void CharacterModelSettingSceneView::Initialize()
{
    for (std::size_t i = 0; i < toggleView.size(); ++i) {
        toggleView[i]->Onclick = Bind(this, [this, i](bool isOn) {
            const int index = static_cast<int>(i);
            if (!isOn)
                return;
            ShowTab(index);
            // An empty place has no clothes to offer, so its tab leads straight on to the choice
            // of a character.
            if (index != BackgroundTab && model->CharacterAt(index) == CharacterId{})
                model->ShowCharacterSelectScene(index);
        });
    }
    backBtn->OnClick.Set(Bind(this, [this] { model->ReturnScene(); }));
    // Tab() is read at the tap, so the one handler serves both places.
    charaIconContent->InitClick(Bind(this, [this](CharacterId) { model->ShowCharacterSelectScene(Tab()); }));
    costumeSelectContentLoop->Init({}, {Bind(this, [this](const Own<CostumeData>& costume) {
                                       // The cast holds because GetCostumeList fills this list,
                                       // and it makes CostumeModelData alone.
                                       model->SetCostume(Tab(),
                                                         static_cast<CostumeModelData&>(*costume).CostumeId);
                                   })});
    characterBackgroundSettingContentsLoop->Init({},
                                                 {Bind(this, [this](const Own<BackgroundData>& background) {
                                                     model->SetBackground(background->BackgroundId);
                                                 })});
}

void CharacterModelSettingSceneView::ShowTab(int index)
{
    // Stored first, because ShowName at the end reads the tab from there.
    Tab() = index;
    for (std::size_t i = 0; i < toggleView.size(); ++i)
        toggleView[i]->SetIsOn(static_cast<int>(i) == index);
    const bool isBackground = index == BackgroundTab;
    costumeSelectContentLoop->GetNode().SetActive(!isBackground);
    charaIconContent->GetNode().SetActive(!isBackground);
    characterBackgroundSettingContentsLoop->GetNode().SetActive(isBackground);
    if (isBackground) {
        // The lists are fetched anew each time, so the selection marks follow the data pack.
        characterBackgroundSettingContentsLoop->RefreshInfoList(model->GetBackgroundList());
    } else {
        charaIconContent->SetInfo(model->CharacterAt(index), CharaIconType::ModelChara);
        costumeSelectContentLoop->RefreshInfoList(model->GetCostumeList(index));
    }
    ShowName();
}

void CharacterModelSettingSceneView::ShowName()
{
    if (Tab() == BackgroundTab)
        return nameText->SetText(backgroundUtil->GetHomeBackgroundName(model->Pack().backgroundId, false));
    const auto [character, costume] = model->Pack().modelDic[static_cast<std::size_t>(Tab())];
    // An empty place shows a text of its own: number 10400011 for place 0 and 10400012 for place
    // 1.
    if (character == CharacterId{})
        return textUtil->SetLabelText(nameText, 10400011 + Tab());
    nameText->SetText(costumeUtil->GetCostumeName(costume, true));
}

void CharacterModelSettingSceneView::SelectCharacter(CharacterId character, int index)
{
    // After an emptying, whoever is left stands in place 0, so that tab is shown: {A, B} without A
    // becomes {B, none}, without B {A, none}. The tab is set before SetCharacter, whose OnChange
    // may already draw by it.
    Tab() = character == CharacterId{} ? 0 : index;
    // Nothing changed, so no OnChange came, but the tab may be another one now and has to be
    // drawn.
    if (!model->SetCharacter(index, character))
        Show();
}

} // namespace k7n::Home
