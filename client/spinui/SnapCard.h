#pragma once

#include "client/spinui/SnapImage.h"
#include "schema/Forward.h"
#include "schema/enums/Spin.h"

#include <vector>

namespace engine {
class Label;
}

namespace k7n::Spin {

/// How much of a card is seen. Tags are the notes that characters have stuck on it; with a shadow it is ready
/// to be shared.
enum class SnapContentLayout : std::int32_t
{
    Default = 0,
    RemoveTag = 1,
    RemoveTagText = 2,
    Shadow = 3,
    RemoveTagShadow = 4
};

struct SpinSnapData
{
    engine::Shared<k7n::SpinSnapshotDetail> SpinSnapshotDetail; ///< None: an empty card.
    SnapContentLayout Layout = SnapContentLayout::Default;
};

/// One place for a note. It shows a big or a small one, in the colour of whoever wrote it.
class SpinStickyNoteContent : public engine::Component
{
    COMPONENT(SpinStickyNoteContent)

public:
    void SetInfo(StickyNoteId stickyNoteId);
    static engine::Color GetCharacterColor(CharacterId characterId);

private:
    struct CharacterGroupIconData
    {
        CharacterGroupCode characterGroupCode{};
        Ref<engine::Image> characterGroupImage;
        FIELDS(characterGroupCode, characterGroupImage)
    };
    using Emblems = std::vector<CharacterGroupIconData>;
    void Show(const MstSpinStickyNote& note, engine::Graphic& base, const Emblems& emblems,
              engine::Label& text);

    Inject<ITable> table;
    Ref<engine::Node> bigContent;
    Ref<engine::Graphic> bigBaseImage;
    Emblems bigCharacterGroupIconDatas;
    Ref<engine::Label> bigCommentText;
    Ref<engine::Node> smallContent;
    Ref<engine::Graphic> smallBaseImage;
    Emblems smallCharacterGroupIconDatas;
    Ref<engine::Label> smallCommentText;
};

/// A snapshot as a card: its picture, what is written on it, and the frame of its rarity and its stage.
class SpinSnapContent : public engine::Component
{
    COMPONENT(SpinSnapContent)

public:
    void SetInfo(SpinSnapData value);
    /// Shows more or less of the same card.
    void SetLayout(SnapContentLayout layout);
    void ShowDefaultContent();

private:
    enum class StickyNotePositionCode : std::int32_t
    {
        LeftTop = 1,
        RightTop = 2,
        LeftBottom = 3,
        RightBottom = 4
    };
    /// What belongs to one of the stages.
    struct SnapFrameData
    {
        k7n::SpinBaseCode SpinBaseCode{};
        Ref<engine::Node> FrameObject;
        FIELDS(SpinBaseCode, FrameObject)
    };
    struct SnapShadowMaterialData
    {
        k7n::SpinBaseCode SpinBaseCode{};
        std::vector<engine::Color> Materials; ///< The second is for notes that lie on another ground.
        FIELDS(SpinBaseCode, Materials)
    };
    struct SnapShadowStickyNoteData
    {
        StickyNotePositionCode PositionCode{};
        Ref<engine::Graphic> BigStickyNote;
        Ref<engine::Graphic> SmallStickyNote;
        FIELDS(PositionCode, BigStickyNote, SmallStickyNote)
    };
    using Frames = std::vector<SnapFrameData>;
    static void ShowFrames(const Frames& frames, bool isRarity, SpinBaseCode base);
    void ShowFrames(SnapshotRarityCode rarity, SpinBaseCode base);
    void SetShadow(SnapContentLayout layout);
    void ShowNoteShadow(const SnapShadowStickyNoteData& shadow, StickyNoteId note, SpinBaseCode base,
                        const std::vector<engine::Color>& materials);
    SpinBaseCode BaseOf(const MstSpinSnapshot& snapshot) const;

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;

    Ref<SpinSnapImageContent> spinSnapImageContent;
    Ref<engine::Label> commentText;
    Ref<engine::Label> captureDateText;
    Ref<engine::Node> captionObj; ///< The strip on which both are written.
    Ref<engine::Node> snapFrame_N;
    Frames snapFrame_R;
    Frames snapFrame_SR;
    Frames srOrnaments;
    std::vector<Ref<SpinStickyNoteContent>> stickyNotes;
    Ref<engine::Node> shadowObj;
    Ref<engine::Graphic> shadowBaseImage;
    Frames shadowSrOrnaments;
    std::vector<SnapShadowStickyNoteData> shadowStickyNotes;
    std::vector<SnapShadowMaterialData> snapShadowMaterials;
    SpinSnapData spinSnapData;
};

} // namespace k7n::Spin
