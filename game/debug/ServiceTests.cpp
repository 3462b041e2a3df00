/*
 * Builds debug screens that drive the game's services with values typed in or fixed here, so that
 * scenes, notices, logins and stored settings can be seen without their usual occasion. A screen
 * lays out its fields and buttons in Build, and the buttons' lambdas keep pointers to those fields
 * and read them when pressed. Status, where a screen has one, works out its text from the current
 * data. Some screens alter real state: stored lists and settings, the login time, or the player's
 * story table, which is swapped for a made-up one.
 */
#include "client/frame/LocalNotificationManager.h"
#include "client/frame/Settings.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Bonuses.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Stories.h"
#include "client/net/Endpoints.h"
#include "client/net/LoginRecord.h"
#include "client/net/WebRequest.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/InAppNotificationTable.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/master/Stories.h"
#include "schema/messages/Login.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <filesystem>
#include <memory>

/// Screens that try out services with made-up data.
namespace k7n::DebugMode {

/// Greetings of the day, notices, campaigns and celebrations without their occasion.
class TestSceneView : public DebugScreen
{
    COMPONENT(TestSceneView)

protected:
    void Build() override;

private:
    void AddLoginBonuses();
    void AddNotifications();
    void ScheduleNotifications();
    void AddCampaigns();
    void AddCards();

