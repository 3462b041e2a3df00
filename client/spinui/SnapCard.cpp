/*
 * Fills a snapshot card from its detail and its master row, and shows as much of it as the layout
 * asks for. SpinSnapContent::SetInfo stores the data, sets picture, texts, frames and notes, and
 * ends in SetLayout, which can later be called alone because it works from the stored data. The
 * shadow repeats the card's ornaments and notes as flat coloured shapes, chosen by the same rarity
 * and stage. Each note place looks up its own row and shows its big or its small half.
 */
#include "client/spinui/SnapCard.h"

#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"

#include <algorithm>
#include <array>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinStickyNoteContent, engine::Component, bigContent, bigBaseImage,
                   bigCharacterGroupIconDatas, bigCommentText, smallContent, smallBaseImage,
                   smallCharacterGroupIconDatas, smallCommentText)
REGISTER_COMPONENT(SpinSnapContent, engine::Component, spinSnapImageContent, commentText, captureDateText,
                   captionObj, snapFrame_N, snapFrame_R, snapFrame_SR, srOrnaments, stickyNotes, shadowObj,
                   shadowBaseImage, shadowSrOrnaments, shadowStickyNotes, snapShadowMaterials)

namespace {

std::array<StickyNoteId, 4> NotesOf(const MstSpinSnapshot& snapshot)
{
    return {snapshot.StickyNoteId1, snapshot.StickyNoteId2, snapshot.StickyNoteId3, snapshot.StickyNoteId4};
}

// RemoveTagText hides the notes as well as the caption, so just these two layouts keep them.
bool HasTags(SnapContentLayout layout)
{
    return layout == SnapContentLayout::Default || layout == SnapContentLayout::Shadow;
}

} // namespace

// The notes

engine::Color SpinStickyNoteContent::GetCharacterColor(CharacterId characterId)
{
    static constexpr std::array<std::uint32_t, 21> Colors{
        0xD99191, 0xBED4A9, 0xFFE096, 0xFE8AC9, 0xD2A9F5, 0xFFC591, 0xB2CAF6,
        0xC5E6EB, 0xF4EEB4, 0xCDCCE0, 0x9FB0DF, 0xE29BDE, 0xF0A690, 0x9CC09C,
        0xEFA8BF, 0xF8CEB2, 0xB8A1DD, 0xB0E4C9, 0x89DFFE, 0xAFBBDE, 0xEFBEF9};
    // Ids count from 1: id 1 takes the first colour and id 21 the last. Id 0 wraps round to the
    // largest unsigned value, fails the range check like 22 does, and comes out white.
    const auto index = static_cast<std::uint32_t>(characterId) - 1;
    return engine::Color::FromRgb(index < Colors.size() ? Colors[index] : 0xFFFFFF);
}

void SpinStickyNoteContent::SetInfo(StickyNoteId stickyNoteId)
{
    // None is not looked up; the null row then switches both halves off, which also clears a place
    // that showed a note before.
    const MstSpinStickyNote* note = stickyNoteId == StickyNoteId::None
                                        ? nullptr
                                        : &table->MstSpinStickyNoteTable->FindByStickyNoteId(stickyNoteId);
    bigContent->SetActive(note && note->StickyNoteSizeCode == StickyNoteSizeCode::Big);
    smallContent->SetActive(note && note->StickyNoteSizeCode == StickyNoteSizeCode::Small);
    // A half is active only if there is a row, so the dereference below needs no check of its own.
    if (bigContent->IsActiveSelf())
        Show(*note, *bigBaseImage, bigCharacterGroupIconDatas, *bigCommentText);
    else if (smallContent->IsActiveSelf())
        Show(*note, *smallBaseImage, smallCharacterGroupIconDatas, *smallCommentText);
}

void SpinStickyNoteContent::Show(const MstSpinStickyNote& note, engine::Graphic& base, const Emblems& emblems,
                                 engine::Label& text)
{
    const engine::Color color = GetCharacterColor(note.CharacterId);
    // A writer without a row in the character table still gets colour and comment, but no emblem.
    const MstCharacter* writer = table->MstCharacterTable->TryFindByCharacterId(note.CharacterId);
    base.SetColor(color);
    for (const CharacterGroupIconData& emblem : emblems) {
        // Emblems are chosen by the writer's group, not by the character, so writers of one group
        // share an emblem and differ by colour.
        const bool isShown = writer && writer->CharacterGroupCode == emblem.characterGroupCode;
        emblem.characterGroupImage->GetNode().SetActive(isShown);
        if (isShown)
            emblem.characterGroupImage->SetColor(color);
    }
    text.SetText(note.Comment);
}

// The card

SpinBaseCode SpinSnapContent::BaseOf(const MstSpinSnapshot& snapshot) const
{
    return table->MstSpinSetTable->FindBySpinSetId(snapshot.SpinSetId).SpinBaseCode;
}

