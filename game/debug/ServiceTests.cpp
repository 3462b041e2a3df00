#include "client/frame/GameManager.h"
#include "client/frame/LocalNotificationManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/Settings.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Bonuses.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Stories.h"
#include "client/net/Endpoints.h"
#include "client/net/LoginRecord.h"
#include "client/net/WebRequest.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/InAppNotificationTable.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/io/Files.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/master/Stories.h"
#include "schema/messages/Login.h"
#include "schema/messages/Stories.h"

#include <array>
#include <cmath>
#include <filesystem>

/// Screens that try out services with made-up data.
namespace k7n::DebugMode {

/// Greetings of the day, notices and campaigns without their day.
class TestSceneView : public DebugScreen
{
    COMPONENT(TestSceneView)

protected:
    void Build() override;

private:
    void AddLoginBonuses();
    void AddNotifications();
    void ScheduleNotifications();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICharacterUtil> characterUtil;
    Inject<ILocalNotificationManager> notifications;
    Inject<SceneLoaderManager> sceneLoaderManager;
};
REGISTER_COMPONENT(TestSceneView, DebugScreen)

void TestSceneView::Build()
{
    AddLoginBonuses();
    AddNotifications();
    AddTitle("プロフィール");
    const auto* character = &AddNumber("CharacterId", 1);
    AddButton("プロフィールを開く", [=, this] {
        if (table->MstCharacterTable->TryFindByCharacterId(character->As<CharacterId>()))
            sceneLoaderManager->OpenStaffDataProfileSceme(character->As<CharacterId>(),
                                                          StaffData::StaffDataProfileOpenType::Default);
    });
    AddTitle("キャンペーン");
    const auto* campaign = &AddNumber("CampaignId");
    AddButton("キャンペーンを開く",
              [=, this] { sceneLoaderManager->OpenCampaignScene(campaign->As<CampaignId>()); });
    AddButton("誕生日キャンペーンを開く", [this] {
        constexpr CampaignId Birthdays{2};
        const CharacterId character = characterUtil->CharacterBirthDayExists();
        if (character == CharacterId{})
            Say("今日はだれの誕生日でもありません");
        else
            sceneLoaderManager->OpenCampaignBirthDayScene(character, Birthdays, false);
    });
}

void TestSceneView::AddLoginBonuses()
{
    AddTitle("ログインボーナス");
    const int year = TimeManager::GetActualServerTime().Year();
    const auto* hasBirthday = &AddSwitch("キャラクターの誕生日", true);
    const auto* character = &AddNumber("CharacterId");
    const auto* received = &AddField("受け取った日", "1,2,3");
    const auto* hasUserBirthday = &AddSwitch("プレイヤーの誕生日");
    const auto* hasDaily = &AddSwitch("デイリー");
    const auto* daily = &AddNumber("LoginBonusDailyId");
    const auto* sequence = &AddNumber("日数");
    const auto* hasTotal = &AddSwitch("累計");
    const auto* total = &AddNumber("LoginBonusTotalId");
    const auto* hasSpecial = &AddSwitch("スペシャル");
    const auto* special = &AddNumbers("LoginBonusSpecialId");
    AddButton("ログインボーナスを開く", [=, this] {
        engine::List<std::uint32_t> days = std::vector<std::uint32_t>();
        for (const int day : NumbersIn(received->Text()))
            days.push_back(static_cast<std::uint32_t>(day));
        Home::LoginBonusSceneDataPack pack;
        if (hasBirthday->IsOn())
            pack.LoginBonusCharacterBirthdayResult = LoginBonusCharacterBirthdayResult{
                .CharacterId = character->As<CharacterId>(), .Year = year, .ReceivedSequences = days};
        if (hasUserBirthday->IsOn())
            pack.LoginBonusUserBirthdayResult = LoginBonusUserBirthdayResult{.Year = year};
        if (hasDaily->IsOn()) {
            pack.LoginBonusDailyId = daily->As<LoginBonusDailyId>();
            pack.LoginBonusDailySequence = sequence->As<std::uint8_t>();
        }
        if (hasTotal->IsOn())
            pack.LoginBonusTotalId = total->As<LoginBonusTotalId>();
        for (const auto id :
             hasSpecial->IsOn() ? special->As<LoginBonusSpecialId>() : std::vector<LoginBonusSpecialId>())
            pack.LoginBonusSpecialResultList.push_back(
                LoginBonusSpecialResult{.LoginBonusSpecialId = id, .ReceivedSequences = days});
        sceneLoaderManager->OpenLoginBonusScene(std::move(pack));
    });
}

void TestSceneView::AddNotifications()
{
    AddTitle("通知");
    AddButton("アプリ内の通知", [this] {
        userData->InAppNotificationTable->TestNotifications = {1, 2};
        userData->InAppNotificationTable->SendNotification();
    });
    AddButton("10秒後と15秒後の通知", [this] { ScheduleNotifications(); });
}

void TestSceneView::ScheduleNotifications()
{
    const engine::DateTime now = TimeManager::GetActualServerTime();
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
                return Say("mst_noticeにデータがありません");
            Open(std::string(notice->TitleName), std::string(notice->FileDesc));
        });
        const auto* file = &AddField("ファイル");
        AddButton("ファイルのページを開く", [=, this] {
            if (!std::filesystem::is_regular_file(file->Text()))
                return Say("ファイルがありません");
            Open(file->Text(), engine::ReadTextFile(file->Text()));
        });
    }

