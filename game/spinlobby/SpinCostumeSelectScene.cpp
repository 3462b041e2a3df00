/*
 * Lets the player look through the team's characters and choose a costume for each. The model
 * builds a wardrobe for each character from the user data and hands them to the view through
 * OpenAction. The view keeps them, together with the index of the character in front, and reports
 * each costume it shows back through ChangeCostumeAction. The model only collects these until
 * FinishSelection, which sends them to the server, writes them into the user data, tells the
 * select scene and leaves. The figure is made asynchronously, and a newer choice makes an older
 * one void.
 */
#include "game/spinlobby/SpinCostumeSelectScene.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/services/Cards.h"
#include "client/models/SkeletalManager.h"
#include "client/net/Endpoints.h"
#include "client/spinsets/SpinCostume.h"
#include "client/ui/Curtains.h"
#include "client/ui/HistoryBackButton.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/ItemContent.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/anim/Tween.h"
#include "engine/core/Once.h"
#include "game/spinlobby/SpinSelectScene.h"
#include "game/spinlobby/SpinTeam.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"

#include <algorithm>
#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinCostumeSelectContent, LoopContent, costumeContent)
REGISTER_COMPONENT(SpinCostumeSelectContentLoop, BasicLoopList)
REGISTER_COMPONENT(SpinCostumeSelectSceneView, LobbyView, characterToggle, okBtn, returnBtn, leftBtn,
                   rightBtn, slideController, costumeSelectContentLoop, costumeNameText, skeletalParent,
                   lights)
REGISTER_COMPONENT(SpinCostumeSelectSceneLifeTimeScope, MVPLifetimeScope)

// The clothes

void Wardrobe::Select(const Costume& costume)
{
    // Every flag is written, so choosing one costume takes the mark from the others. It has to be
    // an entry of this wardrobe, or none stays marked.
    for (const Costume& other : characterCostume)
        other->isSelect = other == costume;
}

Wardrobe::Costume Wardrobe::Selected() const
{
    const auto selected =
        std::ranges::find_if(characterCostume, [](const Costume& costume) { return costume->isSelect; });
    return selected == characterCostume.end() ? Costume() : *selected;
}

void SpinCostumeSelectContent::Init(const Callbacks& funcList)
{
    // The list's own entry is passed on, not the argument of the click, because Wardrobe::Select
    // looks for that entry among its own. Only the first callback is used, so funcList must not be
    // empty.
    costumeContent->InitClick(Bind(this, [this, choose = funcList.front()](CostumeData&) { choose(info); }));
}

void SpinCostumeSelectContent::ShowData()
{
    costumeContent->SetInfo(info);
    costumeContent->SetFrame(true);
}

// The model

void SpinCostumeSelectSceneModel::AfterBind()
{
    const auto& pack = sceneDataPack->GetData<SpinCostumeSelectSceneDataPack>();
    std::vector<Wardrobe> cast;
    for (const CharacterId character : pack.CharacterIdList)
        cast.push_back(WardrobeOf(character));
    // A negative index turns into a huge one here, which Open then refuses by its range check.
    OpenAction(std::move(cast), static_cast<std::size_t>(pack.InitCharaIndex));
    Model::AfterBind();
}

Wardrobe SpinCostumeSelectSceneModel::WardrobeOf(CharacterId character) const
{
    Wardrobe wardrobe{.CharacterId = character};
    // The costume worn now gets the mark. If it isn't among the owned ones, no entry is marked and
    // Selected returns nothing.
    const CostumeMiniId worn = SpinCostumeOf(*userData, character);
    for (const auto& owned : userData->UserCostumeMiniTable->GetAllData()) {
        const MstCostumeMini* costume =
            table->MstCostumeMiniTable->TryFindByCostumeMiniId(owned->CostumeMiniId);
        // The user's table holds the costumes of all characters; those of others and those without
        // master data are passed over.
        if (!costume || costume->CharacterId != character)
            continue;
        auto& entry =
            wardrobe.characterCostume.emplace_back(engine::New<CostumeMiniData>(owned->CostumeMiniId));
        entry->isSelect = owned->CostumeMiniId == worn;
    }
    return wardrobe;
}