    Inject<IUserData> userData;
    Inject<ICharacterUtil> characterUtil;
    Inject<ICardCelebrations> celebrations;
    Inject<ILocalNotificationManager> notifications;
};
REGISTER_COMPONENT(TestSceneView, DebugScreen)

void TestSceneView::Build()
{
    AddLoginBonuses();
    AddNotifications();
    AddCampaigns();
    AddCards();
}

void TestSceneView::AddCampaigns()
{
    AddTitle("キャンペーン");
    // The lambdas copy the pointer and not the number, so an id typed later counts. The second one
    // is the button's condition.
    const auto* campaign = &AddNumber("CampaignId");
    AddButton(
        "キャンペーンを開く",
        [=, this] { sceneLoaderManager->OpenCampaignScene(campaign->As<CampaignId>()); },
        [=, this] { return table->MstCampaignTable->TryFindByCampaignId(campaign->As<CampaignId>()); });
    // An empty CharacterId means that nobody has a birthday, and the condition turns that case
    // away.
    AddButton(
        "誕生日キャンペーンを開く",
        [this] {
            constexpr CampaignId Birthdays{2};
            sceneLoaderManager->OpenCampaignBirthDayScene(characterUtil->CharacterBirthDayExists(), Birthdays,
                                                          false);
        },
        [this] { return characterUtil->CharacterBirthDayExists() != CharacterId{}; });
}

/// They show a card of the player's as it is now.
void TestSceneView::AddCards()
{
    AddTitle("カードの演出");
    const auto* card = &AddNumber("CharacterCardId");
    const auto isOwned = [=, this] {
        return static_cast<bool>(userData->UserCharacterCardTable->FindById(card->As<CharacterCardId>()));
    };
    AddButton(
        "特訓の演出", [=, this] { celebrations->OpenRevision(*popUpContainer, card->As<CharacterCardId>()); },
        isOwned);
    const auto* before = &AddChoiceOf<LimitBreakCount>("前の限界突破回数");
    AddButton(
        "限界突破の演出",
        [=, this] {
            celebrations->OpenLimitBreak(*popUpContainer, card->As<CharacterCardId>(),
                                         Chosen<LimitBreakCount>(*before));
        },
        isOwned);
}

void TestSceneView::AddLoginBonuses()
{
    AddTitle("ログインボーナス");
    const int thisYear = TimeManager::GetActualServerTime().Year();
    const auto* hasBirthday = &AddSwitch("キャラクターの誕生日", true);
    const auto* character = &AddCharacterChoice("キャラクター");
    const auto* year = &AddNumber("誕生日の年", thisYear);
    auto* received = &AddNumbers("受け取った日");
    received->SetFirstValues({1, 2, 3});
    const auto* hasUserBirthday = &AddSwitch("プレイヤーの誕生日");
    const auto* userYear = &AddNumber("プレイヤーの誕生日の年", thisYear);
    const auto* hasDaily = &AddSwitch("デイリー");
    const auto* daily = &AddNumber("LoginBonusDailyId");
    const auto* sequence = &AddNumber("デイリーの日数");
    const auto* hasTotal = &AddSwitch("累計");
    const auto* total = &AddNumber("LoginBonusTotalId");
    const auto* hasSpecial = &AddSwitch("スペシャル");
    auto* special = &AddNumbers("LoginBonusSpecialId");
    special->SetFirstValues({1, 1, 2});
    // The lambda copies the field pointers, because this method has long returned when the button
    // is pressed. The pack is new on each press, so a switch that is off leaves its part unset.
    AddButton("ログインボーナスを開く", [=, this] {
        const engine::List<std::uint32_t> days = received->As<std::uint32_t>();
        Home::LoginBonusSceneDataPack pack;
        if (hasBirthday->IsOn())
            pack.LoginBonusCharacterBirthdayResult = LoginBonusCharacterBirthdayResult{
                .CharacterId = ChosenCharacter(*character), .Year = year->Value(), .ReceivedSequences = days};
        if (hasUserBirthday->IsOn())
            pack.LoginBonusUserBirthdayResult = LoginBonusUserBirthdayResult{.Year = userYear->Value()};
        // The sequence is stored in eight bits, and 256 does not fit there. Outside 0 to 255 the
        // whole daily part is left out, even with its switch on.
        if (hasDaily->IsOn() && sequence->IsWithin(0, 255)) {
            pack.LoginBonusDailyId = daily->As<LoginBonusDailyId>();
            pack.LoginBonusDailySequence = sequence->As<std::uint8_t>();
        }
        if (hasTotal->IsOn())
            pack.LoginBonusTotalId = total->As<LoginBonusTotalId>();
        if (hasSpecial->IsOn()) {
            // The first values 1, 1 and 2 make three results, two of them for bonus 1, and each
            // carries the whole list of days.
            for (const int id : special->Values()) // The same one may come twice.
                pack.LoginBonusSpecialResultList.push_back(LoginBonusSpecialResult{
                    .LoginBonusSpecialId = static_cast<LoginBonusSpecialId>(id), .ReceivedSequences = days});
        }
        sceneLoaderManager->OpenLoginBonusScene(std::move(pack));
    });
}

void TestSceneView::AddNotifications()
{
    AddTitle("通知");
    AddButton("アプリ内の通知", [this] {
        // The numbers are appended to the table's own list, behind whatever still waits there, and
        // have to be in it before SendNotification is called.
        auto& waiting = userData->InAppNotificationTable->TestNotifications;
        waiting.insert(waiting.end(), {1, 2});
        userData->InAppNotificationTable->SendNotification();
    });
    AddButton("10秒後と15秒後の通知", [this] { ScheduleNotifications(); });
}

void TestSceneView::ScheduleNotifications()
{
    // Both times count from this single reading, so the two notifications are due exactly five
    // seconds apart.
    const engine::DateTime now = TimeManager::GetActualServerTime();
    // Has to come before the two new ones, which it would otherwise take away again.
    notifications->CancelScheduledNotifications();
    notifications->SetLocalNotification("K7N通知Test", "10秒経過", LocalNotificationType::Stamina,
                                        now + engine::TimeSpan::FromSeconds(10), false);
    notifications->SetLocalNotification("K7N通知Test", "15秒経過", LocalNotificationType::Birthday,
                                        now + engine::TimeSpan::FromSeconds(15), false);
    Say("通知を予約しました");
}

/// Any notice's page, and pages that their author is still writing.
class TestUILayoutSceneView : public DebugScreen
{
    COMPONENT(TestUILayoutSceneView)

protected:
    void Build() override
    {
        const auto* id = &AddNumber("NoticeId");
        AddButton("お知らせのページを開く", [=, this] {
            const MstNotice* notice = table->MstNoticeTable->TryFindByNoticeId(id->As<NoticeId>());
            if (!notice)
                return Say("ファイルの複合に失敗しました。");
            Open(std::string(notice->TitleName), std::string(notice->FileDesc));
        });
        const auto* file = &AddField("ファイル");
        AddButton("ファイルのページを開く", [=, this] {
            if (!std::filesystem::is_regular_file(file->Text()))
                return Say("ファイルがありません");
            // The file is read again on every press, so an author sees saved changes by pressing
            // once more. Its path serves as the title.
            Open(file->Text(), engine::ReadTextFile(file->Text()));
        });
    }

private:
    void Open(std::string title, std::string page)
    {
        // The preview takes the page before the title, the other way round from this method. Both
        // are strings, so the compiler would accept them swapped.
        sceneLoaderManager->OpenNewsPreview(NoticeId{}, std::move(page), std::move(title), {});
    }
};
REGISTER_COMPONENT(TestUILayoutSceneView, DebugScreen)

/// What becomes of a login that takes too long, or that is given up.
class WebRequestCheckSceneView : public DebugScreen
{
    COMPONENT(WebRequestCheckSceneView)

protected:
    void Build() override
    {
        // No token is given here, so apart from the timeout only the end of the screen can cut the
        // login short.
        AddButton("1秒でタイムアウト", [this] { Post({}).Forget(); });
        AddButton("すぐに取り消し", [this] {
            // Shared because the work outlives this lambda: CancelSoon keeps its own copy until it
            // has cancelled.
            const auto source = std::make_shared<engine::CancellationSource>();
            CancelSoon(source).Forget();
            Post(source->Token()).Forget();
        });
    }

private:
    // Static, and with its own share of the source, so that it can finish its wait after the
    // screen has gone. The wait is unscaled and does not depend on the speed of game time.
    static Task<> CancelSoon(std::shared_ptr<engine::CancellationSource> source)
    {
        constexpr int Soon = 10;
        co_await engine::DelayUnscaled(Soon);
        source->Cancel();
    }
    Task<> Post(CancellationToken token)
    {
        const auto call = engine::New<LoginAPI>(LoginInParam{}, nullptr);
        const Ref<WebRequestCheckSceneView> self = this;
        // Whichever comes first cancels: the caller's token or the destruction of the screen. The
        // linked source is a local of the coroutine, so it lasts through the wait.
        const auto both = engine::CancellationSource::Linked({token, DestroyToken()});
        const WebRequest::Headers headers{{"X-did", Util::Did()},
                                          {"X-uid", Util::Uid()},
                                          {"X-AppVersion", Util::Version()},
                                          {"X-FileVersion", std::to_string(Util::FileVer())},
                                          {"X-os", std::string(Util::Platform())},
                                          {"Content-Type", "application/x-msgpack"},
                                          {"Accept", "application/x-msgpack"},
                                          {"X-AuthHeader", Settings::Get().authorizationHeader}};
        // Lives until the coroutine ends, so the early returns below take the indicator away too.
        const LoadingIndicator indicator(*gameManager);
        const auto response =
            co_await WebRequest::Post(Util::Urls().API_URL + std::string(call->Name()), call->SetPostData(),
                                      headers, {.timeout = 1, .cancellationToken = both.Token()});
        // Picked by the numeric value of the status, so the order must stay that of
        // ResponseStatus.
        constexpr const char* Names[] = {"Success", "Abort", "Error"};
        if (!self)
            co_return;
        Say(Names[static_cast<std::size_t>(response.status)]);
        // The outcome is shown in any case, but without ProfileInfo the answer is not taken over
        // into the user data.
        if (!userData->ProfileInfo)
            co_return;
        // The server has begun a session, which the game joins, or may have.
        if (response.status == WebRequest::ResponseStatus::Success) {
            // ReadResponse has to come first: it fills outParam, from which the login time is
            // taken.
            call->ReadResponse(response.data);
            userData->LastLoginTime = call->outParam.LastLoginTime;
        } else {
            // A timeout or a cancellation only says that the game stopped waiting; the server may
            // have handled the login all the same.
            Say("サーバーに届いていれば、次の通信でタイトルに戻ります");
        }
    }

