/*
 * Lists the player's favorite sections on one page for each story type. The model reads all four
 * lists once and gives each section its title; the view asks for a page when its toggle goes on.
 * The chosen page is kept in the scene's data pack, so that AfterBind can open the same one again.
 */
#include "game/storylists/StoryFavoriteSelectScene.h"

#include "client/frame/services/Stories.h"
#include "client/ui/SimpleToggle.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryFavoriteSelectSceneView, SectionSceneView, mainStoryToggle, cardStoryToggle,
                   eventStoryToggle, characterStoryToggle, label)
REGISTER_COMPONENT(StoryFavoriteSelectSceneLifeTimeScope, MVPLifetimeScope)

void StoryFavoriteSelectSceneModel::AfterBind()
{
    for (const auto type :
         {StoryTypeCode::Main, StoryTypeCode::Card, StoryTypeCode::Event, StoryTypeCode::Character}) {
        // A reference into the map, so the titles set below belong to the stored sections.
        Sections& sections = lists[type] = Reader().Favorites(type);
        for (const auto& section : sections) {
            const StoryIdentifier& id = section->section;
            section->title = storyUtil->GetStoryTitleName(id.Type, id.Thread, id.Chapter, id.Section);
            // Titles may hold line breaks; here each becomes a space, so that the title stays on
            // one line.
            std::ranges::replace(section->title, '\n', ' ');
        }
    }
    Model::AfterBind();
}

Sections StoryFavoriteSelectSceneModel::GetStoryList(StoryTypeCode type) const
{
    Sections shown;
    // Walks backwards to turn the order round, and filters at the time of asking. A section that
    // has lost its favorite flag since loading is left out when the page is next requested.
    if (const auto list = lists.find(type); list != lists.end())
        std::copy_if(list->second.rbegin(), list->second.rend(), std::back_inserter(shown),
                     [](const auto& section) { return section->isFavorite; });
    return shown;
}

void StoryFavoriteSelectSceneView::Initialize()
{
    SectionSceneView::Initialize();
    const auto bind = [this](const Ref<SimpleToggle>& toggle, StoryTypeCode type) {
        toggle->Onclick = Bind(this, [this, type](bool isOn) {
            if (isOn)
                SetScrollViewType(type);
        });
    };
    bind(mainStoryToggle, StoryTypeCode::Main);
    bind(cardStoryToggle, StoryTypeCode::Card);
    bind(eventStoryToggle, StoryTypeCode::Event);
    bind(characterStoryToggle, StoryTypeCode::Character);
}

void StoryFavoriteSelectSceneView::AfterBind()
{
    auto& pack = sceneDataPack->GetData<StoryFavoriteSelectSceneDataPack>();
    const std::pair<SimpleToggle*, StoryTypeCode> pages[] = {
        {mainStoryToggle, StoryTypeCode::Main},
        {cardStoryToggle, StoryTypeCode::Card},
        {eventStoryToggle, StoryTypeCode::Event},
        {characterStoryToggle, StoryTypeCode::Character}};
    for (const auto& [toggle, type] : pages)
        toggle->SetIsOn(type == pack.storyTypeCode);
    SetScrollViewType(pack.storyTypeCode);
    // The flag is read and cleared in one step, so a return from a story animates only the sides
    // once, and a later visit gets the full animation again.
    defaultCanvasFadeController->Show(std::exchange(pack.needShowUIAnimation, false) ? Sides : SidesAndCenter)
        .Forget();
}

void StoryFavoriteSelectSceneView::SetScrollViewType(StoryTypeCode type)
{
    sceneDataPack->GetData<StoryFavoriteSelectSceneDataPack>().storyTypeCode = type;
    Sections sections = GetStoryList(type);
    // Has to be asked before sections is moved away in the next line.
    label->GetNode().SetActive(sections.empty());
    RefreshScrollView(std::move(sections));
}

} // namespace k7n::Story
