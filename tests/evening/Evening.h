#pragma once

#include "tests/play/GameTest.h"

#include <optional>
#include <string>

namespace k7n {

/// A new player's first evening, from an empty folder on: everything is tapped, nothing is opened by code.
///
/// Each screen that is met leaves a picture, numbered in the order of the play. K7N_SIZE=1024x768 plays on
/// another screen.
class Evening : public GameTest
{
protected:
    Evening();

    /// Plays all chapters, or only the first ones.
    void Play(std::size_t chapters = 100);

    void Register();
    void ChoosePartner();
    void PlayPrologue();
    void ComeHome();
    void DrawFirstCards();
    void PlaySecondPuzzle();
    void EndTutorials();
    void PlayFreely();
    void PlayReel();
    void CollectRewards();
    void GrowCards();
    void ReadMainStory();
    void DrawMoreCards();
    void TakeATour();

    /// Lets the screen settle and takes its picture.
    void Look(const std::string& name, double seconds = 0.5);
    /// Reads the story in front to its end, choosing what comes first.
    void ReadStory();
    /// Plays the puzzle in front to its end: reads the lessons, lets the board play, and uses the skill.
    void PlayPuzzle();
    /// Page by page, with all that comes in between.
    void SeeResult();
    /// New ranks and whatever else comes before the control can be tapped.
    void SeeGifts(const std::string& scene, const std::string& control);
    /// Does what the guide asks for, until he has nothing more to say.
    void FollowGuide();
    void ExpectGuideBesideWhatSheShows();
    /// Taps beside everything, again and again, until the screen is in front.
    void GoOnTo(const std::string& scene);

    /// Taps the button, reads what newcomers are told there, and looks at the screen.
    void Visit(const std::string& button, const std::string& scene, Where where = Where::current());
    void ReadLessons();
    /// By the button in the upper left corner.
    void Back(const std::string& scene, Where where = Where::current());

private:
    /// Where hardly any screen has something to touch.
    static constexpr engine::Vec2 Beside{60, 450};

    std::optional<engine::Vec2> FindWayOn() const;

    int pictures = 0;
};

} // namespace k7n