    Inject<IGameManager> gameManager;
    Inject<IUserData> userData;
};
REGISTER_COMPONENT(WebRequestCheckSceneView, DebugScreen)

/// Removes purchases from the list of those that the store has yet to settle: a button for each.
class TestRefundSceneView : public DebugScreen
{
    COMPONENT(TestRefundSceneView)

protected:
    void Build() override
    {
        // The buttons are made from the list as it is now. Each lambda keeps its own copy of the
        // id, because the loaded list is gone once the loop ends. Empty entries get no button.
        for (const engine::Text& id : Util::LoadList<engine::Text>(Key)) {
            if (!id.empty())
                AddButton(id, [this, id = std::string(id)] { Remove(id); });
        }
    }
    std::string Status() override
    {
        const auto count = Util::LoadList<engine::Text>(Key).size();
        return count == 0 ? "取引はありません" : std::to_string(count) + "件の取引があります";
    }

private:
    static constexpr std::string_view Key = "transaction_ids";

    // Loads the list afresh, as the buttons date from an earlier reading. Only the first match
    // goes: of a, b, a the button for a leaves b, a. If the id is no longer there, the list is
    // written back unchanged.
    void Remove(const std::string& id)
    {
        auto ids = Util::LoadList<engine::Text>(Key);
        if (const auto found =
                std::ranges::find(ids, id, [](const engine::Text& text) { return std::string(text); });
            found != ids.end())
            ids.erase(found);
        Util::SaveList(Key, ids);
        Util::Save();
        // The buttons were made in Build and still show the removed id, so the screen closes
        // instead of refreshing.
        Leave();
    }
};
REGISTER_COMPONENT(TestRefundSceneView, DebugScreen)

/// Forgets single settings of this device.
class DataDeleteSceneView : public DebugScreen
{
    COMPONENT(DataDeleteSceneView)

protected:
    void Build() override
    {
        // Kept in a member because Status reads it too, without a null check, so Build has to run
        // before Status.
        key = &AddField("キー", "shown_main_story");
        AddButton(
            "消す",
            [this] {
                Util::Delete(key->Text());
                Util::Save();
                Say("消しました : " + key->Text());
            },
            [this] { return Util::CheckPP(key->Text()); });
    }
    std::string Status() override
    {
        return key->Text() + (Util::CheckPP(key->Text()) ? "\n保存されています" : "\n保存されていません");
    }

private:
    const engine::InputField* key = nullptr;
};
REGISTER_COMPONENT(DataDeleteSceneView, DebugScreen)

/// The time by which the game goes, and what it makes of this day.
class DebugTimeMachineSceneView : public DebugScreen, public engine::IUpdate
{
    COMPONENT(DebugTimeMachineSceneView)

public:
    void Update() override
    {
        // Unscaled, so the clocks go on when game time stands still. Cutting off the fraction
        // gives one refresh a second: 12.98 becomes 12, while 13.01 becomes 13 and differs.
        const auto second = static_cast<std::int64_t>(engine::Loop::Get().UnscaledTime());
        // The exchange stores the new second and hands back the old one. As shownAt starts at -1,
        // the first frame refreshes too.
        if (std::exchange(shownAt, second) != second)
            Refresh();
    }

protected:
    void Build() override {}
    std::string Status() override
    {
        // Indexed by the value of GetEventStatus, so the order must match that enum, and a status
        // added there needs a name here.
        constexpr const char* Names[] = {"前", "予告", "開催", "集計", "発表", "終了"};
        const engine::DateTime server = TimeManager::GetActualServerTime();
        const CharacterId birthday = characterUtil->CharacterBirthDayExists();
        // The game's date is the server time less GameDay::Start. If that were four hours, 03:30
        // on the 2nd would still show the 1st.
        std::string text =
            "サーバーの時刻: " + server.Format("yyyy/MM/dd HH:mm:ss") +
            "\nこの端末の時刻: " + engine::DateTime::LocalNow().Format("yyyy/MM/dd HH:mm:ss") +
            "\nゲームの日付: " + (server - GameDay::Start).Format("yyyy/MM/dd") +
            "\n誕生日: " + (birthday == CharacterId{} ? std::string("－") : EnumText(birthday)) +
            "\n\n開催中のイベント";
        for (const MstEvent& event : table->MstEventTable->All()) {
            if (eventUtil->CheckValidEvent(event.EventId))
                text += "\n" + event.EventTitle + "  " +
                        Names[static_cast<std::size_t>(eventUtil->GetEventStatus(event.EventId))];
        }
        return text;
    }

private:
    Inject<ICharacterUtil> characterUtil;
    Inject<IEventUtil> eventUtil;
    std::int64_t shownAt = -1;
};
REGISTER_COMPONENT(DebugTimeMachineSceneView, DebugScreen)

/// Shows all stories that have opened since the first day, in a state where the player has read only the
/// first ones. Afterwards all is as it was.
class StoryUnlockTestSceneView : public DebugScreen
{
    COMPONENT(StoryUnlockTestSceneView)

protected:
    void Build() override
    {
        // Taken before the button can put another table in its place; OnDestroy gives it back from
        // here.
        real = userData->UserStoryTable;
        const auto* main = &AddSwitch("メイン", true);
        const auto* card = &AddSwitch("カード");
        const auto* character = &AddSwitch("キャラクター");
        const auto* event = &AddSwitch("イベント");
        AddButton("開く", [=, this] {
            // A new table for each press, so what an earlier press marked does not add up with
            // this one. Kinds whose switch is off get no entries at all.
            userData->UserStoryTable = engine::New<UserStoryTable>();
            // What the service has cached may stem from the table before, so this comes after the
            // swap and before the scene opens.
            storyUtil->ClearCache();
            UserStoryTable& stories = *userData->UserStoryTable;
            if (main->IsOn()) {
                // Only the first section in table order is marked as unlocked, read and favourite.
                // The other kinds below follow the same pattern with their own keys.
                const auto& first = table->MstMainStorySectionTable->All().First();
                stories.UpdateMainStoryInfos({MainStoryInfo{.MainStoryThreadNo = first.MainStoryThreadNo,
                                                            .MainStoryChapterNo = first.MainStoryChapterNo,
                                                            .MainStorySectionNo = first.MainStorySectionNo,
                                                            .IsUnlocked = true,
                                                            .HasRead = true,
                                                            .IsFavorite = true}});
            }
            if (card->IsOn()) {
                const auto& first = table->MstCharacterCardStorySectionTable->All().First();
                stories.UpdateCharacterCardStoryInfos(
                    {CharacterCardStoryInfo{.CharacterCardId = first.CharacterCardId,
                                            .CharacterCardStorySectionNo = first.CharacterCardStorySectionNo,
                                            .IsUnlocked = true,
                                            .HasRead = true,
                                            .IsFavorite = true}});
            }
            if (character->IsOn()) {
                const auto& first = table->MstCharacterStorySectionTable->All().First();
                stories.UpdateCharacterStoryInfos(
                    {CharacterStoryInfo{.CharacterId = first.CharacterId,
                                        .CharacterStoryChapterNo = first.CharacterStoryChapterNo,
                                        .CharacterStorySectionNo = first.CharacterStorySectionNo,
                                        .IsUnlocked = true,
                                        .HasRead = true,
                                        .IsFavorite = true}});
            }
            if (event->IsOn()) {
                const auto& first = table->MstEventStorySectionTable->All().First();
                stories.UpdateEventStoryInfos(
                    {EventStoryInfo{.EventId = first.EventId,
                                    .EventStorySectionNo = first.EventStorySectionNo,
                                    .IsUnlocked = true,
                                    .HasRead = true,
                                    .IsFavorite = true}});
            }
            sceneLoaderManager->OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default);
        });
    }
    void OnDestroy() override
    {
        // If Build never ran there is nothing to give back, and the assignment would leave the
        // user data without a story table.
        if (real)
            userData->UserStoryTable = real;
        DebugScreen::OnDestroy();
    }

private:
    Inject<IUserData> userData;
    Inject<IStoryUtil> storyUtil;
    Own<UserStoryTable> real;
};
REGISTER_COMPONENT(StoryUnlockTestSceneView, DebugScreen)

} // namespace k7n::DebugMode