void SpinSnapContent::SetInfo(SpinSnapData value)
{
    // Stored first, because SetLayout and SetShadow read it again, now and on later changes of
    // layout.
    spinSnapData = std::move(value);
    const auto& detail = spinSnapData.SpinSnapshotDetail;
    if (!detail)
        return ShowDefaultContent();
    const MstSpinSnapshot& snapshot = table->MstSpinSnapshotTable->FindBySnapshotId(detail->SnapshotId);
    spinSnapImageContent->SetInfo(spinUtil->SnapshotDetailToSnapshotCreateData(*detail));
    commentText->SetText(snapshot.Comment);
    captureDateText->SetText(detail->GotDateTime.Format("yyyy.M.d"));
    ShowFrames(snapshot.SnapshotRarityCode, BaseOf(snapshot));
    const auto notes = NotesOf(snapshot);
    // A card may have fewer places than the row has notes: with two places, the first two notes
    // are shown and the others dropped.
    for (std::size_t i = 0; i < std::min(stickyNotes.size(), notes.size()); ++i)
        stickyNotes[i]->SetInfo(notes[i]);
    // Comes last and also brings back the caption, which ShowDefaultContent may have hidden when
    // this card was empty before.
    SetLayout(spinSnapData.Layout);
}

void SpinSnapContent::ShowDefaultContent()
{
    spinSnapImageContent->SetInfo({});
    captionObj->SetActive(false);
    // An empty card wears the common frame; the stage doesn't matter here, as the frames that
    // depend on it are all switched off.
    ShowFrames(SnapshotRarityCode::N, {});
    for (const auto& note : stickyNotes)
        note->SetInfo(StickyNoteId::None);
}

void SpinSnapContent::ShowFrames(const Frames& frames, bool isRarity, SpinBaseCode base)
{
    // Every entry is set, not just the matching one, so a reused card loses the frame of its
    // former stage. With isRarity false the whole list goes dark.
    for (const SnapFrameData& frame : frames)
        frame.FrameObject->SetActive(isRarity && frame.SpinBaseCode == base);
}

void SpinSnapContent::ShowFrames(SnapshotRarityCode rarity, SpinBaseCode base)
{
    snapFrame_N->SetActive(rarity == SnapshotRarityCode::N);
    ShowFrames(snapFrame_R, rarity == SnapshotRarityCode::R, base);
    ShowFrames(snapFrame_SR, rarity == SnapshotRarityCode::SR, base);
    ShowFrames(srOrnaments, rarity == SnapshotRarityCode::SR, base);
}

void SpinSnapContent::SetLayout(SnapContentLayout layout)
{
    captionObj->SetActive(layout != SnapContentLayout::RemoveTagText);
    // The note's node is switched, not its content, so going back to a layout with tags needs no
    // new SetInfo.
    for (const auto& note : stickyNotes)
        note->GetNode().SetActive(HasTags(layout));
    SetShadow(layout);
}

void SpinSnapContent::SetShadow(SnapContentLayout layout)
{
    const bool isShown = layout == SnapContentLayout::Shadow || layout == SnapContentLayout::RemoveTagShadow;
    shadowObj->SetActive(isShown);
    // An empty card has no row to take rarity or notes from, so the parts of its shadow stay as
    // they are.
    if (!isShown || !spinSnapData.SpinSnapshotDetail)
        return;
    const MstSpinSnapshot& snapshot =
        table->MstSpinSnapshotTable->FindBySnapshotId(spinSnapData.SpinSnapshotDetail->SnapshotId);
    const SpinBaseCode base = BaseOf(snapshot);
    // A stage without an entry borrows the first one. Both the list and the Materials of the
    // chosen entry must therefore hold at least one element.
    const auto own = std::ranges::find(snapShadowMaterials, base, &SnapShadowMaterialData::SpinBaseCode);
    const auto& materials = (own == snapShadowMaterials.end() ? snapShadowMaterials.front() : *own).Materials;
    shadowBaseImage->SetColor(materials.front());
    ShowFrames(shadowSrOrnaments, snapshot.SnapshotRarityCode == SnapshotRarityCode::SR, base);
    const auto notes = NotesOf(snapshot);
    // Places are visited even if the layout has no tags; they then get None in place of their
    // note, so that shadows of an earlier layout don't linger.
    for (std::size_t i = 0; i < std::min(shadowStickyNotes.size(), notes.size()); ++i)
        ShowNoteShadow(shadowStickyNotes[i], HasTags(layout) ? notes[i] : StickyNoteId::None, base,
                       materials);
}

void SpinSnapContent::ShowNoteShadow(const SnapShadowStickyNoteData& shadow, StickyNoteId note,
                                     SpinBaseCode base, const std::vector<engine::Color>& materials)
{
    const StickyNoteSizeCode size =
        note == StickyNoteId::None
            ? StickyNoteSizeCode{}
            : table->MstSpinStickyNoteTable->FindByStickyNoteId(note).StickyNoteSizeCode;
    const bool isLeft = shadow.PositionCode == StickyNotePositionCode::LeftTop ||
                        shadow.PositionCode == StickyNotePositionCode::LeftBottom;
    // With Materials {A, B}, a LeftTop note gets B on AmusementPark and A on other stages, while a
    // RightTop note gets A everywhere. With a single colour, front and back are the same.
    const engine::Color& material =
        base == SpinBaseCode::AmusementPark && isLeft ? materials.back() : materials.front();
    shadow.BigStickyNote->GetNode().SetActive(size == StickyNoteSizeCode::Big);
    shadow.SmallStickyNote->GetNode().SetActive(size == StickyNoteSizeCode::Small);
    shadow.BigStickyNote->SetColor(material);
    shadow.SmallStickyNote->SetColor(material);
}

} // namespace k7n::Spin