Task<> SpinCostumeSelectSceneModel::FinishSelection()
{
    // The choices also hold characters who were merely looked at, so they are compared with what
    // is worn. Changing a costume and changing it back sends nothing.
    const bool isChanged = std::ranges::any_of(costumeChangingDic, [this](const auto& choice) {
        return SpinCostumeOf(*userData, choice.first) != choice.second;
    });
    // Lives until the coroutine ends, also across the waiting, so a second tap on the button
    // meanwhile does nothing.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    if (isChanged) {
        // Touches are held back only for this block; the hold is gone before the scene is left.
        const TouchBlock::Hold hold;
        CostumeMiniSetInParam request{.CostumeMiniSettingLocationCode = CostumeMiniSettingLocationCode::Spin};
        for (const auto& [character, costume] : costumeChangingDic)
            request.CostumeMiniIds.push_back(costume);
        // On a failure the scene stays open and the choices are kept, so the player can press the
        // button again.
        if (!co_await apiManager->Send(engine::New<CostumeMiniSetAPI>(request), {}))
            co_return;
        // Its answer tells nothing of the characters.
        for (const auto& [character, costume] : costumeChangingDic) {
            if (const auto info = userData->UserCharacterTable->FindById(character))
                info->CostumeMiniSettings[CostumeMiniSettingLocationCode::Spin] = costume;
        }
    }
    // Comes after the user data is written, and also when nothing was changed.
    if (auto* select = sceneLoader->FindScreen<SpinSelectScenePresenter>())
        select->OnCloseCostumeSelect();
    co_await ReturnScene();
}

// The view

void SpinCostumeSelectSceneView::Initialize()
{
    // The place of rest is read before any slide has moved the node.
    initSkeletalPosition = skeletalParent->AnchoredPosition();
    okBtn->OnClick.Set(Bind(this, [this] { FinishSelectionAction(); }));
    returnBtn->InitClick(Bind(this, [this] { ReturnSceneAction(); }));
    const auto back = Bind(this, [this] { Step(-1, SwapDirection::Left); });
    const auto advance = Bind(this, [this] { Step(1, SwapDirection::Right); });
    leftBtn->OnClick.Set(back);
    rightBtn->OnClick.Set(advance);
    const auto swipe = [this](const Delegate<void()>& step) {
        return Bind(this, [step] {
            PlaySE(CommonSE::Select); // As the buttons do.
            step();
        });
    };
    slideController->Init(swipe(advance), swipe(back));
    // This is the single callback that SpinCostumeSelectContent::Init takes from the front of its
    // list.
    costumeSelectContentLoop->Init({}, {Bind(this, &SpinCostumeSelectSceneView::OnClickCostume)});
    SetBg();
}

void SpinCostumeSelectSceneView::AfterBind()
{
    LobbyView::AfterBind();
    defaultCanvasFadeController->Show().Forget();
}

void SpinCostumeSelectSceneView::Open(std::vector<Wardrobe> cast, std::size_t index)
{
    wardrobes = std::move(cast);
    for (std::size_t i = 0; i < characterToggle.size(); ++i) {
        CharaIconContent& icon = *characterToggle[i];
        // Icons beyond the size of the team are hidden and get no click.
        icon.GetNode().SetActive(i < wardrobes.size());
        if (i >= wardrobes.size())
            continue;
        icon.SetInfo(wardrobes[i].CharacterId, CharaIconType::MiniChara);
        icon.InitClick(Bind(this, [this, i](CharacterId) {
            // From the last icon to the first counts as a step forward, as with the arrows: with
            // five icons, going from 4 to 0 slides like Right, while going from 3 to 1 slides like
            // Left.
            const bool isRound = current + 1 == characterToggle.size() && i == 0;
            if (i != current)
                ShowCharacter(i, i > current || isRound ? SwapDirection::Right : SwapDirection::Left);
        }));
    }
    if (index < wardrobes.size())
        ShowCharacter(index, SwapDirection::None);
}

