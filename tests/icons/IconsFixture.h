/*
 * Sets up icon tests with stub services that give fixed answers, a few master rows and pictures
 * that load on command. The fixture's constructor registers the stubs, fills the tables, hands the
 * loader to the resource manager and opens an empty screen, in that order. A test then builds an
 * icon with MakeIcon, lets its pictures come with Arrive or Fail, and reads back what is seen
 * through Seen, Text and Picture.
 */
#pragma once

#include "client/assets/ResourceManager.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/cards/CardUtil.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "tests/gameui/UiFixture.h"
#include "tests/harness/NoServices.h"
#include "tests/user/UserTest.h"

namespace k7n {

/// Cards rise by a level with each hundred; the second event gives a bonus for card 1.
class StubCards : public CardUtil
{
public:
    std::uint32_t CalCardLv(CharacterCardId, std::uint32_t exp, LimitBreakCount) override
    {
        // Whole division: 0 to 99 is level 1 and 250 is level 3, whatever the card.
        return exp / 100 + 1;
    }
    std::uint8_t GetCardStoryLv(CharacterCardId) override { return 7; }
    RevisionRank GetCardRevisionMaxRank(CharacterCardId, LimitBreakCount) override
    {
        return RevisionRank::Three;
    }
    Params CalAllCardParam(CharacterCardId, std::uint32_t, RevisionRank, LimitBreakCount) override
    {
        return {1200, 3400, 5600};
    }
    Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId id, CombinationLevel) override
    {
        // Null means that the card has no combination; only card 1 has one.
        return id == CharacterCardId{1} ? engine::New<CombinationData>() : nullptr;
    }
    bool IsValidEventCard(CharacterCardId id, EventId event) override
    {
        // Derived from the bonus so that the two can't disagree: card 1 in event 2 has 30 and is
        // valid, any other pair has 0 and isn't.
        return CalcEventBonus(event, id) > 0;
    }
    // Asking about event 2 is enough while no other event gives a bonus.
    bool IsAnyValidEventCard(CharacterCardId id) override { return IsValidEventCard(id, EventId{2}); }
    std::uint32_t CalcEventBonus(EventId event, CharacterCardId id) override
    {
        return event == EventId{2} && id == CharacterCardId{1} ? 30 : 0;
    }
};

class ThreeEvents : public NoEvents
{
public:
    // The filters are ignored, and each call makes new objects, so changing one doesn't alter a
    // later answer.
    std::vector<Own<Event::EventData>> GetValidEventDataList(EventStartTimeType, bool,
                                                             EventEndTimeType) override
    {
        std::vector<Own<Event::EventData>> events;
        for (const std::uint32_t id : {1, 2, 3})
            events.emplace_back(engine::New<Event::EventData>())->EventId = EventId{id};
        return events;
    }
};

class Balloon : public IOverScenePopUp
{
public:
    // What was opened last. Closing resets it, so an empty title tells a test that nothing is
    // open.
    OverScenePopUpData data;
    void OpenOverScenePopUp(engine::Vec2, const OverScenePopUpData& value, engine::Node*) override
    {
        data = value;
    }
    void CloseOverScenePopUp() override { data = {}; }
};

/// Pictures that come when the test says so.
class SlowPictures : public ResourceLoader
{
public:
    SlowPictures() : ResourceLoader({typeid(engine::Sprite)}) {}

    Task<Own<engine::Object>> LoadAsync(ResourceType, std::string filename, bool, bool,
                                        CancellationToken) override
    {
        ++asked;
        // The first request for a name creates its source, and requests made before the picture
        // arrives take their task from the same one.
        return wanted[filename].GetTask();
    }
    // Direct loads yield nothing, so a picture can only come through LoadAsync.
    Own<engine::Object> LoadDirect(ResourceType, std::string_view) override { return {}; }

    int asked = 0;
    void Arrive(const std::string& filename)
    {
        auto picture = engine::New<engine::Sprite>();
        picture->name = filename;
        // A fresh source takes the place of the old one before that completes, so a request made
        // from then on waits for the next arrival. An arrival nobody has asked for yet is lost: it
        // completes a source that is thrown away at once.
        std::exchange(wanted[filename], {}).TrySetResult(std::move(picture));
    }
    void Fail(const std::string& filename)
    {
        // The load ends with a null sprite and not with an exception.
        std::exchange(wanted[filename], {}).TrySetResult(Own<engine::Sprite>());
    }

private:
    std::map<std::string, engine::CompletionSource<Own<engine::Object>>> wanted;
};