private:
    void Open(std::string title, std::string page)
    {
        sceneLoaderManager->OpenNewsPreview(NoticeId{}, std::move(page), std::move(title), {});
    }

    Inject<ITable> table;
    Inject<SceneLoaderManager> sceneLoaderManager;
};
REGISTER_COMPONENT(TestUILayoutSceneView, DebugScreen)

/// What becomes of a request that takes too long, or that is given up.
class WebRequestCheckSceneView : public DebugScreen
{
    COMPONENT(WebRequestCheckSceneView)

protected:
    void Build() override
    {
        AddButton("1秒でタイムアウト", [this] { Post(false).Forget(); });
        AddButton("すぐに取り消し", [this] { Post(true).Forget(); });
    }

private:
    static Task<> CancelSoon(std::shared_ptr<engine::CancellationSource> source)
    {
        constexpr int Soon = 10;
        co_await engine::DelayUnscaled(Soon);
        source->Cancel();
    }
    Task<> Post(bool isCancelled)
    {
        const auto call = engine::New<LoginAPI>(LoginInParam{}, nullptr);
        const CancellationToken closed = DestroyToken();
        const auto source = std::make_shared<engine::CancellationSource>();
        const auto link = closed.Register([source] { source->Cancel(); });
        const Ref<DebugScreen> self = this;
        const WebRequest::Headers headers{{"Content-Type", "application/x-msgpack"},
                                          {"Accept", "application/x-msgpack"},
                                          {"X-AuthHeader", Settings::Get().authorizationHeader},
                                          {"X-did", Util::Did()},
                                          {"X-uid", Util::Uid()}};
        if (isCancelled)
            CancelSoon(source).Forget();
        const auto response = co_await WebRequest::Post(
            Settings::Get().production.api + std::string(call->Name()), call->SetPostData(), headers,
            {.timeout = 1, .internalProcessError = false, .cancellationToken = source->Token()});
        constexpr const char* Names[] = {"Success", "Abort", "Error"};
        if (self)
            Say(Names[static_cast<std::size_t>(response.status)]);
    }
};
REGISTER_COMPONENT(WebRequestCheckSceneView, DebugScreen)