void SpinCostumeSelectSceneView::Step(int by, SwapDirection direction)
{
    const int count = static_cast<int>(wardrobes.size());
    // Adding count keeps the sum from going below zero: with five characters, one back from 0 is
    // (0 - 1 + 5) % 5 = 4, and one on from 4 is 10 % 5 = 0. With one character or none there is
    // nowhere to go.
    if (count > 1)
        ShowCharacter(static_cast<std::size_t>((static_cast<int>(current) + by + count) % count), direction);
}

void SpinCostumeSelectSceneView::ShowCharacter(std::size_t index, SwapDirection direction)
{
    // Set first, since ShowCostume takes the character from it.
    current = index;
    const Wardrobe& wardrobe = wardrobes[index];
    // Needs at least as many icons as there are wardrobes.
    for (std::size_t i = 0; i < wardrobes.size(); ++i) {
        characterToggle[i]->SetShowIsSelected(i == index);
        characterToggle[i]->SetShadow(i != index);
    }
    const engine::Color color = ColorUtil::GetCharacterColor(wardrobe.CharacterId);
    for (const auto& light : lights)
        light->SetColor(color.WithAlpha(light->GetColor().a));
    costumeSelectContentLoop->RefreshInfoList(wardrobe.characterCostume);
    // A character without a marked costume isn't reported to the model, so FinishSelection leaves
    // him out.
    if (const auto selected = wardrobe.Selected())
        ShowCostume(selected, direction);
}

void SpinCostumeSelectSceneView::OnClickCostume(const Wardrobe::Costume& costume)
{
    // The chosen costume is already on show; making its figure again would be for nothing.
    if (costume->isSelect)
        return;
    // The mark moves before the list is updated, so that the cells are drawn with the new choice.
    // The character stays the same, hence no slide.
    wardrobes[current].Select(costume);
    costumeSelectContentLoop->UpdateContentList();
    ShowCostume(costume, SwapDirection::None);
}

void SpinCostumeSelectSceneView::ShowCostume(const Wardrobe::Costume& costume, SwapDirection direction)
{
    // Reported on every showing, not just on a tap; this is how characters who were only looked at
    // come into the model's choices.
    ChangeCostumeAction(wardrobes[current].CharacterId, costume->CostumeId);
    costumeNameText->SetText(costumeUtil->GetCostumeMiniName(costume->CostumeId, true));
    SetSkeletal(costume->CostumeId, direction, preview.Renew()).Forget();
}

/// The newest choice counts. The one before stands there until it has come.
Task<> SpinCostumeSelectSceneView::SetSkeletal(CostumeMiniId costume, SwapDirection direction,
                                               CancellationToken token)
{
    SkeletalController* made = co_await SkeletalManager::GenerateCharacterSkeletal(
        *GetScene()->GetContainer(), costume, skeletalParent, {0, -250}, 0.12F, "UI", 21001, "Idle_Loop",
        true, token);
    // A newer choice has taken over. This figure goes, and the one on the stage is left to the
    // newer run.
    if (token.IsCancellationRequested()) {
        if (made)
            made->GetNode().Destroy();
        co_return;
    }
    if (skeletal)
        skeletal->GetNode().Destroy();
    skeletal = made;
    // A slide that is still under way would pull the node against the new one.
    engine::Tweens::Kill(skeletalParent.Get());
    // Right is -1, so the way is -30 and the node starts at 30 above its resting x; Left starts 30
    // below it, and None starts at rest. Starting from the stored position keeps broken-off slides
    // from adding up.
    const float way = MoveValue * static_cast<float>(direction);
    skeletalParent->SetAnchoredPosition(initSkeletalPosition - engine::Vec2{way, 0});
    engine::Tweens::Move(skeletalParent, initSkeletalPosition, FadeValue);
}

// Connecting

void SpinCostumeSelectScenePresenter::BindToView()
{
    using Model = SpinCostumeSelectSceneModel;
    view->ChangeCostumeAction = Bind(model, &Model::ChangeCostume);
    // Both actions start coroutines that nobody waits for, so the click returns at once.
    view->FinishSelectionAction = Bind(model, [model = model] { model->FinishSelection().Forget(); });
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::Spin
