/*
 * Fills the label of a terminal, and a second label that keeps the former text. SetStaffInfo first
 * copies the present words onto the outgoing label, then builds new ones from the tables and shows
 * them at once. An event's logo is loaded afterwards and brought in by another Show. The words
 * member is shared by all these steps, so the copy has to be made before it is overwritten.
 */
#include "game/map/TerminalLabel.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapTerminalLabel, engine::Component, affiliationLabelText, affiliationColorUi,
                   nameArea, characterJpnNameText, characterEngNameText, niceCountArea, niceCountText,
                   totalHighScoreText, eventLogo)
REGISTER_COMPONENT(PuzzleMapTerminalLabelInfo, engine::Component, label, outgoing)

void PuzzleMapTerminalLabel::Show(const Words& words)
{
    // The empty words that WordsOf gives for an unknown character take this branch too, and then
    // there is no logo either.
    const bool isOfEvent = words.characterJpnName.empty();
    affiliationLabelText->SetText(words.affiliation);
    affiliationColorUi->SetColor(words.color);
    nameArea->SetActive(!isOfEvent);
    characterJpnNameText->SetText(words.characterJpnName);
    characterEngNameText->SetText(words.characterEngName);
    niceCountArea->SetActive(!isOfEvent);
    niceCountText->SetText(Util::GroupDigits(words.niceCount));
    totalHighScoreText->SetText(Util::GroupDigits(static_cast<std::int64_t>(words.totalHighScore)));
    // The node stays hidden until the sprite is there, so an event's first Show leaves the place
    // of the logo empty.
    eventLogo->GetNode().SetActive(isOfEvent && words.eventLogo);
    if (words.eventLogo)
        eventLogo->SetSprite(words.eventLogo);
}

void PuzzleMapTerminalLabelInfo::Equaling()
{
    outgoing->Show(words);
}

void PuzzleMapTerminalLabelInfo::SetStaffInfo(PuzzleMapId puzzleMapId, std::uint64_t score)
{
    Equaling();
    // Renewed for each call, even when the new map has no logo: ShowLogo checks its token after
    // the wait, and a late logo must not get into another terminal's words.
    const CancellationToken token = eventLogoCts.Renew();
    const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(puzzleMapId);
    if (map)
        words = WordsOf(*map);
    words.totalHighScore = score;
    label->Show(words);
    if (map && map->EventId != EventId{})
        ShowLogo(map->EventId, token).Forget();
}

PuzzleMapTerminalLabel::Words PuzzleMapTerminalLabelInfo::WordsOf(const MstPuzzleMap& map)
{
    if (map.EventId != EventId{}) {
        const auto event = eventUtil->GetValidEventData(map.EventId, EventStartTimeType::EventStart,
                                                        EventEndTimeType::EventEnd, true);
        return {.affiliation = textUtil->GetText(70250000), .color = event->accentColor};
    }
    const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(map.CharacterId);
    if (!character)
        return {};
    const auto record = userData->UserCharacterTable->FindById(map.CharacterId);
    // Each space of the English name becomes a line break, so a name of two words stands on two
    // lines. A character without a user record counts 0.
    return {.affiliation = characterUtil->GetCharacterAffiliation(character->CharacterGroupCode),
            .color = characterUtil->GetCharacterGroupColor(character->CharacterGroupCode),
            .characterJpnName = character->CharacterNameJpn,
            .characterEngName = Util::ReplaceAll(character->CharacterNameEng, " ", "\n"),
            .niceCount = record ? record->NiceCount : 0};
}

Task<> PuzzleMapTerminalLabelInfo::ShowLogo(EventId event, CancellationToken token)
{
    auto logo = co_await eventUtil->GetEventLogoSprite(event, token);
    // Words may belong to another terminal by now, so nothing is written after a cancellation.
    if (token.IsCancellationRequested() || !logo)
        co_return;
    words.eventLogo = std::move(logo);
    label->Show(words);
}

} // namespace k7n::PuzzleMap
