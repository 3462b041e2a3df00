/*
 * Loads a character's models, one for each place, and lets them be dragged, change their
 * expression and speak. A new choice of character starts `Load` again with a fresh token, and the
 * models on stage are replaced only when a load has come through to its end. `puppets` is what
 * dragging and expressions work on, and it may be empty. `AddModel` has to run before the first
 * load, which reads both choices.
 */
#include "game/debug/PuppetScreen.h"

#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n::DebugMode {

COMPONENT_FIELDS(PuppetScreen, DebugScreen, stage, dragger)

void PuppetScreen::OnDestroy()
{
    audio->StopAllVoices();
    audio->GetLipSyncAnalyzerManager().CancelAll();
    DebugScreen::OnDestroy();
}

void PuppetScreen::Build()
{
    dragger->onBegan = Bind(this, [this](engine::Vec2) {
        // Brought back to the units that `MoveTo` takes. The distance always counts from the start
        // of the drag: from (460, 0), a distance of (20, 5) leads to (480, 5).
        if (!puppets.empty())
            dragStart = puppets.front()->GetLocalPos() / PuppetManager::Instance()->WorldFactor();
    });
    dragger->onMoved = Bind(this, [this](engine::Vec2 distance) {
        if (!puppets.empty())
            MoveTo(dragStart + distance);
    });
}

void PuppetScreen::AddModel()
{
    character = &AddCharacterChoice("キャラクター");
    character->onValueChanged = Bind(this, [this] {
        CharacterChanged();
        ShowModels();
    });
    expression = &AddChoice("表情", {});
    expression->onValueChanged = Bind(this, [this] {
        for (const auto& puppet : puppets)
            puppet->PlayExpression(expression->Text(), 0.35F);
    });
}

CharacterId PuppetScreen::Character() const
{
    return ChosenCharacter(*character);
}

void PuppetScreen::SetCharacter(CharacterId id)
{
    // The row's position in the table is used as the choice's value, so both must have the same
    // order. An unknown id changes nothing.
    const auto all = table->MstCharacterTable->All();
    const auto found = std::ranges::find(all, id, &MstCharacter::CharacterId);
    if (found != all.end())
        character->SetValue(static_cast<int>(std::ranges::distance(all.begin(), found)));
}

/// Those who were there before stay until the new ones have come.
Task<> PuppetScreen::Load(CancellationToken token)
{
    const auto costumes =
        table->MstCostumeModelTable->FindByCharacterIdAndCharacterCardId(Character(), CharacterCardId{});
    if (!costumes.Any())
        co_return;
    // Prefers the file ending in "_main" and otherwise takes the first row.
    const auto usual = std::ranges::find_if(costumes, [](const MstCostumeModel& row) {
        return std::string_view(row.CostumeModelFileName).ends_with("_main");
    });
    const std::string file((usual == costumes.end() ? costumes.First() : *usual).CostumeModelFileName);
    const Ref<PuppetScreen> self = this;
    std::vector<Ref<PuppetController>> next;
    for (const engine::Vec2 place : Places()) {
        if (PuppetController* made = co_await PuppetManager::Instance()->GeneratePuppetAsync(
                file, stage, place, PuppetScene::Home, false, true, DestroyToken()))
            next.emplace_back(made);
        // The screen may have closed during the wait, so no member may be touched before this
        // check.
        if (!self)
            co_return;
        if (token.IsCancellationRequested())
            break;
    }
    // After the swap `next` holds the former models. When cancelled there is no swap, and it holds
    // the new ones made so far. The loop below removes the right ones in either case.
    if (!token.IsCancellationRequested())
        std::swap(next, puppets);
    for (const auto& puppet : next) {
        if (puppet)
            puppet->GetNode().Destroy();
    }
    if (token.IsCancellationRequested() || puppets.empty())
        co_return;
    // Read before the options are replaced, so that the expression carries over to the next
    // character.
    const std::string face = expression->Text();
    expression->SetOptions(puppets.front()->GetExpressionList(), face.empty() ? "exp_normal01" : face);
    for (const auto& puppet : puppets) {
        puppet->Fade(1, 0);
        puppet->PlayExpression(expression->Text(), 0);
    }
    Arrived();
}

std::vector<std::string> PuppetScreen::VoiceSheetsOf(CharacterId id)
{
    // The order counts: `Speak` takes the first sheet that has the cue.
    return {Util::GetGeneralCharacterCueSheetName(id), Util::GetAnniversaryCharacterCueSheetName(id)};
}

std::vector<std::string> PuppetScreen::TestVoices()
{
    return {"sora_019",   "kohaku_038", "akane_008", "aoi_010",   "wakaba_011",
            "kohaku_017", "midori_002", "kaede_019", "akane_018", "kohaku_011"};
}

Task<engine::AudioPlayer*> PuppetScreen::Speak(std::vector<std::string> sheets, std::string cue,
                                               CancellationToken token)
{
    // Each sheet is loaded before it is tried. Cancelling also ends in null, so null doesn't prove
    // that the cue is missing.
    for (const std::string& sheet : sheets) {
        co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true, token);
        if (token.IsCancellationRequested())
            break;
        if (const auto player = audio->PlayVoice(sheet, cue, {}, true, token))
            co_return player.Get();
    }
    co_return nullptr;
}

} // namespace k7n::DebugMode