/// Icons of a few cards and items on an empty screen.
struct IconsTest : GameUiTest
{
    engine::Node* screen = nullptr;
    Balloon* balloon = nullptr;
    Own<SlowPictures> pictures = engine::New<SlowPictures>();

    IconsTest()
    {
        using engine::Lifetime;
        RegisterUserWithStubs(*services);
        services->Register<StubCards, ICardUtil>(Lifetime::Single);
        services->Register<ThreeEvents, IEventUtil>(Lifetime::Single);
        services->Register<NoItems, IItemUtil>(Lifetime::Single);
        // Registered under both types, so that the test, which resolves Balloon, reads the same
        // single object that the icons open through the interface.
        services->Register<Balloon, Balloon, IOverScenePopUp>(Lifetime::Single);
        services->Register<SceneLoaderManager>(Lifetime::Single);
        // The result isn't used; the call has the manager created before the screen opens.
        services->Resolve<SceneLoaderManager>();
        balloon = &services->Resolve<Balloon>();
        FillMaster();
        ResourceManager::Init();
        ResourceManager::AddLoaders({pictures});
        screen = OpenEmpty();
        // Tests compare the whole record of scenes, so it has to be empty once the first screen is
        // open.
        seen.clear();
    }

    // Cards 1 to 3 are SSR, SR and R; items 1 to 3 are R, SSR and UR. Item 2 belongs to event 2,
    // the one with a bonus for card 1.
    void FillMaster()
    {
        const auto card = [](std::uint32_t id, CardRarityCode rarity) {
            return MstCharacterCard{.CharacterCardId = CharacterCardId{id},
                                    .CardRarityCode = rarity,
                                    .CardAttributeCode = CardAttributeCode::Moon};
        };
        const auto item = [](std::uint32_t id, ItemRarityCode rarity) {
            return MstItem{.ItemId = ItemId{id},
                           .ItemName = "item " + std::to_string(id),
                           .ItemRarityCode = rarity,
                           .ItemFileName = "item_" + std::to_string(id)};
        };
        auto& master = services->Resolve<ITable>();
        Fill<MstCharacterCard>(
            master.MstCharacterCardTable,
            {card(1, CardRarityCode::SSR), card(2, CardRarityCode::SR), card(3, CardRarityCode::R)});
        Fill<MstItem>(master.MstItemTable, {item(1, ItemRarityCode::R), item(2, ItemRarityCode::SSR),
                                            item(3, ItemRarityCode::UR)});
        Fill<MstEventA>(master.MstEventATable, {{.EventId = EventId{2}, .EventItemId = ItemId{2}}});
    }
    void GiveCard(std::uint32_t id, CharacterCardInfo info)
    {
        // The id given here replaces any that the info carries, so callers fill in just the other
        // fields.
        info.CharacterCardId = CharacterCardId{id};
        services->Resolve<IUserData>().UserCharacterCardTable->UpdateInfos(std::move(info));
    }

    /// Those of the icon's parts that are seen, of the given ones.
    static std::string Seen(const engine::Component& icon, std::initializer_list<const char*> names)
    {
        std::string parts;
        for (const char* name : names) {
            const engine::Node* part = icon.GetNode().FindDeep(name);
            // A missing part counts as unseen, like an inactive one. Names keep the order asked
            // for, with a space between, as in "Picture Question".
            if (part && part->IsActive())
                parts += (parts.empty() ? "" : " ") + std::string(name);
        }
        return parts;
    }
    static std::string Text(const engine::Component& icon, const char* name)
    {
        const engine::Node* part = icon.GetNode().FindDeep(name);
        // A hidden or missing label gives the same empty string as one without text.
        return part && part->IsActive() ? part->Get<engine::Label>()->Text() : "";
    }
    static std::string Picture(const engine::Component& icon)
    {
        // Unlike Text, this needs the part, its image and a sprite to be there.
        return icon.GetNode().FindDeep("Picture")->Get<engine::Image>()->GetSprite()->name;
    }
    template <class T>
    T* MakeIcon(std::string_view templateName)
    {
        T* icon = Make<T>(screen, templateName);
        // Tests tap the icon by this name, whatever its template is called.
        icon->GetNode().SetName("Icon");
        // The icon has been through one frame of the loop before a test touches it.
        app.StepFrames(1);
        return icon;
    }
};

} // namespace k7n
