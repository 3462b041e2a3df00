#include "client/assets/DownLoadUtil.h"

#include "client/assets/TableDataManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/Cards.h"
#include "client/master/SystemTables.h"
#include "client/media/AudioManager.h"
#include "client/net/WebRequest.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/System.h"

#include <cstdio>
#include <fstream>

namespace k7n {

namespace {

constexpr int Workers = 5;

class DownLoadService final : public IDownLoadUtil
{
public:
    Task<> StartBatchDownload(Own<FileAssetList> fileAssetList,
                              ResourceManager::UpdateProgressBar progressMethod,
                              CancellationToken cancellationToken) override;
    std::string GetTips() override { return characterResourceData ? characterResourceData->GetTips() : ""; }
    void SetDownLoadResourceData(Own<CharacterResourceData> data) override
    {
        characterResourceData = std::move(data);
    }
    CharacterResourceData* GetCharacterResourceData() override { return characterResourceData.Get(); }
    std::string GetDownloadSizeDisplayText(float size) override;

private:
    Inject<ITableDataManager> tableDataManager;
    Inject<AudioManager> audio;
    Own<CharacterResourceData> characterResourceData;
};

Task<> DownLoadService::StartBatchDownload(Own<FileAssetList> fileAssetList,
                                           ResourceManager::UpdateProgressBar progressMethod,
                                           CancellationToken cancellationToken)
{
    if (fileAssetList) {
        co_await FileAssetListManager::StartBatchDownload(fileAssetList, Workers, cancellationToken,
                                                          std::move(progressMethod));
        cancellationToken.ThrowIfCancellationRequested();
        Util::SetFileVer(fileAssetList->MaxVer());
    }
    Util::Save();
    co_await tableDataManager->LoadMasterData(false, cancellationToken);
    if (Util::FileVer() != Util::TutorialFileVer)
        co_await FileAssetListManager::DeleteDownloadedFileList();
    WebRequest::ResetFailDownloadNames();
    audio->ReloadAllCueSheets(false);
}

std::string DownLoadService::GetDownloadSizeDisplayText(float size)
{
    const bool isLarge = size >= 1000;
    char text[48];
    std::snprintf(text, sizeof text, "%.2f%s", static_cast<double>(isLarge ? size / 1000 : size),
                  isLarge ? "GB" : "MB");
    return text;
}

/// The file names, one after another, each once.
class NameList
{
public:
    /// A name that these parts make up.
    template <class... Parts>
    void Add(const Parts&... parts)
    {
        std::string name;
        (name.append(parts), ...);
        if (!name.empty() && known.insert(name).second)
            names.push_back(std::move(name));
    }
    const std::vector<std::string>& Names() const { return names; }

private:
    std::set<std::string> known;
    std::vector<std::string> names;
};

constexpr std::string_view StoryScriptExtension = ".k7nscript";
constexpr std::string_view SoundExtension = ".acb";
constexpr std::string_view BGMExtension = ".awb";
constexpr std::string_view PrologueVoiceCueSheetFileLabel = "voice_story_";
constexpr std::string_view PuzzleBackgroundName = "bg_1_n";
constexpr std::array PrologueScriptNames{"prologue_b", "prologue_c", "prologue_d"};
/// With a bank and its waves.
constexpr std::array MusicNames{"prologue_stage", "puzzle_terminal", "puzzle_music_central"};
constexpr std::array SeNames{"puzzle_general", "puzzle_gimmick_general_se"};

void AddPrologue(NameList& list)
{
    for (const std::string_view script : PrologueScriptNames)
        list.Add(script, StoryScriptExtension);
    for (const std::string_view script : PrologueScriptNames)
        list.Add(PrologueVoiceCueSheetFileLabel, script, SoundExtension);
}

std::vector<CharacterId> Cast()
{
    std::vector<CharacterId> cast;
    for (const EnumMember& member : MembersOf(CharacterId{})) {
        if (const auto character = static_cast<CharacterId>(member.value); character != CharacterId{})
            cast.push_back(character);
    }
    return cast;
}

void AddCast(NameList& list, ICostumeUtil* costumes)
{
    for (const CharacterId character : Cast()) {
        if (const MstCostumeModel* costume =
                costumes ? costumes->GetMstFirstCostumeModel(character) : nullptr)
            list.Add(std::string(costume->CostumeModelFileName));
        list.Add(Util::GetGeneralCharacterCueSheetName(character), SoundExtension);
    }
}

void AddPuzzle(NameList& list)
{
    list.Add(MusicNames.front());
    for (const std::string_view music : MusicNames) {
        list.Add(music, SoundExtension);
        list.Add(music, BGMExtension);
    }
    for (const std::string_view se : SeNames)
        list.Add(se, SoundExtension);
}

void AddCards(NameList& list)
{
    for (const CharacterId character : Cast()) {
        const auto card = InitialDataConstants::SelectSrDictionary.Find(character);
        if (!card)
            continue;
        list.Add(Util::GetCardVoiceCueSheetName(*card), SoundExtension);
        list.Add(Util::GetCardSkillCutInFileName(*card));
        list.Add(Util::GetCardPuzzleIconFileName(*card));
        list.Add(Util::GetCardThumbnailFileName(*card));
    }
    for (const CharacterCardId card : InitialDataConstants::InitialCharacterCards)
        list.Add(Util::GetCardPuzzleIconFileName(card));
}

void AddSlides(NameList& list, const ITable* table)
{
    if (!table || !table->MstTutorialSlideTable.Data())
        return;
    for (const std::string& slide : GetFirstPuzzleSlideFileNames(*table))
        list.Add(slide);
}

} // namespace

void RegisterDownLoadUtil(Container& container)
{
    container.Register<DownLoadService, IDownLoadUtil>(engine::Lifetime::Single);
}

Task<> DownLoadUtil::DownloadTutorial(std::vector<FileAssetList::Info> assetList, bool isBackground,
                                      CancellationToken cancellationToken)
{
    ResourceManager::UpdateProgressBar progress;
    if (!isBackground)
        progress = ResourceManager::ShowProgress;
    co_await FileAssetListManager::StartBatchDownload(std::move(assetList), isBackground ? 1 : Workers,
                                                      std::move(cancellationToken), std::move(progress));
    engine::LogInfo("DL終了");
}

long DownLoadUtil::GetNetWorkSpeed()
{
    // The adapters with a way out stand in the system's table of routes: those to "everywhere" go to a
    // gateway.
    std::ifstream routes("/proc/net/route");
    std::string line;
    std::getline(routes, line);
    while (std::getline(routes, line)) {
        std::istringstream fields(line);
        std::string adapter;
        std::string destination;
        long megabits = 0;
        fields >> adapter >> destination;
        if (destination == "00000000" && std::ifstream("/sys/class/net/" + adapter + "/speed") >> megabits)
            return std::max(megabits, 0L) * 1'000'000;
    }
    return 0;
}

InitializeDownLoadResourceData::InitializeDownLoadResourceData(Container& container)
    : table(container.TryResolve<ITable>()), costumeUtil(container.TryResolve<ICostumeUtil>())
{
}

Task<std::vector<FileAssetList::Info>>
InitializeDownLoadResourceData::GetFileAssetList(std::vector<std::string> addDownLoadFileList)
{
    const auto catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    if (!catalogue)
        throw std::runtime_error("there is no file catalogue to choose the first downloads from");

    NameList wanted;
    AddPrologue(wanted);
    AddCast(wanted, costumeUtil);
    AddPuzzle(wanted);
    AddCards(wanted);
    wanted.Add(PuzzleBackgroundName);
    AddSlides(wanted, table);
    for (const std::string& name : addDownLoadFileList)
        wanted.Add(name);

    const auto cached = co_await engine::InBackground(
        [folder = ResourceManager::LocalPath()] { return FileNamesBelow(folder); });
    std::vector<FileAssetList::Info> list;
    for (const std::string& name : wanted.Names()) {
        const FileAssetList::Info info = catalogue->GetFileInfo(name);
        if (!info || cached.contains(name) || WebRequest::ContainsFailDownloadNames(name))
            continue;
        info->actionType = ActionType::Normal;
        list.push_back(info);
    }
    co_return list;
}

} // namespace k7n
