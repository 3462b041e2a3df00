#pragma once

#include "engine/anim/Timeline.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <array>
#include <string>
#include <vector>

namespace k7n {

class ITextUtil;
enum class CharacterGroupCode : std::uint8_t;

namespace TimeLine {

using engine::Ref;
using engine::Task;

/// Moves a director in the fixed steps: from the start, or held there.
class TimeLineBase : public engine::Component, public engine::IFixedUpdate
{
    COMPONENT_BASE(TimeLineBase, engine::Component, _director, _timeLineDatas)

public:
    void FixedUpdate() override { FixedUpdateTimeLine(isPlay); }
    void FixedUpdateTimeLine(bool plays);
    bool IsDone() const { return _director->Time() >= _director->Duration(); }

protected:
    /// From now on the director moves by these steps alone.
    void TakeOver();
    /// Takes the timeline of this number, without moving it yet.
    void Select(std::size_t type);

    Ref<engine::Director> _director;
    std::vector<std::string> _timeLineDatas; ///< Names of timelines.
    bool isPlay = true;
};

enum class StaffDetailTimeLineAssetType
{
    Main
};

/// What moves in one of the two profiles that take turns.
struct StaffTrackAsset
{
    Ref<engine::Node> profileLine;
    Ref<engine::Node> name_En_Rect;
    Ref<engine::Label> name_En;
    Ref<engine::Node> slogan_Rect_Start;
    Ref<engine::Label> slogan_Text;
    Ref<engine::Image> slogan_Image_End;
    Ref<engine::Node> slogan_Rect_End;
    Ref<engine::CanvasGroup> header_Profile_AlphaController;
    Ref<engine::Node> header_Profile_Rect;
    Ref<engine::CanvasGroup> profile_AlphaController;
    FIELDS(profileLine, name_En_Rect, name_En, slogan_Rect_Start, slogan_Text, slogan_Image_End,
           slogan_Rect_End, header_Profile_AlphaController, header_Profile_Rect, profile_AlphaController)
};

/// Brings in the profile of a character.
class StaffDetailTimeLineController : public TimeLineBase
{
    COMPONENT(StaffDetailTimeLineController)

public:
    void SetUp();
    /// The slogan's box grows with the slogan.
    void LoadTimeLine(StaffDetailTimeLineAssetType type, const std::string& slogan, ITextUtil* textUtil);
    Task<> Play();
    /// Back to the first picture, as it stands on the profile screen or on the download screen.
    Task<> ResetTimeLine(bool isProfile);

private:
    void BindSlot(std::size_t slot, ITextUtil* textUtil);
    void SetClipParameter(engine::TimelineClip& clip) const;

    std::vector<StaffTrackAsset> staffDetailTrackAsset;
    Ref<engine::Image> characterImage;
    Ref<engine::Image> foundationGradient;
    Ref<engine::Image> foundationBase;
    Ref<engine::Node> foundationBaseRect;
    std::string slogan;
};

enum class TimeLineAssetType
{
    Start,
    In_3,
    In_4,
    Out
};

/// What moves in one entry of the character list.
struct StaffListTracks
{
    Ref<engine::Image> character;
    Ref<engine::CanvasGroup> group_1;
    Ref<engine::CanvasGroup> group_2;
    Ref<engine::Node> line;
    Ref<engine::Node> name_Jp;
    Ref<engine::Node> name_En;
};

/// The list whose pages are brought in.
class IStaffList : public engine::Object
{
public:
    virtual std::vector<StaffListTracks> Tracks() const = 0;
    virtual engine::CanvasGroup* ArrowGroup() const = 0;
    virtual engine::Label* AnnortionText() const = 0;
    virtual CharacterGroupCode CurrentGroup() const = 0;
};

/// Brings in a page of the character list, and fades it out once it has been seen.
class StaffListTimeLineController : public TimeLineBase
{
    COMPONENT(StaffListTimeLineController)

public:
    void SetUp(IStaffList* list);
    void LoadTimeLine(TimeLineAssetType type, CharacterGroupCode groupCode);
    Task<> Play();

private:
    Task<> FadeOutAtEnd();

    Ref<engine::CanvasGroup> fadeOutCurtain;
    Ref<IStaffList> characterListController;
    TimeLineAssetType current = TimeLineAssetType::Start;
    int plays = 0;
};

} // namespace TimeLine
} // namespace k7n