/// Ends the program in all ways, and shows what is known of earlier ends.
class CrashReportSceneView : public DebugScreen
{
    COMPONENT(CrashReportSceneView)

protected:
    void Build() override
    {
        const auto* kind =
            &AddChoice("種類", {"AccessViolation", "FatalError", "Abort", "PureVirtualFunction"});
        AddButton("クラッシュさせる", [=, this] {
            Ask("アプリが終了します。よろしいですか？", [kind] {
                engine::Phone::Get().diagnostics->ForceCrash(
                    static_cast<engine::Diagnostics::Crash>(kind->Value()));
            });
        });
        AddButton("レポートを削除", [this] {
            engine::Phone::Get().diagnostics->RemoveCrashReports();
            Say("削除しました");
        });
    }
    std::string Status() override
    {
        std::string text;
        for (const auto& report : engine::Phone::Get().diagnostics->CrashReports())
            text = report.time.Format("yyyy/MM/dd HH:mm:ss") + "\n" + report.text + "\n\n" + text;
        return text.empty() ? "レポートはありません" : text;
    }
};
REGISTER_COMPONENT(CrashReportSceneView, DebugScreen)

/// How the device is turned. A dot moves with it, away from the place where it began.
class GyroCheckSceneView : public DebugScreen, public engine::IUpdate
{
    COMPONENT(GyroCheckSceneView)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        start = engine::Phone::Get().diagnostics->Attitude();
    }
    void Update() override
    {
        constexpr float UnitsPerDegree = 10;
        const auto now = engine::Phone::Get().diagnostics->Attitude();
        const auto turned = [&](std::size_t axis) { // The short way round.
            return std::remainder(now[axis] - start[axis], 360.0F) * UnitsPerDegree;
        };
        dot->SetAnchoredPosition({turned(0), turned(1)});
        Refresh();
    }

protected:
    void Build() override
    {
        AddButton("ここを中心にする", [this] { start = engine::Phone::Get().diagnostics->Attitude(); });
    }
    std::string Status() override
    {
        std::string text;
        for (const float angle : engine::Phone::Get().diagnostics->Attitude())
            text += Decimal(static_cast<double>(angle)) + "  ";
        return text;
    }

private:
    Ref<engine::Node> dot;
    std::array<float, 3> start{};
};
REGISTER_COMPONENT(GyroCheckSceneView, DebugScreen, dot)

/// Removes purchases from the list of those that the store has yet to settle.
class TestRefundSceneView : public DebugScreen
{
    COMPONENT(TestRefundSceneView)

protected:
    void Build() override
    {
        const auto* id = &AddField("取引ID");
        AddButton("リストから消す", [=, this] {
            auto ids = Util::LoadList<engine::Text>(Key);
            const auto found = std::ranges::find(ids, id->Text(),
                                                 [](const engine::Text& text) { return std::string(text); });
            if (found == ids.end())
                return Say("その取引はありません");
            ids.erase(found);
            Util::SaveList(Key, ids);
            Util::Save();
            Say("消しました");
        });
    }
    std::string Status() override
    {
        std::string text;
        for (const engine::Text& id : Util::LoadList<engine::Text>(Key))
            text += std::string(id) + "\n";
        return text.empty() ? "取引はありません" : text;
    }

private:
    static constexpr std::string_view Key = "transaction_ids";
};
REGISTER_COMPONENT(TestRefundSceneView, DebugScreen)

/// Shows all stories that have opened since the first day, in a state where the player has read only the
/// first ones. Afterwards all is as it was.
class StoryUnlockTestSceneView : public DebugScreen
{
    COMPONENT(StoryUnlockTestSceneView)

protected:
    void Build() override
    {
        real = userData->UserStoryTable;
        const auto* main = &AddSwitch("メイン", true);
        const auto* card = &AddSwitch("カード");
        const auto* character = &AddSwitch("キャラクター");
        const auto* event = &AddSwitch("イベント");
        AddButton("開く", [=, this] {
            userData->UserStoryTable = engine::New<UserStoryTable>();
            storyUtil->ClearCache();
            UserStoryTable& stories = *userData->UserStoryTable;
            if (main->IsOn()) {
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
        if (real)
            userData->UserStoryTable = real;
        DebugScreen::OnDestroy();
    }

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IStoryUtil> storyUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Own<UserStoryTable> real;
};
REGISTER_COMPONENT(StoryUnlockTestSceneView, DebugScreen)

} // namespace k7n::DebugMode
